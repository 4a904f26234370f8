/*
 * Drives a player card in two settings: with tables and a role written by the fixture, and against
 * a test server that records what is sent. The fixture fills the tables and the role before it
 * makes the card, and a frame has to run before the card shows them. After that a setter, an event
 * or a tap changes the card, and the test reads its images and texts or the packets.
 */
#include "engine/assets/Assets.h"
#include "engine/base/EventBus.h"
#include "engine/base/Texts.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Views.h"
#include "features/avatars/RoleDetailManager.h"
#include "foundation/GameEventDef.h"
#include "tests/foundation/RoleTest.h"
#include "tests/net/GameServer.h"

namespace {

struct RoleDetailManagerTest : RoleTest {
  RoleDetailManager* card = nullptr;

  RoleDetailManagerTest() {
    Scene::Clear();
    Assets::Open("build/package");
    Views::Define("Card",
                  "<View><PlayerCard><Text name='NameText'/><Text name='LevelText'/>"
                  "<TitleBar name='TitleBar'/></PlayerCard></View>");
    // The avatar number is a row Id, and the class picks from that row's comma list: 10001 takes
    // the first name, 10002 the second. Row 1 thus gives avatar_fox to 10001 and avatar_owl to
    // 10002, while row 3 has nothing for 10002.
    tables["AppearanceConfig"] = R"([
      {"Id": 1, "Icon": "avatar_fox,avatar_owl", "Border": "cell_leaf,cell_iris"},
      {"Id": 2, "Icon": "avatar_bear", "Border": "cell_sun"},
      {"Id": 3, "Icon": "cell_stone"},
      {"Id": 4, "Icon": "icon_star", "Name": "Guest"}])";
    tables["LevelTaskConfig"] = R"([{"Id": 20001}])";
    role->RoleType = 10002;
    role->Avatar = 1;
    role->AvatarFrame = 3;  // none for this class
    card = Views::Make("Card")->Get<RoleDetailManager>();
  }

  // An empty result means that the image is hidden, whatever sprite it still holds.
  std::string Shown(const char* part) {
    auto* image = card->node->Find(part)->Get<Image>();
    return image->node->Active() ? Print(image->Sprite()) : "";
  }
};

TEST_F(RoleDetailManagerTest, ShowsTheOwnPlayerUnlessToldOtherwise) {
  Scene::Frame(0.1);
  EXPECT_EQ(Shown("RoleIcon"), "avatar_owl");
  EXPECT_EQ(Shown("Border"), "cell_iris");
  EXPECT_EQ(Shown("BoxIcon"), "");
  role->Avatar = 2;  // keeps what another class can't wear
  role->RoleType = 10001;
  Events.Raise(GameEventDef::EVENT_APPEARENCE_UPDATE);
  EXPECT_EQ(Shown("RoleIcon"), "avatar_bear");
  EXPECT_EQ(Shown("BoxIcon"), "cell_stone");
  // Neither 0 nor 99 has a row, so both images must be hidden and not keep the sprites of the
  // player before.
  card->SetAvatarData(10001, 0, 99);  // the next player in a list
  EXPECT_EQ(Shown("RoleIcon") + Shown("BoxIcon"), "");

  card = Views::Make("Card")->Get<RoleDetailManager>();
  // Set before the first frame. The role still wears avatar 2, so a card that loaded it on the
  // frame or the event would show avatar_bear in place of avatar_fox.
  card->DoNotAutoLoadMyData = true;
  card->SetAvatarData(10001, 1, 0, 4, 0);
  card->SetPlayerData("Ann", 35);
  Scene::Frame(0.1);
  Events.Raise(GameEventDef::EVENT_APPEARENCE_UPDATE);
  EXPECT_EQ(Shown("RoleIcon"), "avatar_fox");
  EXPECT_EQ(card->node->Find("LevelText")->Get<Text>()->GetText(), "Lv35");
  EXPECT_EQ(Shown("TitleBar/Icon"), "icon_star");
}

TEST_F(GameServerTest, ATapOnAPlayerAsksForTheProfile) {
  LogIn();
  Texts::AddTable(Texts::Selected(), "Profile", R"({"not_shown": "no profile"})");
  Views::Define("Card", R"(<View><Node><Image name="Border"/><_RoleDetailManager/></Node></View>)");
  auto* card = Views::Make("Card")->Get<RoleDetailManager>();
  auto* button = card->node->Get<Button>();
  card->DoNotAutoLoadMyData = true;
  // No RoleId is set yet, so this tap must send nothing. The check of packets[0] at the end would
  // otherwise find a request without the 8.
  button->Click();  // of nobody
  card->RoleId = "8";
  button->Click();
  ASSERT_TRUE(Received(1));
  Reply(packets[0], "null");
  // The wait of the button has to end before the next tap, or that tap would fall into the pending
  // request.
  ASSERT_TRUE(Wait([&] { return !button->Waiting(); }));
  card->ServerId = "s2";
  button->Click();
  ASSERT_TRUE(Received(2));
  Reply(packets[1], "null");
  ASSERT_TRUE(Wait([&] { return !button->Waiting(); }));
  int replaced = 0;
  card->ChangeButtonOnClick([&] { ++replaced; });
  // The new handler stands in for the request and isn't added to it, so the number of packets
  // stays at 2.
  button->Click();
  EXPECT_EQ(replaced, 1);
  ASSERT_TRUE(Received(2));
  EXPECT_EQ(packets[0].Cmd + " " + packets[0].Param, "GetPlayerInfo 8");
  EXPECT_EQ(packets[1].Cmd + " " + packets[1].Param, "GetCrossPlayerInFo 8,s2");
  EXPECT_EQ(packets.size(), 2u);
}

}  // namespace
