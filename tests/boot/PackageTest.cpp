/*
 * Starts the game again and again from a shipped package and checks which updates it downloads,
 * keeps or turns down. Most tests publish a package into a temporary folder, order faults from the
 * sandbox server, call Restart and then compare the running assets with the files left in the
 * download folder. The save folder survives a Restart, so a test that wants a first start removes
 * it. The server is shared by the whole file and replaced whenever another folder is served, so
 * faults are ordered after that. The last test runs the game in a child process in order to kill
 * it.
 */
#include <spawn.h>
#include <sys/wait.h>

#include <filesystem>
#include <optional>
#include <thread>

#include "boot/package/GamePackage.h"
#include "engine/assets/Assets.h"
#include "engine/assets/PackageWriter.h"
#include "engine/base/Files.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Text.h"
#include "foundation/BuildSettings.h"
#include "sandbox/Server.h"
#include "sandbox/wire/Tcp.h"
#include "tests/Fixture.h"
#include "tests/engine/RawServer.h"

namespace fs = std::filesystem;
using testing::ElementsAre;
using testing::EndsWith;
using testing::IsEmpty;
using testing::StartsWith;

namespace {

constexpr const char* kShipped = "build/package";
// Empty between tests. The polling hook looks here and not into a fixture, because the hook
// outlives each fixture.
std::optional<Sandbox::Server> resourceServer;

Manifest ShippedManifest() { return Package(kShipped, kBundleKey).Contents(); }

// The shipped manifest, in which this asset goes by another key.
Manifest ShippedManifestWithout(const char* key) {
  // The package needs a name here: the subtraction below only works while Get and Contents refer
  // to the same living object.
  Package shipped(kShipped, kBundleKey);
  Manifest manifest = shipped.Contents();
  // The distance from the start of the shipped list is the asset's index, and the copy has the
  // same order. An asset at distance 3 is therefore manifest.assets[3].
  auto& asset = manifest.assets[&shipped.Get(key) - shipped.Contents().assets.data()];
  asset.key = manifest.Add("renamed");
  return manifest;
}

struct PackageTest : GameTest {
  // The downloads lie inside the save folder, so removing the save folder also forgets every
  // update.
  std::string save = TempFolder() + "/save", downloads = save + "/WebPackage";
  std::string published = TempFolder() + "/published", application = kShipped;

  PackageTest() {
    // A static is initialized once per process, so the hook is added by the first fixture only.
    // Otherwise each test would add one more poll to every step.
    [[maybe_unused]] static const bool polls = [] {
      Scene::OnStep(Scene::Step::Poll, [] {
        if (resourceServer) resourceServer->Poll();
      });
      return true;
    }();
    ServeFrom(kShipped);
  }
  ~PackageTest() override { resourceServer.reset(); }

  // The old server is destroyed before the new one is built, so its address has to be asked for
  // again after each call.
  static void ServeFrom(const std::string& folder) { resourceServer.emplace("", folder); }
  static std::string ResourceAddress() { return resourceServer->Address() + "package/"; }

  // Publishes a package with one more asset, and returns its version. The server has only the
  // files that are new.
  std::string Publish(const char* key, const std::string& content,
                      const Manifest& rest = ShippedManifest()) {
    // Leftovers of an earlier call would let the server offer files that this version doesn't
    // list.
    fs::remove_all(published);
    fs::create_directories(published);
    BundleWriter more;
    more.Add(AssetKind::Data, fmt::format("Assets/new/{}", key), key, content);
    // The saved package joins the shipped manifest with the new bundle. It therefore names files
    // the server doesn't have, which the game must find in what it was shipped with.
    SavePackage(published, {rest, more.Save(published, "news")});
    ServeFrom(published);
    return Files::Read(published + "/version").value();
  }

  // From now on the application comes without its sounds and its caves.
  void ShipOnlyAPart() {
    application = TempFolder() + "/application";
    fs::create_directories(application);
    for (auto& name : Files::List(kShipped)) {
      if (name.starts_with("sounds-") || name.starts_with("scenes-cave-")) continue;
      // The target must be absolute, since a relative link is resolved from the folder the link is
      // in, not from the working directory.
      fs::create_symlink(fs::absolute(kShipped) / name, application + "/" + name);
    }
  }

  // A file in the folder's place stops the superuser too.
  void MakeFolderUnwritable() {
    Files::Write(downloads, "");
    logWatch.Allow("WebPackage");
  }

  // Passes on the package, save folder and server address as they are at this moment, so changes
  // made by ShipOnlyAPart or Publish take effect with the next call.
  void Restart(const std::string& steps = "until LoginUI") {
    Launch({.package = application, .save = save, .resources = ResourceAddress()});
    Play(steps);
  }

  // Asks for the files that the running package lists but that can't be found; an empty answer
  // means the package is whole.
  static bool IsComplete() {
    return GamePackage::Downloads().ListMissing(Assets::Current().Contents()).empty();
  }
  static bool HasNews() { return Assets::Current().Find("news"); }
};

TEST_F(PackageTest, OnlyWhatIsNewIsDownloadedAndKept) {
  Restart();
  EXPECT_THAT(Files::List(downloads), IsEmpty());
  // The second round has to replace the first, not add to it: afterwards one manifest, one bundle
  // and the version file remain.
  for (const char* news : {"one", "two"}) {
    Publish("news", news);
    Restart();
    EXPECT_EQ(Assets::Read("news"), news);
  }
  EXPECT_THAT(Files::List(downloads),
              testing::UnorderedElementsAre(EndsWith(".manifest"), StartsWith("news-"), "version"));

  // With every request refused, "two" can only come from the download folder.
  resourceServer->Fault("refuse");
  Restart();
  EXPECT_EQ(Assets::Read("news"), "two");
}

TEST_F(PackageTest, ANewApplicationDropsTheUpdatesOfTheOldOne) {
  std::string version = Publish("news", "one");
  Restart();
  // The first word still names the update, but the second no longer fits the shipped package, as
  // if another application had adopted it.
  Files::Write(downloads + "/version", version + " 0123456789abcdef");
  // Without this the update would simply be downloaded again and the check below would prove
  // nothing.
  resourceServer->Fault("refuse");
  Restart();
  EXPECT_FALSE(HasNews());
}

TEST_F(PackageTest, MissingAndDamagedFilesAreDownloaded) {
  ShipOnlyAPart();
  Restart();
  auto files = Files::List(downloads);
  // Exactly the two files left out are fetched, with no manifest or version beside them, since the
  // server offers the shipped version. The order matters because files[0] and files[1] are used
  // below.
  ASSERT_THAT(files, ElementsAre(StartsWith("scenes-cave-"), StartsWith("sounds-")));
  auto* tips = Scene::Root()->Find("LoadingUI/TipsText")->Get<Text>();
  EXPECT_TRUE(logWatch.Contains("Updated package Version : "));
  EXPECT_EQ(tips->GetText(), "Loading");
  EXPECT_EQ(Scene::Root()->Find("LoadingUI/ProgressText")->Get<Text>()->GetText(), "100%");

  std::string sounds = Files::Read(downloads + "/" + files[1]).value();
  // Two kinds of damage: one file is cut to 10 bytes, the other keeps its size but not its
  // content, so comparing sizes alone would miss it.
  fs::resize_file(downloads + "/" + files[0], 10);
  Files::Write(downloads + "/" + files[1], std::string(sounds.size(), '!'));
  Restart();
  EXPECT_TRUE(IsComplete());
  // Comparing inside EXPECT_TRUE keeps a failure from printing a whole bundle.
  EXPECT_TRUE(Files::Read(downloads + "/" + files[1]) == sounds);
}

TEST_F(PackageTest, ACompletePackageStartsTheGameWhateverFails) {
  for (const char* order : {"refuse", "disconnect", "drop"}) {
    ServeFrom(kShipped);
    resourceServer->Fault(order);
    Restart("until LoginUI 5");
  }
  Publish("news", "one");
  // Each file of the update is missing once. It is moved aside and back, so the next round lacks
  // only its own file.
  for (auto& name : Files::List(published)) {
    fs::remove_all(save);
    fs::rename(published + "/" + name, TempFolder() + "/away");
    Restart();
    EXPECT_FALSE(HasNews()) << name;
    fs::rename(TempFolder() + "/away", published + "/" + name);
  }
}

TEST_F(PackageTest, NoHostHoldsACompletePackageUpForMoreThanTwoSeconds) {
  Publish("news", "one");
  for (auto& name : Files::List(published)) {
    SCOPED_TRACE(name);
    fs::remove_all(save);
    // Lifts the fault of the previous round, so that one file at a time hangs.
    resourceServer->Fault("clear");
    resourceServer->Fault("drop package/" + name);
    Restart("until LoginUI 2.5");
  }

  // This server promises 1000 bytes and hands out one per step. The connection is never silent, so
  // a limit on silence alone wouldn't end the wait.
  RawServer trickle;
  trickle.reply = "HTTP/1.1 200 OK\r\nContent-Length: 1000\r\n\r\n";
  Launch({.save = save, .resources = trickle.Address("http")});
  EXPECT_TRUE(PassUntil(
      [&] {
        // The hook polls only resourceServer, so this one has to be driven by hand.
        trickle.Poll();
        trickle.Send("a");
        return bool(Scene::Find("LoginUI"));
      },
      2.5));
}

TEST_F(PackageTest, WithoutOneThePlayerIsToldAndTriesAgain) {
  ShipOnlyAPart();
  std::string sounds;
  for (auto& name : Files::List(kShipped))
    if (name.starts_with("sounds-")) sounds = name;
  // The trailing number is how often the fault strikes. A file is tried four times, so 4 refusals
  // use up the first round and bring the message; the tap on btn_ok then starts a round that
  // succeeds.
  struct {
    std::string order, message;
  } cases[] = {{"refuse package/version 1", "Could not check for updates"},
               {"disconnect 1", "Could not check for updates"},
               {"refuse package/" + sounds + " 4", "This file could not be downloaded: " + sounds}};
  for (auto& [order, message] : cases) {
    SCOPED_TRACE(order);
    fs::remove_all(save);
    resourceServer->Fault(order);
    Restart("until btn_ok\nexpect txt_content \"" + message + "\"\ntap btn_ok\nuntil LoginUI");
    EXPECT_TRUE(IsComplete());
  }

  fs::remove_all(save);
  // One refusal fewer than above: the fourth try gets through and no message stops the script.
  resourceServer->Fault("refuse package/" + sounds + " 3");
  Restart();
  EXPECT_TRUE(IsComplete()) << "a file is tried four times";
}

TEST_F(PackageTest, AnUnwritableFolderIsNamedAsTheCause) {
  MakeFolderUnwritable();
  Restart();
  EXPECT_FALSE(Scene::Find("ToastUIView")) << "nothing needs to be written";

  Publish("news", "one");
  // The shipped package is whole, so a failed update costs no more than a toast.
  Restart("until LoginUI\nuntil ToastUIView\nexpect ToastUIView \"the disk is full\"");
  EXPECT_FALSE(HasNews());

  // Now files are missing that the game can't do without, so the same failure stops at a dialog
  // instead of a toast.
  ShipOnlyAPart();
  ServeFrom(kShipped);
  Restart("until btn_ok\nexpect txt_content \"the disk is full\"");
  // Removes the file that stands in the folder's place, so the next try can write.
  fs::remove(downloads);
  Play("tap btn_ok\nuntil LoginUI");
}

TEST_F(PackageTest, TheShippedPackageStartsWhenNothingCanBeSaved) {
  // A file where the save folder belongs makes every write below it fail.
  Files::Write(save, "");
  Restart("until LoginUI 1\nuntil SaveNoticeUIView");
}

TEST_F(PackageTest, AnUpdateThatCantShowTheFirstScreensIsNeverUsed) {
  logWatch.Allow("LoadingWindow");
  // Three ways to spoil a screen: its key is gone, its content is a view with a bare node, or its
  // markup breaks off in the middle.
  struct {
    const char *removed, *added, *content;
  } cases[] = {{"UICanvas", "news", ""},
               {"LoginUI", "LoginUI", "<View><Node/></View>"},
               {"LoadingWindow", "LoadingWindow", "<View><Node"}};
  for (auto& [removed, added, content] : cases) {
    SCOPED_TRACE(removed);
    auto& folder = GamePackage::Downloads();
    std::string version = Publish(added, content, ShippedManifestWithout(removed));
    Restart();
    EXPECT_EQ(Assets::Current().Version(), folder.ShippedVersion());
    EXPECT_EQ(folder.AdoptedVersion(), folder.ShippedVersion());

    // Even when it has been adopted somehow, the game starts and takes the next good update.
    ASSERT_TRUE(folder.Adopt(version, *folder.ReadManifest(version)));
    Publish("news", removed);
    Restart();
    EXPECT_EQ(Assets::Read("news"), removed);
    fs::remove_all(save);
  }
}

TEST_F(PackageTest, AnUpdateCantChangeTheBuildSettings) {
  Publish("serverConfig", R"({"AppId": "evil"})", ShippedManifestWithout("serverConfig"));
  // The first start fetches the update, the second begins with it already in the folder; neither
  // may take its settings.
  Restart();
  Restart();
  EXPECT_EQ(BuildSettings.AppId, "10001");
  EXPECT_EQ(VersionHelper::GetBuildVersion(), "v" + BuildSettings.appVersion);
}

TEST_F(PackageTest, AnotherAccountServiceNeedNotHostThePackage) {
  Publish("news", "one");
  // The server that has the update is named only as the account service, so no update may be
  // looked for there.
  Launch({.save = save, .account = resourceServer->Address()});
  Play("until LoginUI 1");
  EXPECT_FALSE(HasNews());
}

// Started by the test below.
struct PackageUpdate : GameTest {};
// The DISABLED_ prefix keeps this out of ordinary runs, where the environment variables would be
// missing.
TEST_F(PackageUpdate, DISABLED_Child) {
  Launch({.package = getenv("VALE_APPLICATION"),
          .save = getenv("VALE_SAVE"),
          .resources = getenv("VALE_RESOURCES")});
  // The server runs in another process, so the game's fast clock must not outrun it.
  while (!Scene::Find("LoginUI")) {
    App().Frame();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
}

TEST_F(PackageTest, SurvivesAKillAtAnyMoment) {
  using Seconds = std::chrono::duration<double>;
  ShipOnlyAPart();
  Publish("news", "one");
  // Publish leaves only new files on the server, but this application also lacks shipped ones, so
  // those bundles are linked in beside them.
  for (auto& name : Files::List(kShipped))
    if (name.ends_with(".bundle"))
      fs::create_symlink(fs::absolute(kShipped) / name, published + "/" + name);
  // The child is a process of its own and has to reach the server through a real port.
  Sandbox::ListenOnTcp(resourceServer->Port());

  auto program = fs::read_symlink("/proc/self/exe").string();
  // The strings must outlive every runChild, since the environment array only points into them.
  std::string settings[] = {"VALE_SAVE=" + save, "VALE_APPLICATION=" + application,
                            "VALE_RESOURCES=" + ResourceAddress()};
  const char* words[] = {program.c_str(), "--gtest_filter=PackageUpdate.DISABLED_Child",
                         "--gtest_also_run_disabled_tests", "--gtest_brief=1", nullptr};
  const char* environment[] = {settings[0].c_str(), settings[1].c_str(), settings[2].c_str(),
                               nullptr};
  // Runs the child on an empty save folder, kills it once the limit has passed, and returns how
  // long it lived.
  auto runChild = [&](Seconds limit) {
    // The game in this process must let go of the save folder before the child takes it over.
    Quit();
    fs::remove_all(save);
    pid_t child;
    auto begin = std::chrono::steady_clock::now();
    posix_spawn(&child, program.c_str(), nullptr, nullptr, const_cast<char**>(words),
                const_cast<char**>(environment));
    // waitpid returns 0 while the child runs. After a kill the loop goes on until the child has
    // been collected, so none is still writing when this returns.
    while (waitpid(child, nullptr, WNOHANG) == 0) {
      if (std::chrono::steady_clock::now() - begin > limit) kill(child, SIGKILL);
      // No game steps run here meanwhile, so the hook doesn't poll and the child would get no
      // answers.
      resourceServer->Poll();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return std::chrono::steady_clock::now() - begin;
  };
  // An undisturbed run gives the time that the kills are spread over.
  Seconds whole = runChild(std::chrono::seconds(60));
  EXPECT_TRUE(fs::exists(downloads + "/version"));
  constexpr int kMoments = 10;
  // Kills at 30 to 90 percent of the whole run: if that took 2 seconds, from 0.6 to 1.8.
  for (int i = 3; i < kMoments; ++i) {
    runChild(whole * i / kMoments);
    Restart();
    EXPECT_TRUE(IsComplete());
    EXPECT_EQ(Assets::Read("news"), "one");
  }
}

}  // namespace
