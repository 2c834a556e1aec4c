#pragma once

#include <array>
#include <cstddef>
#include <cstring>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "event/EventName.hpp"
#include "platform/Owner.hpp"

namespace om {

// The one event bus. A dispatch runs the hearers at once, in the order in which they registered, and ends before it
// returns; what a hearer raises inside it runs to its end first. Who registers during a dispatch hears the next one;
// who is removed during it is still told, unless it has died or was released.
//
//   _dispatcher.addEventListener(AppEvent::CHANGE_VIEW, *this, &LoginController::onChangeView);
//   _dispatcher.dispatchEvent(AppEvent::CHANGE_VIEW, "board");
//
// A handler takes the data, or nothing.
class GlobalDispatcher {
 public:
  static GlobalDispatcher& getInstance();
  GlobalDispatcher(const GlobalDispatcher&) = delete;
  GlobalDispatcher& operator=(const GlobalDispatcher&) = delete;

  // Registering the same handler again changes nothing; it keeps its place.
  template <class Data, class Hearer, class Handler>
  requires std::is_member_function_pointer_v<Handler>
  void addEventListener(EventName<Data> name, Hearer& hearer, Handler handler) {
    const auto run = [&hearer, handler](const void* data) {
      if constexpr (std::is_invocable_v<Handler, Hearer&>) {
        (hearer.*handler)();
      } else {
        (hearer.*handler)(*static_cast<const Data*>(data));
      }
    };
    add(name.value, Registration{identity(hearer, handler), hearer.life(), run});
  }

  // With a function or a lambda instead. A lambda is known by its place in the source.
  template <class Data, class Run>
  requires(!std::is_member_function_pointer_v<Run>) void addEventListener(EventName<Data> name, const Owner& hearer,
                                                                          Run run) {
    Identity identity{&hearer, &typeid(Run), {}};
    if constexpr (std::is_pointer_v<Run>) std::memcpy(identity.handler.data(), &run, sizeof(Run));
    const auto tell = [run = std::move(run)](const void* data) {
      using Takes = std::is_invocable<const Run&, std::add_lvalue_reference_t<const Data>>;
      if constexpr (std::conjunction_v<std::negation<std::is_void<Data>>, Takes>) {
        run(*static_cast<const Data*>(data));
      } else {
        run();
      }
    };
    add(name.value, Registration{identity, hearer.life(), tell});
  }

  template <class Data, class Hearer, class Handler>
  void removeEventListener(EventName<Data> name, Hearer& hearer, Handler handler) {
    remove(name.value, identity(hearer, handler));
  }

  template <class Data>
  void dispatchEvent(EventName<Data> name, const std::type_identity_t<Data>& data) {
    dispatch(name.value, &data);
  }
  void dispatchEvent(EventName<void> name) { dispatch(name.value, nullptr); }

  // Runs once the outermost dispatch under way has ended; at once when there is none.
  void afterDispatch(std::function<void()> run);

 private:
  struct Identity {
    const void* hearer = nullptr;
    const std::type_info* type = nullptr;
    std::array<std::byte, 2 * sizeof(void*)> handler = {};
    friend bool operator==(const Identity& a, const Identity& b) {
      return a.hearer == b.hearer && *a.type == *b.type && a.handler == b.handler;
    }
  };
  struct Registration {
    Identity identity;
    std::weak_ptr<const void> life;
    std::function<void(const void*)> run;
  };

  template <class Hearer, class Handler>
  static Identity identity(const Hearer& hearer, Handler handler) {
    static_assert(std::is_member_function_pointer_v<Handler> && sizeof(Handler) <= 2 * sizeof(void*));
    Identity result{static_cast<const Owner*>(&hearer), &typeid(Handler), {}};
    std::memcpy(result.handler.data(), &handler, sizeof(Handler));
    return result;
  }

  GlobalDispatcher() = default;
  void add(std::string_view name, Registration registration);
  void remove(std::string_view name, const Identity& identity);
  void dispatch(std::string_view name, const void* data);

  std::map<std::string, std::vector<Registration>, std::less<>> _hearers;
  std::vector<std::function<void()>> _after;
  int _depth = 0;
};

}  // namespace om
