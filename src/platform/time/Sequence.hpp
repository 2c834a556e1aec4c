#pragma once

#include <exception>
#include <memory>
#include <utility>
#if __has_include(<coroutine>)
#include <coroutine>
namespace om::coroutines {
using std::coroutine_handle;
using std::suspend_never;
}  // namespace om::coroutines
#else  // the compiler for the browser
#include <experimental/coroutine>
namespace om::coroutines {
using std::experimental::coroutine_handle;
using std::experimental::suspend_never;
}  // namespace om::coroutines
#endif

#include "platform/Owner.hpp"
#include "platform/Platform.hpp"

namespace om {

// What a member function of an Owner returns when it takes its time: in it, `co_await 0.5;` goes on half a second
// later.
//
//   Sequence SumCheck::show() {
//     co_await speak(*this, sentence());  // whatever returns the seconds it takes
//     tween(*_sum, 0.3).alpha(1);
//     co_await 0.3;
//     completeCheck();
//   }
//
// It runs at once, up to the first co_await, and belongs to the object: when that dies or is released, the sequence
// ends at the co_await where it stands. Three traps: parameters go by value, as the caller's are gone after the first
// co_await; and GCC 12 takes no brace list in the statement of a co_await and mishandles a choice (a ? b : c) with a
// temporary there, so work such things out in a line before.
class Sequence {
 public:
  class promise_type {  // NOLINT(readability-identifier-naming)
   public:
    // The object whose member function this is, then the arguments.
    template <class Self, class... Arguments>  // GCC 12 does not convert Self to its base
    explicit promise_type(Self& self, const Arguments&... /*arguments*/) : _owner(self), _life(self.life()) {}

    Sequence get_return_object() { return {}; }
    coroutines::suspend_never initial_suspend() noexcept { return {}; }
    coroutines::suspend_never final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() {
      Platform::current().guard([error = std::current_exception()] { std::rethrow_exception(error); });
    }

    auto await_transform(double seconds) { return Wait{*this, seconds}; }

   private:
    // What is still to come; forgotten, it is cleared away.
    class Rest {
     public:
      explicit Rest(coroutines::coroutine_handle<> at) : _at(at) {}
      ~Rest() {
        if (_at) _at.destroy();
      }
      Rest(const Rest&) = delete;
      Rest& operator=(const Rest&) = delete;
      void run() { std::exchange(_at, nullptr).resume(); }

     private:
      coroutines::coroutine_handle<> _at;
    };

    struct Wait {
      promise_type& promise;
      double seconds;
      [[nodiscard]] bool await_ready() const noexcept { return false; }
      void await_suspend(coroutines::coroutine_handle<> handle) const {
        const auto rest = std::make_shared<Rest>(handle);
        if (!promise._life.expired()) promise._owner.after(seconds, [rest] { rest->run(); });
      }
      void await_resume() const {}
    };

    Owner& _owner;
    std::weak_ptr<const void> _life;
  };
};

}  // namespace om
