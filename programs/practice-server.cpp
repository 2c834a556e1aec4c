// practice-server [--port NUMBER] [--web FOLDER]: answers the program on this machine, until it is ended.
#include <csignal>
#include <cstdio>
#include <iostream>
#include <string>

#include "platform/Numbers.hpp"
#include "server/HttpServer.hpp"

int main(int count, char** arguments) {
  om::PracticeServer::Folders folders{.kept = om::cacheFolder(), .effects = std::string(RESOURCES_FOLDER) + "/sounds"};
  int port = 8737;
  for (int i = 1; i + 1 < count; i += 2) {
    const std::string name = arguments[i];
    if (name == "--port") port = om::toInt(arguments[i + 1]);
    if (name == "--web") folders.web = arguments[i + 1];
  }

  // Before any thread begins, so that only the wait below hears them.
  sigset_t ends;
  sigemptyset(&ends);
  sigaddset(&ends, SIGINT);
  sigaddset(&ends, SIGTERM);
  pthread_sigmask(SIG_BLOCK, &ends, nullptr);

  om::PracticeServer server(folders);
  server.log = [](const std::string& line) { std::cout << line << std::endl; };
  om::HttpServer http(server);
  if (!http.listen(port)) {
    std::cerr << "Port " << port << " is taken.\n";
    return 1;
  }
  std::cout << "The practice server listens at http://127.0.0.1:" << http.port() << "/" << std::endl;
  int signal = 0;
  sigwait(&ends, &signal);
  return 0;
}
