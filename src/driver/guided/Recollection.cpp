#include "driver/guided/Recollection.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Time.h"

void Recollection::BeginSitting() {
  for (auto& [path, record] : dots) record.fruitlessTries = 0;
  doorsTried.clear();
}

std::vector<Cues::LitDot> Recollection::DotsWorthATry(const Node& root) const {
  constexpr double kPause = 10;  // seconds
  auto lit = Cues::FindLitDots(root);
  std::erase_if(lit, [&](auto& each) {
    auto [fruitlessTries, lastTry] = RecordOf(each.path);
    return fruitlessTries > 0 && Time::Real() < lastTry + kPause * std::pow(3, fruitlessTries);
  });
  std::ranges::stable_sort(lit, {}, [&](auto& each) { return RecordOf(each.path).lastTry; });
  return lit;
}

void Recollection::RememberDot(const std::string& path, bool wasFruitful) {
  DotRecord& record = dots[path];
  record = {wasFruitful ? 0 : record.fruitlessTries + 1, Time::Real()};
}

bool Recollection::IsDead(const std::string& path) const {
  constexpr int kTriesToGiveUp = 4;
  return RecordOf(path).fruitlessTries >= kTriesToGiveUp;
}

std::vector<std::string> Recollection::DeadDots() const {
  std::vector<std::string> dead;
  for (auto& [path, record] : dots)
    if (IsDead(path)) dead.push_back(path);
  return dead;
}

Recollection::DotRecord Recollection::RecordOf(const std::string& path) const {
  auto found = dots.find(path);
  return found == dots.end() ? DotRecord() : found->second;
}
