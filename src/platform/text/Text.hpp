#pragma once

#include <memory>
#include <string>

#include "platform/display/Sprite.hpp"
#include "platform/text/Markup.hpp"

namespace om {

// A text field. Without a width it is as wide as its text; with one it wraps (or not) and grows downwards. Around the
// text lies a border of 2 units, so the field is 4 wider and higher than the text. Measures are exact at once.
class Text : public Sprite {
 public:
  static constexpr double BORDER = 2;

  explicit Text(const std::string& text = "", TextFormat format = {});
  ~Text() override;

  [[nodiscard]] const std::string& text() const;  // without markup
  void setText(const std::string& text);
  // b, i, u, br, p (with align), font (with face, size, color) and sup, set in the font given below; entities. What is
  // no such tag is shown as it stands.
  void setMarkup(const std::string& markup);
  void setSuperscriptFont(const std::string& font);
  void setStyles(const MarkupStyles& styles);  // what more they can say: Markup.hpp

  [[nodiscard]] const TextFormat& format() const;
  void setFormat(const TextFormat& format);

  // Of the field itself, not by scaling. Width 0: as wide as the text. Height 0: as high as the text.
  void setFieldWidth(double width, bool wrap = true);
  void setFieldHeight(double height);
  void setWidth(double width) override { setFieldWidth(width); }
  void setHeight(double height) override { setFieldHeight(height); }

  [[nodiscard]] double textWidth() const;  // of the longest line, without the border
  [[nodiscard]] double textHeight() const;
  [[nodiscard]] int lines() const;
  [[nodiscard]] Rect characterBounds(std::size_t index) const;  // index in letters, not bytes

  // --- Typing. Owner::on(field, TextNotice::Changed, ...) hears what the user types, not what the program sets. ---

  void setInput(bool input);
  [[nodiscard]] bool input() const;
  void setPassword(bool masked);
  void select(std::size_t from, std::size_t to);
  void selectAll();
  [[nodiscard]] bool focused() const;

 protected:
  [[nodiscard]] Rect contentBounds() const override;
  void drawContent(Canvas& canvas) override;

 private:
  friend class Owner;
  friend class Stage;
  void typed(const std::string& text);
  void keyPressed(const KeyEvent& event);
  void pointed(Point own, bool extend);
  void focusChanged(bool focused);

  void replace(StyledText content);
  void restyle();
  void relayout();
  void edit(const std::function<bool(std::u32string&)>& change);
  void caretMoved();

  struct Parts;
  std::unique_ptr<Parts> _parts;
};

}  // namespace om
