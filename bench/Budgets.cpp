// Measures the whole game, played as the veteran, and prints the table of the README.
//
// Every case runs several times, each time in a new process, so that all caches are cold. Times are
// processor times of the client, without the local server's. Frames are laid out and collected, and
// their pictures decoded, but nothing is handed to a graphics driver. `budgets CASE` runs one case
// once and prints all its samples.

#include <fmt/format.h>
#include <malloc.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cstddef>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <map>
#include <new>
#include <thread>

#include "bench/BusyMap.h"
#include "driver/Application.h"
#include "driver/Autopilot.h"
#include "driver/Gallery.h"
#include "driver/LogWatch.h"
#include "driver/Reset.h"
#include "engine/assets/Assets.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/net/Net.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Camera.h"
#include "progress/redpoints/RedPointSystem.h"
#include "records/Common.h"
#include "records/Player.h"
#include "records/Shop.h"
#include "sandbox/Player.h"

static thread_local size_t clientAllocations = 0;
static std::atomic<size_t> serverBytes = 0;

// Stands before each block, so that the local server's share of the memory can be told.
struct alignas(std::max_align_t) BlockHeader {
  size_t serverBytes;  // 0 in a block of the client
};

void* operator new(size_t size) {
  static thread_local const bool isMainThread = gettid() == getpid();
  bool isServers = isMainThread && Application::IsServing();
  if (!isServers) ++clientAllocations;
  auto* header = static_cast<BlockHeader*>(std::malloc(sizeof(BlockHeader) + size));
  if (!header) throw std::bad_alloc();
  // The allocator puts the size before each block.
  header->serverBytes = isServers ? malloc_usable_size(header) + sizeof(size_t) : 0;
  if (isServers) serverBytes += header->serverBytes;
  return header + 1;
}
void operator delete(void* memory) noexcept {
  if (!memory) return;
  BlockHeader* header = static_cast<BlockHeader*>(memory) - 1;
  if (header->serverBytes) serverBytes -= header->serverBytes;
  std::free(header);
}
void operator delete(void* memory, size_t) noexcept { operator delete(memory); }

namespace {

// Uploads nothing, so the pixels of all pictures stay in the process and count as its memory.
class NoDriver : public Renderer {
 public:
  NoDriver() { Display::SetRenderer(this); }
  ~NoDriver() override { Display::SetRenderer(nullptr); }

  Vec2 Size() const override { return {1080, 1920}; }
  void Draw(const DrawList&, Texture*) override {}
  void Present() override {}
  Pixels Read(Rect) override { return {}; }
  Pixels ReadTarget(Texture&) override { return {}; }

  void AwaitPictures() { Display::Capture(*this); }
};

void PrintSample(std::string_view name, double value) { fmt::print("{} {}\n", name, value); }

// The processor time that each thread has used since the process was made, the main thread's first.
std::vector<double> MillisecondsOfThreads() {
  std::this_thread::yield();  // brings the system's count for this thread up to date
  std::vector<double> times;
  for (auto& thread : std::filesystem::directory_iterator("/proc/self/task")) {
    double nanoseconds = 0;
    std::ifstream(thread.path() / "schedstat") >> nanoseconds;
    times.push_back(nanoseconds / 1e6);
  }
  return times;
}

double ServerMegabytes() { return double(serverBytes) / (1 << 20); }

// All memory of the process except its code and the local server's data.
double ClientMegabytes() {
  std::ifstream status("/proc/self/status");
  for (std::string line; std::getline(status, line);)
    if (line.starts_with("RssAnon:")) return std::stod(line.substr(8)) / 1024 - ServerMegabytes();
  throw std::runtime_error("the memory can't be read");
}

class Veteran {
 public:
  Application application{{}};

  Veteran() {
    Play([](Autopilot& pilot) { pilot.StartAs("veteran"); });
  }

  // The pilot and its copy of the log last only for the call, so they don't count as memory.
  void Play(const std::function<void(Autopilot&)>& play) {
    LogWatch log;
    Autopilot pilot(application, log);
    play(pilot);
  }

  void Wait(int seconds) {
    for (int frame = 0; frame < seconds * 60; ++frame) application.Frame();
    screen.AwaitPictures();
  }

 private:
  NoDriver screen;
};

std::string SaveFolder() { return std::filesystem::temp_directory_path() / "vale-budgets"; }

// The pictures are decoded side by side, so the player waits at most for the main thread and the
// busiest of the others. The local server counts here.
void MeasureStart() {
  Application application({.save = SaveFolder()});
  NoDriver screen;
  while (!Scene::Find("LoginUI")) application.Frame();
  screen.AwaitPictures();
  std::vector<double> times = MillisecondsOfThreads();
  PrintSample("start", times[0] + *std::max_element(times.begin() + 1, times.end()));
}

void MeasureIdleFrames() {
  constexpr int kFrames = 3600;
  Veteran veteran;
  veteran.Wait(20);
  double start = veteran.application.ClientMilliseconds();
  std::vector<size_t> counts(kFrames);
  for (size_t& count : counts) {
    size_t before = clientAllocations;
    veteran.application.Frame();
    count = clientAllocations - before;
  }
  PrintSample("frame", (veteran.application.ClientMilliseconds() - start) / kFrames);
  std::ranges::sort(counts);
  PrintSample("allocations", double(counts[kFrames / 2]));
}

// The pushes that red points follow, with what the veteran has. Each item has one of its own.
std::map<std::string, std::string> SamplePushes(const GamePlayerData& data) {
  std::map<std::string, std::string> pushes = {
      {"AdventureLevel", Json::Write(data.GameData->AdventureLevelId)},
      {"BossUpdate", R"({"BossStorageCurCount": 3, "BossStorageMaxCount": 5})"},
      {"ActivityEntrances", "[]"},
      {"DailyDataUpdate", Json::Write(data.DailyData)},
      {"ExpUpdate", Json::Write(ExpUpdate{data.GameData->TotalExp + 1, data.GameData->Level})},
      {"InscriptDataUpdate", "[]"},
      {"MainTask", Json::Write(data.CurrentTask)},
      {"UpdateAdTimes", "{}"},
      {"UpdateCounter", Json::Write(data.Counter)},
      {"UpdateTreasureBonds", "[]"},
      {"UpgradeTask", Json::Write(data.UpgradeTask)},
      {"WeeklyCardUpdate", Json::Write(data.WeeklyCardData)}};
  for (auto& [id, count] : data.GameData->Asserts)
    pushes[fmt::format("AssertsUpdate:{}", id)] = "[" + Json::Write(AssertUpdate{id, count}) + "]";
  return pushes;
}

// The time is that of the whole push, from the socket to the red points and the main scene.
void MeasurePushes() {
  Veteran veteran;
  veteran.Wait(5);
  Application& application = veteran.application;
  Sandbox::Player& player = application.Server()->LoggedInPlayer();
  for (auto& [name, payload] : SamplePushes(player.data)) {
    player.PushText(name.substr(0, name.find(':')), payload);
    application.Server()->Poll();
    double start = application.ClientMilliseconds();
    Net::Poll();
    RedPointSystem::Instance().DoUpdate();
    PrintSample(name, application.ClientMilliseconds() - start);
    for (int frame = 0; frame < 30; ++frame) application.Frame();
  }
}

void MeasureScreens() {
  constexpr int kUnloadSeconds = 330;  // tables are the last to go
  Veteran veteran;
  veteran.Wait(5);
  PrintSample("memoryAtFirst", ClientMegabytes());
  veteran.Wait(kUnloadSeconds);
  PrintSample("memory", ClientMegabytes());
  PrintSample("server", ServerMegabytes());
  for (auto* screen : Gallery::ScreensInVisitingOrder()) {
    veteran.Play([&](Autopilot& pilot) {
      PrintSample(screen->name, Gallery::Open(pilot, *screen).milliseconds);
    });
  }
  veteran.Wait(kUnloadSeconds);
  PrintSample("memoryAfter", ClientMegabytes());
  PrintSample("serverAfter", ServerMegabytes());
}

void MeasureMap() {
  constexpr int kFrames = 2000;
  Veteran veteran;
  BusyMap map;
  veteran.Wait(2);
  map.Open();
  veteran.Wait(2);
  auto measure = [&](const char* name, const std::function<void()>& change) {
    double start = veteran.application.ClientMilliseconds();
    for (int i = 0; i < kFrames; ++i) {
      change();
      veteran.application.Frame();
    }
    PrintSample(name, (veteran.application.ClientMilliseconds() - start) / kFrames);
  };
  measure("frame", [] {});
  measure("frameWithChange", [&] { map.HandOverCentre(); });
}

using Figures = std::map<std::string, double>;

// Returns the lowest value of each sample, as the other work on the machine only ever adds to it.
Figures RunInNewProcesses(const std::string& which, int rounds) {
  std::string command =
      fmt::format("exec '{}' {}", std::filesystem::read_symlink("/proc/self/exe").string(), which);
  Figures lowest;
  while (rounds-- > 0) {
    FILE* output = popen(command.c_str(), "r");
    char name[100];
    for (double value; output && std::fscanf(output, "%99s %lf", name, &value) == 2;)
      lowest[name] = lowest.contains(name) ? std::min(lowest[name], value) : value;
    if (!output || pclose(output) != 0) throw std::runtime_error("the case " + which + " failed");
  }
  return lowest;
}

double Take(Figures& figures, const std::string& name) { return figures.extract(name).mapped(); }

std::vector<std::pair<double, std::string>> SlowestFirst(const Figures& figures) {
  std::vector<std::pair<double, std::string>> sorted;
  for (auto& [name, value] : figures) sorted.emplace_back(value, name);
  std::ranges::sort(sorted, std::greater());
  return sorted;
}

std::string Print(double value, std::string_view unit) {
  int digits = value == 0 || value >= 10 ? 0 : value < 1 ? 2 : 1;
  return fmt::format("{:.{}f}{}{}", value, digits, unit.empty() ? "" : " ", unit);
}

// The budget holds for each of the values. `budgetWords` can stand for its number.
void PrintRow(const std::string& what, const std::vector<double>& values, std::string_view unit,
              double budget = -1, std::string budgetWords = "") {
  std::vector<std::string> measured;
  for (double value : values) measured.push_back(Print(value, unit));
  if (budget >= 0 && budgetWords.empty())
    budgetWords = fmt::format("{}{}{}", budget, unit.empty() ? "" : " ", unit);
  bool isOver = budget >= 0 && *std::ranges::max_element(values) > budget;
  fmt::print("| {} | {} |{}{}{} |\n", what, fmt::join(measured, ", "), budget < 0 ? "" : " ",
             budgetWords, isOver ? " OVER" : "");
  std::fflush(stdout);
}

void PrintTable() {
  fmt::print("| | Measured | Budget |\n|---|---|---|\n");
  Figures start = RunInNewProcesses("start", 7);
  PrintRow("Cold start to the login screen", {start["start"] / 1000}, "s", 0.3);
  std::filesystem::remove_all(SaveFolder());

  Figures tour = RunInNewProcesses("screens", 5);
  double memoryAtFirst = Take(tour, "memoryAtFirst");
  double memory = Take(tour, "memory"), memoryAfter = Take(tour, "memoryAfter");
  double server = Take(tour, "server"), serverAfter = Take(tour, "serverAfter");
  auto screens = SlowestFirst(tour);
  PrintRow(fmt::format("Longest frame while a screen opens, 95th percentile of {}", screens.size()),
           {screens[screens.size() / 20].first}, "ms", 4);
  PrintRow("The same for the slowest screen", {screens[0].first}, "ms", 16);

  auto pushes = SlowestFirst(RunInNewProcesses("pushes", 20));
  PrintRow("Slowest push, from the socket to the red points and the screen", {pushes[0].first},
           "ms", 0.2);

  Figures idle = RunInNewProcesses("idle", 3);
  PrintRow("Frame of the main scene", {idle["frame"]}, "ms");
  PrintRow("Allocations of an idle frame", {idle["allocations"]}, "", 0);

  PrintRow("Main scene after the login, and once the login's pictures are unloaded",
           {memoryAtFirst, memory}, "MB", 100);
  PrintRow("After every screen has been opened and closed", {memoryAfter}, "MB", memory * 1.1,
           "a tenth more");
  PrintRow("The local server at first, and in the end", {server, serverAfter}, "MB");

  Figures map = RunInNewProcesses("map", 3);
  PrintRow("Frame of the hex map with 100 marches", {map["frame"]}, "ms", 0.1);
  PrintRow("The same while a building changes hands", {map["frameWithChange"]}, "ms", 0.3);

  fmt::print("\nThe slowest push is {}, and the slowest screens are", pushes[0].second);
  for (size_t i = 0; i < 5; ++i)
    fmt::print(" {} ({})", screens[i].second, Print(screens[i].first, "ms"));
  fmt::print("\n");
}

}  // namespace

int main(int count, char** words) try {
  if (count == 1) {
    PrintTable();
    return 0;
  }
  const std::map<std::string, void (*)()> cases = {{"start", MeasureStart},
                                                   {"idle", MeasureIdleFrames},
                                                   {"pushes", MeasurePushes},
                                                   {"screens", MeasureScreens},
                                                   {"map", MeasureMap}};
  if (!cases.contains(words[1]))
    throw std::invalid_argument("cases: start, idle, pushes, screens, map");
  Log::Printed = false;
  Random::Seed(0);
  StartAtFixedDate();
  cases.at(words[1])();
} catch (const std::exception& error) {
  fmt::print(stderr, "{}\n", error.what());
  return 1;
}
