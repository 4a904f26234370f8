#include "features/guild/GuildJoinSettings.h"

#include "engine/base/Utf8.h"
#include "foundation/utils/Numbers.h"
#include "records/guild/Guild.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(GuildJoinSettings)

void GuildJoinSettings::OnBind() {
  ElementHost::OnBind();
  AddMinLevelBtn->OnClick([this] { ChangeLevel(int64_t(value.minLevel) + 1); });
  ReduceMinLevelBtn->OnClick([this] { ChangeLevel(int64_t(value.minLevel) - 1); });
  AutoJoinSelect->OnChange([this](bool isOn) { ChangeRule(isOn); });
  NeedReviewSelect->OnChange([this](bool isOn) { ChangeRule(!isOn); });
  UnionLevelInputField->OnChange([this](const std::string& typed) {
    constexpr size_t kShownDigits = 4;
    int32_t level = 0;
    Utf8::ParseNumber(Utf8::Head16(typed, kShownDigits), level);
    MinLevelCountText->SetText(Utils::LevelText(level));
  });
  UnionLevelInputField->OnEndEdit([this](const std::string& typed) {
    int64_t level = 0;
    ChangeLevel(Utf8::ParseNumber(typed, level) ? level : 0);
  });
}

void GuildJoinSettings::Show(Settings settings) {
  value = settings;
  MinLevelCountText->SetText(Utils::LevelText(value.minLevel));
  UnionLevelInputField->SetText(std::to_string(value.minLevel));
  AutoJoinSelect->SetOnSilently(value.isAutoJoin);
  NeedReviewSelect->SetOnSilently(!value.isAutoJoin);
}

bool GuildJoinSettings::CheckPermission() {
  if (!mayChange || mayChange()) return true;
  Show(value);
  return false;
}

void GuildJoinSettings::ChangeLevel(int64_t level) {
  if (!CheckPermission()) return;
  if (level < 1) {
    Toast::Show("Guild/minimum_level");
    level = 1;
  }
  if (int32_t unionMaxLimitLevel = GuildLimits::HighestMinLevel(); level > unionMaxLimitLevel) {
    Toast::Show("Guild/maximum_level", unionMaxLimitLevel);
    level = unionMaxLimitLevel;
  }
  Change({int32_t(level), value.isAutoJoin});
}

void GuildJoinSettings::ChangeRule(bool isAutoJoin) {
  if (CheckPermission()) Change({value.minLevel, isAutoJoin});
}

void GuildJoinSettings::Change(Settings settings) {
  Show(settings);
  if (onChange) onChange();
}
