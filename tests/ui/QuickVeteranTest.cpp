#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <cstdio>
#include <set>
#include <stdexcept>

#include "driver/Script.h"
#include "driver/Sight.h"
#include "engine/base/Time.h"
#include "engine/base/Utf8.h"
#include "engine/scene/Node.h"
#include "engine/ui/Control.h"
#include "engine/ui/Pointer.h"
#include "tests/Fixture.h"

namespace {

// A script in which "tap" names all that the player taps in turn, each with its place if need be.
constexpr const char* kEvening = R"(
# Mail
tap MailBtn "Thanks for your help" ReceiveBtn RewardUIView/CloseBtn DeleteBtn
tap "Fresh from the oven" ReceiveBtn RewardUIView/CloseBtn DeleteBtn
tap ReceiveAllBtn RewardUIView/CloseBtn DeleteReadBtn CloseBtn

# In and out
tap RoleInfoBtn closeBtn RoleInfoBtn closeBtn
tap RoleInfoBtn
wait 1  # to look around
tap closeBtn RoleInfoBtn closeBtn
wait 1
tap DragonBtn CloseBtn RoleInfoBtn closeBtn
wait 1
tap RoleInfoBtn magicCircleTabButton roleInfoTabButton closeBtn DragonBtn CloseBtn
tap RoleInfoBtn runeGetTabButton closeBtn UnionBtn CloseBtn
tap MailBtn CloseBtn BackpackBtn CloseBtn BackpackBtn CloseBtn

# Alliance
count BuildEquipmentTimes 60
tap UnionBtn TaskBtn GetContainerBtn RewardUIView/CloseBtn RewardBox0 RewardUIView/CloseBtn CloseBtn
tap StoreBtn FreeContainerBtn 2 RewardUIView/CloseBtn FreeContainerBtn RewardUIView/CloseBtn
tap HonorBtn BuyBtn 1 PurchaseBtn RewardUIView/CloseBtn BuyBtn 2 PurchaseBtn RewardUIView/CloseBtn
gone RewardUIView
drag BuyBtn 0 500
tap BuyBtn 2 PurchaseBtn RewardUIView/CloseBtn
tap CloseBtn ApplyBtn RejectBtn PassBtn PassBtn CloseBtn CloseBtn

# Shop
give 10201 500
tap ShopBtn PayBtn 2 btnCancel PayBtn 2 btnCancel
3 times tap PayBtn 2 btnConfirm RewardUIView/CloseBtn
tap StoreTabButton
2 times tap BuyBtn 5 PurchaseBtn RewardUIView/CloseBtn
tap BuyBtn 4 PurchaseBtn RewardUIView/CloseBtn CloseBtn

# Arena
tap PkBtn ChallengeBtn
3 times tap challengeBtn 1 Row/CloseBtn
tap CloseBtn CloseBtn

# Peak Arena
tap FuBenBtn PeakArenaBtn
3 times tap ChallengeBtn 1 Row/CloseBtn
tap CloseBtn

# Tower
tap FuBenBtn LavaAbyssBtn btnNext DungeonBuffPickItem1/ClickBtn SelectBtn CloseBtn

# Devil Lair
tap FuBenBtn DevilLairBtn quickBtn RewardUIView/CloseBtn
3 times tap quickBtn btnConfirm RewardUIView/CloseBtn
tap CloseBtn

# Adventure
tap AdventureBtn BtnChallenge NextBen NextBen HideBtn
tap BtnReward GetBtn RewardUIView/CloseBtn CloseBtn CloseBtn SellBtn

# Fairies
give 21014 48
tap GenieBtn GenieItem2 UnlockBtn
4 times tap UpgradeBtn
tap CloseBtn CallBtn SkipAnimationSelect
8 times tap CallOneBtn
tap CloseBtn

# Magic circles
give 10008 500
tap FaZhenBtn UpgradeBtn UpgradeBtn BreakthroughBtn FaZhenTuPoUIView/CloseBtn
6 times tap UpgradeBtn
tap CloseBtn

# Talents
tap RoleInfoBtn place3
3 times tap StrongBtn
tap place5
4 times tap StrongBtn

# Runes
tap runeGetTabButton tglSkip
8 times tap btnOpen btnClose
tap closeBtn

# Dragon Valley
tap EventsBtn DoingItem1009 tabWish tglSkipAnim
6 times tap btnWishOne DragonWishGainUIView/btnMask
tap btnClose DoingSidebarUIView/background

# World boss
tap FuBenBtn WorldBossBtn btnChallenge btnSkip txtDamageHistory btnTurntable tglSkip
6 times tap btnOneOp WorldBossGetRewardUIView/btnMask
tap btnClose btnClose

# Territory
tap TerritoryBtn ForgetSeaBtn FairyMainItem1
8 times tap GiftBtn
tap BackBtn CloseBtn CloseBtn
2 times tap TerritoryBtn HaiwanBtn CloseBtn CloseBtn
tap TerritoryBtn MinecavesBtn grid_2_4/btnGrid grid_2_5/btnGrid btnExoticBook ActivedBtn ActivedBtn
tap closeBtn btnUpgrateHammer
4 times tap btnStrong
tap btnClose btnClose CloseBtn

# Treasure Bay
skip 1h
tap FuBenBtn TreasureHuntBtn ShanGuRewardUIView/CloseBtn StaffBtn BuyBtn CloseBtn
tap ShanGuListItem0/Middle/packItem SnatchBtn2 CloseBtn

# Forge
tap EggLevelUpgradeBtn UnlockPopupBtn
wait 1  # to read it
tap UnlockPopup btnMask

# Monster Codex
tap MonsterCollectionBtn MonsterItem 3 MonsterItem 4 CloseBtn

# Dragons
tap DragonBtn PurchaseBtn BuyBtn showpieceButtons/CloseBtn
tap OnSelectedListener 1 BuyBtn showpieceButtons/CloseBtn
tap BagTabBtn DragonSlot(Clone)1 UpgradeBtn showpieceButtons/CloseBtn CloseBtn

# Pillars
tap DoingItem1014 claimDot 1 RewardUIView/CloseBtn GiftBtn BuyBtn 1 RewardUIView/CloseBtn
2 times tap BuyBtn 1 btnConfirm RewardUIView/CloseBtn
tap BackBtn CloseBtn

# Looks
tap RoleInfoBtn AppearanceBtn TabBtn1
drag looks 0 900
tap AvatarUI 3
drag looks 0 -900
tap AvatarUI 3 OKBtn CloseBtn closeBtn

# Pass
tap EventsBtn
scroll DoingItem1041
tap DoingItem1041 NormalGoodsItem/item/ClickListener 1 RewardUIView/CloseBtn
tap TasksTab BtnReceive RewardUIView/CloseBtn PacksTab goodsItem/item/ClickListener
tap RewardUIView/CloseBtn CloseBtn DoingSidebarUIView/background

# Dragon Kingdom
kingdom battle1 60
tap EventsBtn DoingItem1029 StartBtn BackBtn CloseBtn RoleInfoBtn closeBtn

# Theatre
tap EventsBtn DoingItem1010 Jinling GetBtn RewardUIView/CloseBtn
tap TabButton2 BuyBtn 1 RewardUIView/CloseBtn BuyBtn 2 btnConfirm RewardUIView/CloseBtn
tap TabButton3 GetBtn RewardUIView/CloseBtn
tap CloseBtn CloseBtn DoingSidebarUIView/background

# Check-in
week 1
tap EventsBtn DoingItem1012 DayView1/ClaimBtn RewardUIView/CloseBtn CloseBtn
tap DoingSidebarUIView/background

# Special Box
week 3
give 10080 26
tap EventsBtn DoingItem1061 tglSkip
6 times tap btnOpen DragonWishGainUIView/btnMask
tap CloseBtn DoingSidebarUIView/background
)";

// Returns what a control does at once and for good: the text of its row or else its own, without
// numbers. It is empty for other controls, and for those of a question, which he has asked for.
std::string TermsOf(const Node& control) {
  bool needsCalm = false;
  control.EachInChildren<NeedsCalm>([&](NeedsCalm* each) { needsCalm |= each->Active(); });
  auto* question = control.GetInParents<NeedsCalm>();
  if (!needsCalm || (question && question->node != &control)) return "";
  const Node* told = &control;
  for (const Node* row = told; row && told == &control; row = row->Parent())
    if (row->Name().ends_with("(Clone)")) told = row;
  std::string terms = PathOf(control) + TextOn(*told);
  std::erase_if(terms, [](unsigned char each) { return std::isdigit(each); });
  return terms;
}

// Knows the screens, and so taps each target 0.35 seconds after the last one, or as soon as he has
// seen it. What ignores him he taps again and again. His finger moves only if it has to.
struct QuickVeteranTest : VeteranTest {
  static constexpr double kPause = 0.35;   // between two taps
  static constexpr double kGlance = 0.2;   // to find what he has expected
  static constexpr double kReading = 1;    // before he does for good what is new to him
  static constexpr double kPatience = 5;   // with a button that ignores him. Then he rests
  static constexpr double kLongest = 0.8;  // that a button may ignore him

  struct Target {
    std::string chapter, name;
    int place = 1;
    bool isRepeated = false;  // he taps on at one button, and none of his taps may be lost
    double dead = 0;          // seconds from his first tap on it to the one that counted
  };
  std::vector<Target> tapped;
  std::set<std::string> knownTerms;
  Vec2 finger;
  double lastTap = 0, seenSince = 0;
  Ref<Node> seen;   // the target's control, while he waits for it
  Ref<Node> meant;  // by his last tap
  bool hasPressed = false;

  QuickVeteranTest() { WatchTaps(); }

  void WatchTaps() {
    Pressable::BeforeTap = [this, before = Pressable::BeforeTap](const Pressable& control) {
      hasPressed |= meant == control.node;
      before(control);
    };
  }

  // Returns the target's control, unless the game is busy: it isn't in sight or waits for a reply.
  static Node* FindReady(const Target& target) try {
    Node* control = Pointer::ControlAt(TouchPoint(target.name, target.place));
    auto* state = control ? control->Get<Selectable>() : nullptr;
    return state && state->Interactable() && !state->Waiting() ? control : nullptr;
  } catch (const std::runtime_error&) {
    return nullptr;
  }

  // Returns whether a window that he has tapped to close it still lies over the target.
  bool IsCovered(const Target& target) const {
    Node* node = meant ? FindVisible(target.name) : nullptr;
    const Node* cover = node ? FindCover(*node, Sight(*node).area.Center()) : nullptr;
    return cover && cover->IsUnder(meant.Get());
  }

  // Returns whether he is about to tap the target, or what still covers it.
  bool IsDue(const Target& target, double pause) {
    Node* control = FindReady(target);
    if (!(seen == control)) seenSince = Time::Real();
    seen = control;
    double due = lastTap + pause;
    if (control) {
      std::string terms = TermsOf(*control);
      bool isNew = !terms.empty() && !knownTerms.contains(terms);
      due = std::max(due, seenSince + (isNew ? kReading : kGlance));
    }
    return Time::Real() >= due - 1e-6 && (control || IsCovered(target));
  }

  void Press(Vec2 place, double seconds = 0.1) {
    hasPressed = false;
    App().Send({.kind = InputEvent::Kind::Down, .position = place});
    Pass(seconds);
    App().Send({.kind = InputEvent::Kind::Up, .position = place});
    App().Frame();
  }

  // Returns whether the control has taken the tap.
  bool Touch(const Target& target) {
    std::string terms = TermsOf(*meant);
    if (!(meant == Pointer::ControlAt(finger))) finger = TouchPoint(target.name, target.place);
    lastTap = Time::Real();
    Press(finger);
    if (hasPressed && !terms.empty()) knownTerms.insert(terms);
    return hasPressed;
  }

  void Tap(Target target) {
    // A fight comes to its end, and a window that ignores him may close by itself.
    constexpr double kLongestFight = 60, kClosing = 1;
    double pause = kPause;
    auto isDue = [&] { return IsDue(target, pause); };
    while (PassUntil(isDue, target.dead > 0 ? kClosing : kLongestFight)) {
      if (seen) meant = seen;
      Target& now = seen ? target : tapped.back();
      if (Touch(now) && &now == &target) return tapped.push_back(target);
      pause = now.dead < kPatience ? kPause : kReading;
      now.dead += pause;
    }
    if (target.dead == 0)
      throw std::runtime_error(target.name + ": " + WhyUntouchable(target.name));
    tapped.push_back(target);
  }

  void PlayEvening() {
    std::string chapter;
    for (std::string_view line : Utf8::Split(kEvening, '\n')) {
      if (line.starts_with("# ")) chapter = line.substr(2);
      auto words = SplitValues(line);
      size_t first = size_t(std::ranges::find(words, "tap") - words.begin()) + 1;
      if (first > words.size()) {
        Play(std::string(line));
        continue;
      }
      int times = 1;
      Utf8::ParseNumber(words[0], times);
      for (int time = 0; time < times; ++time)
        for (size_t i = first; i < words.size(); ++i) {
          Target target{.chapter = chapter, .name = words[i]};
          target.isRepeated = time > 0 && words.size() == first + 1;
          if (i + 1 < words.size() && Utf8::ParseNumber(words[i + 1], target.place)) ++i;
          Tap(target);
        }
    }
  }
};

TEST_F(QuickVeteranTest, FindsNoButtonDeadInALongEvening) {
  PlayEvening();
  double lost = 0;
  std::string dead;
  for (auto& each : tapped) {
    lost += each.dead;
    if (each.dead > (each.isRepeated ? 0 : kLongest))
      dead +=
          fmt::format("{}: {} {} for {:.1f} s\n", each.chapter, each.name, each.place, each.dead);
  }
  double average = lost / double(tapped.size());
  std::printf("%zu taps with %zu that he had to read for, %.0f s lost, %.2f s each\n",
              tapped.size(), knownTerms.size(), lost, average);
  EXPECT_LT(average, kPause);
  EXPECT_TRUE(dead.empty()) << dead;
}

// The better choice for a found piece comes up where "Strike" is, so the first tap on it isn't
// meant.
TEST_F(QuickVeteranTest, FindsMorePiecesByStrikingFasterAndSeesThemAll) {
  std::vector<size_t> pieces;
  for (auto [touch, pause] : {std::pair(0., 0.72), {0., 0.6}, {0., 0.4}, {0.9, 0.5}}) {
    Launch();
    Play("start veteran\nwait 1");
    WatchTaps();
    Vec2 strike = ScreenRect(*FindVisible("Egg")).Center();
    Ref<Node> question;
    for (double end = Time::Real() + 90; Time::Real() < end; Pass(pause)) {
      Node* asking = FindVisible("ChestOpenUIView");
      bool isNew = !(question == asking);
      question = asking;
      meant = Pointer::ControlAt(strike);
      Press(strike, touch);
      EXPECT_FALSE(asking && isNew && hasPressed) << pause;
    }
    pieces.push_back(Sent("BuildEquipment").size());
    std::printf("%zu pieces in 90 s with a strike each %.1f s\n", pieces.back(), touch + pause);
  }
  EXPECT_GT(pieces[2], pieces[1]);
}

TEST_F(QuickVeteranTest, GoesOnWithTheButtonThatHeWasPressingWhenAQuestionCame) {
  for (Vec2 strike = TouchPoint("Egg"); Sent("BuildEquipment").empty(); Pass(0.3)) TapNow(strike);
  Vec2 hero = TouchPoint("RoleInfoBtn");
  App().Send({.kind = InputEvent::Kind::Down, .position = hero});
  EXPECT_TRUE(PassUntil([] { return FindVisible("ChestOpenUIView"); }));
  App().Send({.kind = InputEvent::Kind::Up, .position = hero});
  Play("wait 1\ntap closeBtn\nuntil ChestOpenUIView");
}

}  // namespace
