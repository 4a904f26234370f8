#include <algorithm>
#include <map>
#include <regex>
#include <set>

#include "data/DataManager.h"
#include "driver/Gallery.h"
#include "driver/Sight.h"
#include "driver/guided/Cues.h"
#include "engine/base/Acting.h"
#include "engine/base/EventBus.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/Views.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Items.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Numbers.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/Player.h"
#include "tests/Fixture.h"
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

// Their samples show records with prices of their own.
const std::set<std::string> kInvented = {"SampleCellsUIContext", "DragonUpgradeUIContext"};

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

struct AgreedPricesLongTest : GameTest, testing::WithParamInterface<const ComponentClass*> {
  static constexpr double kReplySeconds = 0.8;

  const ComponentClass& screen = *GetParam();
  std::map<std::string, std::string> attributes;
  const std::string name{screen.name};
  std::string openPage;  // the path of the tab that was tapped last
  std::vector<std::string> untold;
  int taps = 0;
  int64_t stock = 10'000'000;

  void GiveEverything() {
    auto& owned = Server().GameData->Asserts;
    for (auto& row : ConfigManager::Instance().GetList<PropsConfig>()) owned[row->Id] = stock;
    for (int32_t item : kAskedFor) owned[item] = 10'000'000;
    owned[Props::Gold] = 1'000'000'000'000;
    PlayerOnServer().PushAll();
    Pass(0.2);
  }

  void PlaySteps(const std::string& attribute) {
    std::string steps = attributes[attribute];
    std::ranges::replace(steps, ';', '\n');
    Play(steps);
  }

  UIContext* Open(const std::string& suffix) {
    Screens().RemoveAll();
    Pass(0.2);
    if (!Scene::Find("MainScene")) {
      Play("start veteran");
      GiveEverything();
    }
    Screens().OpenScreen(screen.name, Gallery::ReadSample(attributes["sample" + suffix]));
    Pass(1.5);
    PlaySteps("after" + suffix);
    if (Node* tab = openPage.empty() ? nullptr : FindVisible(openPage)) Touch(*tab);
    return Screens().Find(name);
  }

  void Touch(const Node& control) {
    if (auto point = Cues::FindPointToTap(control)) Pilot().Touch(*point);
    Pass(kReplySeconds);
    if (FindVisible("VideoCloseBtn")) Play("until VideoCollectBtn 8\ntap VideoCollectBtn\nwait 1");
  }

  static UIManager& Screens() { return UIManager::Instance(); }
  static UIContext* TopScreen() {
    auto& all = Screens().Contexts();
    return all.empty() ? nullptr : all.back().Get();
  }

  static Node* NextControl(const Node& root, std::set<std::string>& tapped) {
    auto controls = FindControls(root);
    std::ranges::stable_sort(controls, {}, [](Node* each) { return bool(each->Get<Toggle>()); });
    for (Node* each : controls) {
      if (!each->Get<Button>() && !each->Get<Toggle>()) continue;
      if (Cues::FindPointToTap(*each) && tapped.insert(PathOf(*each)).second) return each;
    }
    return nullptr;
  }

  // Taps the control, and agrees to what it asks.
  void TapAndAgree(Node& control) {
    std::string path = PathOf(control);
    if (control.Get<Toggle>()) openPage = path;
    ++taps;
    Evidence read, asked;
    read.Add(GroupOf(control, *Screens().Find(name)));
    if (kQuestions.contains(name)) asked = read;
    PaymentWatch watch;
    UIContext* before = TopScreen();
    Touch(control);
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
        if (payer != path)
          untold.push_back(
              fmt::format("a burst on {} pays {} of {} with {}", path, count, item, payer));
      }
    });
    for (Vec2 beside : {Vec2(), Vec2(30, 10), Vec2(-20, 30), Vec2(10, -30), Vec2(-30, -10)}) {
      Node* hit = ControlAt(place + beside);
      touched[Acting::NextNumber()] = hit ? PathOf(*hit) : "";
      for (auto kind : {InputEvent::Kind::Down, InputEvent::Kind::Up})
        App().Send({.kind = kind, .position = place + beside});
      Pass(pause);
    }
    Pass(kReplySeconds);
    handle.Unregister();
  }

  void TapEverything(const std::string& suffix, const std::function<void(Node&)>& tap) {
    openPage.clear();
    std::set<std::string> tapped;
    // What a deed has covered can be touched once the screen has been opened again.
    for (bool wasOpenedAnew = false; UIContext* open = Open(suffix); wasOpenedAnew = true) {
      size_t before = tapped.size();
      while (Node* control = open ? NextControl(*open->node, tapped) : nullptr) {
        tap(*control);
        open = TopScreen() == Screens().Find(name) ? TopScreen() : nullptr;
      }
      if (wasOpenedAnew && tapped.size() == before) return;
    }
  }

  void ForEachSample(const std::function<void(const std::string& suffix)>& use) {
    if (Gallery::FeatureOf(screen).empty() || kInvented.contains(name)) return;
    std::unique_ptr<Component> made(screen.make());
    attributes = Views::RootAttributes(dynamic_cast<UIContext&>(*made).Row().AssetKey);
    std::vector<std::string> suffixes;
    for (auto& [attribute, sample] : attributes)
      if (attribute.starts_with("sample")) suffixes.push_back(attribute.substr(6));
    for (size_t i = 0; i < suffixes.size(); ++i) {
      Quit();
      Play("start veteran");
      try {
        // A sample begins where those before it have led.
        for (size_t earlier = 0; earlier <= i; ++earlier) PlaySteps("before" + suffixes[earlier]);
        GiveEverything();
        use(suffixes[i]);
      } catch (const std::runtime_error&) {
        if (taps == 0) throw;  // else a deed has used up what the sample shows
      }
    }
    TakeErrors();
  }

  void TapThroughSamples(const std::function<void(Node&)>& tap) {
    ForEachSample([&](const std::string& suffix) { TapEverything(suffix, tap); });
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

INSTANTIATE_TEST_SUITE_P(Each, AgreedPricesLongTest, testing::ValuesIn(Gallery::Screens()),
                         [](auto& test) { return std::string(test.param->name); });

}  // namespace
