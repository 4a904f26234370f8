#include "battle/bodies/BattleEffects.h"
#include "battle/stage/Duel.h"
#include "engine/base/Preferences.h"
#include "engine/scene/Scene.h"
#include "features/arena/duel/DuelResultViews.h"
#include "features/arena/duel/PvPBattleUIView.h"
#include "foundation/BuildSettings.h"
#include "foundation/GameEventDef.h"
#include "records/Battle.h"
#include "records/Player.h"
#include "sandbox/fights/Samples.h"
#include "tests/Fixture.h"
#include "ui/UIManager.h"
#include "ui/common/Rating.h"

namespace {

struct DuelTest : VeteranTest {
  int closed = 0;

  // Skips to the result. The player has 1000 points and the opponent 990.
  void Fight(bool won, const char* type, int32_t opponentsChange = 0) {
    auto reply = New<PvPBattleData>(Sandbox::SampleFight(won ? "won" : "lost"), 1000, won ? 12 : -7,
                                    990, opponentsChange);
    PvPPlayer opponent;
    opponent.name = "<b>Ada";
    ASSERT_TRUE(OpenDuel(
        {.reply = reply, .opponent = opponent, .type = type, .onClosed = [this] { ++closed; }}));
    ASSERT_TRUE(PassUntil([] {
      auto* duel = UIManager::Instance().Get<PvPBattleUIContext>()->View();
      return duel && duel->battleUI->IsFighting();
    }));
    UIManager::Instance().Get<PvPBattleUIContext>()->View()->battleUI->SkipBtnClick();
    Play("until duelists\nwait 0.3");
  }
  void CloseResult() { Play("tap CloseBtn\ngone PvPBattleUIView"); }

  static std::string Shown(const char* name) {
    auto& ui = UIManager::Instance();
    UIContext* result = ui.Get<PvPSuccessUIContext>();
    Node* node = (result ? result : ui.Get<PvPFailuresUIContext>())->node->Find(name);
    if (!node->Active()) return "hidden";
    return node->Get<Text>() ? node->Get<Text>()->GetText() : "shown";
  }
};

TEST_F(DuelTest, TheTypeDecidesWhatTheResultShows) {
  struct Case {
    bool won;
    const char* type;
    int32_t opponentsChange;
    std::map<const char*, std::string> shown;
  };
  const Case cases[] = {
      {true,
       DuelType::Ranked,
       -5,
       {{"LeftScore", "1000 <color=#38FB21>+12"},
        {"RightScore", "990 <color=#FD4A19>-5"},
        {"Rewards", "shown"},
        {"TopBattleRank", "hidden"}}},
      {true, DuelType::Ranked, 0, {{"RightScore", "990 <color=#FD4A19>-0"}}},
      {false,
       DuelType::Ranked,
       7,
       {{"LeftScore", "1000 <color=#FD4A19>-7"}, {"RightScore", "990 <color=#FD4A19>+7"}}},
      {true, DuelType::Friendly, 0, {{"LeftScore", "hidden"}, {"Rewards", "hidden"}}},
      {true,
       DuelType::Peak,
       0,
       {{"RightScore", "hidden"}, {"VsIcon", "hidden"}, {"TopBattleRankText", "1000"}}},
      {false, DuelType::Peak, 0, {{"LeftScore", "hidden"}, {"TopBattleVsIcon", "shown"}}},
  };
  for (const Case& each : cases) {
    Fight(each.won, each.type, each.opponentsChange);
    for (auto& [name, text] : each.shown) EXPECT_EQ(Shown(name), text) << name << each.type;
    CloseResult();
  }
  EXPECT_EQ(closed, 6);
}

TEST_F(DuelTest, ADuelLeavesTheFiguresOfTheScreenBelow) {
  Ref<Node> boss = Node::Make("Boss");
  boss->SetParent(BattleEffects::Container());
  Fight(true, DuelType::Friendly);
  CloseResult();
  Pass(0.1);
  EXPECT_THAT(BattleEffects::Container()->Children(), testing::ElementsAre(boss.Get()));
}

TEST_F(DuelTest, OnlyAYoungLoserIsOfferedTheFirstPack) {
  int failures = 0;
  Events.Register(GameEventDef::EVENT_PVP_END_FAILURE, Node::Make("Listener"), [&] { ++failures; });
  for (auto [level, packId, expected] : {std::tuple(36, 201, 1), {35, 0, 2}, {35, 201, 2}}) {
    Client().GameData->Equipments = {};
    Client().GameData->Level = level;
    Client().FirstPackId = packId;
    Fight(false, DuelType::Ranked);
    CloseResult();
    EXPECT_EQ(failures, expected) << level << " " << packId;
  }
}

TEST_F(DuelTest, TheHundredthVictoryAsksForARating) {
  BuildSettings.storeUrl = "https://store.example/vale";
  Preferences::SetInt(IsNewServerOpenDay, 1);
  Preferences::SetInt("PvPWinCount", 98);
  Fight(true, DuelType::Ranked);
  EXPECT_FALSE(UIManager::Instance().Find("PlayerRatingUIContext"));
  CloseResult();
  Fight(true, DuelType::Ranked);
  EXPECT_TRUE(UIManager::Instance().Find("PlayerRatingUIContext"));
}

TEST_F(DuelTest, AReplyWithoutAFightOpensNothing) {
  EXPECT_FALSE(OpenDuel({.reply = nullptr, .opponent = {}}));
  EXPECT_FALSE(OpenDuel({.reply = New<PvPBattleData>(), .opponent = {}}));
  EXPECT_FALSE(UIManager::Instance().Has<PvPBattleUIContext>());
}

}  // namespace
