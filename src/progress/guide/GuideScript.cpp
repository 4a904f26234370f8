#include "progress/guide/GuideScript.h"

#include "engine/base/Utf8.h"
#include "foundation/config/Progress.h"

std::vector<GuideStep> ReadGuideSteps(const UnlockConfig& row) {
  std::vector<GuideStep> steps;
  List<std::string> details = row.GuideDetail();
  for (size_t index = 0; index < row.GuideType.size() && index < details.size(); ++index) {
    GuideStep& step = steps.emplace_back();
    step.type = row.GuideType[index];
    if (step.type == GuideStep::Message) {
      step.hint.BubbleMessage = details[index];
    } else {
      auto fields = Utf8::Split(details[index], ':');
      fields.resize(5);
      step.target = fields[0];
      step.hint = {std::string(fields[1]), std::string(fields[2]), std::string(fields[3])};
      step.dot = fields[4];
    }
    std::erase(step.hint.BubbleMessage, '\'');
  }
  return steps;
}
