#pragma once

#include <memory>

namespace om {

// Whether something asked for is still wanted; shared by the asker's Connection and by whoever will call back.
struct Link {
  bool wanted = true;
};

// What a listener, timer, delayed call or exchange gives back. It may be thrown away: the owner ends things in any
// case.
class Connection {
 public:
  Connection() = default;
  explicit Connection(const std::shared_ptr<Link>& link) : _link(link) {}

  void end() {
    if (const auto link = _link.lock()) link->wanted = false;
    _link.reset();
  }
  [[nodiscard]] bool active() const {
    const auto link = _link.lock();
    return link && link->wanted;
  }

 private:
  std::weak_ptr<Link> _link;
};

}  // namespace om
