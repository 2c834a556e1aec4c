/*
 * Lays out a blank and eleven numbered tiles and lets the pointer carry each tile. A press runs
 * pickUp, which moves the tile from the tray to the sample itself; the release runs drop, which
 * either settles it on the blank or lets it fall away.
 */
#include "platform/display/Stage.hpp"
#include "platform/pictures/Picture.hpp"
#include "platform/text/Text.hpp"
#include "samples/Samples.hpp"

namespace om {

// Number tiles that are dragged from a tray onto a blank; the blank pulses until it is filled.
class TraySample : public Sprite {
 public:
  TraySample() {
    _blank->graphics().roundRect({0, 0, TILE, TILE}, 15, fill(0xFFFFFF, 0.6));
    _blank->setPosition(480, 250);
    pulse(*_blank);
    _tray->setWindow(Rect{50, 600, 924, 168});
    for (int value = 0; value <= 10; ++value) addTile(value);
  }

 private:
  static constexpr double TILE = 64;
  static constexpr double SPACING = 18;

  void pulse(Sprite& sprite) { tween(sprite, 0.5).filter("wait", glow(0x91E600, 1, 30)).backAndForth().forever(); }

  void addTile(int value) {
    const auto tile = _tray->add(make<Picture>("assets.types.dotCards.numbers.Gbck64"));
    const auto text = tile->add(make<Text>(std::to_string(value), TextFormat{.size = 48, .colour = 0x61A6E2}));
    text->setPosition((TILE - text->width()) / 2, -5);
    // Tile 10 starts at 60 + 10 * 82 = 880 and ends at 944, inside the tray's window, which
    // reaches to 974.
    tile->setPosition(60 + value * (TILE + SPACING), 660);
    tile->setButton(true);
    on(*tile, Pointer::Press, [this, dragged = tile.get()] { pickUp(*dragged); });
    on(*tile, Pointer::Release, [this, dragged = tile.get()] { drop(*dragged); });
  }

  void pickUp(Sprite& tile) {
    add(tile.ref());
    tile.startDrag(true);
    pulse(tile);
  }

  void drop(Sprite& tile) {
    tile.stopDrag();
    // The pulse runs forever, so it must end before the glow is removed and the next tween begins.
    tile.stopTweens();
    tile.removeFilters();
    if (tile.touches(*_blank)) {
      tween(tile, 0.2).position(_blank->x(), _blank->y());
      _blank->stopTweens();
      _blank->removeFilters();
    } else {
      tween(tile, 0.3).y(Stage::HEIGHT + TILE).ease(Ease::QuadIn).thenRemove();
    }
  }

  // Both sprites exist before the constructor's body runs, which already draws on them.
  Ref<Sprite> _blank = add(make<Sprite>());
  Ref<Sprite> _tray = add(make<Sprite>());
};

Ref<Sprite> makeTraySample() { return make<TraySample>(); }

}  // namespace om
