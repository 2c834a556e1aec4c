// art-sheet FOLDER [BEGINNING]: writes contact sheets of the pictures whose names begin so, as PNG. Each stands on what
// it is shown on and at the size at which it is shown, as on a window of 1920 x 1080.
#include <algorithm>
#include <filesystem>
#include <iostream>
#include <string>
#include <vector>

#include "platform/Numbers.hpp"
#include "platform/Platform.hpp"
#include "platform/display/Stage.hpp"
#include "platform/drawing/Canvas.hpp"
#include "platform/pictures/Picture.hpp"
#include "platform/pictures/PictureLibrary.hpp"
#include "platform/text/Text.hpp"
#include "playing/SavePng.hpp"

namespace {

using namespace om;

// Pixels for one unit of the stage, when the stage is 1080 pixels high. Only the capture in
// write() uses it; the other lengths here are in stage units.
constexpr double PIXELS = 1080 / Stage::HEIGHT;
constexpr double SHEET_WIDTH = 1020;
constexpr double SHEET_HEIGHT = 590;
constexpr double GAP = 14;
constexpr double CAPTION = 11;

constexpr Colour TASK = 0x4A94C4;
constexpr Colour TRAY = 0xE9CF9F;
constexpr Colour WHITE = 0xFFFFFF;
constexpr Colour TOP_BAR = 0x205780;

// A picture whose name starts with the beginning is drawn at this scale, with this colour behind
// it.
struct Setting {
  std::string beginning;
  double scale;
  Colour behind;
};

// The first that fits holds.
const std::vector<Setting> SETTINGS = {
    {"assets.numberbars.", 0.48, TASK},
    {"assets.types.numberLines.Tick", 1, TASK},
    {"background", 0.3, WHITE},
    {"Slider", 1, TRAY},
    {"LeftArrow", 1, TRAY},
    {"RightArrow", 1, TRAY},
    {"checkingCircle", 1.5, TASK},
    {"assets.emoji.stage", 0.75, TOP_BAR},
    {"assets.ui.badges.", 0.5, TOP_BAR},
    {"assets.ui.login.Spinner", 1.5, WHITE},
    {"GoldIcon", 0.57, TOP_BAR},
    {"ScoreBck", 1, TOP_BAR},
    {"Bubbles", 1, TOP_BAR},
    {"LogoutBtn", 1, TOP_BAR},
    {"HowToBtn", 1, TOP_BAR},
    {"FullScreenBtn", 1, TOP_BAR},
    {"", 1, TASK},
};

std::vector<std::string> allNames(const std::string& beginning) {
  namespace files = std::filesystem;
  std::vector<std::string> names;
  const files::path art = files::path(RESOURCES_FOLDER) / "art";
  for (const auto& entry : files::recursive_directory_iterator(files::canonical(art))) {
    if (entry.path().extension() != ".svg") continue;
    // lexically_relative compares only the text of the paths, so both must come from the same
    // canonical folder.
    std::string name = entry.path().lexically_relative(files::canonical(art)).replace_extension().generic_string();
    std::replace(name.begin(), name.end(), '/', '.');
    names.push_back(name);
  }
  std::sort(names.begin(), names.end());
  // Added after the sorting, so families follow the files and their members keep the order of
  // their lists.
  for (const PictureFamily& family : pictureFamilies()) {
    for (const std::string& member : family.members) names.push_back(family.name + member);
  }
  std::erase_if(names, [&](const std::string& name) { return !name.starts_with(beginning); });
  return names;
}

// Goes depth first and puts a space before each name. A child whose name starts with "sprite" is
// left out, but its own children are still listed.
void listChildren(const Sprite& sprite, std::string& list) {
  for (const auto& child : sprite.children()) {
    if (!child->name().starts_with("sprite")) list += " " + child->name();
    listChildren(*child, list);
  }
}

std::string rounded(double number) { return numberText(roundHalfUp(number * 10) / 10); }

Ref<Sprite> makeCell(const std::string& name) {
  // Used below without a comparison with end(), so SETTINGS must hold an entry that fits whatever
  // name comes.
  const auto setting = std::find_if(SETTINGS.begin(), SETTINGS.end(),
                                    [&](const Setting& entry) { return name.starts_with(entry.beginning); });
  auto cell = make<Sprite>();
  const auto picture = make<Picture>(name);
  // Read before the scale is set: the caption gives the picture's own size, while the layout uses
  // the scaled bounds below.
  const Rect size = picture->ownBounds();
  picture->setScale(setting->scale);
  const Rect shown = picture->bounds();
  // Brings the upper left corner of what is shown to (GAP, GAP), wherever the picture has its
  // origin. With shown.x = -20 it is placed at 34, and its left edge at 14.
  picture->setPosition(GAP - shown.x, GAP - shown.y);

  std::string about = "\n" + rounded(size.width) + " x " + rounded(size.height);
  if (size.x != 0 || size.y != 0) about += " from " + rounded(size.x) + ", " + rounded(size.y);
  if (picture->frames() > 1) about += ", " + std::to_string(picture->frames()) + " frames";
  std::string children;
  listChildren(*picture, children);
  if (!children.empty()) about += "\n" + children.substr(1);

  // A name without a dot stays whole, because npos + 1 is 0.
  const auto caption = make<Text>(name.substr(name.rfind('.') + 1) + about, TextFormat{.size = CAPTION, .bold = false});
  // The minimum leaves a tiny picture room for its caption. The caption's width then also sets
  // that of the coloured field.
  caption->setFieldWidth(std::max(shown.width + 2 * GAP, 110.0));
  caption->setPosition(0, shown.height + 2 * GAP);
  cell->graphics().rect({0, 0, caption->width(), shown.height + 2 * GAP}, fill(setting->behind));
  cell->add(picture);
  cell->add(caption);
  return cell;
}

void write(const Ref<Sprite>& sheet, const std::string& folder, int number) {
  // The width is fixed, but the height follows the cells, so a last sheet with one row is a low
  // picture. GAP is added because the cells begin that far down.
  const auto image = Stage::capture(*sheet, {0, 0, SHEET_WIDTH, sheet->height() + GAP}, PIXELS, false);
  const std::string file = folder + "/sheet" + std::to_string(number) + ".png";
  std::cout << (savePng(*image, file) ? file : "can't write " + file) << "\n";
}

}  // namespace

int main(int count, char** arguments) {
  if (count < 2) {
    std::cerr << "art-sheet FOLDER [BEGINNING]\n";
    return 2;
  }
  const std::string folder = arguments[1];
  std::filesystem::create_directories(folder);
  Platform::Parts parts;
  parts.resources = RESOURCES_FOLDER;
  const Platform platform(std::move(parts));

  int number = 0;
  auto sheet = make<Sprite>();
  double x = GAP;
  double y = GAP;
  double rowHeight = 0;
  for (const std::string& name : allNames(count > 2 ? arguments[2] : "")) {
    const auto cell = makeCell(name);
    // Cells run like words in a line: at x = 900 a cell 138 wide would end at 1038, beyond 1020,
    // and begins a new row. The test of x keeps a cell wider than the sheet from leaving an empty
    // row first.
    if (x > GAP && x + cell->width() > SHEET_WIDTH) {
      x = GAP;
      y += rowHeight + GAP;
      rowHeight = 0;
    }
    // Tested for each cell, so a tall one may open a new sheet in the middle of a row. One higher
    // than a whole sheet stays in the first row, and its sheet grows with it.
    if (y > GAP && y + cell->height() > SHEET_HEIGHT) {
      write(sheet, folder, ++number);
      sheet = make<Sprite>();
      x = y = GAP;
      rowHeight = 0;
    }
    cell->setPosition(x, y);
    sheet->add(cell);
    x += cell->width() + GAP;
    rowHeight = std::max(rowHeight, cell->height());
  }
  // The loop writes a sheet only when the next cell doesn't fit, so the last one is still to be
  // written.
  write(sheet, folder, ++number);
  return 0;
}
