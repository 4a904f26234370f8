#include "sandbox/Faults.h"

#include "engine/base/Random.h"
#include "engine/base/Utf8.h"

namespace Sandbox {

bool Faults::Order(const std::string& text) {
  auto words = Utf8::Split(text, ' ');
  if (text == "clear") {
    faults.clear();
    return true;
  }
  Fault fault;
  for (auto& [name, kind] : {std::pair{"refuse", Kind::Refuse},
                             {"delay", Kind::Delay},
                             {"drop", Kind::Drop},
                             {"disconnect", Kind::Disconnect}}) {
    if (!words.empty() && words[0] == name) fault.kind = kind;
  }
  if (fault.kind == Kind::None) return false;
  for (size_t i = 1; i < words.size(); ++i) {
    float number;
    if (words[i].ends_with('%') &&
        Utf8::ParseNumber(words[i].substr(0, words[i].size() - 1), number)) {
      fault.share = number / 100;
    } else if (!Utf8::ParseNumber(words[i], number)) {
      if (!fault.name.empty()) return false;
      fault.name = words[i];
    } else if (fault.kind == Kind::Delay && fault.seconds == 0) {
      fault.seconds = number;
    } else {
      fault.left = int(number);
    }
  }
  faults.push_back(fault);
  return true;
}

Faults::Fault Faults::Next(const std::string& name) {
  for (auto& fault : faults) {
    bool meant = fault.name.empty() || fault.name == name;
    if (!meant || fault.left == 0) continue;
    if (fault.share < 1 && Random::Value() >= fault.share) continue;
    if (fault.left > 0) --fault.left;
    return fault;
  }
  return {};
}

}  // namespace Sandbox
