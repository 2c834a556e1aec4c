/*
 * Makes the question object for an item by looking up its kind in a table of functions, one for
 * each class of question.
 */
#include "assessment/QuestionType.hpp"

#include "assessment/qtypes/qtype1.hpp"
#include "assessment/qtypes/qtype2.hpp"
#include "assessment/qtypes/qtype3.hpp"
#include "assessment/qtypes/qtype4.hpp"
#include "assessment/qtypes/qtype5.hpp"
#include "assessment/qtypes/qtype6.hpp"
#include "assessment/qtypes/qtype8.hpp"
#include "assessment/qtypes/qtype9.hpp"

namespace om::assessment {

namespace {

// Gives the constructors of different classes one common signature, so that their addresses fit
// into a single map.
template <class Kind>
Ref<QuestionType> makeKind(const Item& item, EngineHost& host) {
  return make<Kind>(item, host);
}

}  // namespace

Ref<QuestionType> makeQuestion(const Item& item, EngineHost& host) {
  // Kinds are matched as text. A new one needs its include and a row here, and a scorer in
  // itemScoring::scoreItem, where it would otherwise earn "0".
  static const std::map<std::string, Ref<QuestionType> (*)(const Item&, EngineHost&)> KINDS = {
      {"1", makeKind<qtype1>}, {"2", makeKind<qtype2>}, {"3", makeKind<qtype3>}, {"4", makeKind<qtype4>},
      {"5", makeKind<qtype5>}, {"6", makeKind<qtype6>}, {"8", makeKind<qtype8>}, {"9", makeKind<qtype9>}};
  const auto found = KINDS.find(item.text("qType"));
  // Callers have to check for nullptr before they use the question.
  return found == KINDS.end() ? nullptr : found->second(item, host);
}

}  // namespace om::assessment
