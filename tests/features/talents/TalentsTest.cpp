#include "engine/platform/Platform.h"
#include "features/talents/TalentMainUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Companions.h"
#include "foundation/utils/Numbers.h"
#include "net/commands/Talents.h"
#include "progress/quests/BaseTaskHandler.h"
#include "progress/quests/TaskKinds.h"
#include "progress/quests/TaskManager.h"
#include "records/Lookup.h"
#include "records/growth/Talent.h"
#include "sandbox/fights/Fighter.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Progress.h"
#include "tests/features/talents/TalentsFixture.h"
#include "ui/UIManager.h"

namespace {

using testing::ElementsAre;

struct TalentsTest : TalentsFixture {
  void OpenTalents() { Play("tap GenieBtn\nuntil GenieItem0"); }
  void SetLevel(int32_t level) {
    Client().GameData->Level = Server().GameData->Level = level;
    Events.Raise(GameEventDef::EVENT_GAME_LEVEL);
    Pass(0.5);
    UIManager::Instance().Close(UIManager::Instance().Find("LevelRewardUIContext"));
  }
  void TakeAllOff() {
    for (int32_t id : Client().Talent->InBattleTalents.Copy()) Commands::TakeoffTalent(id);
    Play("wait 0.2\nexpect synced");
    Sent("TakeoffTalent").clear();
  }
  static std::vector<std::string> FirstPortraits(int count) {
    std::vector<std::string> names;
    for (int i = 0; i < count; ++i) {
      Node* cell = FindVisible("GenieItem" + std::to_string(i));
      names.push_back(Print(cell->Find("TalenIcon")->Get<Image>()->Sprite()).substr(12));
    }
    return names;
  }
};

TEST_F(TalentsTest, TheListPutsReadyThenFieldedThenObtainedTalentsFirst) {
  OpenTalents();
  EXPECT_THAT(FirstPortraits(7),
              ElementsAre("lumi", "flurry", "nocta", "cinder", "neve", "tinder", "rumble"));
  Client().Talent->InBattleTalents = nullptr;
  UIManager::Instance().RemoveAll();
  Pass(0.5);
  OpenTalents();
  EXPECT_THAT(FirstPortraits(5), ElementsAre("nocta", "lumi", "flurry", "auriel", "cinder"));
  EXPECT_EQ(ConfigManager::Instance().GetList<TalentConfig>()[0]->Id, 10001);
}

TEST_F(TalentsTest, BeforeAFightATapTellsTheLevelOfTheSkill) {
  auto& talents = *Client().Talent;
  auto fairy = talents.AllTalents.Get(talents.InBattleTalents[2]);
  ASSERT_NE(fairy->BattleEffectLevel, fairy->Level);
  for (auto [screen, cell] : {std::pair("AdventureCurtainUIContext", "BattleTalent5"),
                              {"DungeonMainUIContext", "BattleTalent_5"}}) {
    Play(fmt::format("open {}\nuntil {}\nwait 1\ntap {}\nuntil AmountText", screen, cell, cell));
    EXPECT_EQ(TextOn(*FindVisible("AmountText")), Utils::LevelText(fairy->BattleEffectLevel));
    UIManager::Instance().RemoveAll();
    Pass(0.5);
  }
}

TEST_F(TalentsTest, SlotsOpenWithTheLevelAndAFilledOneNeverInvites) {
  TakeAllOff();
  OpenTalents();
  SetLevel(42);
  EXPECT_THAT(TextsOn("lockText"),
              testing::UnorderedElementsAre("Unlock at Lv43", "Unlock at Lv55"));
  EXPECT_TRUE(HasDot(RedPointConst::Territory_Genie_HOME_EMPTY));
  Play("tap TalentSetupBtn1\nuntil \"Reach level 43\"\ntap TalentSetupBtn0\nuntil OkBtn\nwait 0.3");
  Play("tap item 1\ntap item 2\ntap OkBtn\ngone OkBtn\nexpect synced");
  EXPECT_THAT(Sent("SetupTalent"), ElementsAre("10013")) << "the last tap takes the only seat";
  EXPECT_FALSE(HasDot(RedPointConst::Territory_Genie_HOME_EMPTY));
  EXPECT_EQ(RefusalOf("SetupTalent", {"10001"}), "Every place is taken. Recall a fairy first");
  Play("open TalentDetailUIContext 10015\nuntil UpBtn\nwait 0.6\ntap UpBtn\nuntil DownBtn");
  EXPECT_THAT(Client().Talent->InBattleTalents, ElementsAre(10015));
  Play("expect synced\nwait 0.6\ntap CloseBtn\ngone DownBtn");

  SetLevel(43);
  Play("until TalentSetupBtn1/addObj 0\ngone TalentSetupBtn0/addObj 0");
  EXPECT_TRUE(HasDot(RedPointConst::Territory_Genie_HOME_EMPTY));
  Play("tap CloseBtn\ngone TalentSetupBtn0");
  SetLevel(42);
  EXPECT_FALSE(HasDot(RedPointConst::Territory_Genie_HOME_EMPTY));
}

TEST_F(TalentsTest, ThePicksRepliesCountAfterItHasClosed) {
  Play("server delay TakeoffTalent 0.9\nopen TalentPickUIContext\nuntil OkBtn\nwait 0.3");
  Play("tap item 1\ntap OkBtn\ngone OkBtn");
  EXPECT_EQ(Client().Talent->InBattleTalents.size(), 3u);
  int announced = 0;
  auto listener = Events.Register(GameEventDef::EVENT_TALENT_UPGRADE, [&] { ++announced; });
  Node* field = FindNodes("dragon0").at(0)->Parent();
  EXPECT_TRUE(field->Child("talent2")->Active());
  Play("wait 1\nexpect synced");
  EXPECT_FALSE(field->Child("talent2")->Active());
  EXPECT_THAT(Client().Talent->InBattleTalents, ElementsAre(10013, 10011));
  EXPECT_EQ(announced, 1);
  EXPECT_THAT(Sandbox::FighterOf(PlayerOnServer()).talents, ElementsAre(10013, 10011));

  Play("open TalentPickUIContext\nuntil OkBtn\nwait 0.3\ntap item 2\ntap item 4\ntap OkBtn");
  Play("gone OkBtn\nwait 1\nexpect synced");
  EXPECT_TRUE(Client().Talent->InBattleTalents.empty());
}

TEST_F(TalentsTest, AfterAnUnreadableReplyTheTalentsAreAskedForAnew) {
  Play("server garble SetupTalent 1\nopen TalentDetailUIContext 10013\nuntil DownBtn\nwait 0.3");
  Play("tap DownBtn\nuntil UpBtn\nwait 0.6\ntap UpBtn\nuntil DownBtn\nexpect synced");
}

TEST_F(TalentsTest, ACollectionsReplyGoesByItsId) {
  auto& collections = Client().Talent->Collections.Edit();
  std::ranges::reverse(collections);
  int64_t power = Client().AttributeInfo->BattleValue;
  EXPECT_TRUE(HasDot(RedPointConst::Territory_Genie_HOME_COLLECTION));
  Commands::UpgradeTalentCollection(10005);
  Pass(0.2);
  EXPECT_EQ(collections[1]->Level, 1);
  EXPECT_EQ(collections[4]->ConfigId, 10002);
  EXPECT_GT(Client().AttributeInfo->BattleValue, power);
  EXPECT_FALSE(HasDot(RedPointConst::Territory_Genie_HOME_COLLECTION));

  collections.clear();
  Server().Talent->Collections[4]->Level = 0;
  Commands::UpgradeTalentCollection(10005);
  Pass(0.2);
  EXPECT_EQ(collections.size(), 1u);
}

TEST_F(TalentsTest, ACollectionAtItsTopSaysSoAndHasNoButton) {
  Client().Talent->Collections[0]->Level = Server().Talent->Collections[0]->Level = 6;
  Play("open TalentCollectionUIContext\nuntil \"Highest level\"\nwait 0.3\ntap upgradeBtn 1");
  Play("until ToastUIView\nexpect ToastUIView \"All at level\"");
  EXPECT_TRUE(Sent("UpgradeTalentCollection").empty());
  Play("tap listContent/item 1\nuntil TalentName");
  EXPECT_THAT(Logged("fairy_info", "id"), ElementsAre("10001"));
}

TEST_F(TalentsTest, TheServerRefusesWhatTheRulesForbid) {
  const struct {
    const char *command, *id, *refusal;
  } cases[] = {{"UpgradeTalent", "7", "no such fairy"},
               {"UpgradeTalent", "10016", "enough"},
               {"SetupTalent", "10016", "Win this fairy"},
               {"SetupTalent", "10013", "already"},
               {"TakeoffTalent", "10001", "isn't in battle"},
               {"UpgradeTalentCollection", "10004", "aren't ready"},
               {"UpgradeTalentCollection", "7", "no such collection"}};
  for (auto& each : cases)
    EXPECT_THAT(RefusalOf(each.command, {each.id}), testing::HasSubstr(each.refusal))
        << each.command;
  Play("expect synced");
}

TEST_F(TalentsTest, ATalentEndsAtItsLastSkillLevel) {
  PlayerOnServer().Add(21016, 9000);
  int64_t power = Sandbox::PowerOf(PlayerOnServer());
  int32_t obtained = Sandbox::ProgressOf(PlayerOnServer(), TaskTypeEnum::ActiveTalentCount);
  for (int i = 0; i < 49; ++i) RefusalOf("UpgradeTalent", {"10016"});
  EXPECT_EQ(RefusalOf("UpgradeTalent", {"10016"}), "This fairy is at its highest level");
  EXPECT_GT(Sandbox::PowerOf(PlayerOnServer()), power);
  EXPECT_EQ(Server().Counter.Get(TaskTypeEnum::ActiveTalentCount), obtained + 1);
  EXPECT_EQ(Server().Counter.Get(TaskTypeEnum::TalentUpgradeTimes), 48);
  Play("server reinit\nexpect synced\nopen TalentDetailUIContext 10016\nuntil QualityLevel");
  Play("expect QualityLevel \"Lv10\"\nexpect UpgradeInfoTips \"Highest level\"");
}

TEST_F(TalentsTest, TheShareTextNamesTheTalent) {
  std::string message;
  Platform::Share = [&](auto& shared, auto) { message = shared.text; };
  Play("open TalentDetailUIContext 10013\nuntil ShareBtn\nwait 0.3\ntap ShareBtn\ngone ShareBtn");
  Platform::Share = nullptr;
  EXPECT_THAT(message, testing::StartsWith("Neve the fairy has moved in"));
}

TEST_F(TalentsTest, ScreensLeaveOutWhatTheServerDidntSend) {
  Client().Talent->AllTalents.erase(10010);
  Client().Talent->AllTalents[10004]->UpgradeNeed = 0;
  Client().Talent->InBattleTalents = {777};
  Client().Talent->Collections.push_back(New<TalentCollection>(777));
  OpenTalents();
  EXPECT_THAT(FirstPortraits(2), ElementsAre("flurry", "nocta"));
  Play("tap TalentSetupBtn0\nwait 0.6\ngone TalentName 0");

  Client().Talent = nullptr;
  Events.Raise(GameEventDef::EVENT_TALENT_UPGRADE);
  Play("tap TalentSetupBtn0\nuntil \"Win a fairy over first\"\nexpect AttText \"+0%\"");
  Play("tap CollectionBtn\nuntil \"There are no collections yet\"");
}

TEST_F(TalentsTest, AFairyCanBeWonAlsoIfTheServerListsOnlyThoseObtained) {
  Server().Talent->AllTalents.erase(10010);
  Server().Talent->Collections = kEmpty;
  Commands::GetTalentData();
  Play("wait 0.2\nopen TalentDetailUIContext 10010\nuntil UnlockBtn\nexpect unlockPrice 30");
  EXPECT_EQ(Client().Talent->Collections.size(),
            ConfigManager::Instance().GetList<TalentCollectionConfig>().size());
}

TEST_F(TalentsTest, TheQuestToSummonLeadsThroughTheTab) {
  BaseTaskHandler(*FindTaskKind(TaskTypeEnum::TalentGetTimes)).StartTaskGuide();
  auto& target = TaskManager::Instance().Cur_target;
  for (std::string name : {"GenieBtn", "CallBtn", "CallOneBtn"}) {
    ASSERT_TRUE(PassUntil([&] { return target && target->node->Name() == name; }, 2)) << name;
    Play("tap " + name);
  }
  Play("expect sent GetTalent 1");
}

TEST_F(TalentsTest, AnOpenerTakesOverTheCloseButtonOnce) {
  int returns = 0;
  UIManager::Instance().Open<TalentMainUIContext>()->OnViewCreated(
      nullptr, [&](auto* view) { view->CloseBtnClickOverride = [&] { ++returns; }; });
  Play("until HomeBtn\ntap CloseBtn\nuntil HomeBtn 0\ntap CloseBtn\ngone HomeBtn");
  EXPECT_EQ(returns, 1);
}

}  // namespace
