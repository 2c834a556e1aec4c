#include <sys/resource.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <string>
#include <vector>

#include "platform/Platform.hpp"
#include "platform/desktop/CurlHttp.hpp"
#include "platform/display/Stage.hpp"
#include "platform/drawing/Canvas.hpp"
#include "playing/MemoryHost.hpp"
#include "playing/Player.hpp"
#include "playing/ScenePicture.hpp"
#include "playing/SilentSound.hpp"
#include "samples/Samples.hpp"
#include "start/BeginProgram.hpp"

namespace {

using Clock = std::chrono::steady_clock;

double millisecondsSince(Clock::time_point start) {
  return std::chrono::duration<double, std::milli>(Clock::now() - start).count();
}

struct Scene {
  const char* name = "";
  const char* way = "";  // to where it becomes busy
  const char* measured = "";
  const char* task = nullptr;  // number 1, where the practice server has none so large
};

constexpr Scene SCENES[] = {
    {"sign-in at rest", "await shown \"Account #\"\nwait 2", "wait 2"},
    {"dragging over a tray of 29 values", "start taskID=5119\nwait 8\npress tray 5 bars",
     "move 500 300\nwait 0.2\nmove 300 400\nwait 0.2\nmove 600 200\nwait 0.2\nmove 200 350\nwait 0.2\nmove 700 500\n"
     "wait 0.2\nmove 512 320\nwait 1"},
    {"dots that are taken away",
     "start taskID=36008\nwait 9\nclick 10s\nwait 1\ndrag tray 30 to blank 1\nwait 1\n"
     "click 1s\nwait 1\ndrag tray 4 to blank 1\nwait 1\nclick CheckBtn",
     "wait 9"},
    {"sliding a tray of 29 values", "start taskID=5119\nwait 8", "click 1000s\nwait 0.6\nclick 1s\nwait 0.6"},
    {"checking 645 + 478 = 1123",
     "start taskID=5119\nwait 8\nclick 1000s\nwait 0.6\ndrag tray 1000 to blank 1\nwait 0.5\nclick 100s\nwait 0.6\n"
     "drag tray 100 to blank 1\nwait 0.5\nclick 10s\nwait 0.6\ndrag tray 20 to blank 1\nwait 0.5\nclick 1s\nwait 0.6\n"
     "drag tray 3 to blank 1\nwait 1\nclick CheckBtn",
     "wait 12"},
    {"jumps over a number line", "start taskID=37014\nwait 3",
     "wait 7\ndrag tray 4 to blank 1\nwait 0.5\nclick CheckBtn\nwait 3"},
    {"checking 0.3 + 0.4 = 0.7",
     "start taskID=46051\nwait 8\nclick part 21\nclick part 22\nclick part 23\nclick part 24\nclick part 25\n"
     "click part 26\nclick part 27\nwait 1\nclick CheckBtn",
     "wait 20"},
    {"pulling a grid",
     "start taskID=2627\nwait 8\ndrag ExpandWidthButton to 800 150\nwait 0.5\npress ExpandHeightButton",
     "move 512 300\nwait 0.2\nmove 512 400\nwait 0.2\nmove 512 200\nwait 0.2\nmove 512 500\nwait 0.5"},
    {"checking 96 x 84 = 8064",
     "start taskID=2629\nwait 8\nclick 10s\nwait 0.6\ndrag tray 90 to blank 1\nwait 0.5\nclick 1s\nwait 0.6\n"
     "drag tray 6 to blank 1\nwait 1\nclick CheckBtn",
     "wait 10"},
    {"checking 98 / 4 by hints", "start taskID=50601\nwait 8\nclick 974 105\nwait 9", "click 974 105\nwait 10"},
    {"checking 12 x 99 = 1188",
     "start taskID=1\nwait 8\nclick 1000s\nwait 0.6\ndrag tray 1000 to blank 1\nwait 0.5\nclick 100s\nwait 0.6\n"
     "drag tray 100 to blank 1\nwait 0.5\nclick 10s\nwait 0.6\ndrag tray 80 to blank 1\nwait 0.5\nclick 1s\nwait 0.6\n"
     "drag tray 8 to blank 1\nwait 1\nclick CheckBtn",
     "wait 16",
     R"({"representation": "bars", "taskType": "10", "sliderType": "bars", "sliderContents": ["1s", "10s", "100s", "1000s"],
         "taskArray": [["12", "x", "99", "=", "1188"]], "displayArray": [{"bars": [4]}]})"},
};

std::string folderWith(const std::string& task) {
  const auto folder = std::filesystem::temp_directory_path() / "orvanta-bench";
  std::filesystem::create_directories(folder / "tasks");
  std::ofstream(folder / "tasks/large.json") << "{\"1\": " << task << "}";
  return folder;
}

struct Times {
  std::vector<double> frames;  // of those in which something was drawn
  int turns = 0;
};

// Measures every turn with its drawing, at the size of a large screen.
Times play(const Scene& scene) {
  std::ostringstream trouble;
  om::Player player(om::beginProgram, trouble);
  if (scene.task != nullptr) player.contentFolder = folderWith(scene.task);
  om::Image window(1920, 1080);
  Times times;
  player.turn = [&](double seconds) {
    const auto start = Clock::now();
    player.platform().turn(seconds);
    const bool drawn = !player.platform().stage().draw(window).empty();
    ++times.turns;
    if (drawn) times.frames.push_back(millisecondsSince(start));
  };
  if (!player.play(om::Script::read(scene.way))) std::printf("%s\n", trouble.str().c_str());
  times = {};
  if (!player.play(om::Script::read(scene.measured))) std::printf("%s\n", trouble.str().c_str());
  std::sort(times.frames.begin(), times.frames.end());
  return times;
}

// A screen with a scene beneath it, as soon as its way there is over.
class Space {
 public:
  Space() { visit(); }

  void visit() {
    _platform.stage().removeAll();
    _sample = nullptr;
    _platform.turn(om::Clock::FRAME);  // until then the pointer may hold it
    _sample = om::makeSample("board");
    _platform.stage().add(_sample);
  }
  void click() {
    _platform.stage().pointerPressed({512, 384});
    _platform.stage().pointerReleased({512, 384});
  }
  Times run(double seconds) {
    om::Image window(1920, 1080);
    Times times;
    for (double left = seconds; left > 0; left -= om::Clock::FRAME, ++times.turns) {
      const auto start = Clock::now();
      _platform.turn(om::Clock::FRAME);
      _platform.stage().draw(window);
      const double before = millisecondsSince(start);
      const auto scene = _platform.stage().scene();
      if (scene->changed()) times.frames.push_back(before + om::sceneMilliseconds(scene, 1920, 1080));
    }
    std::sort(times.frames.begin(), times.frames.end());
    return times;
  }

 private:
  om::Platform _platform{{.host = std::make_unique<om::MemoryHost>(),
                          .http = std::make_unique<om::CurlHttp>(),
                          .sound = std::make_unique<om::SilentSound>(),
                          .resources = RESOURCES_FOLDER}};
  om::Ref<om::Sprite> _sample;
};

double timeToFirstPicture() {
  const auto start = Clock::now();
  std::ostringstream trouble;
  om::Player player(om::beginProgram, trouble);
  player.play(om::Script::read("start"));
  om::Image window(1920, 1080);
  player.platform().turn(om::Clock::FRAME);
  player.platform().stage().draw(window);
  return millisecondsSince(start);
}

void print(const char* name, const Times& times) {
  const auto part = [&](double share) {
    if (times.frames.empty()) return 0.0;
    return times.frames[static_cast<std::size_t>(share * static_cast<double>(times.frames.size() - 1))];
  };
  std::printf("%-36s %7.2f %7.2f %7.2f %7zu %7d\n", name, part(0.5), part(0.95), part(1), times.frames.size(),
              times.turns);
}

// In megabytes, now.
double memory() {
  std::ifstream file("/proc/self/statm");
  double pages = 0;
  file >> pages >> pages;
  return pages * static_cast<double>(sysconf(_SC_PAGESIZE)) / (1 << 20U);
}

void measureSpace() {
  Space space;
  print("the board in space", space.run(14));
  print("the board at rest", space.run(4));
  space.click();
  space.run(5);
  print("a question in space", space.run(4));
  const auto visits = [&space](int count) {
    for (int i = 0; i < count; ++i) {
      space.visit();
      space.run(0.1);
    }
    return memory();
  };
  const double before = visits(5);
  std::printf("twenty visits to the board leave %.1f MB\n", visits(20) - before);
}

}  // namespace

int main() {
  std::freopen("/dev/null", "w", stderr);
  std::printf("first picture after %.0f ms\n", timeToFirstPicture());
  std::printf("%-36s %7s %7s %7s %7s %7s\n", "ms a frame at 1920 x 1080", "median", "95th", "worst", "drawn", "of");
  for (const Scene& scene : SCENES) print(scene.name, play(scene));
  measureSpace();
  rusage usage{};
  getrusage(RUSAGE_SELF, &usage);
  std::printf("peak memory %ld MB\n", usage.ru_maxrss / 1024);
}
