/*
 * Runs delayed calls, repeated calls, frame callbacks and tweens on one time line that moves only
 * inside advance. Calls wait in a map sorted by time and then by order of asking; a tween enters
 * it once for its start and, unless endless, again for its end. advance hops from one due time to
 * the next, moves the running tweens at each hop and then runs what is due. What has ended is at
 * first only marked, and is cleared away at the end of advance.
 */
#include "platform/time/Clock.hpp"

#include <algorithm>
#include <cmath>
#include <map>

#include "platform/Platform.hpp"
#include "platform/time/TweenState.hpp"

namespace om {

namespace {

using Time = long long;  // microseconds, so that equal times are equal

Time toTime(double seconds) { return std::llround(seconds * 1e6); }

struct Call {
  std::weak_ptr<const void> life = {};
  std::shared_ptr<Link> link = {};
  std::function<void()> run = {};
  Time period = 0;  // 0: once
  int more = 0;     // negative: without end
  Tween::State* tween = nullptr;

  // A tween's call has no link, so the tween has to be asked first.
  [[nodiscard]] bool ended() const { return tween ? tween->over : !link->wanted || life.expired(); }
};

}  // namespace

struct Clock::State {
  using Place = std::pair<Time, long long>;  // when, and in which order it was asked for

  // The unrounded sum. Rounding each step instead would drift: sixty steps of 1/60 second, at
  // 16667 microseconds each, make 1000020.
  double exact = 0;
  Time now = 0;
  long long orders = 0;
  long long frames = 0;
  bool advancing = false;
  std::map<Place, Call> calls;
  std::vector<Call> eachFrame;
  std::vector<std::unique_ptr<Tween>> tweens;
  std::vector<Tween::State*> fresh;  // asked for, but perhaps still being told what to do

  // Worked out from the count, not added up, so frames fall at 16667, 33333 and 50000.
  [[nodiscard]] Time nextFrame() const { return toTime(static_cast<double>(frames + 1) * FRAME); }

  void schedule() {
    for (Tween::State* const tween : std::exchange(fresh, {})) {
      if (tween->gone()) {
        tween->over = true;
        continue;
      }
      // weak_from_this gives something only once a shared_ptr holds the target, so this is done
      // here and not in add.
      if (tween->target) tween->alive = tween->target->weak_from_this();
      tween->scheduled = true;
      tween->begins = tween->asked + toTime(tween->delay);
      tween->length = toTime(tween->seconds);
      calls.emplace(Place{tween->begins, tween->order}, Call{.tween = tween});
    }
  }

  void moveTweens() {
    // By index: what a tween sets may begin others.
    for (std::size_t i = 0; i < tweens.size(); ++i) {  // NOLINT(modernize-loop-convert)
      // The state has its own place on the heap, so this reference holds even if the vector grows
      // during moveTo.
      auto& tween = *tweens[i]->_state;
      if (tween.over || !tween.running) continue;
      if (tween.gone()) {
        tween.over = true;
      } else {
        tween.moveTo(now);
      }
    }
  }

  void start(Tween::State& tween) {
    if (tween.over) return;
    if (tween.gone()) {
      tween.over = true;
      return;
    }
    for (const auto& other : tweens) {
      auto& earlier = *other->_state;
      if (&earlier != &tween && earlier.running && !earlier.over && earlier.yieldTo(tween)) earlier.over = true;
    }
    tween.begin();
    // An endless tween gets no end call and runs until something marks it as over.
    if (tween.more >= 0) calls.emplace(Place{std::max(tween.endsAt(), now), tween.order}, Call{.tween = &tween});
  }

  void step(Call& call) {
    if (call.tween) {
      auto& tween = *call.tween;
      // A tween's call comes up twice: the first starts it, the second finishes it. One that is
      // over or gone by then gets no end steps.
      if (!tween.running) {
        start(tween);
      } else if (!tween.over && !tween.gone()) {
        tween.finish();
      }
      return;
    }
    if (!call.ended()) Platform::current().guard(call.run);
  }

  void runNext() {
    const auto first = calls.begin();
    const Place place = first->first;
    Call call = std::move(first->second);
    calls.erase(first);
    const bool again = call.period > 0 && call.more != 0;
    if (again) {
      Call next = call;
      if (next.more > 0) --next.more;
      // Entered before the callback runs and with the same link, so the callback can disconnect
      // its own repetition. With times at 3, more goes 2, 1, 0, which makes three runs.
      calls.emplace(Place{place.first + call.period, place.second}, std::move(next));
    }
    step(call);
  }

  void frame() {
    ++frames;
    moveTweens();
    // A copy, because a callback may add others; those begin with the next frame.
    const auto callbacks = eachFrame;
    for (const auto& call : callbacks) {
      if (!call.ended()) Platform::current().guard(call.run);
    }
  }

  void forget() {
    std::erase_if(eachFrame, [](const Call& call) { return call.ended(); });
    // A finished tween may still be named by a call to come.
    std::erase_if(calls, [](const auto& entry) { return entry.second.ended(); });
    // Only after the calls, whose ended() reads the state of the tween they point to.
    std::erase_if(tweens, [](const auto& tween) { return tween->_state->over; });
  }
};

Clock::Clock() : _state(std::make_unique<State>()) {}
Clock::~Clock() = default;

double Clock::now() const { return static_cast<double>(_state->now) / 1e6; }

void Clock::advance(double seconds) {
  State& state = *_state;
  if (state.advancing) return;
  state.advancing = true;
  state.exact += std::max(seconds, 0.0);
  const Time target = toTime(state.exact);
  for (;;) {
    state.schedule();
    // With no call waiting, target + 1 ends the loop unless a frame is due. A call whose time has
    // already passed counts as due now.
    const Time nextCall = state.calls.empty() ? target + 1 : std::max(state.calls.begin()->first.first, state.now);
    const Time nextFrame = state.nextFrame();
    const Time next = std::min(nextCall, nextFrame);
    if (next > target) break;
    if (next > state.now) {
      state.now = next;
      state.moveTweens();
      continue;  // what a tween set may have begun something
    }
    if (nextCall <= nextFrame) {
      state.runNext();
    } else {
      state.frame();
    }
  }
  state.now = target;
  state.moveTweens();
  // What moveTweens set may have added tweens. fresh has to be emptied before forget, which may
  // destroy a tween that fresh still points to.
  state.schedule();
  state.forget();
  state.advancing = false;
}

double Clock::untilNext() const {
  const State& state = *_state;
  const bool moving = !state.fresh.empty() || !state.eachFrame.empty() ||
                      std::any_of(state.tweens.begin(), state.tweens.end(),
                                  [](const auto& tween) { return tween->_state->running && !tween->_state->over; });
  if (moving) return 0;
  if (state.calls.empty()) return -1;
  return static_cast<double>(std::max<Time>(state.calls.begin()->first.first - state.now, 0)) / 1e6;
}

Connection Clock::call(double seconds, const std::weak_ptr<const void>& life, std::function<void()> run) {
  return repeat(seconds, 1, life, std::move(run));
}

Connection Clock::repeat(double seconds, int times, const std::weak_ptr<const void>& life, std::function<void()> run) {
  const auto link = std::make_shared<Link>();
  const Time period = std::max<Time>(toTime(seconds), 0);
  Call call{.life = life, .link = link, .run = std::move(run)};
  if (times != 1) {
    // At least 1 microsecond, since a period of 0 means once. The first run keeps the period as
    // asked, so with 0 seconds it is due at once.
    call.period = std::max<Time>(period, 1);
    call.more = times > 0 ? times - 1 : -1;
  }
  _state->calls.emplace(State::Place{_state->now + period, _state->orders++}, std::move(call));
  return Connection(link);
}

Connection Clock::eachFrame(const std::weak_ptr<const void>& life, std::function<void()> run) {
  const auto link = std::make_shared<Link>();
  _state->eachFrame.push_back({.life = life, .link = link, .run = std::move(run)});
  return Connection(link);
}

Tween& Clock::add(std::unique_ptr<Tween> tween) {
  auto& state = *tween->_state;
  state.asked = _state->now;
  state.order = _state->orders++;
  _state->fresh.push_back(&state);
  _state->tweens.push_back(std::move(tween));
  return *_state->tweens.back();
}

void Clock::stopTweens(const Sprite& target) {
  for (const auto& tween : _state->tweens) {
    // Only marked, as a loop over the tweens may be under way; its end steps do not run.
    if (tween->_state->target == &target) tween->_state->over = true;
  }
}

void Clock::finishTweensInside(const Sprite& container) {
  // A tween just added has no alive yet and would be passed over below.
  _state->schedule();
  // Collected first, since end steps may add tweens and so upset a loop over the vector.
  std::vector<Tween::State*> found;
  for (const auto& tween : _state->tweens) {
    auto& state = *tween->_state;
    const auto target = state.alive.lock();
    if (!state.over && !state.gone() && target && target->isInside(container)) found.push_back(&state);
  }
  for (Tween::State* const tween : found) {
    // An earlier end step may have stopped this one or released its object.
    if (tween->over || tween->gone()) continue;
    // One still waiting out its delay has to start first, so that earlier tweens give up the
    // properties it is about to set.
    if (!tween->running) _state->start(*tween);
    if (tween->more < 0) {
      tween->over = true;
    } else {
      tween->finish();
    }
  }
}

}  // namespace om
