/*
 * Sets up the parts between program and machine, drives them turn by turn and catches what
 * callbacks throw. The newest Platform is the current one until its destruction puts the one
 * before it back, so they must be destroyed in reverse order.
 */
#include "platform/Platform.hpp"

#include <cstdio>
#include <cstdlib>
#include <string>
#include <typeinfo>

#ifdef __GNUG__
#include <cxxabi.h>
#endif

#include "platform/display/Stage.hpp"
#include "platform/pictures/PictureLibrary.hpp"
#include "platform/text/Fonts.hpp"

namespace om {

namespace {

Platform* installed = nullptr;

std::string typeName(const std::exception& error) {
  int status = 0;
  // The demangled name is allocated with malloc, hence free as the deleter.
  const std::unique_ptr<char, void (*)(void*)> name(
      abi::__cxa_demangle(typeid(error).name(), nullptr, nullptr, &status), std::free);
  return status == 0 ? name.get() : typeid(error).name();
}

}  // namespace

Platform::Platform(Parts parts)
    : _before(std::exchange(installed, this)),
      _host(std::move(parts.host)),
      _http(std::move(parts.http)),
      _resources(std::move(parts.resources)),
      _fonts(std::make_unique<Fonts>(_resources)),
      _pictures(std::make_unique<PictureLibrary>(_resources)),
      _audio(std::move(parts.sound)),
      _stage(make<Stage>()) {}

Platform::~Platform() {
  // The stage and the kept objects go while this platform is still installed, since their
  // destructors may ask for current().
  _stage->end();
  _kept.clear();
  _stage.reset();
  installed = _before;
}

Platform& Platform::current() { return *installed; }

void Platform::turn(double seconds) {
  _http->turn();
  _clock.advance(seconds);
  _stage->settle();
  // What dies now may let go of more.
  while (!_kept.empty()) std::exchange(_kept, {}).clear();
}

void Platform::guard(const std::function<void()>& run) {
  const auto report = [this](const UncaughtError& error) {
    diagnostic("uncaught: " + error.type + " " + error.message);
    if (onUncaught) onUncaught(error);
  };
  try {
    run();
  } catch (const std::exception& error) {
    report({typeName(error), error.what()});
  } catch (...) {
    report({"", "Thrown Object"});
  }
}

void Platform::keepForThisTurn(std::shared_ptr<const void> object) { _kept.push_back(std::move(object)); }

void diagnostic(const std::string& line) { std::fprintf(stderr, "%s\n", line.c_str()); }

}  // namespace om
