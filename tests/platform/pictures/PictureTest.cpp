#include "platform/pictures/Picture.hpp"

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

#include "platform/pictures/PictureLibrary.hpp"
#include "platform/pictures/SvgReader.hpp"
#include "platform/text/Text.hpp"
#include "tests/support/Damage.hpp"
#include "tests/support/TestPlatform.hpp"

namespace om {

namespace {

class PictureTest : public PlatformTest {
 protected:
  // Wraps the content in an svg element, insists that the reader finds no fault, and puts the
  // picture on the stage, where run() moves it. References to other files find nothing here.
  Ref<Picture> draw(const std::string& content, const std::string& attributes = "") {
    SvgResult result = readSvg("<svg " + attributes + ">" + content + "</svg>", [](auto) { return nullptr; });
    EXPECT_THAT(result.faults, testing::IsEmpty());
    return stage.add(make<Picture>(make<const Drawing>(std::move(*result.drawing))));
  }
};

// A folder of files of its own, gone with the test.
class PictureFolder {
 public:
  // Names may contain folders, which are created as needed.
  explicit PictureFolder(const std::map<std::string, std::string>& files) {
    for (const auto& [name, text] : files) {
      std::filesystem::create_directories((_folder / name).parent_path());
      std::ofstream(_folder / name) << text;
    }
  }
  PictureFolder(const PictureFolder&) = delete;
  PictureFolder& operator=(const PictureFolder&) = delete;
  ~PictureFolder() { std::filesystem::remove_all(_folder); }

  [[nodiscard]] Resources resources() const { return Resources(_folder.string()); }

 private:
  std::filesystem::path _folder = std::filesystem::path(testing::TempDir()) / "pictures";
};

}  // namespace

TEST_F(PictureTest, PartsWithAnIdAreChildrenAtTheirPlace) {
  const auto picture = draw(R"svg(
    <rect x="-5" width="30" height="10"/>
    <g transform="translate(100, 50)">
      <g id="arm" transform="translate(10 0) rotate(90) scale(2)"><circle id="hand" cx="8" r="2"/></g>
      <path d="M0 0h10v10z" fill="none" stroke="#205780" stroke-width="4"/>
    </g>)svg");
  const auto arm = picture->find("arm");
  ASSERT_TRUE(arm);
  // The outer group has no id and is no child, so its shift is added to the arm's own: 100 + 10
  // and 50 + 0.
  EXPECT_EQ(arm->position(), (Point{110, 50}));
  EXPECT_NEAR(arm->rotation(), 90, 1e-9);
  EXPECT_NEAR(arm->scaleX(), 2, 1e-9);
  // The point (8, 0) is doubled to (16, 0), turned by 90 degrees to (0, 16) and moved to (110,
  // 66).
  const Point hand = arm->find("hand")->toStage({8, 0});
  EXPECT_NEAR(hand.x, 110, 1e-9);
  EXPECT_NEAR(hand.y, 66, 1e-9);
  EXPECT_EQ(picture->graphics().shapes().size(), 1) << "what is drawn after the arm lies above it";
  // The arm, and a second child for the path that follows it, since a parent's own shapes lie
  // beneath its children.
  EXPECT_EQ(picture->children().size(), 2);
  EXPECT_DOUBLE_EQ(picture->ownBounds().x, -5);
}

TEST_F(PictureTest, ArcsEndWhereTheyAreTold) {
  const auto bounds = [&](const std::string& path) { return draw("<path d='" + path + "'/>")->ownBounds(); };
  const Rect half = bounds("M0 0a10 10 0 0 1 20 0");
  EXPECT_NEAR(half.y, -10, 0.01);
  EXPECT_NEAR(half.width, 20, 0.01);
  // The large arc is three quarters of the circle and spans its full height of 20; the small one
  // would span 10.
  EXPECT_NEAR(bounds("M0 0a10 10 0 1 0 10 10").height, 20, 0.01);
  EXPECT_EQ(bounds("M0 0h5a8 9 10 0 1 0 0v3"), (Rect{0, 0, 5, 3})) << "an arc that goes nowhere is none";
  EXPECT_EQ(bounds("M0 0a0 9 0 0 1 7 0v3"), (Rect{0, 0, 7, 3})) << "an arc without a radius is a line";
}

TEST_F(PictureTest, TextsStandOnTheirBaseLine) {
  const auto picture = draw(R"svg(
    <text x="100" y="40" font-size="20" text-anchor="middle">Go</text>
    <text id="message" x="100" y="80" font-size="20" text-anchor="middle" data-width="180" fill="#ffffff">?</text>)svg");
  const Rect go = picture->children().front()->bounds();
  EXPECT_NEAR(go.centre().x, 100, 1e-9);
  // The top of the text itself lies at 40 - 1.069 * 20 = 18.62; the box begins one BORDER higher.
  EXPECT_NEAR(go.y + Text::BORDER, 40 - 1.069 * 20, 0.1);

  const auto message = picture->find<Text>("message");
  ASSERT_TRUE(message);
  message->setText("Try again");
  // With data-width the box keeps its width and centre whatever the text, so a new message stays
  // centred on x = 100.
  EXPECT_DOUBLE_EQ(message->width(), 180);
  EXPECT_DOUBLE_EQ(message->bounds().centre().x, 100);
}

TEST_F(PictureTest, LabelsPlayOnceAndComeToRest) {
  const auto picture = draw(R"svg(
    <circle id="coin" cx="0" r="5" transform="translate(0 100)" data-move="2:0,0 12:0,-50 22:0,0" data-alpha="22:1 32:0"/>
    <rect id="two" width="5" height="5" data-frame="2-22,40"/>
    <rect id="still" width="5" height="5"/>)svg",
                            R"(data-frames="45" data-labels="TwoPoints:2-22>1 OnePoint:23")");
  const auto coin = picture->find("coin");
  const auto still = picture->find("still");
  still->setX(7);
  EXPECT_FALSE(picture->find("two")->visible());
  EXPECT_EQ(picture->frames(), 45);

  picture->play("TwoPoints");
  EXPECT_EQ(picture->frame(), 2);
  EXPECT_TRUE(picture->find("two")->visible());
  // Five frames at 30 a second; the extra millisecond keeps rounding from leaving it one frame
  // short.
  run(5.0 / 30 + 0.001);
  EXPECT_EQ(picture->frame(), 7);
  // Frame 7 is halfway between 2 and 12, so the move is -25, counted from the part's own place at
  // 100.
  EXPECT_DOUBLE_EQ(coin->y(), 75);
  run(1);
  // The label runs from 2 to 22 and then goes to the frame after the > sign.
  EXPECT_EQ(picture->frame(), 1);
  EXPECT_DOUBLE_EQ(coin->y(), 100);
  EXPECT_DOUBLE_EQ(still->x(), 7) << "the program's own move holds";

  picture->play("OnePoint");
  run(2);
  // A label without an end runs on to the last frame.
  EXPECT_EQ(picture->frame(), 45);
  EXPECT_DOUBLE_EQ(coin->alpha(), 0);
  picture->play("NoSuchLabel");
  EXPECT_EQ(picture->frame(), 45);
  // A frame beyond the end stops at the last one.
  picture->show(99);
  EXPECT_EQ(picture->frame(), 45);
}

TEST_F(PictureTest, PartsWithFramesArePicturesOfTheirOwn) {
  const auto picture = draw(R"svg(
    <g id="chip" data-frames="2"><rect id="won" width="9" height="9" data-frame="1"/></g>
    <g id="wheel" data-frames="4" data-play="always"><rect width="9" height="9" data-turn="1:0 5:360"/></g>)svg");
  const auto chip = picture->find<Picture>("chip");
  ASSERT_TRUE(chip);
  chip->show(2);
  EXPECT_FALSE(chip->find("won")->visible());

  const auto wheel = picture->find<Picture>("wheel");
  run(2.0 / 30 + 0.001);
  EXPECT_EQ(wheel->frame(), 3);
  run(2.0 / 30);
  // From frame 3 two steps lead past the fourth and last frame, back to 1. The turn reaches 360 at
  // frame 5, which is never shown, so the loop closes without a jump.
  EXPECT_EQ(wheel->frame(), 1);
  // Off the stage the wheel stands still, although it is set to play always.
  picture->leave();
  run(1);
  EXPECT_EQ(wheel->frame(), 1);
}

TEST_F(PictureTest, WhatIsMissingOrBrokenHasAVisibleStandIn) {
  // "secret.svg" lies beside the art folder, not in it, so no picture name may reach it.
  const PictureFolder folder({{"secret.svg", "<svg><rect id='secret' width='5' height='5'/></svg>"},
                              {"art/Broken.svg", "<svg><g></svg>"},
                              {"art/Empty.svg", ""},
                              {"art/BadPath.svg", "<svg><path d='M0 0 L'/></svg>"},
                              {"art/BadTransform.svg", "<svg><g transform='rotate(x)'><rect width='5'/></g></svg>"},
                              {"art/Endless.svg", "<svg><use href='Endless.svg'/><rect width='5' height='5'/></svg>"},
                              {"art/ui/Button.svg", "<svg><use href='../parts/Face.svg' x='4'/></svg>"},
                              {"art/parts/Face.svg", "<svg><rect width='40' height='20'/></svg>"}});
  const Resources resources = folder.resources();
  PictureLibrary library(resources);
  for (const auto* name :
       {"NoSuchPicture", "Broken", "Empty", "BadPath", "BadTransform", "", "..secret", "../secret", "ui"}) {
    const auto standIn = make<Picture>(library.drawing(name));
    EXPECT_GE(standIn->height(), 64) << name;
    EXPECT_FALSE(standIn->find("secret")) << name;
  }
  EXPECT_FALSE(library.has("NoSuchPicture"));
  // The file refers to itself; the reference must come to an end and leave its own rectangle, 5
  // wide.
  EXPECT_DOUBLE_EQ(make<Picture>(library.drawing("Endless"))->width(), 5);

  EXPECT_TRUE(library.has("ui.Button"));
  // The reference is resolved from the folder of Button.svg, and its x moves the face by 4.
  EXPECT_EQ(make<Picture>(library.drawing("ui.Button"))->ownBounds(), (Rect{4, 0, 40, 20}));
}

// The checks of the number bars stack them and set the result beside them.
TEST_F(PictureTest, NumberBarsFitTogether) {
  constexpr double SCALE = 0.48;
  const auto size = [](const std::string& value) {
    const Rect bounds = make<Picture>("assets.numberbars.v.Bar" + value)->ownBounds();
    // Bars must begin at the origin, otherwise their sizes would not tell where the next one fits.
    EXPECT_EQ((Point{bounds.x, bounds.y}), Point()) << value;
    return Point{bounds.width, bounds.height} * SCALE;
  };
  // Stacked bars share 4 units, so 3 and 5 together are as high as 8.
  EXPECT_NEAR(size("3").y + size("5").y - 4, size("8").y, 0.5);
  EXPECT_NEAR(size("9").y + size("1").y - 4, size("10").y, 0.5);
  EXPECT_NEAR(size("100").x - size("90").x, 3, 0.01);
  EXPECT_NEAR(size("100").y - size("90").y, 3.36, 0.01);
  EXPECT_NEAR(size("1000").x - size("900").x, 28, 0.5);
}

TEST_F(PictureTest, AllFilesAreUnderstood) {
  const std::filesystem::path art = std::filesystem::path(RESOURCES_FOLDER) / "art";
  for (const auto& entry : std::filesystem::recursive_directory_iterator(std::filesystem::canonical(art))) {
    if (entry.path().extension() != ".svg") continue;
    std::ifstream file(entry.path());
    const std::string text(std::istreambuf_iterator<char>(file), {});
    // An empty drawing is enough to show that a file referred to exists; a missing one gives null.
    const auto other = [&](std::string_view name) {
      return std::filesystem::exists(entry.path().parent_path() / name) ? make<const Drawing>() : nullptr;
    };
    const SvgResult result = readSvg(text, other);
    EXPECT_TRUE(result.drawing) << entry.path();
    EXPECT_THAT(result.faults, testing::IsEmpty()) << entry.path();
  }
}

TEST_F(PictureTest, NoDamagedFileEndsTheProgram) {
  constexpr int ROUNDS = 300;
  // Uses many features at once, from gradients and references to arcs and frames, so that damage
  // can strike many parts of the reader.
  const std::string whole = R"svg(<svg data-frames="9" data-labels="On:2-4>1 Off:5">
    <defs><linearGradient id="shine" x2="0" y2="1"><stop offset="0" stop-color="#fff"/></linearGradient></defs>
    <g id="arm" transform="translate(10 5) rotate(30) scale(2)" data-move="1:0,0 9:4,4" data-frame="2-4,8">
      <path d="M1 2h3v4l5 6c1 2 3 4 5 6s7 8 9 1q2 3 4 5t6 7a8 9 10 0 1 20 30z" fill="url(#shine)"/></g>
    <use href="#arm" x="40"/><ellipse cx="3" rx="4" ry="5" stroke="#123456" stroke-dasharray="3 4"/>
    <text x="3" y="8" data-width="90" font-size="12">Go</text></svg>)svg";
  Damage damage(1);
  for (int round = 0; round < ROUNDS; ++round) {
    // A fresh copy each round, so that damage does not pile up.
    std::string text = whole;
    damage.spoil(text);
    SCOPED_TRACE(text);
    SvgResult result = readSvg(text, [](auto) { return nullptr; });
    // A refused file is a good outcome too; the test only demands that nothing crashes, in reading
    // or in playing.
    if (!result.drawing) continue;
    const auto picture = stage.add(make<Picture>(make<const Drawing>(std::move(*result.drawing))));
    picture->play("On");
    run(0.2);
    picture->leave();
  }
}

}  // namespace om
