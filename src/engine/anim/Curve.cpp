#include "engine/anim/Curve.h"

#include <fmt/format.h>

#include <algorithm>

float Curve::At(float time) const {
  if (keys.empty()) return Eased(ease, time);
  auto next = std::upper_bound(keys.begin(), keys.end(), time,
                               [](float t, const Key& key) { return t < key.time; });
  if (next == keys.begin()) return next->value;
  const Key& from = next[-1];
  if (next == keys.end()) return from.value;
  float length = next->time - from.time, t = (time - from.time) / length;
  if (next->ease >= 0) return Lerp(from.value, next->value, Eased(Ease(next->ease), t));
  float left = 1 - t, toNext = t * t * (3 - 2 * t);
  return Lerp(from.value, next->value, toNext) +
         length * t * left * (from.out * left - next->in * t);
}

float Curve::StepAt(float time) const {
  float value = keys.empty() ? 0 : keys[0].value;
  for (const Key& key : keys)
    if (key.time <= time) value = key.value;
  return value;
}

bool Parse(std::string_view text, Curve& curve) {
  int32_t ease = 0;
  if (ParseEnumerator(EnumeratorsOf(Ease()), text, ease)) {
    curve = Ease(ease);
    return true;
  }
  std::vector<Curve::Key> keys;
  while (!text.empty()) {
    auto word = text.substr(0, text.find(' '));
    text.remove_prefix(std::min(word.size() + 1, text.size()));
    if (word.empty()) continue;
    Curve::Key key;
    float* const numbers[] = {&key.time, &key.value, &key.in, &key.out};
    int count = 0;
    for (bool more = true; more; ++count) {
      auto part = word.substr(0, word.find(','));
      more = part.size() < word.size();
      word.remove_prefix(part.size() + more);
      if (count == 2 && !more && ParseEnumerator(EnumeratorsOf(Ease()), part, key.ease)) continue;
      if (count == 4 || !FromText(TypeOf<float>(), numbers[count], part)) return false;
    }
    bool complete = count == 2 || count == 4 || key.ease >= 0;
    if (!complete || (!keys.empty() && key.time <= keys.back().time)) return false;
    keys.push_back(key);
  }
  if (keys.empty()) return false;
  curve = Curve(std::move(keys));
  return true;
}

std::string Print(const Curve& curve) {
  if (curve.keys.empty()) return PrintEnumerator(EnumeratorsOf(Ease()), int32_t(curve.ease));
  std::string text;
  for (auto& key : curve.keys) {
    if (!text.empty()) text += ' ';
    text += fmt::format("{},{}", key.time, key.value);
    if (key.ease >= 0) text += "," + PrintEnumerator(EnumeratorsOf(Ease()), key.ease);
    if (key.in != 0 || key.out != 0) text += fmt::format(",{},{}", key.in, key.out);
  }
  return text;
}

void TweenRoute::Reset(size_t count) { points.assign(count, {}); }

void TweenRoute::Lay(bool curved) {
  perSegment = curved ? 10 : 1;
  samples.clear();
  if (points.empty()) return;
  samples.push_back({points[0], 0});
  for (size_t i = 0; i + 1 < points.size(); ++i) {
    Vec3 from = points[i], to = points[i + 1];
    // At both ends the missing neighbour is extrapolated in a straight line.
    Vec3 before = i > 0 ? points[i - 1] : from * 2 - to;
    Vec3 after = i + 2 < points.size() ? points[i + 2] : to * 2 - from;
    for (size_t step = 1; step <= perSegment; ++step) {
      float t = float(step) / float(perSegment);
      Vec3 next = step == perSegment ? to
                                     : (from * 2 + (to - before) * t +
                                        (before * 2 - from * 5 + to * 4 - after) * (t * t) +
                                        (from * 3 - before - to * 3 + after) * (t * t * t)) *
                                           0.5f;
      samples.push_back(
          {next, samples.back().distance + (next - samples.back().position).Length()});
    }
  }
}

size_t TweenRoute::SampleAfter(float distance) const {
  auto after = std::upper_bound(samples.begin(), samples.end(), distance,
                                [](float d, const Sample& sample) { return d < sample.distance; });
  return size_t(after - samples.begin());
}

Vec3 TweenRoute::At(float share) const {
  if (samples.empty()) return {};
  float distance = std::clamp(share, 0.f, 1.f) * samples.back().distance;
  size_t next = SampleAfter(distance);
  const Sample& from = samples[next - 1];
  if (next == samples.size()) return from.position;
  return Lerp(from.position, samples[next].position,
              (distance - from.distance) / (samples[next].distance - from.distance));
}

int TweenRoute::PointAt(float share) const {
  if (samples.empty()) return 0;
  return int((SampleAfter(std::clamp(share, 0.f, 1.f) * samples.back().distance) - 1) / perSegment);
}
