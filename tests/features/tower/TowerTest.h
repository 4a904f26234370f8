#pragma once

#include "data/DungeonData.h"
#include "driver/Sight.h"
#include "foundation/config/Campaign.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/handlers/tower/TowerRun.h"
#include "tests/Fixture.h"
#include "ui/UIManager.h"

// The veteran stands at level 10023 with four buffs. Level 10024 earns a pick.
struct TowerTest : VeteranTest {
  DungeonInfoData& Run() { return Sandbox::TowerRunOf(PlayerOnServer()); }
  void PlaceAt(int32_t levelId) { Run().MaxLevelId = Run().CurrentLevelId = levelId; }
  // One blow decides the fight.
  static void Decide(int32_t levelId, bool isWon) {
    auto& level = Lookup<DungeonTowerConfig>(levelId);
    level->Hp = isWon ? 1 : 1'000'000'000;
    level->Attack = isWon ? 1 : 1'000'000'000;
  }
  static bool Shows(const char* node) { return FindVisible(node); }

  void ExpectSameRun() {
    auto client = *DungeonData::Instance().InfoData, server = Run();
    client.Countdown = 0;
    client.Temp = server.Temp;
    EXPECT_EQ(Json::Write(client), Json::Write(server));
  }
};
