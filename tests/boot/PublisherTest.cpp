/*
 * Plays the publisher's part in logging in, logging out and switching accounts. Calls from the
 * game go through the bridge, which notes each as a line of text; answers go the other way,
 * invoked by name on components in the scene. The tests alternate between such answers and
 * scripted taps, then check the recorded calls, the session flags or the screen reached.
 */
#include <gmock/gmock.h>

#include "boot/ZEPController.h"
#include "data/DataManager.h"
#include "driver/Application.h"
#include "driver/Script.h"
#include "engine/base/EventBus.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "features/account/LoginManager.h"
#include "net/RequestManager.h"
#include "tests/Fixture.h"

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

namespace {

// A stand-in for the publisher's library, which reports to named nodes.
struct PublisherTest : GameTest {
  std::vector<std::string> calls;

  PublisherTest() {
    // Turns a call into its method followed by its arguments, so SetKeepLoginSession with true
    // becomes "SetKeepLoginSession true". An argument that is neither text nor bool makes std::get
    // throw.
    ZEPGameSDK::Bridge = [this](auto& method, auto& arguments) {
      std::string call = method;
      for (auto& each : arguments) {
        auto* text = std::get_if<std::string>(&each);
        call += " " + (text ? *text : std::get<bool>(each) ? "true" : "false");
      }
      calls.push_back(call);
      return ZEPGameSDK::Value(true);
    };
  }
  // The bridge holds a pointer to this fixture and must not outlive it.
  ~PublisherTest() override { ZEPGameSDK::Bridge = nullptr; }

  // Offers the operation to the node's components in turn and stops at the first that takes it.
  // The node must be in the scene.
  static bool Report(const char* node, const char* operation, const std::string& argument = "") {
    for (auto* each : Scene::Find(node)->Components())
      if (each->Invoke(operation, argument)) return true;
    return false;
  }
  static bool LogIn(const std::string& user) {
    return Report("ZEPGameSDKReceiver", "OnLoginSuccess",
                  R"({"accessToken": "a", "userName": "Ann", "userId": ")" + user + "\"}");
  }
};

TEST_F(PublisherTest, ItsLoginLeadsIntoTheGame) {
  Play("until LoginBtn\nset COMPLETE_MOVIE 1");
  EXPECT_THAT(calls, ElementsAre("Init", "SetAutoShowLoginDialog true", "SetKeepLoginSession true",
                                 "SetSDKButtonVisibility true"));
  EXPECT_TRUE(LogIn("amy"));
  Pass(1);
  EXPECT_FALSE(LoginManager::Instance().UserLoginData) << "before the player has agreed";
  // Three refusals: the first meets the login sent once the player agrees, the other two meet amy
  // and ben below, so ben's second try is the first to pass.
  Play(R"(server refuse user/login-torvin 3
          tap LoginBtn
          until btnConfirm
          tap btnConfirm
          gone btnConfirm
          wait 0.5
          until LoginBtn
          tap LoginBtn)");
  EXPECT_THAT(calls, Contains("ShowLoginView"));
  // Two are refused, and the player tries the last account again.
  EXPECT_TRUE(LogIn("amy"));
  Play("wait 0.5\nuntil LoginBtn");
  EXPECT_TRUE(LogIn("ben"));
  Play("wait 0.5\nuntil LoginBtn\ngone AccountInput");
  EXPECT_TRUE(LogIn("ben"));
  Play("until RoleNameInputField\ntap LoginBtn\nuntil MainScene");
  EXPECT_THAT(calls, Contains(HasSubstr("LogEvent ping_server {\"duration\": ")));
  EXPECT_THAT(calls, Contains(testing::MatchesRegex("SetRoleWithRoleName .* 1000010001 Vale 1 1")));

  // Whoever is the same plays on.
  EXPECT_TRUE(LogIn("ben"));
  Play("wait 0.2\nuntil MainScene");
  EXPECT_TRUE(LogIn("ann"));
  Play("until RoleNameInputField");
  EXPECT_TRUE(Report("ZEPGameSDKReceiver", "OnLogoutSuccess", "Ann"));
  Play("wait 0.2\nuntil LoginBtn");
  EXPECT_FALSE(Report("ZEPGameSDKReceiver", "Unheard"));
}

TEST_F(PublisherTest, ItsLogoutAndItsSwitchEachEndTheSessionWithTheirOwnFlag) {
  Play("until LoginBtn\nset COMPLETE_MOVIE 1\ntap AgreeCheckbox");
  EXPECT_TRUE(LogIn("ben"));
  Play("until RoleNameInputField\ntap LoginBtn\nuntil MainScene");
  for (bool isSwitch : {false, true}) {
    // Clears what the previous round set, so each flag is seen to come from its own callback.
    EditState().Flags = {};
    EXPECT_TRUE(
        Report("RequestManager", isSwitch ? "SDKSwitchAccountCallback" : "SDKLogoutCallback"));
    EXPECT_EQ(EditState().Flags.IsSwitch, isSwitch);
    EXPECT_EQ(EditState().Flags.IsLogout, !isSwitch);
    EXPECT_FALSE(RequestManager::Instance().IsReconnected());
    // The publisher still holds its login, which leads to the server panel.
    Play("until ServerMessageBtn\ntap ServerMessageBtn\nuntil MainScene");
  }
}

TEST_F(PublisherTest, EventsAreJson) {
  ZEPGameSDK::LogEvent("none", EventManager::Parameters(kEmpty));
  // Quotes inside a value are escaped, and the number 3 is written as the text "3".
  ZEPGameSDK::LogEvent("some", {{"name", "\"Ann\""}, {"level", 3}});
  EXPECT_THAT(
      calls, ElementsAre("LogEvent none {}", R"(LogEvent some {"name": "\"Ann\"", "level": "3"})"));
}

}  // namespace
