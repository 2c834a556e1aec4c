/*
 * Runs the practice server until Ctrl+C or a request to terminate. The command line is read first,
 * into folders and a port, and anything not understood ends the program with the usage text. Then
 * the two signals are blocked, the server is made and begins to listen, and the main thread sleeps
 * until one of them comes. Returning from main destroys the server.
 */
#include <csignal>
#include <cstdlib>
#include <iostream>
#include <optional>
#include <string>
#include <vector>

#include "platform/Numbers.hpp"
#include "server/HttpServer.hpp"

namespace {

constexpr auto USE = R"(practice-server [--port NUMBER] [--web FOLDER] [--school FILE]

Answers the program on this machine, until it is ended.
  --port NUMBER   where it listens; 8737 if not given, 0 for any free port
  --web FOLDER    offers the browser version in the folder, too
  --school FILE   where it keeps what pupils have done, if not in the user's data folder; "" keeps nothing
)";

struct Options {
  om::PracticeServer::Folders folders;
  int port = 8737;
};

// Where programs keep what belongs to their user.
std::string userFolder(const char* variable, const std::string& usual) {
  const char* const folder = std::getenv(variable);
  // Only an absolute path counts. Otherwise the usual folder under HOME is taken, or under the
  // current folder if there is no HOME.
  if (folder && *folder == '/') return std::string(folder) + "/orvanta-math";
  const char* const home = std::getenv("HOME");
  return (home ? home : ".") + usual + "/orvanta-math";
}

// Nothing when one is not known or has no proper value.
std::optional<Options> readOptions(const std::vector<std::string>& words) {
  Options options{.folders = {.kept = userFolder("XDG_CACHE_HOME", "/.cache"),
                              .effects = std::string(RESOURCES_FOLDER) + "/sounds",
                              .records = userFolder("XDG_DATA_HOME", "/.local/share") + "/school.db"}};
  // Every option has a value, so an odd number of words can't be right.
  if (words.size() % 2 != 0) return std::nullopt;
  for (std::size_t i = 0; i < words.size(); i += 2) {
    const std::string& value = words[i + 1];
    if (words[i] == "--port") {
      options.port = om::toInt(value);
      // The number is turned back into text and compared, which refuses "080" or "80x".
      if (std::to_string(options.port) != value || options.port < 0 || options.port > 65535) return std::nullopt;
    } else if (words[i] == "--web") {
      options.folders.web = value;
    } else if (words[i] == "--school") {
      options.folders.records = value;
    } else {
      return std::nullopt;
    }
  }
  return options;
}

}  // namespace

int main(int count, char** arguments) {
  const std::vector<std::string> words(arguments + 1, arguments + count);
  if (words == std::vector<std::string>{"--help"}) {
    std::cout << USE;
    return 0;
  }
  const auto options = readOptions(words);
  if (!options) {
    std::cerr << USE;
    return 2;
  }

  // Before any thread begins, so that only the wait below hears them.
  sigset_t ends;
  sigemptyset(&ends);
  sigaddset(&ends, SIGINT);
  sigaddset(&ends, SIGTERM);
  // Threads inherit this mask. Without it a signal could end the process before sigwait takes it.
  pthread_sigmask(SIG_BLOCK, &ends, nullptr);

  om::HttpServer http(options->folders, [](const std::string& line) { std::cout << line << std::endl; });
  if (!http.listen(options->port)) {
    std::cerr << "Port " << options->port << " is taken.\n";
    return 1;
  }
  // Asks the server for the port, since with --port 0 the number is known only once it listens.
  std::cout << "The practice server listens at http://127.0.0.1:" << http.port() << "/" << std::endl;
  int signal = 0;
  sigwait(&ends, &signal);
  return 0;
}
