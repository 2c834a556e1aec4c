/*
 * Collects digits for the blanks of one question and compares them with the answers as numbers.
 * hit() hands each key to append(), which moves on once a blank is as long as its answer, or to
 * erase(), which goes back. expect() must come first: without blanks no key is taken.
 */
#include "controller/mastery/TypedAnswers.hpp"

#include <utility>

#include "platform/Numbers.hpp"

namespace om {

void TypedAnswers::expect(std::vector<std::string> answers) {
  _texts.resize(answers.size());
  _answers = std::move(answers);
}

bool TypedAnswers::hit(int key) {
  if (_texts.empty() || (_full && key != DELETE)) return false;
  return key == DELETE ? erase() : append(key);
}

bool TypedAnswers::erase() {
  // A blank not yet touched is not equal to "". With 12 in the first blank, one DELETE only makes
  // the untouched second one empty; the next steps back and leaves 1.
  if (_current > 0 && _texts[_current] == "") --_current;
  _full = false;
  auto& text = _texts[_current];
  const bool shown = text && !text->empty();
  if (shown) text->pop_back();
  if (!text) text = "";
  return shown;
}

bool TypedAnswers::append(int digit) {
  auto& text = _texts[_current];
  if (text == "0") return false;  // no number goes on after it
  text = text.value_or("") + std::to_string(digit);
  if (text->size() < _answers[_current].size()) return true;
  if (_current + 1 < _texts.size()) {
    ++_current;
  } else {
    _full = true;
  }
  return true;
}

std::vector<std::string> TypedAnswers::texts() const {
  std::vector<std::string> texts;
  for (const auto& text : _texts) texts.push_back(text.value_or(""));
  return texts;
}

// An empty blank is no 0.
bool TypedAnswers::right() const {
  if (_texts.empty() || _current + 1 < _texts.size()) return false;
  for (std::size_t i = 0; i < _texts.size(); ++i) {
    const std::string text = _texts[i].value_or("");
    if (text.empty() || toNumber(text) != toNumber(_answers[i])) return false;
  }
  return true;
}

}  // namespace om
