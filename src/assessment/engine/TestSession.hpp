#pragma once

#include <optional>
#include <string>
#include <vector>

#include "assessment/CAT/CATfactor.hpp"
#include "assessment/Item.hpp"
#include "platform/network/Form.hpp"

namespace om::assessment {

// What a test knows of its pupil: the answers scored so far, the ability estimated from them, whether that is enough.
class TestSession {
 public:
  // From the server's reply to the start. The stand-alone program also gives short screeners.
  TestSession(const Fields& start, bool mayScreen);

  [[nodiscard]] bool isResumed() const { return _resumed; }
  [[nodiscard]] bool isScreener() const { return !_screenerLocations.empty(); }
  [[nodiscard]] std::string assessType() const { return isScreener() ? "Screener" : "Benchmarker"; }
  [[nodiscard]] bool isDone() const { return _ability.CATisdone(); }
  [[nodiscard]] const std::string& summary() const { return _summary; }  // for who looks for a fault

  void begin(const Item& item);
  // Scores the answer to the item under way; the result is what the server keeps of it. Once for each item. Where a
  // picture was missing, the answer tells nothing of the pupil.
  [[nodiscard]] Fields record(const std::string& answer, bool wasWhole = true);

  // A screener's server picks from pairs of locations, one for each item: half of the time the first of a pair.
  [[nodiscard]] static std::string screenerLocation(const std::vector<std::string>& locations, std::size_t items,
                                                    double chance);

 private:
  void resume(const std::string& pastItems);

  std::string _testEventID;
  bool _resumed = false;
  std::vector<std::string> _screenerLocations;
  CATfactor _ability;
  std::size_t _items = 0;  // calibrated ones, the present one included
  std::optional<Item> _item;
  std::string _summary = "==== CAT Summary ====";
};

// By its catalogue code.
[[nodiscard]] bool isReadingItem(const Item& item);

}  // namespace om::assessment
