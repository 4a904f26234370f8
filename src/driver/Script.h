#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "driver/Steps.h"
#include "ui/UIContext.h"

class Application;

// A text of steps, one a line, that plays the game as a person would. "#" begins a comment. Reading
// and playing throw std::runtime_error, whose message names the line.
class Script {
 public:
  // `name` stands for the file in messages.
  Script(std::string name, std::string_view text);
  static Script Load(const std::string& file);

  void Play(Autopilot& pilot) const;
  void Play(Application& application) const;

  // Lists the steps that a script can use.
  static std::string Usage();

 private:
  struct Step {
    std::string place;  // "FILE:LINE: TEXT"
    const StepForm* form;
    Words words;  // without the form's keywords
  };
  void AddStep(const std::string& place, const Words& words);

  std::vector<Step> steps;
};

// Replaces each `$fight(NAME)` by the record of that sample fight (sandbox/fights/Samples.h).
std::string WithSampleFights(std::string json);
// Makes the arguments of a screen from values written as JSON.
Arguments ReadArguments(const std::vector<std::string>& values);
// Splits at blanks and commas, except within quotes, lists and records.
std::vector<std::string> SplitValues(std::string_view text);
