#include "foundation/config/Progress.h"

#include "engine/base/Texts.h"
#include "engine/base/Utf8.h"
#include "foundation/ConfigTables.h"

static const ConfigTables<TaskConfig, TaskGuideConfig, UnlockConfig, PreGuideConfig, RequestConfig,
                          TextConfig, SoundConfig, SkeletonSoundConfig, GameGlobalConfig,
                          Sheet1Config, GuidePlotConfig, BadgeConfig, ChatRobotTextConfig,
                          LocalizableStringConfig>
    progressTables;

List<std::string> UnlockConfig::GuideDetail() const {
  List<std::string> steps = kEmpty;
  std::string script =
      Texts::Find("UnlockConfig", std::to_string(Id) + "_unlock_guide_detail").value_or("");
  for (auto step : Utf8::Split(script, ',')) steps.push_back(std::string(step));
  return steps;
}
