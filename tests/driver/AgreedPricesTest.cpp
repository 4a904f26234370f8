#include <algorithm>
#include <map>
#include <regex>
#include <set>

#include "data/DataManager.h"
#include "driver/Sight.h"
#include "driver/guided/Cues.h"
#include "engine/base/Acting.h"
#include "engine/base/EventBus.h"
#include "engine/ui/Button.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Toggle.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Items.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Numbers.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "tests/driver/EveryControl.h"
#include "ui/KeyActions.h"
#include "ui/UIManager.h"

// Whoever reads what is written and taps once never pays more than he has agreed to.

namespace {

using testing::IsEmpty;

// The stock of these stands on the main screen.
const std::set<int32_t> kSpentWithoutPrice = {Props::Stamina, Props::Hammer};

// These leave only after a question that names the price.
const std::set<int32_t> kAskedFor = {Props::Gems, Props::StarDiamonds};

// The questions, and the screens that are there for one purchase alone.
const std::set<std::string> kQuestions = {
    "CommonBuyAlertUIContext",   "WatchAdConfirmDialogUIContext",    "StoreConfirmDialogUIContext",
    "UnionNameConfirmUIContext", "UnionStoreConfirmDialogUIContext", "GenieResetUIContext",
    "RuneResetUIContext"};

// Lists what the player pays. What a deed brings at the same time hides nothing.
class PaymentWatch {
 public:
  std::vector<std::pair<int32_t, int64_t>> paid;

  PaymentWatch() {
    handle = Events.Register(GameEventDef::EVNET_UPDATE_ASSETS, [this] { Compare(); });
    Compare();
    paid.clear();
  }
  ~PaymentWatch() { handle.Unregister(); }

 private:
  void Compare() {
    for (auto& [item, count] : GameTest::Client().GameData->Asserts) {
      int64_t before = std::exchange(owned[item], count);
      if (count < before && !kSpentWithoutPrice.contains(item))
        paid.emplace_back(item, before - count);
    }
  }

  std::map<int32_t, int64_t> owned;
  EventBus::Handle handle;
};

// What a player has read before he agrees.
class Evidence {
 public:
  void Add(const Node& shown) {
    static const std::regex number(R"(\d+(\.\d+)?( [KMBT])?)");
    std::string text = TextOn(shown);
    for (std::sregex_iterator found(text.begin(), text.end(), number), end; found != end; ++found)
      numbers.insert(found->str());
    shown.EachInChildren<Image>([this](Image* image) {
      if (image->Active() && image->Sprite()) icons.insert(image->Sprite()->name);
    });
  }
  // The picture of an item alone stands for one.
  bool Tells(int32_t item, int64_t count) const {
    auto& row = Lookup<PropsConfig>(item);
    if (!row || !icons.contains(row->Icon)) return false;
    return count == 1 || numbers.contains(std::to_string(count)) ||
           numbers.contains(Utils::PriceToString(count));
  }

 private:
  std::set<std::string> numbers, icons;
};

// The node whose texts belong to a button: the whole question that it answers, or else the largest
// group without another button.
const Node& GroupOf(const Node& button, const UIContext& screen) {
  Node* stage = screen.node->Find("stage");
  bool isQuestion = stage && stage->Child("Column");
  if (isQuestion) return *screen.node;
  auto countButtons = [](const Node& group) {
    int count = 0;
    group.EachInChildren<Button>([&](Button* each) { count += each->Active(); });
    return count;
  };
  const Node* group = &button;
  while (group->Parent() && countButtons(*group->Parent()) <= 1) group = group->Parent();
  return *group;
}

// A magic circle's steps follow each other at one place, and all serve its level.
std::string StepOf(const std::string& path) {
  constexpr std::string_view kBreakthrough = "BreakthroughBtn";
  bool isBreakthrough = path.ends_with(kBreakthrough);
  return isBreakthrough ? path.substr(0, path.size() - kBreakthrough.size()) + "UpgradeBtn" : path;
}

struct AgreedPricesLongTest : EveryControlTest {
  std::vector<std::string> untold;

  // Taps the control, and agrees to what it asks.
  void TapAndAgree(Node& control) {
    std::string path = PathOf(control);
    if (control.Get<Toggle>()) openPage = path;
    ++taps;
    Evidence read, asked;
    read.Add(GroupOf(control, *UIManager::Instance().Find(name)));
    if (kQuestions.contains(name)) asked = read;
    PaymentWatch watch;
    UIContext* before = TopScreen();
    bool needsCalm = control.GetInParents<NeedsCalm>() || control.GetInChildren<NeedsCalm>();
    Touch(control);
    for (auto& [item, count] : watch.paid)
      if (Props::IsPrecious(item) && !needsCalm)
        untold.push_back(fmt::format("{} takes {} of {} without a question", path, count, item));
    constexpr int kMostQuestions = 2;
    for (int i = 0; i < kMostQuestions && TopScreen() && TopScreen() != before; ++i) {
      Node& question = *TopScreen()->node;
      before = TopScreen();
      read.Add(question);
      if (kQuestions.contains(std::string(before->Class().name))) asked.Add(question);
      auto controls = FindControls(question);
      auto gold = std::ranges::find_if(controls, [](Node* each) {
        return Cues::IsGoldButton(*each) && Cues::FindPointToTap(*each);
      });
      if (gold != controls.end()) Touch(**gold);
    }
    for (auto& [item, count] : watch.paid) {
      if (!(kAskedFor.contains(item) ? asked : read).Tells(item, count))
        untold.push_back(fmt::format("{} takes {} of {}", path, count, item));
    }
  }

  // Taps as a hasty finger does, which doesn't wait until its taps count.
  void TapInBurst(Node& control, double pause) {
    std::string path = PathOf(control);
    if (control.Get<Toggle>()) openPage = path;
    ++taps;
    Vec2 place = *Cues::FindPointToTap(control);
    std::map<int64_t, std::string> touched{{0, path}};  // by the numbers of the taps
    PaymentWatch watch;
    size_t known = 0;
    auto handle = Events.Register(GameEventDef::EVNET_UPDATE_ASSETS, [&] {
      auto& payer = std::prev(touched.upper_bound(Acting::Now().number))->second;
      for (; known < watch.paid.size(); ++known) {
        auto& [item, count] = watch.paid[known];
        if (StepOf(payer) != StepOf(path))
          untold.push_back(
              fmt::format("a burst on {} pays {} of {} with {}", path, count, item, payer));
      }
    });
    for (Vec2 beside : {Vec2(), Vec2(30, 10), Vec2(-20, 30), Vec2(10, -30), Vec2(-30, -10)}) {
      Node* hit = ControlAt(place + beside);
      touched[Acting::NextNumber()] = hit ? PathOf(*hit) : "";
      TapNow(place + beside);
      Pass(pause);
    }
    Pass(kReplySeconds);
    handle.Unregister();
  }

  void PressKeys() {
    constexpr int kPresses = 12;
    PaymentWatch watch;
    for (int i = 0; i < kPresses; ++i) {
      KeyActions::PressMainButton();
      Pass(0.7);
    }
    for (auto& [item, count] : watch.paid)
      if (kAskedFor.contains(item))
        untold.push_back(fmt::format("A key pays {} of {} on {}", count, item, openPage));
  }

  void PressKeysOnEachPage(const std::string& suffix) {
    std::set<std::string> pages;
    TapEverything(suffix, [&](Node& control) {
      ++taps;
      if (control.Get<Toggle>()) {
        openPage = PathOf(control);
        Touch(control);
      }
      if (pages.insert(openPage).second) PressKeys();
    });
  }
};

TEST_P(AgreedPricesLongTest, StandOnTheButtonOrInAQuestion) {
  TapThroughSamples([this](Node& control) { TapAndAgree(control); });
  EXPECT_THAT(untold, IsEmpty());
}

TEST_P(AgreedPricesLongTest, ArePaidOnlyThroughTheControlThatABurstBeganOn) {
  for (double pause : {0.2, 0.35})
    TapThroughSamples([=, this](Node& control) { TapInBurst(control, pause); });
  EXPECT_THAT(untold, IsEmpty());
}

TEST_P(AgreedPricesLongTest, ArePaidByNoKey) {
  // After a tap on "Buy", a key may confirm.
  if (name == "CommonBuyAlertUIContext" || name == "WatchAdConfirmDialogUIContext") return;
  for (int64_t each : {stock, int64_t(0)}) {  // gems are taken in place of what is missing
    stock = each;
    ForEachSample([this](const std::string& suffix) { PressKeysOnEachPage(suffix); });
  }
  EXPECT_THAT(untold, IsEmpty());
}

FOR_EVERY_SCREEN(AgreedPricesLongTest);

}  // namespace
