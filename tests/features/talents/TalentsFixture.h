#pragma once

#include "driver/Sight.h"
#include "engine/scene/Node.h"
#include "records/Common.h"
#include "records/Player.h"
#include "tests/AnalyticsWatch.h"
#include "tests/Dots.h"
#include "tests/Serving.h"

// The veteran, with a record of the analytics and a direct line to the server's handlers.
struct TalentsFixture : Serving<VeteranTest> {
  std::vector<std::pair<std::string, EventManager::Parameters>> analytics;
  AnalyticsWatch watch{[this](auto& name, auto& values) { analytics.emplace_back(name, values); }};

  // The values that the events of a name had for a key.
  std::vector<std::string> Logged(const std::string& event, const std::string& key) const {
    std::vector<std::string> found;
    for (auto& [name, values] : analytics)
      if (name == event) found.push_back(values.Get(key));
    return found;
  }

  static bool HasDot(RedPointConst point) { return DotsAt(point) > 0; }

  // The texts on the active nodes of a name.
  static std::vector<std::string> TextsOn(const char* name) {
    std::vector<std::string> texts;
    for (Node* each : FindNodes(name))
      if (each->Active()) texts.push_back(TextOn(*each));
    return texts;
  }
};
