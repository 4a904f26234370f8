#pragma once

#include <string>
#include <vector>

#include "progress/guide/GuideForms.h"

struct UnlockConfig;

// One step of a feature's tutorial.
struct GuideStep {
  enum Type : int32_t { Message, Click, Aperture };

  int32_t type = Message;  // a table may hold any other number
  std::string target;      // the name or path of a node; none for a message
  GuideHint hint;          // a message has only its text
  std::string dot;         // the red point without which there is nothing to do there, or none
};

// The steps in the player's language: as many as both the row's types and its texts have.
std::vector<GuideStep> ReadGuideSteps(const UnlockConfig& row);
