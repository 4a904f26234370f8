#include <gmock/gmock.h>
#include <spawn.h>
#include <sys/wait.h>

#include <filesystem>
#include <fstream>
#include <optional>
#include <thread>

#include "boot/GamePackage.h"
#include "driver/Application.h"
#include "driver/Script.h"
#include "engine/assets/Assets.h"
#include "engine/assets/PackageWriter.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/scene/Scene.h"
#include "sandbox/Server.h"

namespace fs = std::filesystem;
using testing::Contains;
using testing::HasSubstr;
using testing::Not;

namespace {

const char* const kShipped = "build/package";
std::optional<Sandbox::Server> publisher;

struct PackageTest : testing::Test {
  std::string folder = fs::temp_directory_path() / fmt::format("vale-package-{}", getpid());
  std::string save = folder + "/save", published = folder + "/published";
  PackageFolder kept{save + "/package"};

  PackageTest() {
    [[maybe_unused]] static const bool polls = [] {
      Scene::OnStep(Scene::Step::Poll, [] {
        if (publisher) publisher->Poll();
      });
      return true;
    }();
    fs::remove_all(folder);
  }
  ~PackageTest() override {
    publisher.reset();
    Assets::Open(kShipped);
    fs::remove_all(folder);
  }

  // Everything that came with the application and one text more. Only what is new can be had.
  void Publish(const std::string& news) {
    fs::remove_all(published);
    fs::create_directories(published);
    PackageFolder shipped(kShipped);
    BundleWriter more;
    more.Add(AssetKind::Data, "Assets/data/news.txt", "news", news);
    SavePackage(published, {shipped.ReadManifest(shipped.Version()), more.Save(published, "news")});
  }

  // With a server that has the whole package.
  void Play(const std::string& script, const std::string& order = "clear") {
    Application application({.save = save});
    application.Server()->Fault(order);
    Script("script", script).Play(application);
  }
  void PlayWithNews(const std::string& script) {
    publisher.emplace("", published);
    Application application({.save = save, .account = publisher->Address()});
    Script("script", script).Play(application);
  }
  bool IsComplete() const { return PackageFolder(kept).IsComplete(); }
};

TEST_F(PackageTest, OnlyWhatIsNewComes) {
  Play("until LoginUI");
  EXPECT_TRUE(IsComplete());
  for (const char* news : {"one", "two"}) {
    Publish(news);
    PlayWithNews("until LoginUI");
    EXPECT_EQ(Assets::Read("news"), news);
    EXPECT_TRUE(IsComplete());
  }
  auto files = Files::List(kept.Path());
  auto count = [&](auto fits) { return std::ranges::count_if(files, fits); };
  EXPECT_EQ(count([](auto& name) { return name.starts_with("news-"); }), 1);
  EXPECT_EQ(count([](auto& name) { return name.ends_with(".manifest"); }), 1);

  // A new application brings its own package.
  fs::remove(kept.Path() + "/installed");
  Play("until LoginUI");
  EXPECT_FALSE(Assets::Current().Find("news"));
}

TEST_F(PackageTest, DamagedFilesComeAgain) {
  Play("until LoginUI");
  auto files = Files::List(kept.Path());
  for (auto& name : files) {
    if (!name.ends_with(".bundle")) continue;
    std::fstream file(kept.Path() + "/" + name, std::ios::in | std::ios::out);
    file.seekp(100).put('!');
    file.put('!');
  }
  fs::resize_file(kept.Path() + "/" + files[0], 10);
  EXPECT_FALSE(IsComplete());
  Play("until LoginUI");
  EXPECT_TRUE(IsComplete());
  EXPECT_EQ(Files::List(kept.Path()), files);
}

TEST_F(PackageTest, ACompletePackageStartsTheGameWhateverFails) {
  Play("until LoginUI");
  for (const char* order : {"refuse", "disconnect", "drop"}) Play("until LoginUI 5", order);

  Publish("news");
  for (auto& name : Files::List(published)) {
    if (name == "version") continue;
    fs::rename(published + "/" + name, folder + "/away");
    PlayWithNews("until LoginUI");
    EXPECT_FALSE(Assets::Current().Find("news")) << name;
    fs::rename(folder + "/away", published + "/" + name);
  }
}

TEST_F(PackageTest, WithoutOneThePlayerIsToldAndTriesAgain) {
  struct {
    const char *order, *message;
  } cases[] = {{"refuse package/version 3", "static version"},
               {"drop 3", "static version"},
               {"refuse 100", "static version"}};
  for (auto& [order, message] : cases) {
    fs::remove_all(save);
    SCOPED_TRACE(order);
    Play(fmt::format("until OKBtn\nexpect ContentText \"{}\"\nserver clear\ntap OKBtn\n"
                     "until LoginUI",
                     message),
         order);
    EXPECT_TRUE(IsComplete());
  }
}

// Started by the test below.
TEST(PackageUpdate, DISABLED_Child) {
  Application application({.save = getenv("VALE_SAVE")});
  Script("script", "until LoginUI").Play(application);
}

TEST_F(PackageTest, SurvivesAKillAtAnyMoment) {
  auto program = fs::read_symlink("/proc/self/exe").string();
  std::string setting = "VALE_SAVE=" + save;
  const char* words[] = {program.c_str(), "--gtest_filter=PackageUpdate.DISABLED_Child",
                         "--gtest_also_run_disabled_tests", "--gtest_brief=1", nullptr};
  const char* environment[] = {setting.c_str(), nullptr};
  auto run = [&](std::chrono::duration<double> limit) {
    pid_t child;
    auto begin = std::chrono::steady_clock::now();
    posix_spawn(&child, program.c_str(), nullptr, nullptr, const_cast<char**>(words),
                const_cast<char**>(environment));
    while (waitpid(child, nullptr, WNOHANG) == 0) {
      if (std::chrono::steady_clock::now() - begin > limit) kill(child, SIGKILL);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return std::chrono::steady_clock::now() - begin;
  };
  std::chrono::duration<double> whole = run(std::chrono::seconds(60));
  EXPECT_TRUE(IsComplete());
  constexpr int kMoments = 12;
  for (int i = 2; i < kMoments; ++i) {
    fs::remove_all(save);
    run(whole * i / kMoments);
    if (auto version = kept.Version(); !version.empty()) {
      EXPECT_FALSE(kept.ReadManifest(version).bundles.empty());
      EXPECT_NO_THROW(Assets::Open(kept.Path()));
    }
    if (i % 4 == 0) {
      Play("until LoginUI");
      EXPECT_TRUE(IsComplete());
    }
  }
}

}  // namespace
