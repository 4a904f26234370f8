/*
 * Walks through the screens between the start and the game: agreement, login, choice of server and
 * naming of a character. Most tests are scripts that order faults from the server and follow the
 * dialogs; two open a view directly and collect what it hands to its callback. The fixture has
 * already ticked the agreement, so a test that needs it open taps the box again.
 */
#include <gmock/gmock.h>

#include "boot/CreateRoleUIView.h"
#include "boot/SelectServerUIView.h"
#include "data/DataManager.h"
#include "driver/Application.h"
#include "driver/Script.h"
#include "engine/scene/Scene.h"
#include "features/account/LoginManager.h"
#include "records/Player.h"
#include "tests/Fixture.h"
#include "ui/UIManager.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct BootScreensTest : GameTest {
  Application& application = App();

  BootScreensTest() { Play("set COMPLETE_MOVIE 1\nuntil AgreeCheckbox\ntap AgreeCheckbox"); }
};

TEST_F(BootScreensTest, NamesAreCheckedBeforeTheServerHearsThem) {
  EditState().ServerData = New<GamePlayerData>();
  std::vector<std::string> accepted;
  // The callback takes the place of the real handler once the view exists, so accepted names land
  // in the list and none is sent.
  UIManager::Instance().Open<CreateRoleUIContext>()->OnViewCreatedCallback.Set(
      nullptr, [&](UIView* view) {
        static_cast<CreateRoleUIView*>(view)->onLoginClick([&](auto& name, int32_t roleType) {
          accepted.push_back(fmt::format("{} {}", name, roleType));
        });
      });
  Play("until RoleNameInputField");
  auto* input = Scene::Find("RoleNameInputField")->Get<TextInput>();
  // The field starts with a suggestion whose last digit is never 0: "Vale07" would fit, "Vale10"
  // would not.
  EXPECT_THAT(input->GetText(), testing::MatchesRegex("[A-Z][a-z]+[0-9][1-9]"));
  // The second name has 13 characters, the fourth has two blanks in a row, and the last hides a
  // barred word between other letters.
  struct {
    const char *name, *complaint;
  } refused[] = {{"  ", "enter your character name"},
                 {"ThirteenChars", "No more than 12"},
                 {"Two  blanks", "Only letters, digits and single spaces"},
                 {"Ann!", "Only letters, digits and single spaces"},
                 {"xAdminx", "can't be used"}};
  for (auto& [name, complaint] : refused) {
    SCOPED_TRACE(name);
    input->SetText(name);
    Play(
        fmt::format("tap Row/LoginBtn\nexpect ToastUIView \"{}\"\n"
                    "gone ToastUIView",
                    complaint));
  }
  // The name that was too long is cut to 12 characters and let through despite its complaint; the
  // others never arrive.
  EXPECT_THAT(accepted, ElementsAre("ThirteenChar 10001"));
  // Blanks at either end are dropped rather than refused.
  input->SetText(" Ann Lee ");
  Play("tap 10002\nexpect RaceText \"Star Dancer\"\ntap Row/LoginBtn");
  EXPECT_THAT(accepted, ElementsAre("ThirteenChar 10001", "Ann Lee 10002"));
}

TEST_F(BootScreensTest, AServerIsLookedForUntilThereIsOne) {
  // Goes through two rounds. The first ends with a cancel, back at the login. In the second the
  // server recovers while the dialog is open, and the dialog must close by itself without a tap.
  Play(R"(server drop server/list 1
    server refuse server/list
    type AccountInput "ann"
    tap LoginBtn
    until btnConfirm 10.5
    expect txtContent "The list of servers"
    tap btnCancel
    until AccountInput
    gone NetLoadingUI
    tap LoginBtn
    until btnConfirm 10.5
    server clear
    until ServerMessageBtn
    gone btnConfirm
    tap ServerMessageBtn
    until RoleNameInputField)");
}

TEST_F(BootScreensTest, ARefusalIsExplainedOnce) {
  // The long wait at the end gives a second report of the same refusal time to appear.
  Play(R"(server refuse Login
    type AccountInput "ann"
    tap LoginBtn
    until OKBtn
    expect ContentText "Refused by order"
    wait 15.5)");
  EXPECT_FALSE(Scene::Find("ToastUIView"));
}

TEST_F(BootScreensTest, AnExpiredTokenLeadsToANewLogin) {
  Play("type AccountInput \"ann\"\ntap LoginBtn\nuntil RoleNameInputField");
  // Spoils only the token the game holds, so the refusal comes when it next enters a server.
  LoginManager::Instance().UserLoginData->access_token = "expired";
  DataManager::ChangeServer();
  Play(R"(until ServerMessageBtn
    tap ServerMessageBtn
    until OKBtn
    tap OKBtn
    until AccountInput
    tap LoginBtn
    until ServerMessageBtn
    tap ServerMessageBtn
    until RoleNameInputField)");
}

TEST_F(BootScreensTest, NothingIsSentBeforeThePlayerAgrees) {
  // The first tap takes back the agreement given by the fixture. Cancelling must leave no login
  // data, while confirming logs in without the box being ticked again.
  Play(R"(type AccountInput "ann"
    tap AgreeCheckbox
    tap LoginBtn
    until btnConfirm
    expect txtContent "accept the User Agreement"
    tap btnCancel
    gone btnCancel
    wait 1)");
  EXPECT_FALSE(LoginManager::Instance().UserLoginData);
  Play("tap LoginBtn\nuntil btnConfirm\ntap btnConfirm\nuntil RoleNameInputField");
}

TEST_F(BootScreensTest, ServersStandInTheirDistricts) {
  auto server = [](const char* name, const char* district) {
    return New<ServereData>(name, "", "", "", "?", "", district);
  };
  auto first = server("V1", "Valley"), second = server("H1", "Hills"),
       third = server("V2", "Valley");
  // The first list holds the player's own servers, the second all of them.
  auto list = New<ServerMessageData>(List{second}, List{first, second, third});
  std::vector<std::string> chosen;
  SelectServerUIView::Callback choose = [&](auto& server) {
    chosen.push_back(server->server_name);
  };

  // Reads the label of each entry in a box, in the order shown.
  auto texts = [&](const char* box) {
    std::vector<std::string> found;
    for (Node* each : Scene::Find(box)->Children())
      found.push_back(each->GetInChildren<Text>()->GetText());
    return found;
  };
  UIManager::Instance().Open<SelectServerUIContext>(list, choose);
  Play("until DistrictServerItem");
  EXPECT_FALSE(Scene::Find("LastLoginNode"));
  // Districts follow their first server in the list, so Valley comes before Hills. The player's
  // own servers are selected at first, which is why only H1 is shown.
  EXPECT_THAT(texts("SelectServerContent"), ElementsAre("My Servers", "Valley", "Hills"));
  EXPECT_THAT(texts("DistrictServerContent"), ElementsAre("H1"));
  Play("expect ServerStartsName \"Open\"");  // for a state that isn't a number
  // Child 1 is Valley, whose first server is V1.
  Scene::Find("SelectServerContent")->Child(1)->Get<Toggle>()->SetOn(true);
  Play("wait 0.1\ntap DistrictServerItem");
  EXPECT_THAT(chosen, ElementsAre("V1"));

  // Even without a list the view opens and closes, and no server is chosen.
  UIManager::Instance().Open<SelectServerUIContext>(Ptr<ServerMessageData>(), choose);
  Play("until CloseBtn\ntap CloseBtn\ngone CloseBtn");
  EXPECT_EQ(chosen.size(), 1);
}

}  // namespace
