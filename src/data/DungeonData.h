#pragma once

#include <vector>

#include "foundation/Singleton.h"
#include "records/modes/DungeonTower.h"

struct DungeonTowerConfig;

// The run in the tower, which the lost city's buffs share. Only replies change it.
class DungeonData : public Singleton<DungeonData> {
 public:
  using Buff = Ptr<DungeonBonusAttributeData>;
  static constexpr int32_t kFirstLevel = 10001;

  // All three are absent until the first record arrives.
  Ptr<DungeonInfoData> InfoData;
  Ptr<DungeonTowerConfig> MaxConfig, CurrConfig;  // the best level cleared, and the next one

  void SetConfig(const Ptr<DungeonInfoData>& run);

  List<Buff> Additions() const;
  // Raises the level of the buff if it is held already, and otherwise adds it.
  void CheckAdditions(const Buff& chosen);
  void ReplaceAdditions(int32_t heldId, const Buff& chosen);
  bool IsBuffRepeat(int32_t buffId) const;

  // For each slot, the level from which it is open.
  static std::vector<int32_t> SlotLevels();
  bool HasReached(int32_t levelId) const;
  int32_t GetAdditionsNum() const;  // the slots that are open

  int32_t GetResidueNum() const;  // the picks that are left
  void UsePick();

  // Whether a refresh of the offers asks first. It lasts until the game ends.
  bool GetIsShowTip() const { return isShowTip; }
  void SetIsShowTip(bool value) { isShowTip = value; }

 protected:
  void OnSingletonInit() override;

 private:
  friend class Singleton<DungeonData>;
  DungeonData() = default;

  bool isShowTip = true;
};
