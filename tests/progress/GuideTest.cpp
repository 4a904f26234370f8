#include <filesystem>

#include "driver/Monkey.h"
#include "driver/Sight.h"
#include "driver/Tutorials.h"
#include "engine/base/Files.h"
#include "engine/base/Texts.h"
#include "engine/base/Utf8.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/Views.h"
#include "field/forge/ChestOpenUIView.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Progress.h"
#include "foundation/config/Props.h"
#include "progress/UnlockItem.h"
#include "progress/UnlockManager.h"
#include "progress/guide/GuideManager.h"
#include "progress/guide/GuideScript.h"
#include "progress/guide/GuideTextEffect.h"
#include "progress/quests/TaskManager.h"
#include "progress/redpoints/RedPointSystem.h"
#include "records/Lookup.h"
#include "records/growth/Dragon.h"
#include "sandbox/world/Dragons.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Mail.h"
#include "tests/AnalyticsWatch.h"
#include "tests/Records.h"
#include "tests/field/FieldTest.h"
#include "ui/Turns.h"
#include "ui/common/RewardUIView.h"
#include "ui/support/UGUITool.h"

namespace {

using testing::ElementsAre;

constexpr Feature kFirstTutorials[] = {Feature::FirstSteps, Feature::Quests,
                                       Feature::Ranks,      Feature::AutoForging,
                                       Feature::DevilHunt,  Feature::Promotion};

struct GuideTest : GameTest {
  std::vector<int32_t> steps;  // that the tutorial of `Begin` has reached
  EventBus::Handle listener;

  // Starts a player who has what the tutorial is about.
  void StartFor(Feature feature) {
    Play("start new");
    Sandbox::Player& player = PlayerOnServer();
    player.data.BossStorageCurCount = 1;
    if (feature == Feature::Ranks || feature == Feature::Promotion) {
      Sandbox::PlaceAtLevel(player, Lookup<UnlockConfig>(feature)->UnlockLevel);
      for (auto& task : player.data.UpgradeTask->Tasks) task->CurrentValue = task->TaskRequestValue;
    }
    player.PushAll();
    Pass(0.2);
    UIManager::Instance().RemoveAll();
  }

  // Starts a player whom the feature's button lets in, and who owns nothing else.
  void StartPoor(Feature feature) {
    Play("start new");
    Sandbox::Player& player = PlayerOnServer();
    Sandbox::PlaceAtLevel(player, std::max(Lookup<UnlockConfig>(feature)->UnlockLevel, 1));
    player.data.GameData->Equipments[1] =
        Record<EquipmentData>(R"({"Id": "1", "ConfigId": 10001, "Quality": 1})");
    for (auto& task : player.data.UpgradeTask->Tasks) task->CurrentValue = task->TaskRequestValue;
    if (feature == Feature::FirstDragon) Sandbox::PutIntoBag(player, Sandbox::MakeDragon(10001));
    player.PushAll();
    Pass(6);
    UIManager::Instance().RemoveAll();
    player.data.GameData->Asserts.clear();
    Sandbox::MailsOf(player) = player.data.EmailData = kEmpty;
    player.PushAll();
    Pass(0.2);
  }

  void Begin(Feature feature) {
    steps.clear();
    listener.Unregister();
    listener =
        Events.Register(EventOf(GameEventDef::EVENT_SYSTEM_GUIDE, feature), GuideManager::Current(),
                        [this](int32_t step) { steps.push_back(step); });
    MakeTutorialDue(Pilot(), feature);
  }

  // Plays another script in place of the feature's own, without an announcement.
  void BeginScript(const List<int32_t>& types, const std::string& script,
                   Feature feature = Feature::DevilHunt) {
    if (!DataManager::Instance().ServerData) Play("start new");
    Lookup<UnlockConfig>(feature)->GuideType = types;
    Lookup<UnlockConfig>(feature)->IsShowUnlockAnimation = 0;
    Map<std::string, std::string> texts;
    for (auto& row : ConfigManager::Instance().GetList<UnlockConfig>()) {
      texts[fmt::format("{}_unlock_guide_detail", row->Id)] = script;
      texts[fmt::format("{}_unlock_name", row->Id)] = "Lesson";
    }
    Texts::AddTable("en", "UnlockConfig", Json::Write(texts));
    Begin(feature);
  }

  // Does what the tutorial asks for, as far as that is possible. Returns the longest time for which
  // it has blocked the screen and asked for nothing.
  double TapThrough(Feature feature) {
    double longest = 0, lastOffer = Time::Game();
    auto isOver = [=] {
      return !GuideManager::IsGuiding() || GuideManager::GuidingId() != feature;
    };
    for (double end = Time::Game() + 90; !isOver() && Time::Game() < end; Pass(0.1)) {
      if (!steps.empty()) longest = std::max(longest, Time::Game() - lastOffer);
      if (steps.empty() || TapAsGuided(Pilot())) lastOffer = Time::Game();
    }
    EXPECT_TRUE(isOver()) << "stuck at step " << steps.size();
    return longest;
  }

  void FollowUntilStep(size_t step) {
    for (int looks = 0; steps.size() <= step; ++looks) {
      ASSERT_LT(looks, 200);
      TapAsGuided(Pilot());
      Pilot().WaitUntil([&] { return steps.size() > step; }, 0.3);
    }
  }

  double SecondsUntil(const std::function<bool()>& condition, double most = 20) {
    double start = Time::Game();
    EXPECT_TRUE(PassUntil(condition, most));
    return Time::Game() - start;
  }
  double SecondsUntilFree() {
    return SecondsUntil([] { return !GuideManager::IsGuiding(); });
  }
  std::vector<std::string> ReportsOf(Feature feature) {
    Pass(0.1);
    std::vector<std::string> statuses;
    for (auto& each : Sent("SaveUnlockId"))
      if (each.starts_with(KeyOf(feature))) statuses.push_back(each.substr(6));
    return statuses;
  }
  void TapAnywhere() { Pilot().Touch({20, 1000}); }
};

TEST_F(GuideTest, EveryTutorialHasItsStepsInBothLanguagesAndPointsAtNodesOfViews) {
  Play("start new");
  std::string views;
  for (auto& file : std::filesystem::recursive_directory_iterator("assets/views"))
    if (file.is_regular_file())
      views += fmt::format("=\"{}\"", file.path().stem().string()) + *Files::Read(file.path());
  // The entries of the running events are named by their rows.
  for (auto& entry : ConfigManager::Instance().GetList<DoingListConfig>())
    views += fmt::format("=\"DoingItem{}\"", entry->Id);

  for (auto& row : ConfigManager::Instance().GetList<UnlockConfig>()) {
    if (row->IsShowGuide != 1) continue;
    std::vector<std::vector<std::string>> targets;
    for (auto* locale : {"en", "zh"}) {
      SCOPED_TRACE(fmt::format("{} in {}", row->Id, locale));
      Texts::Select(locale);
      EXPECT_FALSE(row->GuideType.empty());
      EXPECT_EQ(row->GuideDetail().size(), row->GuideType.size());
      targets.emplace_back();
      for (auto& detail : row->GuideDetail()) EXPECT_EQ(detail.find('\''), detail.npos) << detail;
      for (auto& step : ReadGuideSteps(*row)) {
        EXPECT_NE(step.hint.BubbleMessage, "");
        EXPECT_EQ(step.target.empty(), step.type == GuideStep::Message);
        EXPECT_TRUE(step.dot.empty() || RedPointSystem::Instance().GetNode(step.dot)) << step.dot;
        targets.back().push_back(step.target);
        for (auto name : Utf8::Split(step.target, '/')) {
          name = name.substr(0, name.find("(Clone)"));
          bool isKnown = views.find(fmt::format("=\"{}\"", name)) != views.npos;
          EXPECT_TRUE(isKnown || ComponentClass::Find(name)) << name;
        }
      }
    }
    EXPECT_EQ(targets[0], targets[1]);
  }
}

TEST_F(GuideTest, ANewPlayerIsTaughtOneFeatureAfterTheOther) {
  Play("tutorials on\nstart new\nuntil UnlockBG 1");
  std::vector<std::string> analytics;
  AnalyticsWatch watch([&](auto& name, auto& values) {
    if (name.ends_with("_tutorial")) analytics.push_back(name + " " + values.Get("tutorial_id"));
  });
  EXPECT_NE(WhyUntouchable("Egg"), "");
  EXPECT_FALSE(UnlockManager::Instance().IsUnlock(Feature::Quests));
  FollowTutorial(Pilot(), Feature::FirstSteps);
  EXPECT_EQ(Client().GameData->Equipments.size(), 1u);
  EXPECT_THAT(ReportsOf(Feature::FirstSteps), ElementsAre("0", "1", "2"));
  ASSERT_EQ(std::ranges::count(analytics, "show_tutorial 10001"), 5);
  EXPECT_EQ(analytics.back(), "complete_tutorial 10001");

  Play("until UnlockBG 1");
  FollowTutorial(Pilot(), Feature::Quests);
  Pass(1);
  EXPECT_EQ(TaskManager::Instance().Cur_target->node->Name(), "Egg");
  Play("expect synced");
}

TEST_F(GuideTest, ABusyFingerClosesNoMessageUnreadAndGetsThroughAllTheSame) {
  BeginScript({GuideStep::Message}, "A word before you go on.");
  auto tap = [this] {
    TapNow({540, 900});
    Pass(0.2);
  };
  for (int i = 0; i < 7; ++i) tap();
  EXPECT_TRUE(FindVisible("GuideMessage"));
  int taps = 0;
  while (GuideManager::IsGuiding() && taps < 30) {
    tap();
    ++taps;
  }
  EXPECT_LT(taps, 30) << "it needn't rest";
}

TEST_F(GuideTest, NoFeatureIsAnnouncedAtAButtonThatIsStillLocked) {
  Play("start new");
  auto& rows = ConfigManager::Instance().GetList<UnlockConfig>();
  for (auto& row : rows) {
    if (row->IsShowUnlockAnimation != 1 || row->UnlockLevel == 0) continue;
    Client().UnLockIds = kEmpty;
    for (auto& each : rows)
      if (each->UnlockLevel <= row->UnlockLevel) Client().SetUnlockStatus(Feature(each->Id), 2);
    Node* button = Scene::Find(row->UnLockUIName);
    auto* lock = button ? button->Get<UnlockItem>() : nullptr;
    EXPECT_TRUE(!lock || lock->IsUnlock()) << row->Id;
  }
}

TEST_F(GuideTest, TheRankTutorialsEndInTheNextRank) {
  for (auto [feature, rank] : {std::pair(Feature::Ranks, 20002), {Feature::Promotion, 20004}}) {
    Launch();
    StartFor(feature);
    Play(fmt::format("tutorial {}", KeyOf(feature)));
    EXPECT_TRUE(PassUntil([&, rank = rank] {
      UIManager::Instance().Close(UIManager::Instance().Find("BreakThroughSuccessUIContext"));
      return Server().UpgradeTask->LevelTaskId == rank;
    }));
  }
}

TEST_F(GuideTest, WhoHasBeenPromotedIsNotTaughtHow) {
  StartFor(Feature::Promotion);
  Sandbox::BeginRank(PlayerOnServer(), 4);
  PlayerOnServer().PushAll();
  Pass(0.2);
  Begin(Feature::Promotion);
  SecondsUntilFree();
  EXPECT_TRUE(steps.empty());
}

TEST_F(GuideTest, ALessonWaitsUntilThePlayerCanDoWhatItAsksFor) {
  struct Case {
    Feature feature;
    const char* lockText;
    std::function<void()> deed;
  };
  auto wearPiece = [this] {
    for (auto* side : {&Client(), &Server()})
      side->GameData->Equipments[1] = Record<EquipmentData>(R"({"Id": "1", "ConfigId": 10001})");
  };
  auto finishTasks = [this] {
    for (auto& task : PlayerOnServer().data.UpgradeTask->Tasks)
      task->CurrentValue = task->TaskRequestValue;
    PlayerOnServer().PushAll();
  };
  const Case cases[] = {{Feature::Campaign, "Wear a piece of equipment first", wearPiece},
                        {Feature::DevilLair, "Wear a piece of equipment first", wearPiece},
                        {Feature::Promotion, "Not open yet", finishTasks}};
  for (auto& each : cases) {
    SCOPED_TRACE(KeyOf(each.feature));
    Launch();
    Play("start new\ngain 14 levels\nwait 6");
    UIManager::Instance().RemoveAll();
    for (auto& row : ConfigManager::Instance().GetList<UnlockConfig>())
      Client().SetUnlockStatus(Feature(row->Id), 2);
    Client().UnLockIds.erase(KeyOf(each.feature));
    auto row = Lookup<UnlockConfig>(each.feature);
    row->UnlockLevel = std::min(row->UnlockLevel, 15);
    Play("tutorials on\nwait 2");
    EXPECT_FALSE(UnlockManager::Instance().IsUnlock(each.feature));
    EXPECT_EQ(UnlockManager::Instance().GetUnlockLimitText(each.feature), each.lockText);
    each.deed();
    ASSERT_TRUE(PassUntil([&] { return GuideManager::GuidingId() == each.feature; }, 2));
    FollowTutorial(Pilot(), each.feature);
  }
}

TEST_F(GuideTest, ARankThatWasRefusedIsNotPraised) {
  StartFor(Feature::Ranks);
  Play("server refuse UpgradeGameLevelLimit 1");
  Begin(Feature::Ranks);
  FollowUntilStep(5);
  bool isPraised = false;
  auto isOver = [&] {
    isPraised |= FindVisible("GuideMessage") != nullptr;
    return !GuideManager::IsGuiding();
  };
  EXPECT_TRUE(PassUntil(isOver, 10));
  EXPECT_FALSE(isPraised);
}

TEST_F(GuideTest, ThePillIsThereForTheQuickestReader) {
  StartFor(Feature::Ranks);
  Play("language zh");
  Begin(Feature::Ranks);
  auto isOver = [&] {
    TapAsGuided(Pilot());
    return !GuideManager::IsGuiding();
  };
  ASSERT_TRUE(PassUntil(isOver));
  Play("expect sent UpgradeGameLevelLimit");
}

TEST_F(GuideTest, NothingUnlocksAmidOtherThingsAndAFeatureWithoutTutorialIsFinishedAtOnce) {
  Play("start new\nopen DragonEggUpgradeUIContext\nwait 0.2\ntutorials on");
  auto row = Lookup<UnlockConfig>(Feature::DevilHunt);
  row->UnlockTask = row->IsShowGuide = row->IsShowUnlockAnimation = 0;
  row->UnlockLevel = 1;
  std::vector<std::string> heard;
  Events.Register(EventOf(GameEventDef::EVENT_SYSTEM_UNLOCK, Feature::DevilHunt),
                  [&] { heard.push_back("unlock"); });
  Events.Register(EventOf(GameEventDef::EVENT_SYSTEM_GUIDE_FINISH, Feature::DevilHunt),
                  [&] { heard.push_back("finish"); });
  Pass(2);
  EXPECT_THAT(heard, ElementsAre());
  {
    Undisturbed animation;
    Play("tap CloseBtn\nwait 2");
    EXPECT_THAT(heard, ElementsAre());
  }
  SecondsUntil([&] { return !heard.empty(); }, 1);
  EXPECT_THAT(heard, ElementsAre("unlock", "finish"));
  EXPECT_THAT(ReportsOf(Feature::DevilHunt), ElementsAre("0", "2"));
  EXPECT_EQ(RedPointSystem::Instance().GetNode("ActivityPreview")->PointNum(), 1);
  EXPECT_EQ(WhyUntouchable("Egg"), "");
}

TEST_F(GuideTest, AfterATutorialThePlayerIsOnHisOwnUntilHeHasFoughtOrAsksForMore) {
  auto learn = [this] {
    BeginScript({0}, "Hello");
    FollowTutorial(Pilot(), Feature::DevilHunt);
    Lookup<UnlockConfig>(Feature::Shop)->UnlockLevel = 1;
    Play("tutorials on\nwait 5");
    EXPECT_FALSE(GuideManager::IsGuiding());
    EXPECT_TRUE(UnlockManager::Instance().IsUnlock(Feature::Shop));
  };
  const std::function<void()> deeds[] = {[this] { Client().CountKills(5); }, [this] { Pass(30); }};
  for (auto& deed : deeds) {
    Launch();
    learn();
    deed();
    Pass(1);
    EXPECT_TRUE(GuideManager::IsGuiding());
    EXPECT_EQ(GuideManager::GuidingId(), Feature::Shop);
  }
  Launch();
  learn();
  Play("tap ShopBtn\nuntil BusinessMainUIView\nwait 0.5\ntap CloseBtn\nwait 31");
  EXPECT_FALSE(GuideManager::IsGuiding()) << "he has found the way himself";
  Launch();
  learn();
  Play("tap TerritoryBtn\nwait 0.5");
  Lookup<UnlockConfig>(Feature::Dragons)->UnlockLevel = 1;
  Toast::ShowUnlockToast(Feature::Dragons);
  Play("until \"Lark will show\"\ntap CloseBtn\nwait 1");
  EXPECT_EQ(GuideManager::GuidingId(), Feature::Dragons);
}

// The first lesson asks for a tap on the button that leads to both features.
TEST_F(GuideTest, ALessonLeavesTheNextOneAtItsButton) {
  Play("start new\ngain 26 levels\nwait 6");
  UIManager::Instance().RemoveAll();
  Play("tutorial " + KeyOf(Feature::Quests));
  constexpr Feature kSeasonPass{10070}, kLessons[] = {Feature::WeeklyCards, kSeasonPass};
  for (Feature feature : kLessons) Client().UnLockIds.erase(KeyOf(feature));
  Play("tutorials on\nwait 5");
  for (Feature feature : kLessons) {
    Client().CountKills(5);
    ASSERT_TRUE(PassUntil([&] { return GuideManager::GuidingId() == feature; }, 5))
        << KeyOf(feature);
    FollowTutorial(Pilot(), feature);
    UIManager::Instance().RemoveAll();
  }
}

TEST_F(GuideTest, TheSecondLessonAboutDragonsFollowsTheFirstOnceThereIsOne) {
  Play("start new");
  BeginScript({0}, "Hello", Feature::Dragons);
  Client().UnLockIds.erase(KeyOf(Feature::FirstDragon));
  Lookup<UnlockConfig>(Feature::FirstDragon)->UnlockLevel = 1;
  Play("tutorials on");
  FollowTutorial(Pilot(), Feature::Dragons);
  Pass(1);
  EXPECT_FALSE(GuideManager::IsGuiding());
  Client().DragonData->Dragons.push_back(New<DragonDetail>("5"));
  EXPECT_TRUE(PassUntil([] { return GuideManager::GuidingId() == Feature::FirstDragon; }, 40));
}

TEST_F(GuideTest, NobodyIsToldToFieldTheDragonThatFightsAlready) {
  Play("start new");
  Client().UnLockIds.erase(KeyOf(Feature::FirstDragon));
  Lookup<UnlockConfig>(Feature::FirstDragon)->UnlockLevel = 1;
  Client().DragonData->Dragons.push_back(New<DragonDetail>("5"));
  Client().DragonData->InBattleDragonId = 5;
  Play("tutorials on");
  auto isUnlocked = [] { return UnlockManager::Instance().IsUnlock(Feature::FirstDragon); };
  ASSERT_TRUE(PassUntil([&] { return isUnlocked() && !GuideManager::IsGuiding(); }, 40));
  EXPECT_EQ(GuideManager::Current()->GuideIndex(), -1);
}

TEST_F(GuideTest, StepsThatCannotBeDoneArePassedOver) {
  struct Case {
    int32_t type;
    const char* detail;
    double seconds;
  };
  const Case cases[] = {{7, "Egg:Unknown", 0},
                        {1, "TuPoBtn:Not here", 0.5},
                        {1, "powerText:No button", 0.5},
                        {1, "UseMedicineBtn:", 0.6},
                        {1, "TaskItemTupoOne:", 0.6},
                        {1, ":Empty", 0.6},
                        {2, ":Empty", 0.6},
                        {1, "Nowhere:", 0.6},
                        {2, "Nowhere:", 0.6},
                        {1, "BackpackBtn:No dot:::Tupo_Exp", 0.6}};
  for (auto& each : cases) {
    SCOPED_TRACE(each.detail);
    BeginScript({each.type, 0}, fmt::format("{},Next", each.detail));
    EXPECT_NEAR(SecondsUntil([&] { return steps.size() == 2; }), each.seconds, 0.06);
    TapThrough(Feature::DevilHunt);
    EXPECT_EQ(WhyUntouchable("Egg"), "");
  }
}

// On a server that has given the player nothing, and on one that refuses whatever he asks for.
TEST_F(GuideTest, LongNoLessonWaitsForWhatThePlayerCannotDo) {
  constexpr double kLongestPause = 2;
  Play("start new");
  for (auto& row : List(ConfigManager::Instance().GetList<UnlockConfig>())) {
    if (row->IsShowGuide != 1) continue;
    for (bool isRefusing : {false, true}) {
      SCOPED_TRACE(fmt::format("{}{}", row->Id, isRefusing ? ", refused" : ""));
      auto feature = Feature(row->Id);
      Launch();
      StartPoor(feature);
      if (isRefusing) Play("server refuse 100%");
      // A feature that the server knows to be open brings no gifts.
      Events.Register(EventOf(GameEventDef::EVENT_SYSTEM_UNLOCK, feature), GuideManager::Current(),
                      [&] { Server().UnLockIds[KeyOf(feature)] = 0; });
      Begin(feature);
      EXPECT_LT(TapThrough(feature), kLongestPause);
      EXPECT_EQ(steps.size(), row->GuideType.size());
      TakeErrors();
    }
  }
}

TEST_F(GuideTest, ARankTaskIsHighlightedOnlyWhenItCanBeClaimed) {
  BeginScript({1, 1, 0}, "TuPoBtn:Open,TaskItemTupoOne:Claim,Next", Feature::Promotion);
  Play("until GuideHighlight\ntap TuPoBtn\nuntil GuideMessage 1.5");
  EXPECT_FALSE(FindFinger());
}

TEST_F(GuideTest, ABoxIsTickedButNeverUnticked) {
  BeginScript({1, 1, 1, 0}, "ChestAutoOpenBtn:Open,CheckBoxPower:Tick,CheckBoxPower:Again,Done",
              Feature::AutoForging);
  FollowTutorial(Pilot(), Feature::AutoForging);
  EXPECT_TRUE(Scene::Find("CheckBoxPower")->Get<Toggle>()->IsOn());
}

TEST_F(GuideTest, TheFirstRankTutorialIsLeftOutAtAHigherRank) {
  Play("start veteran\nlanguage zh");
  Begin(Feature::Ranks);
  Pass(2.5);
  EXPECT_THAT(steps, ElementsAre());
}

TEST_F(GuideTest, AButtonThatGetsOutOfReachIsPassedOver) {
  const std::function<void(Node*)> mishaps[] = {
      [](Node* button) { button->SetActive(false); },
      [](Node* button) { button->Get<Button>()->SetInteractable(false); },
      [](Node* button) { button->Add<CanvasGroup>()->SetAlpha(0); },
      [](Node*) { UIManager::Instance().OpenScreen("TerritoryUIContext"); },
      [](Node* button) { button->Destroy(); }};
  for (auto& mishap : mishaps) {
    Launch();
    BeginScript({1, 0}, "BackpackBtn:Tap,Next");
    Pass(6);
    ASSERT_TRUE(FindFinger());
    mishap(Scene::Find("BackpackBtn"));
    EXPECT_LT(SecondsUntil([&] { return steps.size() == 2; }), 1);
    EXPECT_FALSE(FindFinger());
  }
}

TEST_F(GuideTest, ATapOnALitButtonPressesItOnceTheLessonAsksForItOrIsOver) {
  const struct {
    List<int32_t> types;
    bool isOnButton, opens, goesOn;
  } cases[] = {{{2, 1}, true, true, false},
               {{2, 1}, false, false, true},
               {{2}, true, true, false},
               {{2}, false, false, false},
               {{2, 2}, true, false, true}};
  for (auto& each : cases) {
    Launch();
    BeginScript(each.types, "BackpackBtn:All that you find lies here.,BackpackBtn:Have a look.");
    Vec2 bag = ScreenRect(*Scene::Find("BackpackBtn")).Center();
    Play("until GuideAperture\nwait 1.2");
    Pilot().Touch(each.isOnButton ? bag : Vec2(540, 900));
    Pass(1);
    EXPECT_EQ(UIManager::Instance().hasUIOpen(), each.opens) << &each - cases;
    EXPECT_EQ(GuideManager::IsGuiding(), each.goesOn) << &each - cases;
  }
}

TEST_F(GuideTest, TouchesPassOnlyInsideTheTargetAsItIsDrawn) {
  BeginScript({1}, "TraitBtn:Tap");
  Node* button = Scene::Find("TraitBtn");
  button->SetPivot({0, 0});
  button->SetLocalScale(2);
  Pass(0.5);
  Rect drawn = ScreenRect(*button);
  auto* blocker = Scene::Root()->GetInChildren<GuideController>();
  for (Vec2 inside : {drawn.Min() + Vec2(1, 1), drawn.Max() - Vec2(1, 1)})
    EXPECT_FALSE(blocker->Accepts(inside));
  for (Vec2 outside : {drawn.Min() - Vec2(1, 1), drawn.Max() + Vec2(1, -2)})
    EXPECT_TRUE(blocker->Accepts(outside));
  EXPECT_NE(WhyUntouchable("Egg"), "");
  blocker->SetIsTextMask(true);
  EXPECT_NE(WhyUntouchable("TraitBtn"), "");
}

TEST_F(GuideTest, ATapOnTheFrameAroundTheTargetIsMeantForIt) {
  BeginScript({1}, "BackpackBtn:Tap");
  Pass(1);
  Rect bag = ScreenRect(*Scene::Find("BackpackBtn"));
  for (float distance : {60, 20}) {
    Pilot().Touch({bag.x - distance, bag.Center().y});
    Pass(1);
    EXPECT_EQ(UIManager::Instance().hasUIOpen(), distance < 36) << distance;
  }
}

TEST_F(GuideTest, AMessageStaysForASecondAndForTwoWhenItsTypingIsCutShort) {
  BeginScript({0, 0}, "It's <color=#FF0000>red</color>,A message that takes a while to type out");
  Play("until GuideMessage\nwait 0.8\nexpect MessageText \"Its red\"");
  TapAnywhere();
  Play("wait 0.3\nexpect MessageText red");
  TapAnywhere();
  Play("wait 0.5\nuntil GuideMessage\nwait 0.3");
  EXPECT_THAT(TextOn(*FindVisible("MessageText")), testing::Not(testing::HasSubstr("while")));
  TapAnywhere();
  Play("expect MessageText \"type out\"\nwait 1");
  TapAnywhere();
  Pass(0.6);
  EXPECT_TRUE(GuideManager::IsGuiding());
  TapAnywhere();
  EXPECT_LT(SecondsUntilFree(), 0.05);
}

TEST_F(GuideTest, PopUpsAndTheAutomaticModeMakeWayForATutorial) {
  Play("start veteran");
  GuideHooks::SwitchAutoForging(true);
  Events.Raise(GameEventDef::EVENT_BUILD_EQUIPMENT_DROP, Props::Gems, 775);
  BeginScript({0}, "Hello");
  ShowRewards(List<std::string>{"10001:5"});
  ++Client().GameData->Level;
  Events.Raise(GameEventDef::EVENT_GAME_LEVEL);
  Pass(1.5);
  EXPECT_FALSE(UIManager::Instance().hasUIOpen());
  EXPECT_FALSE(QuestHooks::IsAutoForging());
  TapAnywhere();
  Play("until LevelRewardUIView 1");
  EXPECT_TRUE(QuestHooks::IsAutoForging());
  Play("gone LevelRewardUIView\nwait 1.5\ngone \"775\" 0");
}

TEST_F(GuideTest, ANewPieceWaitsUntilATutorialAndItsScreenAreOver) {
  BeginScript({0}, "Hello");
  auto piece = Record<EquipmentData>(R"({"Id": "won", "ConfigId": 10001, "Quality": 1})");
  Client().GameData->RewardEquipments.push_back(piece);
  auto isAskedAbout = [] { return UIManager::Instance().Has<ChestOpenUIContext>(); };
  EXPECT_FALSE(PassUntil(isAskedAbout, 1.5));
  UIManager::Instance().OpenScreen("TerritoryUIContext");
  TapAnywhere();
  EXPECT_FALSE(PassUntil(isAskedAbout, 1.5)) << "the player still looks at what was explained";
  UIManager::Instance().ClearUIAll();
  EXPECT_TRUE(PassUntil(isAskedAbout, 1));
}

TEST_F(GuideTest, TheFirstLessonWaitsForAPlayerWhoIsAwayUnlessHeHasNothingToStrikeWith) {
  StartFor(Feature::FirstSteps);
  Begin(Feature::FirstSteps);
  FollowUntilStep(1);
  Play("until GuideHighlight\ntap Egg\nframes 5\nwait 900\nframes 60");
  EXPECT_TRUE(FindFinger());
  EXPECT_EQ(steps.size(), 2u);
  SetPropsCount(Props::Stamina, 0);
  TapThrough(Feature::FirstSteps);
}

TEST_F(GuideTest, TheSpaceBarFollowsTheFirstTutorials) {
  Play("tutorials on\nstart new");
  auto isTaught = [] {
    return UnlockManager::Instance().IsUnlockFinishState(Feature::Quests) &&
           !GuideManager::IsGuiding();
  };
  for (int i = 0; i < 60 && !isTaught(); ++i) {
    Pilot().Send({.kind = InputEvent::Kind::KeyDown, .key = Key::Space});
    Play("wait 0.7");
  }
  EXPECT_TRUE(isTaught());
}

TEST_F(GuideTest, ANoticeThatEndsTheSessionOutlastsTheAnnouncementAndCanBeTapped) {
  Play("tutorials on\nstart new\nserver kick\nwait 4\ntap OKBtn\nuntil LoginUI 5");
  EXPECT_FALSE(GuideManager::IsGuiding());
}

TEST_F(GuideTest, ATutorialGoesOnWhenItsReportsFail) {
  for (auto* fault : {"refuse SaveUnlockId", "drop SaveUnlockId", "delay SaveUnlockId 4"}) {
    Launch();
    Play(fmt::format("start new\nserver {}\ntutorial {}\nwait 1", fault,
                     KeyOf(Feature::AutoForging)));
    EXPECT_FALSE(GuideManager::IsGuiding()) << fault;
  }
}

TEST_F(GuideTest, AnInterruptedTutorialIsReportedAsFinished) {
  Launch({.save = TempFolder()});
  Play("tutorials on\nstart new\nuntil GuideMessage");
  Launch({.save = TempFolder()});
  Play("tutorials on\nstart new\nwait 0.5");
  EXPECT_THAT(ReportsOf(Feature::FirstSteps), ElementsAre("2"));
  EXPECT_TRUE(UnlockManager::Instance().IsUnlockFinishState(Feature::FirstSteps));
  Quit();
}

TEST_F(GuideTest, LongRestartAtAnyStepLeavesTheGameFree) {
  for (Feature feature : kFirstTutorials) {
    for (size_t step = 0, count = 1; step < count; ++step) {
      SCOPED_TRACE(fmt::format("step {} of {}", step, KeyOf(feature)));
      std::string save = fmt::format("{}/{}-{}", TempFolder(), KeyOf(feature), step);
      Launch({.save = save});
      StartFor(feature);
      count = Lookup<UnlockConfig>(feature)->GuideType.size();
      Begin(feature);
      FollowUntilStep(step);
      Pass(0.5);
      Launch({.save = save});
      Play("tutorials on\nstart new\nwait 1");
      EXPECT_NE(GuideManager::GuidingId(), feature);
      EXPECT_TRUE(UnlockManager::Instance().IsUnlockFinishState(feature));
      UIManager::Instance().RemoveAll();
      EXPECT_EQ(WhyUntouchable("Egg"), "");
    }
  }
  Quit();
}

TEST_F(GuideTest, LongMonkeyRunsDuringTutorialsNeverLeaveTheInputBlocked) {
  for (Feature feature : kFirstTutorials) {
    for (uint32_t seed = 1; seed <= 3; ++seed) {
      SCOPED_TRACE(fmt::format("seed {} in {}", seed, KeyOf(feature)));
      Launch();
      StartFor(feature);
      Begin(feature);
      if (seed == 3) Play("server refuse 10%\nserver delay 1 10%\nserver drop 5%");
      RunMonkey(Pilot(), 60, seed);
      EXPECT_FALSE(GuideManager::IsGuiding());
    }
  }
}

struct GuideLayerTest : NewPlayerTest {
  Node* layer = GuideManager::Current()->node;
  GuideController* guide = layer->GetInChildren<GuideController>();
  MessageGuideController* messages = layer->GetInChildren<MessageGuideController>();
  Node* target = Node::Make("Target", layer);

  GuideLayerTest() {
    target->MakeRect();
    target->SetSize({100, 60});
    target->SetAnchoredPosition({100, -200});
  }
};

TEST_F(GuideLayerTest, TheHoleGlidesToItsTargetAndShrinksOntoIt) {
  auto& circle = layer->GetInChildren<CircleGuide>()->Material();
  guide->Guide(layer, target, GuideType::Circle, 3, 1, TranslateType::Slow, 1);
  Pass(0.5);
  EXPECT_NEAR(guide->Center().y, -100, 1);
  EXPECT_NEAR(circle.Slider, 2 * 58.31, 1);
  Pass(0.6);
  EXPECT_NEAR(guide->Center().y, -200, 0.1);
  EXPECT_NEAR(circle.Slider, 58.31, 0.1);

  auto& box = layer->GetInChildren<RectGuide>()->Material();
  guide->Guide(layer, target, GuideType::Rect, 2, 0, TranslateType::Direct, 0);
  EXPECT_NEAR(guide->Center().x, 100, 0.1);
  Pass(0.05);
  EXPECT_NEAR(box.SliderX, 50, 0.1);
  EXPECT_NEAR(box.SliderY, 30, 0.1);
}

TEST_F(GuideLayerTest, TheBubbleKeepsItsOffsetAsFarAsTheScreenAllows) {
  struct Case {
    Vec2 target;
    const char *x, *y;
    Vec2 bubble;
  };
  const Case cases[] = {{{150, -200}, "", "", {150, 50}},
                        {{150, -200}, "-300", "-220.5", {-150, -420.5f}},
                        {{500, 800}, "", "", {206, 550}}};
  Node* bubble = layer->Find("GuideSmallBubble");
  for (auto& each : cases) {
    target->SetAnchoredPosition(each.target);
    guide->GuideWithMessage(true, layer, target, GuideType::Circle, TranslateType::Slow, 0,
                            {"Here", each.x, each.y});
    EXPECT_LT((bubble->AnchoredPosition() - each.bubble).Length(), 0.1f) << each.x;
  }
  guide->GuideWithMessage(true, layer, target, GuideType::Circle, TranslateType::Slow, 0, {});
  EXPECT_FALSE(bubble->Active());
}

TEST_F(GuideLayerTest, WhatPointsAtATargetFollowsItWhenTheWindowChanges) {
  target->SetAnchors({0.5f, 0}, {0.5f, 0});
  target->SetAnchoredPosition({100, 500});
  messages->node->SetActive(true);
  guide->GuideWithMessage(true, layer, target, GuideType::Circle, TranslateType::Slow, 0,
                          {"Here", "", "220"});
  messages->ShowApertureGuide(layer, target, {"There", "", "-220"});
  for (float height : {1920, 2400, 2000}) {
    SCOPED_TRACE(height);
    Screen::Resize({1080, height});
    Pass(0.05);
    auto middle = [this](const Node* node) {
      return UGUITool::CalculateBounds(layer, node).Center().y;
    };
    auto heightOver = [&](const char* name) { return middle(layer->Find(name)) - middle(target); };
    EXPECT_NEAR(heightOver("GuideSmallBubble"), 220, 0.1);
    EXPECT_NEAR(heightOver("ApertureBubble"), -220, 0.1);
    EXPECT_NEAR(heightOver("GuideAperture"), 0, 0.1);
  }
}

TEST_F(GuideLayerTest, TheFingerLiesOverTheBubble) {
  Node* bubble = layer->Find("GuideSmallBubble");
  EXPECT_EQ(bubble->Parent()->Children().back()->Name(), "finger");
}

TEST_F(GuideLayerTest, OnlyWhatThePlayerHasGainedStaysBright) {
  for (auto [screen, isBright] : {std::pair("DragonRewardUI", true), {"SettingUI", false}}) {
    auto argument = isBright ? R"({"Id": "30", "ConfigId": 10011})" : "";
    Play(fmt::format("open {0}Context {1}\nuntil {0}View", screen, argument));
    guide->ShowHollowOutMaskInGuide(FindVisible(fmt::format("{}View", screen)));
    EXPECT_EQ(FindVisible("GuideHighlight/PickImage") == nullptr, isBright) << screen;
    UIManager::Instance().RemoveAll();
  }
}

TEST_F(GuideLayerTest, TheApertureFramesItsTargetAndPulses) {
  Node* frame = layer->Find("GuideAperture");
  messages->node->SetActive(true);
  messages->ShowApertureGuide(layer, target, {});
  EXPECT_LT((frame->Size() - Vec2(120, 80)).Length(), 0.1f);
  Pass(0.5);
  EXPECT_LT((frame->LocalScale() - Vec2(1.25f, 1.25f)).Length(), 0.03f);
  messages->ShowApertureGuide(layer, Node::Make("Point"), {});
  EXPECT_EQ(frame->Size(), Vec2(170, 170));
}

}  // namespace
