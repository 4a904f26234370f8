/*
 * Runs coroutines that belong to components. Start runs a routine at once up to its first wait,
 * which puts it in one of two lists; Step and StepFrameEnd resume those whose wait is over. The
 * `executing` stack tells the promise and Wait which routine is running, so they must only be used
 * from within Resume.
 */
#include "engine/scene/Routine.h"

#include <algorithm>
#include <vector>

#include "engine/base/Acting.h"
#include "engine/base/Guard.h"
#include "engine/base/Time.h"
#include "engine/scene/Node.h"

struct RunningRoutine {
  Ref<Component> owner;
  Routine routine;                  // the outermost
  std::coroutine_handle<> current;  // the innermost
  Wait* wait = nullptr;
  const Cause cause;
  bool executing = false, ended = false;

  RunningRoutine(Component* owner, Routine begun, std::coroutine_handle<> handle)
      : owner(owner), routine(std::move(begun)), current(handle), cause(Acting::Now().For(owner)) {}

  void Resume() {
    Acting acting(cause);
    executing = true;
    wait = nullptr;
    current.resume();
    executing = false;
    // Freed only now, when control has left the coroutine.
    if (ended) Free();
  }
  // Returns whether the routine may resume. Its condition may do anything, even stop the routine.
  bool IsWaitOver() {
    Acting acting(cause);
    bool over = false;
    executing = true;
    // A condition that throws ends its routine.
    if (!Guarded("routine's condition", [&] { over = wait->Over(); })) ended = true;
    executing = false;
    if (ended) Free();
    return over && !ended;
  }
  // A routine that stops itself runs on to its next wait.
  void Stop() {
    ended = true;
    if (!executing) Free();
  }

 private:
  void Free() {
    // Moved into a local, so the routine is let go when this returns. The guard catches what
    // `await_resume` throws.
    Routine done = std::move(routine);
    Guarded("routine", [&] { done.await_resume(); });
  }
};

namespace {

using Running = std::shared_ptr<RunningRoutine>;
std::vector<Running> waiting, waitingForFrameEnd;
std::vector<Running> executing;  // the last one runs now; it was started by the one before it

void Resume(Running next) {
  executing.push_back(next);
  next->Resume();
  executing.pop_back();
}

// Resumes the routines whose wait is over. The others stay in the list throughout, so that StopAll
// finds them; new waits are appended.
void StepList(std::vector<Running>& list) {
  // Waits appended during the pass lie beyond `count` and are left for the next one.
  size_t count = list.size(), kept = 0;
  for (size_t i = 0; i < count; ++i) {
    // Holds its own share, because resuming may append to the list and move its storage.
    Running each = list[i];
    if (each->ended) continue;
    if (each->IsWaitOver())
      Resume(each);
    else if (!each->ended)
      list[kept++] = each;
  }
  // If only B of A, B, C is over, the front becomes A, C and the third slot is erased; appended
  // waits close up behind.
  list.erase(list.begin() + ptrdiff_t(kept), list.begin() + ptrdiff_t(count));
}

}  // namespace

std::coroutine_handle<> RoutinePromise::Begin(std::coroutine_handle<> self,
                                              std::coroutine_handle<> awaiting) {
  // Remembers who awaits this routine, so that End can hand control back to it.
  outer = awaiting;
  return executing.back()->current = self;
}

std::coroutine_handle<> RoutinePromise::End() noexcept {
  if (outer) return executing.back()->current = outer;
  executing.back()->ended = true;
  // The outermost routine has nobody to go on with, so control returns to RunningRoutine::Resume,
  // which frees it.
  return std::noop_coroutine();
}

void Wait::await_suspend(std::coroutine_handle<>) {
  since = Time::Frame();
  // `until` starts as a duration and becomes a point in time here.
  if (what == For::GameTime) until += Time::Game();
  if (what == For::RealTime) until += Time::Real();
  executing.back()->wait = this;
  (what == For::FrameEnd ? waitingForFrameEnd : waiting).push_back(executing.back());
}

bool Wait::Over() const {
  if (what == For::FrameEnd) return true;
  // Except at the frame's end, a wait lasts at least until the next frame, even for zero seconds
  // or a condition that already holds.
  if (since == Time::Frame()) return false;
  // Frames add up with rounding errors far below a frame's length.
  if (what == For::GameTime) return Time::Game() >= until - 1e-6;
  if (what == For::RealTime) return Time::Real() >= until - 1e-6;
  return what == For::Frame || condition();
}

RoutineHandle Routines::Start(Component* owner, Routine routine) {
  if (owner && owner->Retired()) return {};
  if (owner && !owner->node->Active()) {
    Log::Warning("A routine was not started, because {} is inactive", owner->node->Name());
    return {};
  }
  // Read before `routine` is moved from.
  auto handle = routine.handle;
  auto running = std::make_shared<RunningRoutine>(owner, std::move(routine), handle);
  RoutineHandle result;
  result.running = running;
  Resume(std::move(running));
  return result;
}

void Routines::StopAll(const Component* owner) {
  // Works on a copy, as stopping a routine may run code that changes the lists. Routines in their
  // first run are found only in `executing`.
  auto all = waiting;
  all.insert(all.end(), waitingForFrameEnd.begin(), waitingForFrameEnd.end());
  all.insert(all.end(), executing.begin(), executing.end());
  for (auto& each : all)
    if (!each->ended && each->owner == owner) each->Stop();
}

void Routines::Step() { StepList(waiting); }
void Routines::StepFrameEnd() { StepList(waitingForFrameEnd); }

size_t Routines::Count() {
  // Stopped routines stay listed until the next step, so they are left out.
  auto alive = [](auto& each) { return !each->ended; };
  return size_t(std::ranges::count_if(waiting, alive) +
                std::ranges::count_if(waitingForFrameEnd, alive));
}

void RoutineHandle::Stop() {
  // The handle does not keep the routine alive; once it is gone, or if none was started, this does
  // nothing.
  if (auto routine = running.lock(); routine && !routine->ended) routine->Stop();
}

bool RoutineHandle::Running() const {
  auto routine = running.lock();
  return routine && !routine->ended;
}
