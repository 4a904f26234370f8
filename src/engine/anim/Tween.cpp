#include "engine/anim/Tween.h"

#include <algorithm>
#include <deque>

#include "engine/base/Acting.h"
#include "engine/base/Guard.h"

// Tolerance, so that rounding errors in sums of frame times never make a tween a frame longer.
constexpr float kTimeRounding = 1e-4f;

struct RunningTween {
  enum class State : uint8_t { Waiting, Moving, Done, Stopped };

  uint32_t generation = 0;
  State state = State::Waiting;
  bool inSequence = false;
  bool finishing = false;
  Ref<Object> target;
  std::function<TweenValue(TweenValue&)> read;
  std::function<void(const TweenValue&)> write;
  TweenValue first, from, to;  // `first`: where the first turn began
  Curve ease;
  float delay = 0, seconds = 0;
  float time = 0;  // in the current turn; negative during the delay
  int loops = 1, turn = 0;
  Loop loop = Loop::Restart;
  std::function<void()> onStart, onStep, onComplete;

  std::vector<RunningTween*> parts;  // of a sequence
  float played = 0;                  // how much of this turn the parts have had
  float latestPart = 0;              // the start time of the part added last

  float Length() const { return delay + seconds * float(loops); }
  bool Moving() const { return state == State::Moving; }

  // Every callback may stop or restart this tween.
  void Advance(float passed) {
    if (state == State::Done || state == State::Stopped) return;
    if (!target) return void(state = State::Stopped);
    time += passed;
    if (time < -kTimeRounding) return;
    if (state == State::Waiting) Begin();
    while (Moving() && seconds > 0 && time >= seconds - kTimeRounding && turn + 1 != loops) {
      ShowTime(seconds);
      if (!Moving()) return;
      time -= seconds;
      ++turn;
      if (loop == Loop::Incremental && read) ShiftToNextIncrement();
      if (!RunsBackwards(turn)) RewindParts();
    }
    if (!Moving()) return;
    bool last = time >= seconds - kTimeRounding;
    ShowTime(last ? seconds : std::max(time, 0.f));
    if (Moving() && onStep) onStep();
    if (!Moving() || !last) return;
    state = State::Done;
    if (onComplete) onComplete();
  }

  void Rewind() {
    if (state == State::Stopped) return;
    RewindParts();
    if (state != State::Waiting && write && target) {
      write(first);
      to = first + (to - from);
    }
    state = State::Waiting;
    time = -delay;
    turn = 0;
  }

 private:
  void Begin() {
    state = State::Moving;
    if (read) first = from = read(to);
    if (onStart) onStart();
  }

  // Reads the value again, so that an endless rotation doesn't grow until it loses precision.
  void ShiftToNextIncrement() {
    TweenValue change = to - from;
    from = read(to);
    to = from + change;
  }

  bool RunsBackwards(int inTurn) const { return loop == Loop::Yoyo && inTurn % 2; }

  void ShowTime(float at) {
    if (RunsBackwards(turn)) at = seconds - at;
    if (write) return WriteBetween(from, to, at);
    ShowParts(at);
  }

  void ShowParts(float at) {
    if (RunsBackwards(turn)) return SeekParts(at);
    float passed = at - played;
    played = at;
    for (size_t i = 0; i < parts.size() && Moving(); ++i) parts[i]->Advance(passed);
  }

  void WriteBetween(const TweenValue& start, const TweenValue& end, float at) {
    double share = ease.At(seconds > 0 ? at / seconds : 1);
    write(start * (1 - share) + end * share);
  }

  // Shows an earlier moment of a sequence whose parts have all played. Several parts may move the
  // same thing, so the later ones are undone first, last to first.
  void SeekParts(float at) {
    for (size_t i = parts.size(); i-- > 0;)
      if (parts[i]->delay >= at) parts[i]->Seek(0);
    for (RunningTween* part : parts)
      if (part->delay < at) part->Seek(at - part->delay);
  }

  // Shows a part that has played as it was `at` seconds after its delay.
  void Seek(float at) {
    if (state != State::Done || !target) return;
    if (at == 0 && write) return write(first);
    int inTurn = seconds > 0 ? std::min(int(at / seconds), loops - 1) : 0;
    at = std::min(at - seconds * float(inTurn), seconds);
    if (RunsBackwards(inTurn)) at = seconds - at;
    if (!write) return SeekParts(at);
    TweenValue change = to - from;
    TweenValue start = loop == Loop::Incremental ? first + change * inTurn : first;
    WriteBetween(start, start + change, at);
  }

  void RewindParts() {
    played = 0;
    for (size_t i = parts.size(); i-- > 0;) parts[i]->Rewind();
  }
};

namespace {

std::deque<RunningTween> pool;  // never moves what it holds
std::vector<RunningTween*> unused, running;

RunningTween& AllocateTween(Ref<Object> target, float seconds) {
  if (unused.empty()) unused.push_back(&pool.emplace_back());
  RunningTween& taken = *unused.back();
  unused.pop_back();
  taken.state = RunningTween::State::Waiting;
  taken.target = target;
  taken.seconds = std::max(seconds, 0.f);
  running.push_back(&taken);
  return taken;
}

void FreeTween(RunningTween* ended) {
  for (RunningTween* part : ended->parts) FreeTween(part);
  RunningTween fresh;
  fresh.generation = ended->generation + 1;
  fresh.state = RunningTween::State::Stopped;
  fresh.parts.swap(ended->parts);  // keeps its memory
  fresh.parts.clear();
  *ended = std::move(fresh);
  unused.push_back(ended);
}

}  // namespace

void Tweens::Update(float seconds) {
  if (seconds <= 0) return;  // the game stands still
  bool anyLeaves = false;
  for (size_t i = 0, count = running.size(); i < count; ++i) {
    RunningTween* tween = running[i];
    if (!tween->inSequence) {
      Acting acting(tween->target);
      if (!Guarded("tween", [&] { tween->Advance(seconds); }))
        tween->state = RunningTween::State::Stopped;
    }
    anyLeaves |= tween->inSequence || tween->state >= RunningTween::State::Done;
  }
  if (!anyLeaves) return;
  // Parts first: they are freed with their sequence.
  std::erase_if(running, [](RunningTween* tween) { return tween->inSequence; });
  std::erase_if(running, [](RunningTween* tween) {
    bool over = tween->state >= RunningTween::State::Done;
    if (over) FreeTween(tween);
    return over;
  });
}

void Tweens::StopAll(const Object* target) {
  for (RunningTween& tween : pool)
    if (tween.target == target) tween.state = RunningTween::State::Stopped;
}

size_t Tweens::Count() { return running.size(); }

Tween::Tween(RunningTween& started) : tween(&started), generation(started.generation) {}

Tween Tween::Start(Ref<Object> target, Read read, Write write, TweenValue end, float seconds) {
  if (!target) return {};
  RunningTween& started = AllocateTween(target, seconds);
  started.read = std::move(read);
  started.write = std::move(write);
  started.to = end;
  return Tween(started);
}

Tween Tween::Sequence(Ref<Object> target) { return Start(target, nullptr, nullptr, {}, 0); }

Tween Tween::Add(Tween part, float start) {
  RunningTween *sequence = Find(), *added = part.Find();
  if (!sequence || !added) return *this;
  added->inSequence = true;
  added->loops = std::abs(added->loops);  // an endless part plays once
  added->delay += start;
  added->time = -added->delay;
  sequence->latestPart = start;
  sequence->seconds = std::max(sequence->seconds, added->Length());
  sequence->parts.push_back(added);
  return *this;
}

Tween Tween::Then(Tween part) { return Add(part, tween ? tween->seconds : 0); }

Tween Tween::With(Tween part) { return Add(part, tween ? tween->latestPart : 0); }

Tween Tween::Wait(float seconds) {
  if (auto* found = Find()) found->seconds += seconds;
  return *this;
}

Tween Tween::Delay(float seconds) {
  if (auto* found = Find()) {
    found->delay = seconds;
    found->time = -seconds;
  }
  return *this;
}

Tween Tween::Ease(const Curve& ease) {
  if (auto* found = Find()) found->ease = ease;
  return *this;
}

Tween Tween::Loops(int count, Loop loop) {
  if (auto* found = Find()) {
    found->loops = count == 0 ? 1 : count;
    found->loop = loop;
  }
  return *this;
}

Tween Tween::OnStart(std::function<void()> call) {
  if (auto* found = Find()) found->onStart = std::move(call);
  return *this;
}

Tween Tween::OnStep(std::function<void()> call) {
  if (auto* found = Find()) found->onStep = std::move(call);
  return *this;
}

Tween Tween::OnComplete(std::function<void()> call) {
  if (auto* found = Find()) found->onComplete = std::move(call);
  return *this;
}

RunningTween* Tween::Find() const {
  bool alive = tween && tween->generation == generation && tween->state < RunningTween::State::Done;
  return alive ? tween : nullptr;
}

void Tween::Stop() {
  if (auto* found = Find()) found->state = RunningTween::State::Stopped;
}

void Tween::Finish() {
  auto* found = Find();
  // The last step calls OnStep, which may finish the tween again.
  if (!found || std::exchange(found->finishing, true)) return;
  if (found->loops < 0) found->loops = found->turn + 1;
  float rest = found->seconds * float(found->loops - found->turn) - found->time;
  Guarded("tween", [&] { found->Advance(rest); });
  found->finishing = false;
}
