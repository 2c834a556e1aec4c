#pragma once

#include <string>
#include <vector>

#include "controller/task/types/dotCards/SentenceColumn.hpp"
#include "controller/task/types/dotCards/StruckDigits.hpp"
#include "event/GlobalDispatcher.hpp"
#include "event/TaskEvent.hpp"

namespace om {

// What the pupil notes down before he reckons, with the round buttons above the columns: ten that become one of the
// next place, or one that comes down as ten. The buttons of one exchange go together, and the digit that lends is
// struck out; a zero passes the request on to the next place and keeps nine.
class Exchanges : public Owner {
 public:
  Exchanges(const std::vector<SentenceColumn>& columns, bool takesAway);

  void show(bool visible);  // not while the dots or the method tell the same

 private:
  using Toggles = std::vector<Ref<ExchangeToggleController>>;

  void onToggle(const ExchangeToggle& toggle);
  void lend(const std::string& value);
  void giveBack(const std::string& value);
  void passOn(const Toggles& next, bool lends);
  [[nodiscard]] Toggles togglesOf(const std::string& value) const;

  std::vector<SentenceColumn> _columns;
  std::vector<StruckDigits> _struck;  // of each column
  bool _takesAway;
  GlobalDispatcher& _dispatcher = GlobalDispatcher::getInstance();
};

}  // namespace om
