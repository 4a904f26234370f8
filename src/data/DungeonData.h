#pragma once

#include <vector>

#include "engine/base/EventBus.h"
#include "foundation/Singleton.h"
#include "records/modes/DungeonTower.h"

struct DungeonTowerConfig;

namespace GameEventDef {

EVENT(EVENT_DUNGEON_RUN_UPDATE)  // a record of the run has arrived
EVENT(EVENT_DUNGEON_PICK_USED)

}  // namespace GameEventDef

// The run in the tower, which the lost city's buffs share. Only replies change it.
class DungeonData : public Singleton<DungeonData> {
 public:
  using Buff = Ptr<DungeonBonusAttributeData>;
  static constexpr int32_t kFirstLevel = 10001, kPreferences = 5;

  // All three are absent until the first record arrives.
  Ptr<DungeonInfoData> InfoData;
  Ptr<DungeonTowerConfig> MaxConfig, CurrConfig;  // the best level cleared, and the next one

  void SetConfig(const Ptr<DungeonInfoData>& run);
  // The run stands at the first level, and an earlier one got far enough to skip some.
  bool IsPassState() const;

  List<Buff> Additions() const;
  // Raises the level of the buff if it is held already, and otherwise adds it.
  void CheckAdditions(const Buff& chosen);
  void ReplaceAdditions(int32_t heldId, const Buff& chosen);
  // Each buff takes the place of the last held one with its id, or else is added.
  void MergeAdditions(const List<Buff>& gained);
  bool IsBuffRepeat(int32_t buffId) const;

  // For each slot, the level from which it is open.
  static std::vector<int32_t> SlotLevels();
  bool HasReached(int32_t levelId) const;
  int32_t GetAdditionsNum() const;  // the slots that are open

  int32_t GetResidueNum() const;  // the picks that are left
  // A quick pass comes first.
  bool HasPicksToUse() const { return !IsPassState() && GetResidueNum() > 0; }
  void UsePick();

  // The kinds of buff that the automatic mode prefers, the best first; they are kept on the device.
  // 0 is any buff, and k the k-th kind in the table of buffs.
  static int32_t GetSettingValue(int32_t index);
  static void SaveSettingValue(int32_t index, int32_t value);
  // The same as "AutoSelectAddition" takes them.
  static List<std::string> PreferenceArguments();

  // The automatic mode lasts until the end of the device's day.
  static bool IsDungeonAutoEnable();
  static void SetDungeonAutoEnable(bool isAuto);

 protected:
  void OnSingletonInit() override;

 private:
  friend class Singleton<DungeonData>;
  DungeonData() = default;
};
