#pragma once

#include "engine/json/Json.h"
#include "features/mine/Mine.h"
#include "foundation/config/Props.h"
#include "records/Player.h"
#include "records/growth/DragonSoul.h"
#include "sandbox/handlers/mine/Treasures.h"
#include "sandbox/world/Items.h"
#include "tests/Fixture.h"

// The veteran stands in the mine.
struct InMineTest : VeteranTest {
  InMineTest() { OpenMine(); }

  void OpenMine() { Play("open MinecavesMapUIContext\nuntil btnAuto\nwait 0.2"); }
  TreasureData::TreasureData& MineOnServer() { return Sandbox::MineOf(PlayerOnServer()); }

  void SetHammers(int64_t count) {
    Sandbox::Pay(PlayerOnServer(),
                 {{Props::Hammer, Server().GetPropsCount(Props::Hammer) - count}});
    Play("expect synced");
  }
  // Leaves these parts pending, as from an earlier visit, and comes back to them.
  void ComeBackTo(const std::string& parts) {
    Play("tap btnClose");
    ASSERT_TRUE(Json::Read(parts, MineOnServer().Temp));
    OpenMine();
    Play("until btnCommit");
  }
  // The totals are left out, which the client gets only with the whole mine.
  void ExpectSameMine() {
    Play("expect synced");
    auto here = Mine::Owned(), there = MineOnServer();
    here.AttributeInfo = there.AttributeInfo;
    if (!here.HasTemp() && !there.HasTemp()) here.Temp = there.Temp;
    EXPECT_EQ(Json::Write(here), Json::Write(there));
  }
};
