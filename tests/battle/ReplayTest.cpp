/*
 * Resolves random fights with the local server's code and replays them on a real stage, to check
 * that both sides agree on the result. MakeFighter and MakeFight produce the records, Replay plays
 * one and returns what the callbacks wrote into reports. The stage is shared by all replays of a
 * test, so whatever one fight leaves behind meets the next. Frames last a full second, which makes
 * it possible to play thousands of fights.
 */
#include <map>

#include "battle/stage/BattleUI.h"
#include "data/DataManager.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Views.h"
#include "records/Common.h"
#include "records/Player.h"
#include "sandbox/fights/Resolver.h"
#include "tests/Fixture.h"
#include "ui/UICanvasBinder.h"
#include "ui/UIManager.h"

namespace {

// Replays the local server's fights on a stage without the game around it.
struct ReplayTest : CleanTest {
  // The player's data gets empty records before the screens are set up, so that code reading it
  // finds objects and not null.
  ReplayTest() {
    auto& player = EditState().ServerData = New<GamePlayerData>();
    player->GameData = New<GameData>();
    player->AttributeInfo = New<AttributeInfo>();
    UIManager::Instance().Init();
    Node* canvas = UIManager::Instance().UIBinder->MiddleCanvas.Get();
    stage = Views::Make("BattleStage", canvas)->Get<BattleUI>();
    stage->WinAction = [this](const Ptr<BattleData>&) { reports += "win "; };
    stage->LoseAction = [this] { reports += "lose "; };
    stage->EndAction = [this] { reports += "end "; };
  }

  static Sandbox::Fighter MakeFighter(int64_t health) {
    // The upper bound of Range is exclusive for integers, so the size of the list is a valid
    // limit.
    auto pick = [](std::vector<int32_t> ids) {
      return ids[size_t(Random::Range(0, int32_t(ids.size())))];
    };
    Sandbox::Fighter fighter;
    auto& values = fighter.attributes;
    values.hp = health;
    values.attack = Random::Range(1500, 3000);
    values.speed = Random::Range(1, 100);
    for (float* rate : {&values.crit, &values.combo, &values.stun, &values.counter, &values.miss,
                        &values.suckBlood})
      *rate = Random::Range(0.f, 0.3f);
    // The two talents come from groups without a common id, so a fighter can't get the same one
    // twice. The dragons and runes are drawn the same way.
    fighter.AddTalent(pick({10001, 10002, 10015}), 1);
    fighter.AddTalent(pick({10003, 10004}), 1);
    fighter.AddDragon(pick({10001, 10002}), 1);
    fighter.AddDragon(pick({10003, 10004}), 1);
    fighter.AddRune(pick({10001, 10002}), 1);
    fighter.AddRune(pick({10006, 10011, 10016}), 1);
    fighter.AddGifted(pick({10002, 10003, 10004}), 1);
    return fighter;
  }

  // The seed steers the resolver and the role ids, but the fighters come from the shared Random. A
  // seed from a failure message therefore doesn't describe a fight by itself.
  static Ptr<BattleData> MakeFight(uint32_t seed, bool isChain) {
    Sandbox::Fighter hero = MakeFighter(Random::Range(5000, 20000));
    // Both foes are drawn even when just the first one fights, so each call takes its draws in the
    // same order.
    std::vector<Sandbox::Fighter> foes = {MakeFighter(Random::Range(5000, 20000)),
                                          MakeFighter(9000)};
    if (isChain) return Sandbox::ResolveChain(hero, foes, 5, seed);
    if (seed % 2) {
      hero.roleId = "role-hero";
      foes[0].roleId = "role-rival";
    }
    return Sandbox::ResolveFight(hero, foes[0], 5, seed);
  }

  // Frames are so long that every wait takes one. Returns what the stage has reported.
  std::string Replay(const Ptr<BattleData>& record, bool isChain, int skipAtFrame = -1) {
    constexpr double kLongFrame = 1;
    reports.clear();
    // BattleStart needs the bodies that this routine prepares, so it has to finish first.
    RoutineHandle preparing = stage->Start(stage->BattleInit(record, isChain));
    while (preparing.Running()) Scene::Frame(kLongFrame);
    stage->BattleStart(true);
    for (int frame = 0; frame < 2000 && reports.empty(); ++frame) {
      // The button is pressed again in each later frame, so repeated presses are covered too.
      if (skipAtFrame >= 0 && frame >= skipAtFrame) stage->SkipBtnClick();
      Scene::Frame(kLongFrame);
    }
    // A few more frames give a late or doubled report the chance to appear in the returned text.
    for (int frame = 0; frame < 3; ++frame) Scene::Frame(kLongFrame);
    return reports;
  }

  Ref<BattleUI> stage;
  std::string reports;
};

}  // namespace

TEST_F(ReplayTest, LongWatchingAndSkippingGiveTheSameResultOnce) {
  std::map<std::string, int> outcomes;
  for (uint32_t seed = 0; seed < 1000; ++seed) {
    bool isChain = seed % 10 == 0;
    Ptr<BattleData> record = MakeFight(seed, isChain);
    std::string expected = record->IsWin ? "win end " : "lose end ";
    ASSERT_EQ(Replay(record, isChain), expected) << "watched, seed " << seed;
    // Read before the skipped replay below, which puts the same two fighters through the fight
    // again.
    bool someoneFell = stage->left->isDeath || stage->right->isDeath;
    ++outcomes[someoneFell ? expected : "undecided"];
    ASSERT_EQ(Replay(record, isChain, int(seed % 37)), expected) << "skipped, seed " << seed;
  }
  // Guards the test itself: if the random fights stopped producing one kind of ending, the
  // comparisons above would pass without covering it.
  for (const char* outcome : {"win end ", "lose end ", "undecided"})
    EXPECT_GT(outcomes[outcome], 20) << outcome;
}

TEST_F(ReplayTest, TheBarsEndEachRoundAtTheNextRoundsStatus) {
  for (uint32_t seed = 0; seed < 40; ++seed) {
    Ptr<BattleData> record = MakeFight(seed, false);
    // A round's status is the state at its start. Playing the first i rounds must therefore end at
    // the status of round i; the last round has no successor to compare with.
    for (size_t i = 1; i < record->BattleRounds.size(); ++i) {
      auto firstRounds = New<BattleData>(*record);
      // The list is copied before it is cut, so that record keeps the rounds compared below.
      firstRounds->BattleRounds = record->BattleRounds.Copy();
      firstRounds->BattleRounds.Edit().resize(i);
      Replay(firstRounds, false);
      ASSERT_EQ(stage->left->Health(), record->BattleRounds[i]->LeftStatus->Hp) << seed;
      ASSERT_EQ(stage->right->Health(), record->BattleRounds[i]->RightStatus->Hp) << seed;
    }
  }
}

TEST_F(ReplayTest, FightsLeaveNoObjectsTweensOrRoutinesBehind) {
  std::vector<Ptr<BattleData>> fights;
  // The fights are resolved once, so both passes replay the same records and their counts can be
  // compared.
  for (uint32_t seed = 0; seed < 20; ++seed) fights.push_back(MakeFight(seed, false));
  auto replayAllAndCount = [&] {
    for (auto& fight : fights) {
      Replay(fight, false, 15);
      Replay(fight, false);
    }
    // An empty fight closes each pass, so both counts are taken with the stage in the same state.
    Replay(New<BattleData>(), false);
    return std::vector{Object::Alive(), Tweens::Count(), Routines::Count()};
  };
  // The first pass makes what stays on purpose, such as a source for each sound.
  auto before = replayAllAndCount();
  EXPECT_EQ(replayAllAndCount(), before);
}
