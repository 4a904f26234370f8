#include <gmock/gmock.h>

#include "engine/scene/Scene.h"
#include "engine/ui/Views.h"
#include "tests/Fixture.h"
#include "ui/UIManager.h"
#include "ui/common/NetLoadingUI.h"

namespace {

struct NetLoadingUITest : CleanTest {
  NetLoadingUITest() {
    Scene::Clear();
    Views::Define("UIRoot", R"(<View><Canvas name="UIRoot"><_UICanvasBinder/>
      <Canvas name="MaskCanvas" anchor="fill"/></Canvas></View>)");
    Views::Define("NetLoadingUI", "<View><Node name='NetLoadingUI'/></View>");
    Views::Define("NetWaitingSign", "<View><Node name='NetWaitingSign'/></View>");
    UIManager::Instance().Init();
  }
  static bool ShownAfter(double seconds) {
    for (; seconds > 0; seconds -= 0.125) Scene::Frame(0.125);
    return Scene::Find("NetLoadingUI");
  }
};

TEST_F(NetLoadingUITest, StaysAsLongAsSomebodyWaits) {
  NetLoadingUI::ShowLoading("slow", 1, 2);
  NetLoadingUI::ShowLoading("quick", 1, 2);
  EXPECT_FALSE(ShownAfter(0.5));
  NetLoadingUI::HideLoading("quick");
  EXPECT_TRUE(ShownAfter(0.625));
  NetLoadingUI::ShowLoading("Login");
  EXPECT_TRUE(ShownAfter(5));
  NetLoadingUI::HideLoading("Login");
  EXPECT_FALSE(ShownAfter(0.125));
  EXPECT_TRUE(Scene::Find("NetWaitingSign"));  // "slow" still waits
  NetLoadingUI::HideLoading("slow");
  EXPECT_FALSE(Scene::Find("NetWaitingSign"));
}

TEST_F(NetLoadingUITest, WhileReconnectingNobodyElseCounts) {
  NetLoadingUI::ShowLoading("before");
  NetLoadingUI::ShowLoading(NetLoadingUI::kReconnect, 1);
  EXPECT_FALSE(ShownAfter(0.125));
  NetLoadingUI::ShowLoading("during");
  EXPECT_FALSE(ShownAfter(0.5));
  EXPECT_TRUE(ShownAfter(0.5));
  NetLoadingUI::HideLoading(NetLoadingUI::kReconnect);
  EXPECT_FALSE(ShownAfter(0.125));
  NetLoadingUI::ShowLoading("after");
  EXPECT_TRUE(ShownAfter(0.125));
}

TEST_F(NetLoadingUITest, AWaitBeforeTheRootExistsIsDropped) {
  Scene::Clear();
  NetLoadingUI::ShowLoading("early");
  UIManager::Instance().Init();
  NetLoadingUI::ShowLoading("later");
  NetLoadingUI::HideLoading("later");
  EXPECT_FALSE(ShownAfter(0.125));
  NetLoadingUI::ShowLoading("early");
  EXPECT_TRUE(ShownAfter(0.125));
}

}  // namespace
