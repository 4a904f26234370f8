#include "ui/GainLedger.h"

#include <algorithm>
#include <utility>

bool GainLedger::Knows(const std::string& command) const {
  return std::ranges::find(open, command, &Sent::command) != open.end();
}

void GainLedger::Begin(const std::string& command, double time, Counts owned) {
  if (open.empty()) known = std::move(owned);
  open.push_back({command, time});
}

void GainLedger::Follow(double time, const Counts& owned) {
  if (open.empty()) return;
  Counts changed;
  for (auto& [what, count] : owned)
    if (int64_t gain = count - std::exchange(known[what], count)) changed[what] = gain;
  if (!changed.empty()) Add(time, std::move(changed));
}

void GainLedger::End(const std::string& command, double time) {
  auto ended = std::ranges::find(open, command, &Sent::command);
  if (ended == open.end()) return;
  // The pushes of the command before came as much earlier as it was sent.
  double first = ended->time;
  if (ended != open.begin()) {
    double lead = ended->time - std::prev(ended)->time;
    first = std::max(first, time - lead / 2);
  }
  std::erase_if(changes, [first](auto& change) { return change.time > first; });
  open.erase(ended);
  if (open.empty()) changes.clear();
}

void GainLedger::Add(double time, Counts change) {
  if (!open.empty()) changes.push_back({time, std::move(change)});
}

GainLedger::Counts GainLedger::TakeGains(const std::vector<std::string>& lost) {
  Counts gains;
  for (auto& change : changes)
    for (auto& [what, count] : change.counts) gains[what] += count;
  std::erase_if(gains, [](auto& gain) { return gain.second <= 0; });
  changes.clear();
  std::erase_if(open, [&](auto& sent) { return std::ranges::count(lost, sent.command) > 0; });
  return gains;
}
