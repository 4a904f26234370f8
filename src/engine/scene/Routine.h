#pragma once

#include <coroutine>
#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <utility>

#include "engine/base/Object.h"

class Component;
struct RunningRoutine;

// Work that takes more than one frame:
//
//   Routine Blink() {
//     co_await Seconds(0.5);      // game time; RealSeconds(x) ignores a stopped game
//     co_await NextFrame();
//     co_await Until(done);       // goes on at once when it already holds
//     co_await Fade();            // another routine
//     co_await EndOfFrame();      // after drawing
//     bool isLast = co_await Draw();
//   }
//   Start(Blink());
//
// What is awaited may return something: RoutineOf<bool> Draw() { ... co_return true; }
//
// g++ 12 destroys a lambda with captures or an aggregate written inside a co_await expression
// twice: name it first. The same happens to a text that `a ? co_await b : c` returns.
template <class Value>
class RoutineOf;
using Routine = RoutineOf<void>;

// What the promises of all routines share.
struct RoutinePromise {
  std::coroutine_handle<> outer;  // the routine that awaits this one
  std::exception_ptr error;

  std::suspend_always initial_suspend() noexcept { return {}; }
  struct Finish {
    bool await_ready() noexcept { return false; }
    template <class Promise>
    std::coroutine_handle<> await_suspend(std::coroutine_handle<Promise> ended) noexcept {
      return ended.promise().End();
    }
    void await_resume() noexcept {}
  };
  Finish final_suspend() noexcept { return {}; }
  void unhandled_exception() { error = std::current_exception(); }

  // Each returns what goes on now.
  std::coroutine_handle<> Begin(std::coroutine_handle<> self, std::coroutine_handle<> awaiting);
  std::coroutine_handle<> End() noexcept;
};

template <class Value>
struct RoutineResult : RoutinePromise {
  std::optional<Value> value;
  void return_value(Value returned) { value = std::move(returned); }
  Value Take() { return std::move(*value); }
};
template <>
struct RoutineResult<void> : RoutinePromise {
  void return_void() {}
  void Take() {}
};

template <class Value>
class [[nodiscard]] RoutineOf {
 public:
  struct promise_type : RoutineResult<Value> {
    RoutineOf get_return_object() { return RoutineOf(Handle::from_promise(*this)); }
  };

  RoutineOf(RoutineOf&& other) noexcept : handle(std::exchange(other.handle, nullptr)) {}
  ~RoutineOf() {
    if (handle) handle.destroy();
  }

  // Awaiting a routine runs it as part of this one.
  bool await_ready() { return false; }
  std::coroutine_handle<> await_suspend(std::coroutine_handle<> outer) {
    return handle.promise().Begin(handle, outer);
  }
  Value await_resume() {
    if (auto& error = handle.promise().error) std::rethrow_exception(error);
    return handle.promise().Take();
  }

 private:
  friend class Routines;
  using Handle = std::coroutine_handle<promise_type>;
  explicit RoutineOf(Handle handle) : handle(handle) {}
  Handle handle;
};

// Stops a routine from outside or from within; harmless once it has ended.
class RoutineHandle {
 public:
  RoutineHandle() = default;
  void Stop();
  bool Running() const;

 private:
  friend class Routines;
  std::weak_ptr<RunningRoutine> running;
};

// What a routine waits for: a frame, a time or a condition.
class Wait {
 public:
  enum class For : uint8_t { Frame, GameTime, RealTime, Condition, FrameEnd };

  Wait(For what, double seconds) : what(what), until(seconds) {}
  explicit Wait(std::function<bool()> condition)
      : what(For::Condition), condition(std::move(condition)) {}
  Wait(const Wait&) = delete;

  bool await_ready() { return what == For::Condition && condition(); }
  void await_suspend(std::coroutine_handle<>);
  void await_resume() {}
  bool Over() const;

 private:
  For what;
  double until = 0;
  int64_t since = 0;  // the frame in which the wait began
  std::function<bool()> condition;
};

inline Wait NextFrame() { return Wait(Wait::For::Frame, 0); }
inline Wait EndOfFrame() { return Wait(Wait::For::FrameEnd, 0); }
inline Wait Seconds(double seconds) { return Wait(Wait::For::GameTime, seconds); }
inline Wait RealSeconds(double seconds) { return Wait(Wait::For::RealTime, seconds); }
inline Wait Until(std::function<bool()> condition) { return Wait(std::move(condition)); }

// All running routines, stepped by the frame loop in the order in which they began to wait.
class Routines {
 public:
  static RoutineHandle Start(Component* owner, Routine routine);
  static void StopAll(const Component* owner);
  static void Step();
  static void StepFrameEnd();
  static size_t Count();  // of those that wait
};
