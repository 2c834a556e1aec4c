#pragma once

#include <functional>
#include <type_traits>
#include <utility>

namespace om {

// A function to call with an E; it may also leave the argument out: [this] { close(); }.
template <class E>
class Callback {
 public:
  Callback() = default;

  template <class F>
  requires(std::is_invocable_v<F&, const E&> && !std::is_same_v<std::decay_t<F>, Callback>) Callback(F run)
      : _run(std::move(run)) {}  // NOLINT(google-explicit-constructor)

  template <class F>
  requires(std::is_invocable_v<F&> && !std::is_invocable_v<F&, const E&>) Callback(F run)
      : _run([run = std::move(run)](const E&) mutable { run(); }) {}  // NOLINT(google-explicit-constructor)

  void operator()(const E& event) const {
    if (_run) _run(event);
  }
  explicit operator bool() const { return static_cast<bool>(_run); }

 private:
  std::function<void(const E&)> _run;
};

}  // namespace om
