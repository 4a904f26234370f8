#pragma once

#include <utility>

#include "driver/Sight.h"
#include "foundation/config/Campaign.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/Player.h"
#include "sandbox/handlers/forge/Pieces.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Ranks.h"
#include "tests/AnalyticsWatch.h"
#include "tests/Dots.h"
#include "tests/Fixture.h"
#include "ui/UIManager.h"

// What a kill at the forge brings a steady player: the piece is worn if it is better, the level
// rises, and the rank and the forge keep pace.
inline void ForgeOnce(Sandbox::Player& player) {
  GameData& game = *player.data.GameData;
  auto piece = Sandbox::DrawPiece(player);
  if (piece->BattleValue > 0) game.Equipments[piece->Index] = piece;
  if (game.Level == Sandbox::LevelCapOf(player)) Sandbox::BeginRank(player, game.Stage + 1);
  Sandbox::AddExp(player, piece->Exp);
  game.BuildingDeviceLevel = 1 + (game.Level - 1) / 5;
}

// The veteran, with a record of the campaign's analytics events.
struct CampaignTest : VeteranTest {
  std::vector<std::string> analytics;
  AnalyticsWatch watch{[this](auto& name, auto& values) {
    if (!name.starts_with("adven_") && !values.contains("location")) return;
    analytics.push_back(values.contains("level_id") ? name + " " + values.Get("level_id") : name);
  }};

  CampaignTest() { Play("always tap skipBtn"); }

  void PlaceAt(int32_t levelId) {
    Server().GameData->AdventureLevelId = Client().GameData->AdventureLevelId = levelId;
  }
  static void Decide(int32_t levelId, bool isWon) {
    auto& level = Lookup<AdventureLevelConfig>(levelId);
    level->Hp = isWon ? 1 : 1'000'000'000;
    level->Attack = isWon ? 1 : 1'000'000'000;
  }
  static bool Shows(const char* node) { return FindVisible(node); }
  static int32_t WaitingRewards() { return DotsAt("Adventure_Reward_Available"); }
};
