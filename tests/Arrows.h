#pragma once

#include <rapidjson/document.h>

#include "engine/json/Json.h"
#include "engine/scene/Node.h"
#include "engine/ui/StateSwitcher.h"
#include "records/Common.h"

// What has become better and worse.
struct Differences {
  int better = 0, worse = 0;
  bool operator==(const Differences&) const = default;
};

// Counts all attributes from which the hero's power is computed.
inline Differences CompareHeroes(const AttributeInfo& before, const AttributeInfo& after) {
  rapidjson::Document old, now;
  old.Parse(Json::Write(before).c_str());
  now.Parse(Json::Write(after).c_str());
  Differences found;
  for (auto& attribute : now.GetObject()) {
    std::string_view name = attribute.name.GetString();
    double change = attribute.value.GetDouble() - old[name.data()].GetDouble();
    if (name == "BattleValue" || std::abs(change) < 1e-6) continue;
    ++(change > 0 ? found.better : found.worse);
  }
  return found;
}

// Counts the arrows that are in sight on a part of a screen.
inline Differences CountArrows(const Node* on) {
  Differences shown;
  if (!on->Active()) return shown;
  if (auto* arrow = on->Get<StateSwitcher>()) {
    shown.better += arrow->Shown()->Name() == "up";
    shown.worse += arrow->Shown()->Name() == "down";
  }
  for (Node* child : on->Children()) {
    Differences below = CountArrows(child);
    shown.better += below.better;
    shown.worse += below.worse;
  }
  return shown;
}

inline std::ostream& operator<<(std::ostream& out, const Differences& each) {
  return out << each.better << " better, " << each.worse << " worse";
}
