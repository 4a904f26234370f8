#pragma once

#include "progress/redpoints/RedPointLogicBase.h"

class RoleTalentLogic : public RedPointLogicBase {
 public:
  // Returns whether a gifted talent of the highest open tier can be upgraded.
  static bool GetIsShowRedpoint();

 private:
  void Init() override;
  void InitEvents() override;
};
