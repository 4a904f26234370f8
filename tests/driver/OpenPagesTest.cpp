#include <algorithm>
#include <cmath>
#include <map>
#include <regex>
#include <set>
#include <sstream>

#include "driver/Gallery.h"
#include "driver/Sight.h"
#include "driver/guided/Cues.h"
#include "engine/base/Utf8.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/Views.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Items.h"
#include "net/Command.h"
#include "net/RequestManager.h"
#include "net/commands/Session.h"
#include "progress/redpoints/SpendingDots.h"
#include "records/Player.h"
#include "sandbox/Player.h"
#include "sandbox/world/Items.h"
#include "tests/Drawing.h"
#include "tests/Serving.h"
#include "ui/UIManager.h"
#include "ui/lists/RowList.h"

// An open screen shows what it would show if it were opened now, whatever has happened behind it.

namespace {

using testing::IsEmpty;
using Contents = std::map<std::string, std::string>;

// Each fight of the guild war changes them.
const std::set<std::string> kWarNews = {
    "DezariDozerorRankingUIContext", "DezariDozerorBattleHistoryUIContext",
    "DezariDozerorBattleUIContext", "DezariDozerorQueueUIContext"};

// The page below these asks for their record, too.
const std::map<std::string, std::string> kPagesBelow = {
    {"UnionLogUIContext", "UnionHallListUIContext"},
    {"UnionPositionChangeUIContext", "UnionHallListUIContext"}};

const ScreenRow& RowOf(const ComponentClass& screen) {
  std::unique_ptr<Component> made(screen.make());
  return dynamic_cast<UIContext&>(*made).Row();
}

// A span of time in a text, and the shortest unit in which it is told.
struct Span {
  double seconds = 0, unit = 1;
};

double SecondsOf(const std::string& unit) {
  static const std::map<std::string, double> units = {{"d", 86400}, {"天", 86400}, {"h", 3600},
                                                      {"时", 3600}, {"m", 60},     {"min", 60},
                                                      {"分", 60},   {"s", 1},      {"秒", 1}};
  return units.at(unit);
}

// Replaces each span, such as "1d 3h", "3分" or "05:12", by a T.
std::vector<Span> CutTimes(std::string& text) {
  static const std::regex part(R"((\d+) ?(d|h|min|m|s|天|时|分|秒)(?![a-zA-Z])|\d+(:\d+)+)");
  std::vector<Span> spans;
  std::string rest;
  auto end = text.cbegin();
  for (std::sregex_iterator found(text.begin(), text.end(), part), none; found != none; ++found) {
    auto& match = *found;
    std::string between(end, match[0].first);
    bool goesOn = !spans.empty() && between.find_first_not_of(' ') == between.npos;
    if (!goesOn) {
      rest += between + "T";
      spans.emplace_back();
    }
    end = match[0].second;
    Span& span = spans.back();
    if (match[2].matched) {
      span.unit = SecondsOf(match[2]);
      span.seconds += std::stod(match[1]) * span.unit;
      continue;
    }
    double clock = 0;
    std::istringstream digits(match.str());
    for (std::string each; std::getline(digits, each, ':');) clock = clock * 60 + std::stod(each);
    span.seconds += clock;
    span.unit = 1;
  }
  text = rest + std::string(end, text.cend());
  return spans;
}

// Times run on between two looks. Rivals grow and energy heals, so large numbers may differ a bit.
bool IsSameText(std::string one, std::string other) {
  auto isSameTime = [](const Span& first, const Span& second) {
    constexpr double kBetweenLooks = 20;
    return std::abs(first.seconds - second.seconds) <= std::max(kBetweenLooks, first.unit);
  };
  if (!std::ranges::equal(CutTimes(one), CutTimes(other), isSameTime)) return false;
  static const std::regex number(R"(\d+(\.\d+)?)");
  if (std::regex_replace(one, number, "N") != std::regex_replace(other, number, "N")) return false;
  using Numbers = std::sregex_iterator;
  return std::equal(Numbers(one.begin(), one.end(), number), Numbers(),
                    Numbers(other.begin(), other.end(), number), Numbers(), [](auto& a, auto& b) {
                      constexpr double kGrowth = 0.05;
                      double first = std::stod(a.str()), second = std::stod(b.str());
                      return std::abs(first - second) <= kGrowth * std::max(first, second);
                    });
}

// Sorts the rows of its lists, which keep their places until they open again. Returns whether there
// are any.
bool ReopenLists(UIContext& screen) {
  std::vector<Node*> lists;
  screen.node->EachInChildren<RowList>([&](RowList* list) {
    if (list->Active()) lists.push_back(list->node);
  });
  for (Node* list : lists)
    for (bool isOpen : {false, true}) list->SetActive(isOpen);
  return !lists.empty();
}

// The texts and buttons of a screen by their paths, with the buttons' pictures.
Contents ContentsOf(UIContext& screen) {
  Contents contents;
  screen.node->EachInChildren<Text>([&](Text* text) {
    if (!text->Active() || text->node->GetInParents<TextInput>()) return;
    contents[PathOf(*text->node)] += WithoutMarkup(text->GetText()) + " | ";
  });
  screen.node->EachInChildren<Button>([&](Button* button) {
    if (!button->Active()) return;
    auto& content = contents[PathOf(*button->node)];
    content += button->Interactable() ? " (ready)" : " (off)";
    auto* image = button->node->Get<Image>();
    if (image && image->Sprite()) content += " on " + image->Sprite()->name;
  });
  return contents;
}

// Returns a line for each difference.
std::vector<std::string> FindChanges(const Contents& kept, const Contents& anew) {
  std::vector<std::string> changes;
  for (auto& [path, text] : anew) {
    auto found = kept.find(path);
    if (found == kept.end())
      changes.push_back("lacks " + path + ": " + text);
    else if (!IsSameText(found->second, text))
      changes.push_back("still shows " + found->second + " and not " + text + " at " + path);
  }
  for (auto& [path, text] : kept)
    if (!anew.contains(path)) changes.push_back("still shows " + path + ": " + text);
  return changes;
}

// Returns what has changed between two looks at the same page.
std::set<std::string> FindMoving(const Contents& first, const Contents& later) {
  std::set<std::string> moving;
  for (auto& [path, text] : first)
    if (!later.contains(path) || !IsSameText(later.at(path), text)) moving.insert(path);
  for (auto& [path, text] : later)
    if (!first.contains(path)) moving.insert(path);
  return moving;
}

// Once a week a dot leads to a store, which then shows other goods first than at its next opening.
void TakeSpendingDots() {
  for (auto point : {RedPointConst::Union_StoreCoins, RedPointConst::DragonKingdom_Market,
                     RedPointConst::AllianceWarStore, RedPointConst::Fuben_TopBattle_Store_Goods,
                     RedPointConst::Shop_Store})
    SpendingDots::Take(point);
}

// Each screen has a test of its own, so that it begins on the same date whatever others there are.
template <class... More>
struct ScreenTest : GameTest,
                    testing::WithParamInterface<std::tuple<const ComponentClass*, More...>> {
  const ComponentClass& screen = *std::get<0>(this->GetParam());
  const std::string name{screen.name};

  // Those without a feature belong to other tests.
  bool IsOfTheGame() const {
    return !Gallery::FeatureOf(screen).empty() && !kWarNews.contains(name);
  }
};

// Comes only with the tasks of the season pass, which loads anew when one is claimed.
constexpr int32_t kSeasonStar = 10130;

// What happens behind an open screen: steps of a script, and more of them while the connection is
// away.
struct Happening {
  const char *name = "", *online = "", *offline = "";
  std::string_view start = "start veteran";
  bool changesNothing = false;
  bool losesOwnReply = false;  // to the main button of a dialog about one thing
  bool bringsItems = false;
  bool losesFirstAnswers = false;  // to the page's queries; three in a row take a minute
};

struct OpenPagesLongTest : ScreenTest<Happening> {
  // Returns whether the server has refused a request since that line of the log.
  bool WasRefused(size_t line) {
    auto& lines = logWatch.Lines();
    return std::any_of(lines.begin() + std::ptrdiff_t(line), lines.end(),
                       [](auto& each) { return each.find("was refused with code") != each.npos; });
  }

  void Open(const std::string& sample) {
    auto below = kPagesBelow.find(name);
    if (below != kPagesBelow.end()) UIManager::Instance().OpenScreen(below->second);
    UIManager::Instance().OpenScreen(name, Gallery::ReadSample(sample));
  }

  // So many that no count passes for the one before.
  void BringItems() {
    Sandbox::Items items;
    for (auto& row : ConfigManager::Instance().GetList<PropsConfig>())
      if (row->Id != kSeasonStar)
        items.push_back({row->Id, 1'000'000 + 2 * PlayerOnServer().Count(row->Id)});
    Sandbox::Grant(PlayerOnServer(), items);
  }

  void LoseFirstAnswers() {
    for (auto* row : CommandRow::All())
      if (auto& options = row->options; options.isQuery)
        Pilot().Server().Fault(fmt::format("drop {} 1", options.cmd ? options.cmd : row->method));
  }

  // By finger, since no key pays gems.
  void TapMainButton() {
    auto controls = FindControls(*Scene::Root());
    std::erase_if(controls, [](Node* each) {
      return !Cues::IsGoldButton(*each) || !Cues::FindPointToTap(*each);
    });
    auto largest = std::ranges::max_element(controls, {}, [](Node* each) {
      Vec2 size = each->LocalRect().Size();
      return size.x * size.y;
    });
    if (largest != controls.end()) Pilot().Touch(*Cues::FindPointToTap(**largest));
  }

  void LoseReplyToMainButton() {
    Play("server lose");
    constexpr int kPressesWithQuestion = 2;
    for (int i = 0; i < kPressesWithQuestion; ++i) {
      TapMainButton();
      Pass(0.6);
    }
    Play("server clear");
    RequestManager::Instance().AskForState();
  }
};

TEST_P(OpenPagesLongTest, FollowWhatHappensBehindThem) {
  if (!IsOfTheGame()) return;
  const ScreenRow& row = RowOf(screen);
  auto attributes = Views::RootAttributes(row.AssetKey);
  auto& happening = std::get<Happening>(GetParam());
  bool isFight = row.Kind == ScreenKind::Fight;
  if (isFight || (row.KeepsContent() && !happening.losesFirstAnswers)) return;
  if (happening.losesOwnReply && attributes["sample"] == "[]") return;
  auto& screens = UIManager::Instance();
  Play(std::string(happening.start));
  // What leads to the screen, if it isn't always there.
  std::string before = attributes["before"];
  bool isNewcomer = happening.start.starts_with("start new");
  if (isNewcomer && !before.empty()) return;  // only the veteran can get there
  std::ranges::replace(before, ';', '\n');
  Play(before);
  screens.RemoveAll();
  if (isNewcomer) Pass(1);  // his features unlock on the main screen
  TakeSpendingDots();
  if (happening.losesFirstAnswers) LoseFirstAnswers();
  Open(attributes["sample"]);
  Pass(2);
  bool isThere = screens.Find(name);
  bool mayBeOver = attributes["sample"] == "[]" || happening.start != Happening().start;
  EXPECT_TRUE(isThere || mayBeOver) << "its sample names nothing that is there";
  if (!isThere) return;  // the veteran has no such offer
  Play(happening.online);
  if (happening.losesOwnReply) LoseReplyToMainButton();
  if (happening.bringsItems) BringItems();
  Commands::HeartBeat();  // a connection is lost with the next request
  Pass(0.1);
  Play(happening.offline);
  Pass(3.9);
  auto* open = screens.Find(name);
  if (!open && happening.changesNothing) {
    Open(attributes["sample"]);
    Pass(2);
    EXPECT_FALSE(screens.Find(name)) << "it closed over what is still there";
  }
  // One without controls is a scene that plays by itself.
  if (!open || !open->node->GetInChildren<Button>()) return;
  if (ReopenLists(*open)) Pass(0.5);  // rows ask for the names of players
  auto kept = ContentsOf(*open);
  screens.RemoveAll();
  Pass(0.5);
  size_t line = logWatch.Lines().size();
  TakeSpendingDots();
  Open(attributes["sample"]);
  Pass(6);  // as long as the first, so that an animation has come as far
  Ref<UIContext> anew = screens.Find(name);
  auto shown = anew ? ContentsOf(*anew) : Contents();
  Pass(3);
  if (WasRefused(line)) return;  // without an answer a screen keeps what it last knew
  ASSERT_TRUE(anew) << "it offers what is no longer there";
  // What rivals do changes all the time.
  for (auto& path : FindMoving(shown, ContentsOf(*anew))) {
    shown.erase(path);
    kept.erase(path);
  }
  EXPECT_THAT(FindChanges(kept, shown), IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(
    Each, OpenPagesLongTest,
    testing::Combine(testing::ValuesIn(Gallery::Screens()),
                     testing::Values(Happening{"Hours", "skip 3h"}, Happening{"Day", "skip 1d"},
                                     Happening{.name = "NewState",
                                               .online = "server reinit",
                                               .changesNothing = true},
                                     Happening{"EventsEnd", "week 1", "", "start veteran\nweek 1"},
                                     Happening{"Reconnect", "server disconnect 1",
                                               "skip 1d\nfinish rank\ngive 10001 5000\n"
                                               "give 10002 500"},
                                     Happening{.name = "OwnReply", .losesOwnReply = true},
                                     Happening{.name = "NewcomersOwnReply",
                                               .start = "start new\ngain 13 levels",
                                               .losesOwnReply = true},
                                     Happening{.name = "LostAnswers",
                                               .online = "wait 64\nserver clear",
                                               .losesFirstAnswers = true},
                                     Happening{.name = "Items", .bringsItems = true},
                                     Happening{.name = "NewcomersItems",
                                               .start = "start new\ngain 13 levels",
                                               .bringsItems = true})),
    [](auto& test) {
      return std::string(std::get<0>(test.param)->name) + std::get<1>(test.param).name;
    });

// A page may load at any time, which must change nothing while nothing has happened.
struct LoadingAgainLongTest : ScreenTest<> {};

TEST_P(LoadingAgainLongTest, ChangesNothing) {
  if (!IsOfTheGame()) return;
  Play("start veteran");
  Gallery::Open(Pilot(), screen, [&](const std::string& sample) {
    if (sample == "empty") return;  // as the server has told once, against the truth
    auto contents = [&] {
      auto* open = UIManager::Instance().Find(name);
      return open ? ContentsOf(*open) : Contents();
    };
    auto first = contents();
    for (int i = 0; i < 3; ++i) DrawScreen();
    Pass(4);
    EXPECT_TRUE(IsDrawnAsIfAnew()) << sample << ": something has changed without Node::Touch";
    auto before = contents();
    if (!FindChanges(first, before).empty()) return;  // a fight or the like, which goes on
    Pages::OutdateAll();
    Pass(2);
    EXPECT_THAT(FindChanges(before, contents()), IsEmpty()) << sample;
  });
}

INSTANTIATE_TEST_SUITE_P(Each, LoadingAgainLongTest,
                         testing::Combine(testing::ValuesIn(Gallery::Screens())),
                         [](auto& test) { return std::string(std::get<0>(test.param)->name); });

// The server has carried out a command whose reply was lost.
struct LostReply {
  const char* screen;  // with its arguments
  const char* way;     // steps from there to where the command is sent
  const char *command, *param;
  const char* before = "";  // steps that make it possible
};

struct LostRepliesTest : Serving<VeteranTest> {
  static UIContext* Find(const LostReply& lost) {
    std::string_view screen = lost.screen;
    return UIManager::Instance().Find(std::string(screen.substr(0, screen.find(' '))));
  }
  static Contents Look(const LostReply& lost) {
    UIContext* open = Find(lost);
    return open ? ContentsOf(*open) : Contents();
  }
  Contents Open(const LostReply& lost) {
    // The question about a piece that was bought would cover the main screen.
    for (auto* player : {&Client(), &Server()}) player->GameData->RewardEquipments = kEmpty;
    UIManager::Instance().DropAll();
    Play(fmt::format("wait 0.5\nopen {}\nwait 1.5\n{}\nwait 2", lost.screen, lost.way));
    return Look(lost);
  }
};

TEST_F(LostRepliesTest, LeaveNoPageBehindTheServer) {
  const LostReply kLostReplies[] = {
      {"MonsterManualUIContext", "", "UpgradeMonsterCard", "10015"},
      {"PillarsClimbUIContext", "", "GetCycleActivityReward", "103"},
      {"PillarsClimbUIContext", "tap GiftBtn", "DragonCrystalPay", "1301"},
      {"DragonSoulUIContext", "", "Arousal", "2"},
      {"DragonSoulUIContext", "", "BuildDragonSoul", ""},
      {"BusinessRightUIContext", "", "BuyLifelongCard", "1,711"},
      {"BusinessRightUIContext", "", "GetLifelongCardDailyReward", ""},
      {"BusinessRightUIContext", "tap TabButton1", "GetWeeklyCardDailyFreeReward", ""},
      {"BusinessRightUIContext", "tap TabButton1", "DragonCrystalPay", "722"},
      {"BusinessRightUIContext", "tap TabButton2", "BuyMonthlyCard", "1"},
      {"BusinessFundUIContext", "", "DragonCrystalPay", "601"},
      {"BusinessFundUIContext", "", "ReceiveFund", "7"},
      {"BusinessSupplyUIContext", "", "ReceiveWarFundReward", "10"},
      {"BusinessWarOrderUIContext", "", "ReceiveWarOrderDaily", ""},
      {"BusinessDailyChargeUIContext", "", "GetDailyRechargeFreeReward", ""},
      {"BusinessFirstRechargeUIContext", "", "BuyFirstChargePack", "201,1"},
      {"TalentMainUIContext", "", "UpgradeTalent", "10014"},
      {"TalentMainUIContext", "", "TakeoffTalent", "10013"},
      {"TalentCollectionUIContext", "", "UpgradeTalentCollection", "10005"},
      {"TalentCallUIContext", "", "GetTalent", "1"},
      {"FairyUIContext", "", "UnlockFairy", "6"},
      {"FairyUIContext", "", "UpgradeFairy", "6,10111,10"},
      {"FairyUIContext \"Study Tour\"", "", "FairyTravel", "1"},
      {"EggDungeonUIContext", "", "SweepResDungeon", "10006"},
      {"BackpackUIContext", "", "MergeProps", "10104,1"},
      {"GenieDungeonUIContext", "", "StartDamageDungeon", ""},
      {"ShanGuUIContext", "", "BuyStaff", ""},
      {"CoveMenuUIContext", "", "BuyStaff", ""},
      {"MinecavesMapUIContext", "", "Strengthen", "36"},
      {"MinecavesCollectionUIContext", "", "UpgradeTreasureCollection", "2"},
      {"WorldBossMainUIContext", "", "BuyWorldBossTimes", "1"},
      {"WorldBossTurntableUIContext", "", "GetCarouselRewards", "1"},
      {"AppearanceUIContext", "", "ActivateAppearance", "102"},
      {"EmailDetailUIContext \"3\"", "", "ReceiveMail", "3"},
      {"EmailListUIContext", "", "ReceiveMailAll", ""},
      {"DragonMainUIContext", "", "BuyDragon", "1"},
      {"DragonMainUIContext", "", "BuyBagSize", ""},
      {"DragonMainUIContext", "", "SetWishDragon", "10011"},
      {"DragonEggUpgradeUIContext", "", "UpgradeBuildingDeviceLevel", ""},
      {"StoreUIContext", "", "BuyDiamondShopItem", "101,1"},
      {"UnionStoreUIContext", "", "BuyUnionShopItem", "1502,1"},
      {"TopBattleStoreUIContext", "", "BuyPeakShopItem", "2002,1"},
      {"DKBlackMarketUIContext", "", "DKBuyShopItem", "9,1"},
      {"UnionTaskUIContext", "", "GetUnionTaskReward", ""},
      {"UnionAuctionUIContext", "", "UnionBoatTraderReduce", ""},
      {"UnionChallengeUIContext", "", "UnionChallengeInspire", ""},
      {"UnionChallengeUIContext", "", "GetUnionChallengeReward", ""},
      {"RuneStonesUIContext", "", "UnlockSymbol", "10010", "give 22010 30"},
      {"RuneStonesUIContext", "", "SetupSymbol", "10010"},
      {"RuneStonesUIContext", "", "UpgradeSymbol", "10010,10"},
      {"RuneStonesUIContext", "", "GetSymbol", "1"},
      {"DragonMasterMainUIContext 1", "", "UpgradeMagicCircle", ""},
      {"SettingUIContext", "", "UseProps", "10033,Sir Fern"},
      {"TopBattleMainUIContext", "", "BuyPeakTicket", "1"},
      {"TopBattleMainUIContext", "", "ReceiveRankingRewards", ""},
      {"BreakthroughDialogUIContext", "", "GetUpgradeTaskReward", "10031"},
      {"TalentActivityMainUIContext \"1\"", "", "RefreshShow", ""},
      {"TalentDetailUIContext 10003", "", "UpgradeTalent", "10003", "give 21003 60"},
      {"DragonExploringUIContext", "", "GetTreeRewards", "1"},
      {"SevenDaysCheckinUIContext", "", "Get7thgetDay", "0", "week 1"},
      {"SevenDayActivityUIContext", "", "GetServerOpenTrialTaskReward", ""},
      {"SevenDayActivityUIContext", "tap OpenServerBtn", "BuyServerOpenTrialGiftPack", "901,1"},
      {"AdventureRankUIContext", "tap TaskBtn", "GetRankMissionLevelTask", ""},
      {"PvPChallengeUIContext", "", "RefreshPvPBattleList", ""},
      {"SpecialboxUIContext", "", "GetCarouselActivityRewards", "1", "week 3\ngive 10080 26"},
      {"DragonMasterMainUIContext 0", "", "UpgradeGifted", "10007"},
      {"GenieSellUIContext 10", "", "SellDragon", "10"},
      {"GenieResetUIContext 4", "", "ResetDragonLevel", "4"},
      {"DragonEatUIContext 1", "", "DevourDragon", "1,3"},
      {"DragonCooperateUIContext 1", "", "SetupCooperateDragon", "1,4"},
      {"MinecavesChangeUIContext", "", "SelectTreasureMap", "1"},
      {"SpecialBoxTaskUIContext", "", "GetCarouselActivityTaskReward", "",
       "count KillMonsterTimes 100"},
  };
  for (auto& lost : kLostReplies) {
    SCOPED_TRACE(fmt::format("{} {}", lost.screen, lost.command));
    Play(lost.before);
    TakeSpendingDots();
    EXPECT_FALSE(Open(lost).empty());
    Sandbox::Words arguments;
    for (auto word : Utf8::Split(lost.param, ',')) arguments.emplace_back(word);
    if (!*lost.param) arguments.clear();
    EXPECT_EQ(RefusalOf(lost.command, arguments), "");
    RequestManager::Instance().AskForState();
    Pass(4);
    if (UIContext* open = Find(lost); open && ReopenLists(*open)) Pass(0.5);
    auto kept = Look(lost), anew = Open(lost);
    Pass(3);
    for (auto& path : FindMoving(anew, Look(lost))) {
      anew.erase(path);
      kept.erase(path);
    }
    EXPECT_THAT(FindChanges(kept, anew), IsEmpty());
  }
}

struct LateAnswersTest : GameTest {};

TEST_F(LateAnswersTest, NoPageSaysAnythingUntrueUntilTheyCome) {
  const struct {
    const char *screen, *truth, *before = "";
  } kPages[] = {
      {"MinecavesMapUI", "gone lockGroup 0"},
      {"DragonExploringUI", "gone imgOpration 0"},
      {"WorldBossMainUI", "expect txtTotalDamage -"},
      {"DungeonMainUI", "gone levelText 0"},
      {"ChapterRewardUI", "gone emptyState 0"},
      {"UnionAssitanceUI", "gone EmptyTips 0"},
      {"UnionAWGroupDivideUI", "gone comingSoon 0"},
      {"DKPopupHealingRoomUI", "gone HealthyBtn 0", "kingdom battle1"},
      {"DKPredictionPopupUI", "gone \"You have chosen\" 0",
       "kingdom grouping3 10\nopen DezariDozerorMainUIContext\nwait 6"},
  };
  Play("server delay 5\nstart veteran");
  for (auto& each : kPages) {
    SCOPED_TRACE(each.screen);
    Play(fmt::format("{0}\nopen {1}Context\nuntil {1}View\nwait 0.3\n{2}", each.before, each.screen,
                     each.truth));
    UIManager::Instance().RemoveAll();
  }
}

}  // namespace
