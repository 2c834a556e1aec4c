#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "platform/network/Json.hpp"

struct sqlite3;

namespace om {

// What pupils have done, kept in a file. Once written, it survives whatever ends the program, even a power cut.
class Records {
 public:
  // A file that is damaged, or that a newer program wrote, is put aside under another name. Without a file nothing is
  // kept, and all begin anew.
  explicit Records(const std::string& file);

  // Each account has a record for the tests of each subject, and one without a subject for all else; an empty one until
  // it is written. Accounts that begin anew at each start have none.
  [[nodiscard]] Json read(const Json& account, const std::string& subject) const;
  [[nodiscard]] bool write(const Json& account, const std::string& subject, const Json& record) const;

 private:
  struct Closer {
    void operator()(sqlite3* file) const;
  };

  [[nodiscard]] bool keeps(const Json& account) const;
  void open();
  [[nodiscard]] bool prepare() const;
  // Why the file must not be written to; empty when it may be.
  [[nodiscard]] std::string fault() const;
  [[nodiscard]] std::string refusal() const;
  // The first value of the answer, empty when there is none; nothing when the file refuses.
  std::optional<std::string> ask(const std::string& sql, const std::vector<std::string>& values = {}) const;

  std::string _name;
  std::unique_ptr<sqlite3, Closer> _file;  // none when nothing can be kept
};

}  // namespace om
