#pragma once

#include <memory>
#include <vector>

#include "platform/network/Http.hpp"

namespace om {

// Exchanges by way of the page.
class WebHttp : public Http {
 public:
  Connection send(HttpRequest request, const std::weak_ptr<const void>& life, Callback<HttpReply> run) override;
  void turn() override;

 private:
  struct Exchange {
    int number;  // 0 when the address was refused
    std::size_t limit;
    std::weak_ptr<const void> life;
    Callback<HttpReply> run;
    std::shared_ptr<Link> link;

    [[nodiscard]] bool wanted() const { return link->wanted && !life.expired(); }
  };
  std::vector<Exchange> _exchanges;
};

}  // namespace om
