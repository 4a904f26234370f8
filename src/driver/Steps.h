#pragma once

#include <string>
#include <string_view>
#include <vector>

class Autopilot;

using Words = std::vector<std::string>;

// One kind of step that scripts can use. In `usage`, words in capitals are placeholders; those in
// brackets are optional, and one that ends in "..." takes all remaining words.
struct StepForm {
  std::string_view usage, help;
  void (*run)(Autopilot& pilot, const Words& words);
};

// A line is read as the first form that fits it.
const std::vector<StepForm>& StepForms();
