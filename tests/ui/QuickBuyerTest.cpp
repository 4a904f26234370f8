#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <map>
#include <set>
#include <stdexcept>
#include <utility>

#include "data/DataManager.h"
#include "driver/Sight.h"
#include "driver/guided/Cues.h"
#include "engine/base/EventBus.h"
#include "engine/base/Time.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Toggle.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Props.h"
#include "tests/driver/EveryControl.h"
#include "ui/UIManager.h"

// Whoever has bought something, and leaves his finger there, finds no button dead and pays for
// nothing unread.

namespace {

struct QuickBuyerLongTest : EveryControlTest {
  std::set<std::string> findings;

  QuickBuyerLongTest() { screenSize = {1080, 2338}; }

  static bool IsResult(const UIContext* screen) {
    return screen && screen->Row().Kind == ScreenKind::Gain;
  }

  void PressAndGoOn(Node& control) {
    ++taps;
    std::string pressed = PathOf(control);
    if (control.Get<Toggle>()) openPage = pressed;
    Vec2 finger = *Cues::FindPointToTap(control);
    UIContext* last = TopScreen();
    Touch(control);
    constexpr int kMostQuestions = 2;
    for (int i = 0; i < kMostQuestions && TopScreen() && TopScreen() != last; ++i) {
      if (IsResult(TopScreen())) break;
      last = TopScreen();
      auto controls = FindControls(*last->node);
      auto gold = std::ranges::find_if(controls, [](Node* each) {
        return Cues::IsGoldButton(*each) && Cues::FindPointToTap(*each);
      });
      if (gold == controls.end()) return;
      finger = *Cues::FindPointToTap(**gold);
      Touch(**gold);
    }
    if (IsResult(TopScreen()) && TapAway(finger)) FindDeadControls(finger, pressed);
  }

  bool TapAway(Vec2 result) {
    constexpr int kMostTaps = 20;
    for (int i = 0; i < kMostTaps && IsResult(TopScreen()); ++i) TapAndPause(result);
    return !IsResult(TopScreen());
  }

  void TapAndPause(Vec2 place) {
    TapNow(place);
    Pass(0.4);
  }

  void FindDeadControls(Vec2 finger, const std::string& pressed) {
    std::map<std::string, Vec2> reach;  // the places of controls by their paths
    for (float x = -80; x <= 80; x += 40)
      for (float y = -80; y <= 80; y += 40)
        if (Node* control = Pointer::ControlAt(finger + Vec2(x, y)))
          reach.emplace(PathOf(*control), finger + Vec2(x, y));
    for (auto& [path, place] : reach) {
      if (path.ends_with("/DeleteBtn")) continue;  // a letter's waits until he rests
      for (int i = 0; i < 3 && Pointer::IsStrayTap(place); ++i) TapAndPause(place);
      if (Pointer::IsStrayTap(place)) findings.insert(path + " after " + pressed);
    }
  }

  // The rows of a list share a path.
  void BuyEachRowTwice(Node& control) {
    std::string path = PathOf(control);
    if (control.Get<Toggle>()) openPage = path;
    Ref<UIContext> page = TopScreen();
    for (int row = 1; page && FindRow(path, row); ++row) {
      ++taps;
      if (Buy(path, row, false)) Buy(path, row, true);
      while (page && TopScreen() != page.Get()) CloseTop();
    }
  }

  static Node* FindRow(const std::string& path, int row) try {
    return FindTouchable(path, row);
  } catch (const std::runtime_error&) {
    return nullptr;
  }

  void CloseTop() {
    UIManager::Instance().Close(TopScreen());
    Pass(0.5);
  }

  // Returns whether the button has asked a question that can be silenced. Whoever silences it taps
  // on where he has confirmed.
  bool Buy(const std::string& path, int row, bool isSilenced) {
    Node* button = FindRow(path, row);
    if (!button) return false;
    Touch(*button);
    Node *box = FindVisible("tglNoTips"), *answer = FindVisible("btnConfirm");
    if (!box || !answer) return false;
    if (isSilenced) {
      Touch(*box);
      int payments = CountPayments(*Cues::FindPointToTap(*answer));
      if (payments > 1) findings.insert(fmt::format("{} {} pays {} times", path, row, payments));
    } else {
      Touch(*answer);
      while (IsResult(TopScreen())) CloseTop();
    }
    return true;
  }

  int CountPayments(Vec2 finger) {
    auto count = [] {
      auto& player = DataManager::Instance();
      return std::array{player.GetPropsCount(Props::Gems),
                        player.GetPropsCount(Props::StarDiamonds)};
    };
    int payments = 0;
    auto handle = Events.Register(GameEventDef::EVNET_UPDATE_ASSETS,
                                  [&payments, count, owned = count()]() mutable {
                                    auto before = std::exchange(owned, count());
                                    payments += owned[0] < before[0] || owned[1] < before[1];
                                  });
    for (double end = Time::Real() + 10; Time::Real() < end; Pass(0.35)) TapNow(finger);
    Pass(kReplySeconds);
    handle.Unregister();
    return payments;
  }
};

TEST_P(QuickBuyerLongTest, FindsNothingDeadAfterAResult) {
  TapThroughSamples([this](Node& control) { PressAndGoOn(control); });
  EXPECT_THAT(findings, testing::IsEmpty());
}

TEST_P(QuickBuyerLongTest, PaysOnceHoweverLongItTapsOn) {
  TapThroughSamples([this](Node& control) { BuyEachRowTwice(control); });
  EXPECT_THAT(findings, testing::IsEmpty());
}

FOR_EVERY_SCREEN(QuickBuyerLongTest);

}  // namespace
