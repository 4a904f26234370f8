#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "ui/UIContext.h"

class Application;

// A text of steps, one a line, that plays the game as a person would. "#" begins a comment.
class Script {
 public:
  // Both throw std::runtime_error, which names the line. `name` stands for the file in there.
  Script(std::string name, std::string_view text);
  void Play(Application& application) const;

  // The steps there are.
  static std::string Usage();

 private:
  class Player;
  struct Form;
  struct Step {
    std::string place;  // "FILE:LINE: TEXT"
    const Form* form;
    std::vector<std::string> words;  // without those that the form fixes
  };
  static const std::vector<Form> forms;

  std::vector<Step> steps;
};

// Values written as JSON, one after the other.
Arguments ReadArguments(const std::vector<std::string>& values);
// The pieces between blanks and commas. Texts in quotes, lists and records are one each.
std::vector<std::string> SplitValues(std::string_view text);
