#pragma once

#include "progress/redpoints/RedPointLogicBase.h"

class TreasureMinecavesLogic : public RedPointLogicBase {
 public:
  TreasureMinecavesLogic();
  static std::string GetMinecavesMapUnlockKey(int32_t id);
  static std::string GetMinecavesCollectionActivateKey(int32_t id);

 private:
  void Init() override;
  void InitEvents() override;
  void DoUpdate() override { UpdateSubLogic(); }
  void CountItems();
};
