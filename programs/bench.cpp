/*
 * Plays scripts with the whole program and prints how long its frames take, in elapsed and in
 * processor time, and how much memory it holds. main() makes one Screen for the whole run and a
 * new Program for each scene. The player calls back for each turn, and Screen::turn moves the
 * platform on, draws what has changed and notes the times. Each call of play() returns the times
 * gathered since the last one, so a scene's way is played first and its times are dropped. The
 * window layers are built on a program's stage and must be gone before that program is.
 */
#include <sys/resource.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <optional>
#include <sstream>
#include <string>
#include <utility>
#include <vector>

#include "platform/Platform.hpp"
#include "platform/desktop/WindowLayers.hpp"
#include "playing/Player.hpp"
#include "start/BeginProgram.hpp"

namespace {

using Clock = std::chrono::steady_clock;

double millisecondsSince(Clock::time_point start) {
  return std::chrono::duration<double, std::milli>(Clock::now() - start).count();
}

// Both scripts run in the same Program, so what the first leaves behind, even a pointer still
// pressed, holds at the start of the second.
struct Scene {
  const char* name = "";
  const char* way = "";  // to where it becomes busy
  const char* measured = "";
  const char* task = nullptr;  // number 1, where the practice server has none so large
};

// Only the last scene brings a task of its own. It starts taskID=1, the number under which
// folderWith writes it.
constexpr Scene SCENES[] = {
    {"sign-in at rest", "await shown \"Account #\"\nwait 2", "wait 2"},
    {"the task of a preview comes", "start taskID=5119\nwait 0.2", "wait 8"},
    {"tasks come and go", "signin mia bricks\nawait shown goButton\nwait 1.5",
     "click goButton\nawait shown tray 10\nwait 1\ndrag tray 6 to blank 1\n"
     "await shown CheckBtn\nclick CheckBtn\nawait shown tray 9\nwait 1"},
    {"the menu of the demonstration", "signin teacher chalk\nawait text \"Staff member\"\nwait 1",
     "key Enter\nawait shown DemoMenuButton1\nwait 2\nclick DemoMenuButton1\nawait text \"Stage 2: Dot cards to 10\"\n"
     "click InfoButton\nwait 2"},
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
  // The stream is a temporary and closes at the end of this statement, so the file is complete
  // before a player reads it. A later call overwrites it.
  std::ofstream(folder / "tasks/large.json") << "{\"1\": " << task << "}";
  return folder;
}

// Of all threads together. What else runs on the machine adds nothing to it.
double busyMilliseconds() {
  // The processor time of the process, which can exceed the time elapsed when several threads work
  // at once.
  timespec time{};
  clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

// A turn that draws adds one entry to both lists; one that draws nothing only raises the count.
// Once taken() has sorted them, the same index no longer means the same frame.
struct Times {
  // Of the turns in which something was drawn:
  std::vector<double> frames;
  std::vector<double> busy;
  int turns = 0;
};

// What a user has before them: the program's window, as large as a large screen. Without a display it is hidden, but
// all else is done.
class Screen {
 public:
  explicit Screen(bool card) : _window("bench", {1920, 1080}, card) {}

  // A window shows nothing before it has been opened and drawn once more.
  void expose() { _layers->draw(true); }
  // Everything new from the next frame on, as after a start.
  void clear() { _layers.reset(); }

  // Lets time pass and shows what has changed, as the program does.
  void turn(om::Platform& platform, double seconds) {
    // Both clocks start before the platform's turn, so a frame's time holds the program's own work
    // as well as the drawing.
    const auto start = Clock::now();
    const double busy = busyMilliseconds();
    platform.turn(seconds);
    // Built only now because the stage belongs to the player's platform. After clear() the next
    // turn builds the layers again, on the stage of that moment.
    if (!_layers) _layers.emplace(_window, platform.stage());
    ++_times.turns;
    if (_layers->draw(false)) {
      _times.frames.push_back(millisecondsSince(start));
      _times.busy.push_back(busyMilliseconds() - busy);
    }
    // Stands after both clocks have been read, so what it takes is in neither list.
    _window.show();
  }
  Times taken() {
    // print() reads its percentiles by index and needs the lists in order.
    for (auto* const list : {&_times.frames, &_times.busy}) std::sort(list->begin(), list->end());
    // Leaves empty times behind, so the next script counts from zero.
    return std::exchange(_times, {});
  }
  [[nodiscard]] bool plain() const { return _window.plain(); }

 private:
  // Declared before the layers, which are made with it and so are destroyed first.
  om::Window _window;
  std::optional<om::WindowLayers> _layers;
  Times _times;
};

// The program on the screen, driven by a script.
class Program {
 public:
  // The two callbacks hold this object's address, which is why it can't be copied. The platform is
  // asked for anew at every turn, not kept.
  explicit Program(Screen& screen) : _screen(screen) {
    _player.turn = [this](double seconds) { _screen.turn(_player.platform(), seconds); };
    _player.hands = [this](const std::string& line) {
      if (line.find("start") != std::string::npos) _screen.clear();
    };
  }
  // Runs before the members are destroyed: the layers go while the player and its stage still
  // exist.
  ~Program() { _screen.clear(); }
  Program(const Program&) = delete;
  Program& operator=(const Program&) = delete;

  // A script that fails prints its trouble, and the times up to that point are returned all the
  // same.
  Times play(const std::string& script) {
    if (!_player.play(om::Script::read(script))) std::printf("%s\n", _trouble.str().c_str());
    return _screen.taken();
  }
  void useTask(const std::string& task) { _player.contentFolder = folderWith(task); }

 private:
  Screen& _screen;
  // Must stand before the player, which is given it when made.
  std::ostringstream _trouble;
  om::Player _player{om::beginProgram, _trouble};
};

// Expects sorted lists. The columns are median, 95 % and worst of the elapsed times, median and
// worst of the processor times, then the turns that drew and all turns.
void print(const char* name, const Times& times) {
  const auto part = [](const std::vector<double>& sorted, double share) {
    // With 200 entries the 95 % is at 0.95 * 199 = 189.05, so index 189. An empty list gives 0, as
    // size() - 1 would wrap around.
    return sorted.empty() ? 0.0 : sorted[static_cast<std::size_t>(share * static_cast<double>(sorted.size() - 1))];
  };
  std::printf("%-36s %7.2f %7.2f %7.2f %7.2f %7.2f %7zu %7d\n", name, part(times.frames, 0.5), part(times.frames, 0.95),
              part(times.frames, 1), part(times.busy, 0.5), part(times.busy, 1), times.frames.size(), times.turns);
}

// In megabytes, now.
double memory() {
  std::ifstream file("/proc/self/statm");
  double pages = 0;
  // The first number is the whole address space, the second what is resident. Reading twice into
  // the same variable keeps the second: 25600 pages of 4096 bytes are 100 MB.
  file >> pages >> pages;
  return pages * static_cast<double>(sysconf(_SC_PAGESIZE)) / (1 << 20U);
}

// One Program plays all of it, so each script goes on where the last one stopped.
void measureSpace(Screen& screen) {
  Program program(screen);
  print("the board appears", program.play("signin mia bricks\nwait 1"));
  print("the piece walks", program.play("wait 11"));
  print("the board at rest", program.play("wait 4"));
  program.play("start\nsignin max finish\nawait text \"Mastery Round Activated!\"\nwait 5\nclick goButton\nwait 3");
  print("a question in space", program.play("key 1\nwait 4"));
  const auto visits = [&program](int count) {
    for (int i = 0; i < count; ++i) program.play("start\nsignin mia bricks\nwait 1");
    return memory();
  };
  // Three visits come first, so that what is set up once and then kept doesn't count as left
  // behind by the ten.
  const double before = visits(3);
  std::printf("ten visits to the board leave %.1f MB\n", visits(10) - before);
}

}  // namespace

// bench [opengl] [WORDS]: as on a machine with a graphics card, even if it has none; only scenes named so, or those in
// "space".
int main(int count, char** words) {
  const bool card = count > 1 && std::string(words[1]) == "opengl";
  // The flag counts as 0 or 1 and moves the place of the words: they are words[2] after "opengl",
  // otherwise words[1].
  const std::string only = count > 1 + card ? words[1 + card] : "";
  const auto start = Clock::now();
  const bool display = std::getenv("DISPLAY") != nullptr || std::getenv("WAYLAND_DISPLAY") != nullptr;
  // Has to be set before the window is made, since SDL chooses its video driver when it starts.
  if (!display) setenv("SDL_VIDEODRIVER", "offscreen", 1);
  // A display may take minutes: each scene is told at once, and Ctrl+C ends it.
  std::setvbuf(stdout, nullptr, _IOLBF, 0);
  // Otherwise SDL would turn Ctrl+C into an event of its own, and the run wouldn't end.
  setenv("SDL_NO_SIGNAL_HANDLERS", "1", 1);
  // Only the tables are to be seen. Trouble with a script still shows, because Program prints it
  // to stdout.
  std::freopen("/dev/null", "w", stderr);
  // Made outside the scenes and before any Program, so one window serves them all and outlives
  // them.
  Screen screen(om::Window::hasGraphicsCard() || card);
  {
    Program program(screen);
    // The short wait lets a turn pass: expose() uses the layers, and the first turn makes them.
    program.play("start\nwait 0.01");
    screen.expose();
    std::printf("first picture after %.0f ms, %s, drawn by %s\n", millisecondsSince(start),
                display ? "in a window" : "in a hidden window", screen.plain() ? "the processor" : "OpenGL");
    const Times coming = program.play("await shown \"Account #\"\nwait 1");
    std::printf("the sign-in takes %.0f MB\n", memory());
    std::printf("%-36s %7s %7s %7s %7s %7s %7s %7s\n", "ms a frame at 1920 x 1080", "median", "95th", "worst", "busy",
                "worst", "drawn", "of");
    print("the sign-in comes", coming);
  }
  for (const Scene& scene : SCENES) {
    if (std::string(scene.name).find(only) == std::string::npos) continue;
    Program program(screen);
    // Before the first script, so that the player knows the folder when the task is started.
    if (scene.task != nullptr) program.useTask(scene.task);
    // The times returned here are dropped on purpose; only the measured script counts.
    program.play(scene.way);
    print(scene.name, program.play(scene.measured));
  }
  if (std::string("space").find(only) != std::string::npos) measureSpace(screen);
  rusage usage{};
  getrusage(RUSAGE_SELF, &usage);
  // Linux gives this figure in kilobytes.
  std::printf("peak memory %ld MB\n", usage.ru_maxrss / 1024);
}
