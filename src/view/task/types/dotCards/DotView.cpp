#include "view/task/types/dotCards/DotView.hpp"

#include <algorithm>

#include "platform/Numbers.hpp"
#include "platform/pictures/Picture.hpp"
#include "utils/StringUtil.hpp"

namespace om {

namespace {

constexpr double NORMAL_SCALE = 0.5;
constexpr double TRAY_SCALE = 0.4;
constexpr double GAP = 10;
constexpr double SIGN_SIZE = 128;
constexpr Rect FRAME{0, 0, 174, 246};

bool isZero(const std::string& part) { return part.find_first_not_of('0') == std::string::npos; }

int placesOf(std::vector<std::string> parts) {
  std::erase(parts, ".");
  const auto first = std::find_if_not(parts.begin(), parts.end(), isZero);
  return std::max(1, static_cast<int>(parts.end() - first));
}

Ref<Sprite> makeCard(const std::string& name) { return make<Picture>("assets.types.dotCards.G" + name); }

}  // namespace

DotView::DotView(const std::string& symbol, DotOptions options)
    : _options(std::move(options)), _scale(_options.scale ? TRAY_SCALE : NORMAL_SCALE), _sign(!isNumber(symbol)) {
  std::vector<std::string> parts{symbol};
  if (!_sign)
    parts = _options.separateWithZeroes ? StringUtil::separateWithZeroes(symbol) : StringUtil::separate(symbol);
  if (_options.isFill) {
    _itemsNo = _options.isVertical ? 1 : placesOf(parts);
    _cardW = _sign ? SIGN_SIZE : FRAME.width;
    _cardH = _sign ? SIGN_SIZE : FRAME.height;
    drawBox();
    parts = {"fill"};
  }
  DotView::update(parts);
}

void DotView::update(const std::vector<std::string>& parts) {
  _values = parts;
  addForcedPlaces();
  if (_card) remove(*_card);
  if (_comma) remove(*_comma);
  _comma = nullptr;
  _card = make<Sprite>();
  _end = 0;
  const auto [whole, decimals] = places();
  for (const auto& part : whole) addWholePlace(part);
  for (const auto& part : decimals) addDecimalPlace(part);
  add(_card);
  if (!_options.isFill) _itemsNo = static_cast<int>(_card->children().size());
  place();
}

void DotView::resetToNormalScale() {
  _scale = NORMAL_SCALE;
  update(std::vector(_values));
}

double DotView::tileW() const { return cut(_cardW * _scale); }
double DotView::tileH() const { return cut(_cardH * _scale); }

void DotView::addForcedPlaces() {
  const bool whole = std::find(_values.begin(), _values.end(), ".") == _values.end();
  if (_options.forcedDecimalPlaces > 0 && whole && !_sign && !_values.empty() && _values.front() != "0") {
    _values.insert(_values.end(), {".", "0"});
  }
}

DotView::Places DotView::places() const {
  const auto point = std::find(_values.begin(), _values.end(), ".");
  Places places{{_values.begin(), point}, {}};
  if (point == _values.end()) return places;
  if (places.whole == std::vector<std::string>{"0"}) places.whole.clear();
  for (auto part = point + 1; part != _values.end(); ++part) {
    const std::string digit = std::string(static_cast<std::size_t>(part - point - 1), '0') + *part;
    if (_options.separateWithZeroes || !isZero(digit)) places.decimals.push_back(digit);
  }
  const auto forced = static_cast<std::size_t>(std::max(0, _options.forcedDecimalPlaces));
  if (!_options.isFill && !places.decimals.empty() && places.decimals.size() < forced) {
    places.decimals.resize(forced, "0");
  }
  return places;
}

void DotView::addWholePlace(const std::string& part) {
  addPiece(_options.isFill ? makeFrame() : makeCard(StringUtil::sign(part)));
  if (!_options.separateWithZeroes || _options.isFill || toInt(part) < 1000) return;
  constexpr double COMMA_GAP = 5;
  _comma = add(make<Picture>("assets.types.dotCards.Comma"));
  _comma->setPosition(_cardW * _scale + COMMA_GAP, _cardH * _scale - COMMA_GAP);
  _cardW += _comma->width() + COMMA_GAP;
}

void DotView::addDecimalPlace(const std::string& part) {
  addPiece(_options.isFill ? makeFrame() : makeCard(isZero(part) ? "0" : "d" + part));
}

void DotView::addPiece(const Ref<Sprite>& piece) {
  _card->add(piece);
  piece->setX(_end);
  _end = cut(_end + piece->width() + GAP);
  if (_options.isFill) return;
  _cardW = piece->width();
  _cardH = piece->height();
}

Ref<Sprite> DotView::makeFrame() const {
  const Style WHITE = fill(0xFFFFFF, 0.4);
  auto frame = make<Sprite>();
  if (_sign) {
    frame->graphics().rect({0, 0, SIGN_SIZE, SIGN_SIZE}, WHITE);
    frame->setScaleGrid(Rect{15, 15, 34, 34});
  } else {
    frame->graphics().roundRect(FRAME, 10, WHITE);
    frame->setScaleGrid(Rect{15, 15, 62, 100});
  }
  return frame;
}

void DotView::place() {
  _card->setScale(_scale);
  _card->setPosition(0, 0);
  const Rect content = _card->bounds();
  const bool centred = _options.isFill && _options.justified == "center";
  const double room = centred ? roundHalfUp((_itemsNo * _cardW * _scale - content.width) / 2) : 0;
  _card->setPosition(room - content.x, -content.y);
  drawBox();
}

void DotView::drawBox() {
  graphics().clear().rect({0, 0, _itemsNo * _cardW * _scale, _cardH * _scale}, fill(0xFFFFFF, 0));
}

}  // namespace om
