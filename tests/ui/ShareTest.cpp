#include <png.h>

#include <filesystem>

#include "engine/base/Files.h"
#include "engine/base/Preferences.h"
#include "engine/platform/Platform.h"
#include "engine/ui/Button.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Text.h"
#include "engine/ui/Views.h"
#include "foundation/config/Props.h"
#include "records/Player.h"
#include "tests/Fixture.h"
#include "ui/UICanvasBinder.h"
#include "ui/UIManager.h"
#include "ui/common/RewardUIView.h"

namespace {

struct ShareTest : NewPlayerTest {
  ShareTest() {
    Platform::Share = [this](const Platform::SharedPost& post, auto) {
      sharedTexts.push_back(post.text);
    };
    Views::Define("SharingSample", R"(<View><Node anchor="fill">
        <ShareButton id="10003" source="level_up_share" message="Share/rank_up" closes="false"/>
        <ShareCard/></Node></View>)");
    screen = Views::Make("SharingSample", UIManager::Instance().UIBinder->BottomCanvas.Get());
    Pass(0.1);
  }
  ~ShareTest() override { Platform::Share = nullptr; }

  Node* screen;
  std::vector<std::string> sharedTexts;
};

TEST_F(ShareTest, OnlyTheFirstShareOfADayIsRewarded) {
  int64_t gems = Client().GetPropsCount(Props::Gems);
  EXPECT_TRUE(screen->Find("rewardImg")->Active());
  Play("tap ShareBtn\nexpect sent Sharing 10003\nwait 1");
  EXPECT_THAT(sharedTexts, testing::ElementsAre(testing::StartsWith("I have just risen")));
  EXPECT_TRUE(UIManager::Instance().Has<RewardUIContext>());
  EXPECT_FALSE(screen->Find("rewardImg")->Active());
  EXPECT_FALSE(screen->Find("capture")->Active());

  UIManager::Instance().RemoveAll();
  Play("wait 1\ntap ShareBtn\nexpect sent Sharing\nwait 0.3");
  EXPECT_FALSE(UIManager::Instance().Has<RewardUIContext>());
  EXPECT_FALSE(Scene::Find("ToastUIView")) << "nothing was refused";
  EXPECT_EQ(Client().GetPropsCount(Props::Gems), gems + 20);
  Play("skip 1d\nwait 3\ntap ShareBtn\nwait 1");
  EXPECT_EQ(Client().GetPropsCount(Props::Gems), gems + 40);
}

TEST_F(ShareTest, ThePictureIsMeasuredInTheScreensPixelsAndCutToIt) {
  auto renderer = MakeOffscreen(108, 192);
  if (!renderer) GTEST_SKIP() << "no driver that draws without a display";
  Preferences::Open(TempFolder());
  screen->Find("capture")->SetSize({2000, 1000});
  Display::SetRenderer(renderer.get());
  screen->Find("ShareBtn")->Get<Button>()->Click();
  Pass(0.05);
  Display::SetRenderer(nullptr);

  png_image picture{};
  picture.version = PNG_IMAGE_VERSION;
  std::string file = TempFolder() + "/popup_screenshot.png";
  ASSERT_TRUE(png_image_begin_read_from_file(&picture, file.c_str()));
  EXPECT_EQ(picture.width, 108u);
  EXPECT_EQ(picture.height, 100u);
  png_image_free(&picture);
}

// On its own ground, a card without children would only show the sky.
TEST_F(ShareTest, EveryCardShowsSomething) {
  size_t count = 0;
  for (auto& file : std::filesystem::recursive_directory_iterator("assets/views")) {
    if (!file.is_regular_file()) continue;
    std::string view = *Files::Read(file.path());
    count += view.find("<ShareCard") != view.npos;
    EXPECT_EQ(view.find("<ShareCard/>"), view.npos) << file.path();
  }
  EXPECT_GT(count, 0u);
}

TEST_F(ShareTest, AFairysCardNamesHer) {
  Play("open TalentDetailUIContext 10013\nuntil TalentDetailUIView");
  const Node* card = Scene::Find("TalentDetailUIView")->Find("captureArea");
  EXPECT_EQ(card->Find("ShareName")->Get<Text>()->GetText(), "Neve");
}

TEST_F(ShareTest, ARefusalKeepsTheHint) {
  Play("server refuse Sharing 1\ntap ShareBtn\nwait 1");
  EXPECT_EQ(Preferences::GetInt("IsClaimShareReward"), 0);
  EXPECT_TRUE(screen->Find("rewardImg")->Active());
}

}  // namespace
