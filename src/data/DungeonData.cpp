/*
 * Holds the tower run that the server last sent, with the table rows of its current and best
 * levels, and answers questions about its buffs, slots and picks. SetConfig takes in a new record,
 * and the buff operations then change that record in place. Without a run the queries fall back to
 * empty or 0, and the operations on buffs and picks do nothing. The preferences and the automatic
 * mode are separate: they live in the device's settings and need no run.
 */
#include "data/DungeonData.h"

#include <algorithm>

#include "data/Editing.h"
#include "data/SettingDataManager.h"
#include "engine/base/Utf8.h"
#include "foundation/config/Campaign.h"
#include "foundation/utils/GlobalNumber.h"
#include "foundation/utils/Times.h"
#include "records/CountLeft.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/Settings.h"

namespace {

// The position here is the index that GetSettingValue and SaveSettingValue take. The number of
// entries has to match kPreferences, since PreferenceArguments counts up to that.
constexpr int32_t DungeonAutoSetting::* kBuffPreferences[] = {
    &DungeonAutoSetting::bonusPreference1, &DungeonAutoSetting::bonusPreference2,
    &DungeonAutoSetting::bonusPreference3, &DungeonAutoSetting::bonusPreference4,
    &DungeonAutoSetting::bonusPreference5};

std::string AutoModeDate() {
  return Utils::GetTimeStringWithFormat(Time::UnixSeconds(), "yyyy-MM-dd");
}

}  // namespace

void DungeonData::OnSingletonInit() {
  DataManager::Instance().Dropped.Add([this] {
    InfoData = nullptr;
    MaxConfig = CurrConfig = nullptr;
  });
}

void DungeonData::SetConfig(const Ptr<DungeonInfoData>& run) {
  InfoData = run;
  CurrConfig = Lookup<DungeonTowerConfig>(run->CurrentLevelId);
  // MaxLevelId is one past the best level cleared: 10005 gives the row of 10004. The lower bound
  // makes a new player's 0 give 10001 and not an id before the first level.
  MaxConfig = Lookup<DungeonTowerConfig>(std::max(run->MaxLevelId, kFirstLevel + 1) - 1);
  DataManager::Instance().SetDungeonTowerLevelId(run->CurrentLevelId);
  EditPlayer().DungeonTowerMaxId = run->MaxLevelId;
  // Raised last, so that handlers find the rows and the player's record already up to date.
  Events.Raise(GameEventDef::EVENT_DUNGEON_RUN_UPDATE);
}

bool DungeonData::IsPassState() const {
  return CurrConfig && CurrConfig->Id == kFirstLevel && MaxConfig &&
         MaxConfig->ResetId > kFirstLevel;
}

List<DungeonData::Buff> DungeonData::Additions() const {
  return InfoData ? InfoData->Additions : List<Buff>();
}

void DungeonData::CheckAdditions(const Buff& chosen) {
  if (!InfoData) return;
  // The list holds pointers, so a change through the found one reaches the run's own buff.
  if (auto held = FirstWith(&DungeonBonusAttributeData::ConfigId, chosen->ConfigId, Additions())) {
    ++held->Level;
  } else {
    InfoData->Additions.push_back(chosen);
  }
}

void DungeonData::ReplaceAdditions(int32_t heldId, const Buff& chosen) {
  // Overwrites the contents and not the pointer, so the new buff keeps the old one's place in the
  // list.
  if (auto held = FirstWith(&DungeonBonusAttributeData::ConfigId, heldId, Additions()))
    *held = *chosen;
}

void DungeonData::MergeAdditions(const List<Buff>& gained) {
  if (!InfoData) return;
  for (const Buff& buff : gained) {
    Buff last;
    // There is no break, so the last match wins: with 3, 7, 3 held, a gained 3 overwrites the
    // third. Buffs added by this loop are searched too, so an id gained twice ends up as one
    // entry.
    for (const Buff& held : InfoData->Additions)
      if (held->ConfigId == buff->ConfigId) last = held;
    if (last) {
      *last = *buff;
    } else {
      InfoData->Additions.push_back(buff);
    }
  }
}

bool DungeonData::IsBuffRepeat(int32_t buffId) const {
  return bool(FirstWith(&DungeonBonusAttributeData::ConfigId, buffId, Additions()));
}

std::vector<int32_t> DungeonData::SlotLevels() {
  std::vector<int32_t> levels;
  for (auto& text : GlobalTexts(GlobalSetting::TowerBuffSlots))
    Utf8::ParseNumber(text, levels.emplace_back());
  return levels;
}

bool DungeonData::HasReached(int32_t levelId) const {
  // The first level counts as reached even without a run, so a slot that opens at 10001 is open
  // from the start.
  return levelId <= std::max(kFirstLevel, InfoData ? InfoData->CurrentLevelId : 0);
}

int32_t DungeonData::GetAdditionsNum() const {
  return int32_t(std::ranges::count_if(SlotLevels(), [&](int32_t id) { return HasReached(id); }));
}

int32_t DungeonData::GetResidueNum() const {
  return InfoData ? CountLeft(InfoData->AdditionNum, InfoData->AdditionSelectedNum) : 0;
}

void DungeonData::UsePick() {
  if (!InfoData) return;
  ++InfoData->AdditionSelectedNum;
  InfoData->Temp = kEmpty;
  Events.Raise(GameEventDef::EVENT_DUNGEON_PICK_USED);
}

int32_t DungeonData::GetSettingValue(int32_t index) {
  // The cast turns a negative index into a huge one, so a single comparison rejects both ends.
  if (size_t(index) >= std::size(kBuffPreferences)) return 0;
  return *Settings().DungeonAutoSetting.*kBuffPreferences[index];
}

void DungeonData::SaveSettingValue(int32_t index, int32_t value) {
  if (size_t(index) >= std::size(kBuffPreferences)) return;
  SettingDataManager::Change([&](GameSettingData& settings) {
    *settings.DungeonAutoSetting.*kBuffPreferences[index] = value;
  });
}

List<std::string> DungeonData::PreferenceArguments() {
  List<std::string> arguments;
  for (int32_t index = 0; index < kPreferences; ++index) {
    int32_t value = GetSettingValue(index);
    // Stored kinds count from 1 and the arguments from 0: 3 becomes "2", and 0, any buff, becomes
    // an empty text. It still takes its place, which keeps the others at their rank.
    arguments.push_back(value > 0 ? std::to_string(value - 1) : "");
  }
  return arguments;
}

bool DungeonData::IsDungeonAutoEnable() { return Settings().DailyDungeonAuto.Get(AutoModeDate()); }

void DungeonData::SetDungeonAutoEnable(bool isAuto) {
  // Replaces the whole map, so that marks of earlier dates don't pile up.
  SettingDataManager::Change(
      [&](GameSettingData& settings) { settings.DailyDungeonAuto = {{AutoModeDate(), isAuto}}; });
}
