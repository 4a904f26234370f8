/*
 * Plays the way from the login form to the main scene, mostly through scripts given to Play, and
 * checks what is kept, offered or refused on it. LoginTest turns the built-in server off after
 * each launch and replaces the system's password store with a map, while BuiltInLoginTest plays on
 * the built-in server, where the scripts type an account alone. Many tests make the server refuse,
 * delay or lose a reply. Some change the login's answer before the list of servers arrives, since
 * both decide where the client goes next. The last tests call what the host of a web build calls,
 * and run the loader's queue.
 */
#include "boot/CreateRoleUIView.h"
#include "boot/LoginUI.h"
#include "boot/ResLoader.h"
#include "driver/Sight.h"
#include "engine/base/Preferences.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Scene.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/Toggle.h"
#include "features/account/LoginManager.h"
#include "features/ads/AdManager.h"
#include "foundation/BuildSettings.h"
#include "net/RequestManager.h"
#include "records/Common.h"
#include "records/Player.h"
#include "tests/Fixture.h"
#include "tests/engine/RawServer.h"
#include "ui/UIManager.h"

using testing::ElementsAre;

namespace {

// Logs in with a password, as with another server.
struct LoginTest : GameTest {
  std::map<std::string, std::string> passwords;  // in the system's store

  LoginTest() {
    Platform::KeepPassword = [this](auto&, auto& account, auto& password) {
      passwords[account] = password;
    };
    Platform::FindPassword = [this](auto&, auto& account, auto onFound) {
      // The answer comes within the call, and an account that was never kept gets an empty
      // password, which the map adds on the spot.
      onFound(passwords[account]);
    };
    Start();
    Play("set COMPLETE_MOVIE 1");
  }

  // Tests that launch again call this rather than Launch, so that the built-in server is off each
  // time.
  void Start(Application::Settings settings = {}) {
    Launch(std::move(settings));
    BuildSettings.isServerBuiltIn = false;
  }

  void Press(Key key) { Pilot().Send({.kind = InputEvent::Kind::KeyDown, .key = key}); }

  // Each device asks once.
  void AcceptAgreements() {
    // With the box checked no question comes, and waiting for btnConfirm would be in vain.
    if (Scene::Find("AgreeCheckbox")->Get<Toggle>()->IsOn()) return;
    Play("until btnConfirm\nwait 0.5");
    Press(Key::Space);
  }

  // Nothing is tapped here: AccountInput must have the focus by itself, Tab leads on to the
  // password, and Enter sends the form.
  void LogInByKeys(const char* account, const char* password) {
    Play("until AccountInput");
    Pilot().Type(account);
    Press(Key::Tab);
    Pilot().Type(password);
    Press(Key::Enter);
    AcceptAgreements();
  }

  // Returns what the service says of the account. A test can change it before the servers are
  // listed.
  Ptr<UserLoginData> LogInBeforeServers() {
    // The delay makes a gap between the login's answer and the list. What is returned is the
    // manager's own object, so a change made in that gap steers the client.
    Play("server delay server/list 1");
    LogInByKeys("ann", "secret");
    auto& login = LoginManager::Instance().UserLoginData;
    EXPECT_TRUE(PassUntil([&] { return bool(login); }));
    return login;
  }

  // Calls an operation by the name of its node, as the host of the web build does.
  static void CallFromHost(const char* node, const char* operation, const char* argument = "") {
    bool isKnown = false;
    // The right side of |= is evaluated each time, so every component of the node gets the call,
    // and one that knows the operation is enough.
    for (auto* each : Scene::Find(node)->Components()) isKnown |= each->Invoke(operation, argument);
    EXPECT_TRUE(isKnown) << operation;
  }
};

TEST_F(LoginTest, TheKeyboardAloneLeadsIntoTheGame) {
  LogInByKeys("ann", "secret");
  Play("until RoleNameInputField\ntype RoleNameInputField \"x\\n\"\nuntil MainScene");
  EXPECT_EQ(Platform::FramesPerSecond, 60);
  // With another server the key ends in its address, so accounts of different servers don't
  // overwrite each other.
  EXPECT_EQ(Preferences::GetText("local_account " + BuildSettings.serverUrl), "ann");
  EXPECT_EQ(Preferences::GetText("local_account"), "") << "the built-in server has its own";
}

// The second launch types nothing: the account and the password kept by the first have to lead to
// ServerMessageBtn. The form behind OtherAccountBtn then takes "ben" in place of the whole old
// name, and its password is empty because the map holds none for him.
TEST_F(LoginTest, AKeptPasswordLeadsToThePlayButton) {
  for (bool isFirst : {true, false}) {
    Start({.save = TempFolder()});
    Play("set COMPLETE_MOVIE 1");
    if (isFirst) {
      LogInByKeys("ann", "secret");
      Play("until RoleNameInputField");
    }
  }
  Play("until ServerMessageBtn 5");
  EXPECT_EQ(passwords["ann"], "secret");

  Play("tap OtherAccountBtn\nuntil AccountInput");
  Pilot().Type("ben");
  EXPECT_EQ(Scene::Find("AccountInput")->Get<TextInput>()->GetText(), "ben");
  EXPECT_EQ(Scene::Find("PasswordInput")->Get<TextInput>()->GetText(), "");
  Quit();
}

// After ann's login she is the only account, so she is offered again. After ben's login the form
// offers ann, the other one, with "secret" and not ben's "hidden". Typing a name without a kept
// password has to clear the field, or cid would be sent with ann's.
TEST_F(LoginTest, AnOfferedAccountBringsItsOwnPassword) {
  auto expect = [](const char* account, const char* password) {
    EXPECT_EQ(Scene::Find("AccountInput")->Get<TextInput>()->GetText(), account);
    EXPECT_EQ(Scene::Find("PasswordInput")->Get<TextInput>()->GetText(), password);
  };
  const std::string kLeave = "until RoleNameInputField\ntap OtherAccountBtn\nuntil AccountInput";
  LogInByKeys("ann", "secret");
  Play(kLeave);
  expect("ann", "secret");
  LogInByKeys("ben", "hidden");
  Play(kLeave);
  expect("ann", "secret");
  Pilot().Type("cid");
  expect("cid", "");
}

struct BuiltInLoginTest : GameTest {
  void Begin() {
    Play(R"(set COMPLETE_MOVIE 1
            until AccountInput
            tap AgreeCheckbox
            tap LoginBtn
            until RoleNameInputField)");
  }
  // For a name the server doesn't know, btnConfirm stands between the form and the creation of a
  // role. For a known account use AccountOffered and LoginBtn, which lead to ServerMessageBtn
  // without that question.
  void BeginAnother(const std::string& account) {
    Play("tap OtherAccountBtn\nuntil AccountInput\ntype AccountInput \"" + account + "\"");
    Play("tap LoginBtn\nuntil btnConfirm\ntap btnConfirm\nuntil RoleNameInputField");
  }
  std::string AccountOffered() {
    Play("tap OtherAccountBtn\nuntil AccountInput\nwait 0.5");
    return Scene::Find("AccountInput")->Get<TextInput>()->GetText();
  }
};

// The offers go round in a fixed ring, not by latest use. From eve it offers ben, from ben player,
// from player eve, and from eve ben again. By latest use, ben would be followed by eve.
TEST_F(BuiltInLoginTest, OtherAccountLeadsBackToEachThatWasLeft) {
  Begin();
  BeginAnother("ben");
  BeginAnother("eve");
  for (std::string account : {"ben", "player", "eve", "ben"}) {
    EXPECT_EQ(AccountOffered(), account);
    Play("tap LoginBtn\nuntil ServerMessageBtn");
  }
}

TEST_F(BuiltInLoginTest, AccountsThatAnOlderVersionForgotAreOfferedToo) {
  Begin();
  BeginAnother("ben");
  BeginAnother("eve");
  // The entry now names eve alone, so the offers of player and ben can't come from it.
  Preferences::SetText("local_account", "eve");
  for (std::string account : {"player", "ben", "player"}) {
    EXPECT_EQ(AccountOffered(), account);
    Play("tap LoginBtn\nuntil ServerMessageBtn");
  }
}

// The first login in the script, with the name already in the form, meets no question. The
// mistyped second name does, and cancelling must neither create the account nor clear the form:
// the next tap on LoginBtn asks again.
TEST_F(BuiltInLoginTest, ANewNameIsAskedAboutFromTheSecondAccountOn) {
  Play(R"(set COMPLETE_MOVIE 1
          until AccountInput
          tap AgreeCheckbox
          tap LoginBtn
          until RoleNameInputField
          tap OtherAccountBtn
          until AccountInput
          type AccountInput "plaxer"
          tap LoginBtn
          until btnCancel
          expect txtContent "no account plaxer"
          tap btnCancel
          gone btnCancel
          wait 0.5
          tap LoginBtn
          until btnConfirm
          tap btnConfirm
          until RoleNameInputField
          tap LoginBtn
          until MainScene)");
}

// Were the space kept, the name would be unknown and btnConfirm would come up. Reaching
// ServerMessageBtn straight away shows that the existing account was meant.
TEST_F(BuiltInLoginTest, ASpaceAfterTheNameIsNoPartOfIt) {
  Begin();
  Play("tap OtherAccountBtn\nuntil AccountInput\ntype AccountInput \"player \"");
  Play("tap LoginBtn\nuntil ServerMessageBtn");
}

TEST_F(BuiltInLoginTest, AnAccountOfAnotherServerGivesWayToTheOneThatPlayedHere) {
  // Both launches use the same folder, so the second finds the account that "start new" made in
  // the first.
  Launch({.save = TempFolder()});
  Play("start new");
  // Older versions kept one name for all servers, and took the consent for given.
  Preferences::SetText("local_account", "rowan");
  Preferences::Delete("PrivacyAgreement");
  Launch({.save = TempFolder()});
  Play("until AccountInput\nwait 0.5");
  EXPECT_EQ(Scene::Find("AccountInput")->Get<TextInput>()->GetText(), "newcomer");
  // The box isn't tapped although the stored consent was deleted above: the login has to pass
  // without asking for it.
  Play("tap LoginBtn\nuntil ServerMessageBtn\ntap ServerMessageBtn\nuntil MainScene");
  Quit();
}

TEST_F(BuiltInLoginTest, TheDeviceStaysAwakeInTheMainSceneAlsoAfterALogout) {
  Play("start new\nwait 1");
  EXPECT_TRUE(Platform::WakeLock::IsHeld());
  // This ends the session as a logout does. The lock has to be let go on the way to the login and
  // taken again in the next main scene.
  DataManager::ChangeServer(&SessionFlags::IsLogout);
  Play("until LoginBtn\nwait 0.5");
  EXPECT_FALSE(Platform::WakeLock::IsHeld()) << "the login needs the player";
  Play("tap LoginBtn\nuntil ServerMessageBtn\ntap ServerMessageBtn\nuntil MainScene\nwait 1");
  EXPECT_TRUE(Platform::WakeLock::IsHeld());
}

TEST_F(BuiltInLoginTest, TheKeyboardDoesWhatTheFingerDoes) {
  auto press = [&](Key key) { Pilot().Send({.kind = InputEvent::Kind::KeyDown, .key = key}); };
  Play("start veteran\ntap MailBtn\nuntil EmailListUIView\nwait 0.5");
  press(Key::Escape);
  Play("gone EmailListUIView\nopen CommonAlertUIContext {}\nuntil btnConfirm\nwait 0.5");
  // With Control or Alt held, neither key may press the main button, so btnConfirm has to outlast
  // all four presses. The plain Space after them closes it.
  for (Key key : {Key::Enter, Key::Space}) {
    Pilot().Send({.kind = InputEvent::Kind::KeyDown, .key = key, .control = true});
    Pilot().Send({.kind = InputEvent::Kind::KeyDown, .key = key, .alt = true});
  }
  Play("wait 0.5\nexpect btnConfirm \"\"");
  press(Key::Space);
  Play("gone btnConfirm\nopen LevelRewardUIContext 1\nuntil Attr1\nwait 1");
  press(Key::Space);
  Play("gone LevelRewardUIView 0.5\nopen SettingUIContext\nuntil SettingUIView\nwait 0.5");
  press(Key::Space);  // which doesn't leave the server: that isn't the main button
  Play("wait 1\nexpect SettingUIView \"\"");
  Play(R"(open ChestAutoOpenUIContext
          until QualityDropdown
          wait 0.5
          tap QualityDropdown
          until Options)");
  // Escape closes one layer at a time: first the open list alone, then, at the second press, the
  // view beneath it.
  press(Key::Escape);
  Play("gone Options 0.1\nexpect ChestAutoOpenUIView \"\"");
  press(Key::Escape);
  Play("gone ChestAutoOpenUIView");
}

TEST_F(LoginTest, AnEmptyFormSaysWhatIsMissing) {
  Play(R"(until AccountInput
          tap LoginBtn
          until ToastUIView
          expect ToastUIView "enter your account"
          gone ToastUIView)");
  Pilot().Type("ann\n");  // the enter key leads to the password without a word
  Play("wait 0.2");
  EXPECT_FALSE(Scene::Find("ToastUIView"));
  Play("tap LoginBtn\nuntil ToastUIView\nexpect ToastUIView \"enter your password\"");
  // The text goes in without a tap, so the complaint about the password must have left the focus
  // in its field.
  Pilot().Type("secret\n");
  AcceptAgreements();
  Play("until RoleNameInputField");
}

// Only one login is refused, so the second attempt succeeds. The account counts as kept only after
// an accepted login; otherwise a name mistyped once would be offered at each start.
TEST_F(LoginTest, ARefusedAccountIsNotRemembered) {
  Play("server refuse user/login 1");
  LogInByKeys("annsecret", "x");
  Play("until ToastUIView");
  EXPECT_EQ(Preferences::GetText("local_account " + BuildSettings.serverUrl), "");

  // The password can be typed anew at once.
  Pilot().Type("right\n");
  Play("until RoleNameInputField");
}

TEST_F(LoginTest, AnAnswerThatDripsInIsGivenUp) {
  RawServer server;
  // Without a length in the header the body lasts until the connection closes, so the client can't
  // tell that the answer is complete.
  server.reply = "HTTP/1.1 200 OK\r\n\r\n";
  BuildSettings.serverUrl = server.Address("http");
  bool isOver = false;
  LoginManager::Instance().Login(nullptr, {}, [&](auto& data) { isOver = !data; });
  int seconds = 0;
  // A space each second means the connection is never idle for long, so only a limit on the whole
  // request can end it. That limit is about 15 seconds, and the bound of 30 keeps the test from
  // running on if there is none.
  for (; !isOver && seconds < 30; ++seconds) {
    server.Poll();
    server.Send(" ");
    Pass(1);
  }
  EXPECT_NEAR(seconds, 15, 1);
}

// One address has a path and the other has none; both get exactly one slash, so that paths can be
// appended to them.
TEST_F(LoginTest, AnAddressMayLackTheSlashAtItsEnd) {
  Start({.account = "http://127.0.0.1:1", .resources = "http://127.0.0.1:1/updates"});
  EXPECT_EQ(BuildSettings.serverUrl, "http://127.0.0.1:1/");
  EXPECT_EQ(BuildSettings.resCDN, "http://127.0.0.1:1/updates/");
}

TEST_F(LoginTest, ANewPlayerIsNotStoppedByMaintenance) {
  auto login = LogInBeforeServers();
  // The same status stops a player whose is_new is 0, as the test about the end of maintenance
  // shows. Here is_new stays as the service sent it for a new account, and the role's creation
  // must come up all the same.
  login->server_status = "3";
  Play("until RoleNameInputField 5");
}

TEST_F(LoginTest, NullsInTheListOfServersAreLeftOut) {
  Play("server holes server/list");
  LogInByKeys("ann", "secret");
  Play("until RoleNameInputField 5");
}

// The question about it also offers another account.
TEST_F(LoginTest, BackGoesOnWaitingForTheListOfServers) {
  // Without a count the refusal lasts until "server clear". Nothing is tapped after Escape, so the
  // client has to ask for the list again by itself.
  Play("server refuse server/list");
  LogInByKeys("ann", "secret");
  Play("until \"The list of servers could not be loaded\" 15\nwait 0.5");
  Press(Key::Escape);
  Play("gone btnConfirm 1\nserver clear\nuntil RoleNameInputField 10");
}

TEST_F(LoginTest, AChosenServerInMaintenanceIsRefused) {
  // A player who isn't new stops at the page with ServerMessageBtn, where a server can be chosen,
  // instead of going straight on to the role.
  LogInBeforeServers()->is_new = 0;
  Play(R"(until SelectServerBtn
          tap SelectServerBtn
          until DistrictServerItem
          wait 0.5
          tap "Vale 2"
          gone DistrictServerItem
          wait 0.5
          tap ServerMessageBtn
          until ToastUIView
          expect ToastUIView "under maintenance")");
  // The toast alone isn't enough: no session may have been started with the refused server.
  EXPECT_FALSE(RequestManager::Instance().IsBeginning());
}

TEST_F(LoginTest, TheEndOfMaintenanceIsNoticedAtTheNextTap) {
  auto login = LogInBeforeServers();
  login->is_new = 0;
  login->server_status = "3";
  Play("until ServerMessageBtn");
  // The list has its own status, and it exists only once ServerMessageBtn is there. With both set
  // to "3" the client knows of nothing but maintenance.
  LoginManager::Instance().ServerMessageData->server_list[0]->server_status = "3";
  // Each tap asks for the list anew. The first request is refused, so the old status stands and
  // the toast comes. The second is answered without maintenance and lets the player in.
  Play(R"(server clear
          server refuse server/list 1
          tap ServerMessageBtn
          until ToastUIView 2
          expect ToastUIView "under maintenance"
          gone ToastUIView
          tap ServerMessageBtn
          until RoleNameInputField 5)");
}

TEST_F(LoginTest, AServerOutsideTheListKeepsItsNameAndAddress) {
  auto login = LogInBeforeServers();
  login->is_new = 0;
  // The extra zero makes this loopback address differ as text from its usual spelling, yet it can
  // still be connected to. Reaching the role's creation shows that the login's own address was
  // used.
  login->url = "127.0.0.01";
  login->server_name = "Hidden Vale";
  Play("until ServerMessageBtn\ntap ServerMessageBtn\nuntil RoleNameInputField 5");
  EXPECT_EQ(Client().ServerName, "Hidden Vale");
}

TEST_F(LoginTest, TheChosenRoleHasWhatItPromises) {
  LogInByKeys("ann", "secret");
  Play("until RoleNameInputField\ntap \"Star Dancer\"\ntap Row/LoginBtn\nuntil MainScene");
  EXPECT_FLOAT_EQ(Client().AttributeInfo->Combo, 0.05f);
}

TEST_F(LoginTest, CreationGoesOnWhenOnlyItsReplyWasLost) {
  LogInByKeys("ann", "secret");
  Play("until RoleNameInputField\nserver disconnect InitPlayer 1\ntap Row/LoginBtn");
  // The connection broke at InitPlayer, so the test itself puts the server in the state of having
  // carried it out. The client has to find the role there and enter, not try to create it again or
  // stop.
  Server().IsRoleInit = true;
  Server().RoleType = 10001;
  Play("until MainScene 8");
}

// Two replies are lost: first that of InitPlayer, then that of SetupEquipment. When the client
// recovers from the second, it must not take what the character owned from the start for something
// newly won and show it in RewardUIView. The last line waits 15 seconds for a view that must not
// come.
TEST_F(LoginTest, WhatACharacterBeginsWithIsNoGainOfALaterLoss) {
  LogInByKeys("ann", "secret");
  Play(R"(until RoleNameInputField
          server lose InitPlayer 1
          tap Row/LoginBtn
          until MainScene 30
          always tap Egg
          until EquipCommitBtn 20
          never tap Egg
          wait 1
          server lose SetupEquipment 1
          tap EquipCommitBtn
          expect sent SetupEquipment)");
  EXPECT_FALSE(PassUntil([] { return FindVisible("RewardUIView"); }, 15));
}

TEST_F(LoginTest, AfterTheOpeningABusyFingerWaitsSixSecondsAtMost) {
  LogInByKeys("ann", "secret");
  Play("until RoleNameInputField\nwait 0.6");
  auto* view = UIManager::Instance().Get<CreateRoleUIContext>()->View();
  auto* begin = view->node->Find("Row/LoginBtn")->Get<Button>();
  // The hold is started anew, so that the time is measured from here. Twelve touches 0.4 seconds
  // apart keep the button off for at least 4.8 seconds. After the last one 0.4 and 0.6 seconds
  // pass without a touch, and that has to free it.
  view->Start(view->HoldBack());
  for (int i = 0; i < 12; ++i) {
    Pilot().Touch({540, 1800});
    Pass(0.4);
    EXPECT_FALSE(begin->Interactable());
  }
  Pass(0.6);
  EXPECT_TRUE(begin->Interactable());
}

// Each round puts NetLoadingUI up with SDKLoginCallback, and the failure has to take it away
// within a second, or the form would stay blocked. A null toast means that none is expected. An
// empty argument counts as code 0, and only code 1 lets the login go on.
TEST_F(LoginTest, TheWebHostReportsItsLogin) {
  struct {
    const char *operation, *argument, *toast;
  } failures[] = {
      {"SDKLoginFailureCallback", "", nullptr},
      {"LoginFailure", R"({"message": "banned"})", "Login failed: banned"},
      {"InitSdkFinish", R"({"resultCode": 7, "message": "late"})", "error-code:7,msg: late"},
      {"InitSdkFinish", "", "error-code:0"}};
  Play("type AccountInput \"ann\"\ntype PasswordInput \"secret\"");
  for (auto& [operation, argument, toast] : failures) {
    SCOPED_TRACE(operation);
    CallFromHost("LoginUI", "SDKLoginCallback", "{}");
    Play("until NetLoadingUI 1");
    CallFromHost("LoginUI", operation, argument);
    Play("gone NetLoadingUI 1");
    if (toast)
      Play(fmt::format("until ToastUIView\nexpect ToastUIView \"{}\"\ngone ToastUIView", toast));
  }
  CallFromHost("LoginUI", "InitSdkFinish", R"({"resultCode": 1})");
  Play("until btnConfirm\ntap btnConfirm\nuntil RoleNameInputField");
}

TEST_F(LoginTest, TheWebHostReportsAdsAndSubscriptions) {
  // "start new" plays on the built-in server, which this fixture turns off.
  BuildSettings.isServerBuiltIn = true;
  Play("start new");
  int rewards = 0;
  AdManager::Instance().RegisterAdCallback(nullptr, [&] { ++rewards; });
  // Of the three events exactly one gives the reward, and one brings the toast about leaving
  // early, so the callback must not run for each.
  for (const char* eventType : {"3", "4", "5"})
    CallFromHost("Main2Scene", "EventSuccessResultCallback", eventType);
  EXPECT_EQ(rewards, 1);
  Play("until ToastUIView\nexpect ToastUIView \"left the video early\"");

  CallFromHost("Main2Scene", "OnWxUserInfoReceived", "2,denied");
  EXPECT_TRUE(logWatch.Contains("Get wx user info failure: denied"));

  // The first response has a failing code and the second no known id, so neither may send
  // anything. The third sends one request with two numbers: the unknown id between the known ones
  // is dropped without spoiling the rest.
  for (const char* response :
       {R"({"resultCode": 0, "data": {"accessIds": ["forge_ready"]}})",
        R"({"resultCode": 1, "data": {"accessIds": ["unknown"]}})",
        R"({"resultCode": 1, "data": {"accessIds": ["stamina_full", "unknown", "forge_ready"]}})"})
    CallFromHost("Main2Scene", "SubscribeCallback", response);
  Pass(0.5);
  EXPECT_THAT(Sent("SaveSubscribe"), ElementsAre("2,1"));
  EXPECT_TRUE(logWatch.Contains("Save subscription successfully"));
}

TEST_F(LoginTest, TheLoaderRunsItsStepsInOrder) {
  Play("until LoginUI");
  std::vector<std::string> heard;
  ResLoader loader(Scene::Find("LoginUI")->Get<LoginUI>());
  loader.OnLoading = [&](int done, int all) { heard.push_back(fmt::format("{}/{}", done, all)); };
  loader.OnComplete = [&] { heard.push_back("complete"); };
  loader.AddObject(std::make_unique<LoadUIAssetConfigObject>("TipsUIView"));
  loader.AddObject("a frame");
  loader.StartQueue();
  // The queue is fixed once it has started: this step is neither counted nor run, so the total
  // stays at 2.
  loader.AddObject("too late");
  // The first step ends within StartQueue itself, so OnLoading has to be set before it. The second
  // needs time to pass, and OnComplete comes after its report.
  EXPECT_THAT(heard, ElementsAre("1/2"));
  EXPECT_FALSE(loader.IsDone);
  Pass(0.1);
  EXPECT_THAT(heard, ElementsAre("1/2", "2/2", "complete"));
  EXPECT_TRUE(loader.IsDone);
}

}  // namespace
