/*
 * Plays hand-written fight records on the battle stage and checks what a viewer sees and what the
 * host of the stage is told. A record holds rounds of actions as JSON, in which the hero is SelfId
 * 1 and the lion 2. StartFight begins a record, PassUntil and WatchToEnd let time run, and
 * callbacks write the outcome into reports, such as win end. Texts, missiles and statuses are
 * short-lived, so tests gather them while time runs and not afterwards.
 */
#include "tests/battle/StageTest.h"

#include <set>

#include "battle/stage/CommonBattleUIView.h"
#include "engine/base/Preferences.h"
#include "engine/base/Texts.h"
#include "engine/ui/Canvas.h"
#include "foundation/GameEventDef.h"
#include "records/Player.h"
#include "records/growth/Talent.h"
#include "tests/AnalyticsWatch.h"
#include "ui/AudioManager.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Takes a tenth of the lion's 1000 health, so the number of hits that landed can be read from what
// is left.
const std::string kHeroHits = R"({"SelfId": 1, "Damage": 100})";
const std::string kHeroKills = R"({"SelfId": 1, "Damage": 1000, "IsDeath": true})";
const std::string kLionKills = R"({"SelfId": 2, "Damage": 1000, "IsDeath": true})";
// MonsterIndex 0 stands for the monster that has just fallen; the next one in the chain takes its
// place.
const std::string kNextMonster = R"({"NextMonster": true, "MonsterIndex": 0})";

}  // namespace

TEST_F(StageTest, DeathsTheWinnersIdAndTheRoundLimitDecideTheOutcome) {
  // With the winId 123456 the outcome is IsWin, even against the deaths: the hero's kill is a loss
  // there, since IsWin is missing and so false. With 12345 or none the deaths decide. If both
  // fall, or nobody does, the fight is lost.
  const struct {
    std::string actions, fields, reported;
  } cases[] = {
      {kHeroKills, "", "win end "},
      {kLionKills, R"("IsWin": true, "winId": "12345",)", "lose end "},
      {kLionKills, R"("IsWin": true, "winId": "123456",)", "win end "},
      {kHeroKills, R"("winId": "123456",)", "lose end "},
      {kHeroKills + "," + kLionKills, "", "lose end "},
      {kHeroHits, R"("IsWin": true,)", "lose end "},
      {kHeroHits, R"("IsWin": true, "winId": "123456",)", "win end "},
  };
  for (auto& each : cases) {
    StartFight(MakeRecord({each.actions}, each.fields));
    EXPECT_EQ(WatchToEnd(), each.reported) << each.actions << each.fields;
  }
}

TEST_F(StageTest, SkipComesWithRoundThreeAndEndsTheFightOnce) {
  std::vector<std::string> analytics;
  AnalyticsWatch watch(
      [&](auto& name, auto& values) { analytics.push_back(name + " " + values.Get("round")); });
  // The fourth round holds the kill, so a skip in the third has to find the result in a part that
  // was never shown.
  StartFight(MakeRecord({kHeroHits, kHeroHits, kHeroHits, kHeroKills}, R"("IsWin": true,)"));
  EXPECT_TRUE(PassUntil([&] { return stage->skipBtn->Active(); }));
  EXPECT_EQ(stage->roundText->GetText(), "3/9");
  EXPECT_FALSE(stage->SkipRound->Active());

  stage->SkipBtnClick();
  stage->SkipBtnClick();
  EXPECT_EQ(WatchToEnd(), "win end ");
  stage->SkipBtnClick();
  EXPECT_EQ(WatchToEnd(), "win end ");
  // Skipping doesn't apply the remaining hits to the bar: two hits had landed, which leaves 1000 -
  // 200.
  EXPECT_EQ(stage->right->Health(), 800);
  // The second press and the one after the end add no event, and the win is counted with the
  // record's four rounds and not with the two watched.
  EXPECT_THAT(analytics, ElementsAre("click_skip 2", "player_win 4"));
}

TEST_F(StageTest, AChainOfMonstersCanBeSkippedWhileOneIsReplaced) {
  auto record = MakeRecord({kHeroKills + "," + kNextMonster, kHeroHits, kLionKills});
  const List<std::string> chain = {"BattleEntity_Frog", "BattleEntity_Giant"};
  StartFight(record, chain);
  EXPECT_EQ(WatchToEnd(), "lose end ");
  EXPECT_EQ(stage->right->binder->node->Name(), "BattleEntity_Giant");
  // The new monster starts with full health and then takes the one hit of round two.
  EXPECT_EQ(stage->right->Health(), 900);

  StartFight(record, chain);
  // The old body is hidden for a moment before the new one stands there. That is when the skip has
  // to work.
  ASSERT_TRUE(PassUntil([&] { return !stage->right->binder->node->Active(); }));
  stage->SkipBtnClick();
  EXPECT_EQ(WatchToEnd(), "lose end ");
}

TEST_F(StageTest, TheNextFightOnTheSameStageStartsWithBothAlive) {
  StartFight(MakeRecord({kLionKills}));
  ASSERT_EQ(WatchToEnd(), "lose end ");
  reports.clear();
  stage->BattleStart(false, MakeRecord({kHeroHits, kHeroKills}));
  // Checked before any time passes: starting the fight must itself lift the hero out of the death
  // pose of the last one.
  EXPECT_EQ(PoseOf(stage->left), "idle");
  EXPECT_EQ(WatchToEnd(), "win end ");
  // The stage counts its rounds from 0, so 1 is the second.
  EXPECT_EQ(stage->round, 1);
}

TEST_F(StageTest, AHostMayStartTheNextFightAsOneEnds) {
  StartFight(MakeRecord({kHeroHits, kHeroHits, kHeroKills}));
  // Replaces the callback that reports the end, hence no end in the texts below. The condition
  // holds just once, so the second fight doesn't start a third.
  stage->EndAction = [this] {
    if (reports == "win ") stage->BattleStart(false, MakeRecord({kHeroHits, kLionKills}));
  };
  ASSERT_TRUE(PassUntil([&] { return !reports.empty(); }, 60));
  // The new fight is back in its early rounds, so the button of the old one must not linger.
  EXPECT_FALSE(stage->skipBtn->Active());
  EXPECT_TRUE(stage->SkipRound->Active());
  Pass(10);
  EXPECT_EQ(reports, "win lose ");
}

TEST_F(StageTest, ActionsSwitchStatusesOnAndOnlyARoundSwitchesThemOff) {
  auto record = MakeRecord({R"({"SelfId": 1, "Damage": 1, "IsStun": true, "IsBurn": true},
      {"SelfId": 1, "GenieId": 10001, "Damage": 1, "IsPoison": true, "IsFrozen": true},)" +
                                kHeroHits,
                            kHeroHits, kHeroHits});
  // The flags stand for stun, poison, burn and frost, in this order. Here poison and frost stay
  // on, and the third round's status has none.
  record->BattleRounds[1]->RightStatus = New<EntityStatus>(2, 800, false, true, false, true);
  record->BattleRounds[2]->RightStatus = New<EntityStatus>(2, 700);
  StartFight(record);
  std::vector<std::string> seen;
  PassUntil(
      [&] {
        BattleEntityBinder& body = *stage->right->binder;
        std::string shown;
        if (body.StunStatus->node->ActiveSelf()) shown += "stun ";
        if (body.poisonStatus->node->ActiveSelf()) shown += "poison ";
        if (body.burnSkeleton->node->ActiveSelf()) shown += "burn ";
        if (body.frozenSkeleton->node->ActiveSelf()) shown += "frost ";
        // Notes a state only when it differs from the last, so the list doesn't depend on how many
        // frames each one lasted.
        if (seen.empty() || seen.back() != shown) seen.push_back(shown);
        return !reports.empty();
      },
      60);
  // An action just adds to what is shown, and its own statuses may appear in different frames,
  // frost before poison. The second round's status then removes stun and burn, and the third
  // removes the rest.
  EXPECT_THAT(seen, ElementsAre("", "stun burn ", "stun burn frost ", "stun poison burn frost ",
                                "poison frost ", ""));
}

TEST_F(StageTest, FightersStandOnAStageBetweenItsFightsAndHideWithIt) {
  MakeStage();
  stage->StartAction = [this] { reports += "start "; };
  // Places both fighters without a record, as a host does that shows them before the first fight.
  stage->Start(stage->BattleEntityInit(BattleLooks::OwnHero(), -1, {},
                                       BattleLooks::Monster("BattleEntity_Lion", "Lion"), -1, {},
                                       false, {}, true));
  Pass(0.2);
  // A body can be hidden by its active state or by its transparency, so both count.
  auto isSeen = [](Node* body) { return body->Active() && body->Get<CanvasGroup>()->Alpha() > 0; };
  for (bool shown : {true, false, true}) {
    stage->node->SetActive(shown);
    Pass(0.1);
    EXPECT_EQ(isSeen(stage->left->binder->node), shown);
    EXPECT_EQ(isSeen(stage->right->binder->node), shown);
  }

  for (std::string title : {"", "Floor 2"}) {
    reports.clear();
    stage->levelName->SetText(title);
    stage->BattleStart(false, MakeRecord({kHeroKills}));
    // The title is shown only if the host has given it a text.
    EXPECT_EQ(stage->levelName->node->Active(), !title.empty());
    EXPECT_TRUE(PassUntil([this] { return reports == "start win end "; }, 30)) << reports;
  }
}

TEST_F(StageTest, AFighterWalksUpAndBackOrShootsFromItsPlace) {
  for (bool shoots : {false, true}) {
    auto record = MakeRecord({R"({"SelfId": 2, "Damage": 10})"});
    if (shoots) record->right->bodyPrefab = "BattleEntity_Frog";
    StartFight(record);
    bool sawMissile = false;
    ASSERT_TRUE(PassUntil([&] {
      // Looked for in each frame, because the missile is gone by the time its hit shows a number.
      sawMissile |= Scene::Find("BattleMissile") != nullptr;
      return !TextsOver(stage->left).empty();
    }));
    EXPECT_EQ(sawMissile, shoots);
    Node* body = stage->right->binder->battleBody.Get();
    float home = stage->right->node->Position().x;
    // An attacker on foot stops 1.5 units to the right of the hero. Only the body inside the node
    // moves, so the node's own position serves as the home.
    EXPECT_NEAR(body->Position().x, shoots ? home : stage->left->node->Position().x + 1.5f, 0.01);
    WatchToEnd();
    EXPECT_NEAR(body->Position().x, home, 0.01);
  }
}

TEST_F(StageTest, AMissileInFlightVanishesWithItsStage) {
  auto record = MakeRecord({R"({"SelfId": 2, "Damage": 10})"});
  record->right->bodyPrefab = "BattleEntity_Frog";
  StartFight(record);
  ASSERT_TRUE(PassUntil([] { return Scene::Find("BattleMissile"); }));
  // Missiles hang in the shared container and not below the stage, so destroying the stage doesn't
  // remove them by itself.
  stage->node->Destroy();
  Pass(0.05);
  EXPECT_EQ(BattleEffects::Container()->ChildCount(), 0);
}

TEST_F(StageTest, TheOpeningShowsBothCirclesAndNamesTheOneWithARow) {
  // A circle's name is looked up under 10000 plus its index, so 3 leads to 10003. Index 0 has no
  // row: its circle appears, but without a name.
  StartFight(MakeRecord({kHeroHits}, R"("LeftMagicCircleIndex": 0, "RightMagicCircleIndex": 3,)"));
  ASSERT_TRUE(PassUntil([this] { return stage->battleTopUI->Active(); }));
  EXPECT_THAT(TextsOver(stage->left), IsEmpty());
  EXPECT_THAT(TextsOver(stage->right),
              ElementsAre(Texts::Get("MagicCircleConfig", "10003_magic_circle_name")));
  EXPECT_TRUE(stage->left->binder->shieldParticle && stage->right->binder->shieldParticle);
  Pass(1);
  EXPECT_FALSE(stage->left->binder->shieldParticle || stage->right->binder->shieldParticle);
}

TEST_F(StageTest, SavedSpeedsAreShownAndTheButtonStepsOn) {
  // Saved values of 0 or less fall back to 1.5. The button goes from 1.5 to 3 to 4.5 and back to
  // 1.5. A value outside these steps, such as 7.5, is used as it is but shown as ×1, and the next
  // tap leads to 1.5.
  const struct {
    float saved;
    std::string shown;
    float speed;
    bool badge;
    float afterTap;
  } cases[] = {{0, "×1", 1.5f, true, 3},
               {-2, "×1", 1.5f, true, 3},
               {3, "×2", 3, true, 4.5f},
               {4.5f, "×3", 4.5f, false, 1.5f},
               {7.5f, "×1", 7.5f, true, 1.5f}};
  float multiple = 0;
  for (auto& each : cases) {
    // Must be saved before the stage is made and the fight starts, which is when the speed is
    // taken over.
    Preferences::SetFloat(Client().RoleId + "_BattleSpeed", each.saved);
    MakeStage();
    Events.Register(GameEventDef::EVENT_BATTLE_SPEED_CHANGE, stage.Get(),
                    [&](float value) { multiple = value; });
    StartFight(MakeRecord({kHeroHits}));
    EXPECT_EQ(stage->speedText->GetText(), each.shown);
    EXPECT_EQ(stage->Speed(), each.speed);
    EXPECT_EQ(stage->speedBadge->Active(), each.badge);

    Play("tap BattleSpeedBtn");
    EXPECT_EQ(stage->right->binder->skeletonBody->State().TimeScale(), each.afterTap);
    EXPECT_EQ(Preferences::GetFloat(Client().RoleId + "_BattleSpeed"), each.afterTap);
    // This second value is the share of the top speed, for example 3 / 4.5 = 0.667, and the event
    // carries the same number.
    EXPECT_FLOAT_EQ(Preferences::GetFloat(Client().RoleId + "_Multiple"), each.afterTap / 4.5f);
    EXPECT_FLOAT_EQ(multiple, each.afterTap / 4.5f);
  }
}

TEST_F(StageTest, EachKindOfActionShowsItsTextsAndChangesTheRightHealth) {
  // The hero starts at 500 and the lion at 1000. A miss does no damage, and energy and log actions
  // ignore theirs. A talent that heals drops its damage: 500 + 5 = 505 with the lion still at
  // 1000. A gift hits whoever TargetId names, which may be the hero himself. A crit shows its
  // number without a minus.
  const struct {
    std::string action;
    std::set<std::string> overHero, overLion;
    int64_t heroHp, lionHp;
  } cases[] = {
      {R"("Damage": 50, "HealthRecovery": 20)", {"+20"}, {"-50"}, 520, 950},
      {R"("Damage": 50, "HealthRecovery": -100, "IsCombo": true)",
       {"Combo", "-100"},
       {"-50"},
       400,
       950},
      {R"("Damage": 50, "IsMiss": true, "IsCounter": true)", {"Counter"}, {"Miss"}, 500, 1000},
      {R"("Damage": 150000, "IsCrit": true, "IsStun": true)", {}, {"Stun", "150000"}, 500, 0},
      {R"("Damage": 30, "IsPoison": true)", {}, {"Poison", "-30"}, 500, 970},
      {R"("Damage": 30, "Energy": 2500)", {}, {}, 500, 1000},
      {R"("Damage": 30, "IsLog": true)", {}, {}, 500, 1000},
      {R"("Talent": {"talentId": 10001}, "Damage": 30)", {}, {"-30"}, 500, 970},
      {R"("Talent": {"talentId": 10001}, "Damage": 30, "HealthRecovery": 5)",
       {"+5"},
       {},
       505,
       1000},
      {R"("GenieId": 10001, "Damage": 40, "HealthRecovery": 7)", {"+7"}, {"-40"}, 507, 960},
      {R"("GenieId": 10003, "IsCoopDragon": true, "Damage": 40)", {}, {"-40"}, 500, 960},
      {R"("SymbolId": 10001, "EnergyAttack": true, "Damage": 60)", {"RUNE"}, {"-60"}, 500, 940},
      {R"("SymbolId": 10001, "HealthRecovery": 60)", {"RUNE", "+60"}, {}, 560, 1000},
      {R"("GiftedId": 10003, "TargetId": 1, "Damage": 70)", {"GIFT", "-70"}, {}, 430, 1000},
      {R"("GiftedId": 10003, "TargetId": 2, "Damage": 70)", {"GIFT"}, {"-70"}, 500, 930},
  };
  // These names come from the game's texts. They are swapped for RUNE and GIFT below, so the table
  // doesn't depend on their wording.
  const std::string rune = Texts::Get("SymbolConfig", "10001_symbol_name");
  const std::string gift = Texts::Get("GiftedConfig", "10003_gifted_name");
  for (auto& each : cases) {
    SCOPED_TRACE(each.action);
    auto record = MakeRecord({R"({"SelfId": 1, )" + each.action + "}"},
                             R"("Dragons": {"1": [10001, 10003]}, "LeftSymbolActive": true,)");
    record->BattleRounds[0]->LeftStatus = New<EntityStatus>();
    // Half health leaves room for healing to show; at full health the recoveries would be cut off.
    record->BattleRounds[0]->LeftStatus->Hp = 500;
    StartFight(record);
    // The same text is seen in many frames, so sets are used. They say which texts appeared, not
    // how often or in what order.
    std::set<std::string> overHero, overLion;
    PassUntil([&] {
      for (auto& text : TextsOver(stage->left))
        overHero.insert(text == rune ? "RUNE" : text == gift ? "GIFT" : text);
      for (auto& text : TextsOver(stage->right)) overLion.insert(text);
      return !reports.empty();
    });
    EXPECT_EQ(overHero, each.overHero);
    EXPECT_EQ(overLion, each.overLion);
    EXPECT_EQ(stage->left->Health(), each.heroHp);
    EXPECT_EQ(stage->right->Health(), each.lionHp);
    // The quotes belong to the search: without them EnergyAttack would match as well.
    bool gainsEnergy = each.action.find("\"Energy\"") != std::string::npos;
    EXPECT_EQ(stage->leftEnergyBar->getCurrentHp(), gainsEnergy ? 2500 : 0);
  }
}

TEST_F(StageTest, BlowsAreAnnouncedWithTheirRoundWhenTheyLand) {
  MakeStage();
  std::vector<int32_t> rounds;
  Events.Register(GameEventDef::EVENT_ADVENTURE_LOG_CHANG, stage.Get(),
                  [&](const Ptr<BattleDetail>& action) {
                    rounds.push_back(action->round);
                    // The message must come at the moment of the blow, while the hero is still in
                    // the attack pose.
                    EXPECT_EQ(PoseOf(stage->left), "attack");
                  });
  std::string runeHits = R"({"SelfId": 1, "SymbolId": 10001, "EnergyAttack": true, "Damage": 1})";
  StartFight(
      MakeRecord({kHeroHits, R"({"IsLog": true})", kNextMonster + "," + kHeroHits, runeHits}));
  WatchToEnd();
  // Rounds are announced counting from 1. The log entry of round two and the change of monsters
  // are no blows, so they send nothing.
  EXPECT_THAT(rounds, ElementsAre(1, 3, 4));
}

TEST_F(StageTest, ANumberStaysForHalfASecondAtTripleSpeed) {
  Preferences::SetFloat(Client().RoleId + "_BattleSpeed", 4.5f);
  StartFight(MakeRecord({kHeroHits}));
  ASSERT_TRUE(PassUntil([&] { return !TextsOver(stage->right).empty(); }));
  // The fight runs three times as fast, but the number must stay long enough to be read: it is
  // still there after half a second and gone after a full one.
  Pass(0.5);
  EXPECT_THAT(TextsOver(stage->right), ElementsAre("-100"));
  Pass(0.5);
  EXPECT_THAT(TextsOver(stage->right), IsEmpty());
}

TEST_F(StageTest, ATalentStandsAFallenFighterUp) {
  // The first action has no IsDeath; the fall comes from the health reaching 0. The talent then
  // heals 300 in the same round.
  StartFight(MakeRecord({R"({"SelfId": 1, "Damage": 1000}, {"SelfId": 2, "HealthRecovery": 300,
      "Talent": {"talentId": 10002, "effectLayerCount": 3}})"},
                        R"("ActiveTalents": {"1": [], "2": [10001, 10002]},
                           "RightTalentLevels": [4, 7],)"));
  ASSERT_TRUE(PassUntil([&] { return PoseOf(stage->right) == "death"; }));
  // The lion stands again when the rounds run out, so nobody has fallen, and that is a loss.
  EXPECT_EQ(WatchToEnd(), "lose end ");
  EXPECT_EQ(PoseOf(stage->right), "idle");
  EXPECT_EQ(stage->right->Health(), 300);

  auto& cells = stage->right->talentItems;
  // Levels belong to talents by place: 10002 is second in its list and gets the second level, 7.
  // The count of layers goes to the same cell.
  EXPECT_EQ(cells[1]->TalentLevel, 7);
  EXPECT_EQ(cells[1]->layerText->GetText(), "3");
  EXPECT_FALSE(cells[0]->layerText->node->Active());
  EXPECT_FALSE(cells[2]->node->Active());
  Play("tap BattleTalent1\nuntil BackpackGenieItemUIView");
}

TEST_F(StageTest, AReplayShowsTheTalentsOfWhoFought) {
  constexpr int32_t kOwned = 10001, kUnknown = 10002;
  Client().Talent->AllTalents[kOwned] = New<TalentDetail>();
  Client().Talent->AllTalents[kOwned]->ConfigId = kOwned;
  Client().Talent->AllTalents[kOwned]->Level = 9;
  // The player doesn't own this one, yet its cell must appear, since the record says it was used.
  Client().Talent->AllTalents.erase(kUnknown);
  // The record carries no levels. If the fighter has the player's own name, they come from the
  // player's talents; for a stranger the level is 0, even though the ids are the same.
  for (auto& [name, level] : {std::pair(Client().Name, 9), {std::string("Marigold"), 0}}) {
    SCOPED_TRACE(name);
    auto record = MakeRecord({kHeroHits}, R"("ActiveTalents": {"1": [10001, 10002], "2": []},)");
    record->left->name = name;
    MakeStage();
    StartFight(record);
    ASSERT_TRUE(PassUntil([&] { return stage->left->talentItems[0]->node->Active(); }));
    EXPECT_EQ(stage->left->talentItems[0]->TalentLevel, level);
    EXPECT_TRUE(stage->left->talentItems[1]->node->Active());
    WatchToEnd();
  }
}

TEST_F(StageTest, HitsOnADamageOnlyOpponentGoToTheHost) {
  auto record = MakeRecord({kHeroHits, R"({"SelfId": 1, "Damage": 5000})"});
  // Damage to such an opponent is passed on to the host and not taken from a bar. 100 + 5000 is
  // far more than 1000, and still it doesn't fall.
  record->right->isBattleForDamage = true;
  MakeStage();
  std::vector<int64_t> hits;
  stage->BattleCallback = [&](int64_t damage) { hits.push_back(damage); };
  StartFight(record);
  WatchToEnd();
  EXPECT_THAT(hits, ElementsAre(100, 5000));
  EXPECT_FALSE(stage->rightHealthBar->node->Active());
  EXPECT_EQ(PoseOf(stage->right), "idle");
}

TEST_F(StageTest, WithoutScreenBarsTheFightersCarryTheirOwn) {
  Views::Define("BareStage", R"(<View><BattleStage bars="" title=""/></View>)");
  MakeStage("BareStage");
  StartFight(MakeRecord({kHeroHits}));
  WatchToEnd();
  EXPECT_TRUE(stage->right->binder->healthBar->node->Active());
  // Without bars on the stage, the one over the body has to keep the count: 1000 - 100.
  EXPECT_EQ(stage->right->binder->healthBar->getCurrentHp(), 900);
}

TEST_F(StageTest, ARecordFullOfGapsAndUnknownIdsPlaysToItsEnd) {
  // The gaps are null and empty entries, and the unknown ids cover circles, dragons, talents,
  // runes, gifts and a monster. Only the last action decides something: it lets side 2 fall, which
  // makes the fight a win.
  auto record = Utils::ToJson<BattleData>(R"({"LeftId": 1, "RightId": 2, "MaxRound": 5,
      "LeftMagicCircleIndex": 77, "Dragons": {"1": [1, 2, 3]}, "ActiveTalents": {"2": [9, 8, 7, 6]},
      "BattleRounds": [null, {"Round": 2}, {"Round": 4, "Details": [null, {}, {"Details": [null,
        {"SelfId": 2, "Talent": {"talentId": 6, "effectPrefabName": "Nothing"}},
        {"SelfId": 2, "SymbolId": 5, "EnergyAttack": true, "Damage": 1}, {"SelfId": 2, "GiftedId": 5},
        {"NextMonster": true, "MonsterIndex": 40},
        {"SelfId": 1, "GenieId": 5, "Damage": 1, "IsDeath": true}]}]}]})");
  StartFight(record);
  EXPECT_EQ(WatchToEnd(), "win end ");
  // The number is taken from the round's own Round, 4, although it is the third entry of the list.
  EXPECT_EQ(stage->roundText->GetText(), "4/5");

  StartFight(New<BattleData>());
  // A record without rounds has to end as well, or its host would wait forever.
  EXPECT_EQ(WatchToEnd(), "lose end ");
}

TEST_F(StageTest, AnOpposingHeroFacesLeftInEveryFight) {
  auto record = MakeRecord({kHeroHits});
  record->right = BattleLooks::Opponent("Ann");
  // The opponent uses a hero's body, which has to be mirrored to look left. The skeleton does the
  // mirroring and the node keeps a positive scale; the holder for hits changes sides along with
  // it.
  record->rightScale = -1;
  StartFight(record);
  for (int fight = 0; fight < 2; ++fight) {
    // Fetched again for each fight, so the check looks at the body that is on the stage at that
    // time.
    auto& body = stage->right->binder->skeletonBody;
    EXPECT_TRUE(body->State().Mirrored());
    EXPECT_GT(body->node->LocalScale().x, 0);
    // Starts again without a new record; the mirroring has to last beyond the first fight.
    stage->BattleStart(false);
  }
  EXPECT_LT(stage->right->binder->hitHolder->LocalPosition().x, 0);
  EXPECT_GT(stage->left->binder->hitHolder->LocalPosition().x, 0);
}

TEST_F(StageTest, EveryBodyStrikesAndFalls) {
  for (const char* name : {"FlameDragon", "Lion", "Thistle", "Acorn", "Golem", "Bat", "Snail",
                           "Frog", "Heron", "Yeti", "Penguin", "Crab", "Ram", "DragonKing",
                           "DemonKing", "Serpent", "Treant", "Giant", "Man_Right"}) {
    // Each body first strikes for 10, which leaves the hero 990, and then falls, so both of its
    // animations are needed.
    auto record = MakeRecord({R"({"SelfId": 2, "Damage": 10},)" + kHeroKills});
    record->right->bodyPrefab = std::string("BattleEntity_") + name;
    StartFight(record);
    PassUntil([this] { return !reports.empty(); });
    EXPECT_EQ(stage->left->Health(), 990) << name;
    EXPECT_EQ(PoseOf(stage->right), "death") << name;
  }
  // The log is checked once for all bodies, so a missing effect is found even where the fight
  // itself went on.
  EXPECT_FALSE(logWatch.Contains("no battle effect"));
}

TEST_F(StageTest, TheCommonScreenHandsOnEachOutcomeAndLeavesNothingBehind) {
  std::string outcomes;
  Events.Register(GameEventDef::EVENT_PVP_END_FAILURE, Scene::Root(),
                  [&] { outcomes += "event "; });
  auto open = [&](const std::string& action) {
    auto record = MakeRecord({action});
    // With no name in the record, the screen has to fall back to the player's own, as checked
    // below.
    record->left->name.clear();
    auto* screen = UIManager::Instance().Open<CommonBattleUIContext>(record);
    // The view is made some time after the context, so its callbacks are set as soon as it exists.
    screen->OnViewCreated(screen, [&](CommonBattleUIView* view) {
      view->WinAction.Set(view, [&] { outcomes += "won "; });
      view->LoseAction.Set(view, [&] { outcomes += "lost "; });
    });
    Play("until BattleTopBar");
    EXPECT_TRUE(AudioManager::Instance().isNeedPause());
    EXPECT_EQ(screen->View()->battleUI->leftNameText->GetText(), Client().Name);
  };
  open(kHeroKills);
  Play("until BattleSuccessUIView\nwait 1\ntap CloseBtn\ngone CommonBattleUIView");
  open(kLionKills);
  Play("until BattleFailuresUIView\nwait 1\ntap CloseBtn\ngone CommonBattleUIView");
  open(kHeroKills);
  // Leaves during the opening, before any result. The wait afterwards gives routines that are
  // still running the time to show up as leftovers.
  Play(R"(until StartFightingLogoAnimUIView
          tap LeaveBattleBtn
          gone StartFightingLogoAnimUIView 0.5
          wait 5)");
  // Leaving early sends the failure event and calls neither callback, while a fight played to its
  // end calls its own callback and sends no event.
  EXPECT_EQ(outcomes, "won lost event ");
  EXPECT_EQ(BattleEffects::Container()->ChildCount(), 0);
  EXPECT_FALSE(AudioManager::Instance().isNeedPause());
  EXPECT_FALSE(UIManager::Instance().hasUIOpen());
}

struct NewPlayersStageTest : NewPlayerTest {};

TEST_F(NewPlayersStageTest, ALockedSpeedChangesNothing) {
  Play(
      "open CommonBattleUIContext {}\nuntil BattleSpeedBtn\ntap BattleSpeedBtn\nuntil ToastUIView");
  Play("expect speedText \"×1\"");
  // The tap ends in a toast: the shown speed stays ×1 and nothing is saved, so no later fight can
  // start faster.
  EXPECT_FALSE(Preferences::Has(Client().RoleId + "_BattleSpeed"));
}
