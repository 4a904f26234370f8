#include "data/SettingDataManager.h"
#include "driver/Sight.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/StateSwitcher.h"
#include "engine/ui/Views.h"
#include "foundation/config/Props.h"
#include "tests/Fixture.h"
#include "ui/UICanvasBinder.h"
#include "ui/UIManager.h"
#include "ui/common/CommonAlertUIView.h"

namespace {

using testing::IsEmpty;
using testing::SizeIs;

struct KeyActionsTest : VeteranTest {
  // As the guide of a quest does.
  void PointAt(Node* control) {
    UIManager::Instance().ShowHollowOutMask(control);
    Pass(0.6);
  }
  void PressSpace(double pause = 0.7) {
    Pilot().Send({.kind = InputEvent::Kind::KeyDown, .key = Key::Space});
    Pass(pause);
  }
};

TEST_F(KeyActionsTest, QuickKeysCountAsTapsAtOnePlaceAndSoAnswerNoQuestion) {
  Play("open DragonSoulUIContext\nuntil UpgradeBtn\nwait 1");
  for (double pause : {0.4, 0.4, 0.8}) {
    PressSpace(pause);
    EXPECT_EQ(WhyHidden("DsArouseConfirmDialogUIView"), "");
  }
  PressSpace();
  Play("until DsArouseUIView\nwait 0.6");
  EXPECT_THAT(Sent("Arousal"), IsEmpty());
  PressSpace();
  EXPECT_THAT(Sent("Arousal"), SizeIs(1));  // paid with sparks
}

// A button may ask for gems that it doesn't show, such as for more room.
TEST_F(KeyActionsTest, AQuestionAboutGemsIsConfirmedByKeyOnlyIfAFingerHasOpenedIt) {
  constexpr int32_t kOther = Props::DragonHoney;
  const struct {
    int32_t item;
    bool isSilenced, isOpenedByKey;
    int paid;
  } cases[] = {{Props::Gems, false, true, 0},  {Props::StarDiamonds, true, true, 0},
               {Props::Gems, false, false, 1}, {Props::Gems, true, false, 1},
               {kOther, false, true, 1},       {kOther, true, true, 1}};
  for (auto& each : cases) {
    int paid = 0;
    std::string key = std::to_string(&each - cases);
    if (each.isSilenced) SettingDataManager::Instance().Silence(key, 5);
    Ref<Node> opener =
        Views::Make("ButtonPrimary", UIManager::Instance().UIBinder->TopCanvas.Get());
    opener->Get<Button>()->OnClick([&] {
      AskUnlessSilenced(
          {.saveKey = key, .costId = each.item, .cost = 5, .onConfirm = [&] { ++paid; }});
    });
    PointAt(opener.Get());
    each.isOpenedByKey ? PressSpace() : Pilot().Touch(TouchPoint(PathOf(*opener)));
    opener->Destroy();
    Pass(0.7);
    for (int i = 0; i < 2 && FindVisible("btnConfirm"); ++i) PressSpace();
    EXPECT_EQ(paid, each.paid) << key;
    UIManager::Instance().RemoveAll();
    Pass(0.7);
  }
}

TEST_F(KeyActionsTest, TheFingerOfAQuestLeadsNoKeyToGems) {
  Play("give 10009 -5000\ntap GenieBtn\nuntil CallBtn\ntap CallBtn\nuntil CallOneBtn\nwait 1");
  PointAt(FindVisible("CallOneBtn"));
  PressSpace();
  EXPECT_FALSE(UIManager::Instance().Has<CommonBuyAlertUIContext>());
  Play("give 10009 1");
  PointAt(FindVisible("CallOneBtn"));
  PressSpace();
  EXPECT_THAT(Sent("GetTalent"), SizeIs(1));
}

TEST_F(KeyActionsTest, BackClosesADialogInsideAPageBeforeThePage) {
  Play("open DezariDozerorMainUIContext\nuntil CloseBtn\nwait 1");
  Scene::Find("ParticipantState")->Get<StateSwitcher>()->Show("ParticipantUserPopup");
  Pass(1);
  for (bool isPageOpen : {true, false}) {
    Pilot().Send({.kind = InputEvent::Kind::KeyDown, .key = Key::Escape});
    Pass(1);
    EXPECT_FALSE(FindVisible("ParticipantUserPopup"));
    EXPECT_EQ(bool(FindVisible("DezariDozerorMainUIView")), isPageOpen);
  }
}

}  // namespace
