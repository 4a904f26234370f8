#include "driver/Steps.h"

#include <fmt/format.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>
#include <stdexcept>

#include "data/DataManager.h"
#include "driver/Application.h"
#include "driver/Autopilot.h"
#include "driver/Differences.h"
#include "driver/Gallery.h"
#include "driver/LogWatch.h"
#include "driver/MapSteps.h"
#include "driver/Monkey.h"
#include "driver/Script.h"
#include "driver/Sight.h"
#include "driver/Tutorials.h"
#include "driver/guided/DailyPlay.h"
#include "driver/guided/GuidedPlayer.h"
#include "engine/base/Calendar.h"
#include "engine/base/Files.h"
#include "engine/base/Preferences.h"
#include "engine/base/Random.h"
#include "engine/base/Texts.h"
#include "engine/base/Time.h"
#include "engine/base/Utf8.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Ids.h"
#include "progress/guide/GuideManager.h"
#include "records/Player.h"
#include "sandbox/Player.h"
#include "sandbox/Server.h"
#include "sandbox/wire/Tcp.h"
#include "sandbox/world/AllianceWar.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/GuildWar.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Progress.h"
#include "sandbox/world/kingdom/Staging.h"
#include "ui/UIManager.h"
#include "ui/lists/ScrollIntoView.h"

namespace {
namespace Step {

// Seconds in which a packet and its answer have surely travelled.
constexpr double kRoundTrip = 1;

double NumberAt(const Words& words, size_t index, double otherwise = 0) {
  if (index < words.size()) Utf8::ParseNumber(words[index], otherwise);
  return otherwise;
}

std::ofstream CreateFile(const std::string& path) {
  auto folder = std::filesystem::path(path).parent_path();
  if (!folder.empty()) std::filesystem::create_directories(folder);
  std::ofstream file(path);
  if (!file) throw std::runtime_error("the file can't be written");
  return file;
}

void Start(Autopilot& pilot, const Words& words) { pilot.StartAs(words[0]); }

void ShowTutorials(Autopilot&, const Words&) { GuideManager::SkipsTutorials = false; }

void PlayTutorial(Autopilot& pilot, const Words& words) {
  auto feature = Feature(int32_t(NumberAt(words, 0)));
  MakeTutorialDue(pilot, feature);
  FollowTutorial(pilot, feature, words.size() > 1 ? words[1] : "");
}

void SetPreference(Autopilot&, const Words& words) {
  Preferences::SetInt(words[0], int64_t(NumberAt(words, 1)));
}

void Wait(Autopilot& pilot, const Words& words) { pilot.Wait(NumberAt(words, 0)); }

void WaitUntilVisible(Autopilot& pilot, const Words& words) {
  pilot.Await([&] { return WhyHidden(words[0]); }, NumberAt(words, 1, Autopilot::kPatience));
}

void WaitUntilGone(Autopilot& pilot, const Words& words) {
  pilot.Await([&] { return FindVisible(words[0]) ? "it is still there" : ""; },
              NumberAt(words, 1, Autopilot::kPatience));
}

double SecondsOf(std::string_view span) {
  static const std::map<char, int> units = {
      {'s', 1}, {'m', 60}, {'h', 3600}, {'d', kSecondsOfDay}, {'w', 7 * kSecondsOfDay}};
  double count = 0;
  if (span.empty() || !units.contains(span.back()) ||
      !Utf8::ParseNumber(span.substr(0, span.size() - 1), count) || count < 0)
    throw std::runtime_error("a span is written like 30s, 5m, 2h, 3d or 1w");
  return count * units.at(span.back());
}

void PlayAsGuided(Autopilot& pilot, const Words& words) {
  GuidedPlayer player(pilot, words.size() > 1 ? words[1] : "");
  player.Play(SecondsOf(words[0]));
  if (pilot.writesFiles) std::printf("%s", player.Diary().c_str());
}

void Hurry(Autopilot& pilot, const Words& words) {
  pilot.Hurry(NumberAt(words, 0), float(NumberAt(words, 1)));
}

void PlayEachDay(Autopilot& pilot, const Words& words) {
  PlayDaily(pilot, {.seconds = SecondsOf(words[0]),
                    .days = int32_t(NumberAt(words, 1)),
                    .itemToDoWithout = int32_t(NumberAt(words, 2))});
}

void PlayOnSomeDays(Autopilot& pilot, const Words& words) {
  PlayDaily(pilot, {.seconds = SecondsOf(words[0]),
                    .days = int32_t(NumberAt(words, 2)),
                    .nightsBetween = std::max(1, int32_t(NumberAt(words, 1)))});
}

void SetFrameRate(Autopilot& pilot, const Words& words) {
  if (NumberAt(words, 0) < 1) throw std::runtime_error("a second has at least one frame");
  pilot.application.SetFramesPerSecond(int(NumberAt(words, 0)));
}

void SkipTime(Autopilot& pilot, const Words& words) {
  pilot.application.SkipTime(int64_t(SecondsOf(words[0])));
  pilot.Wait(0.1);  // for what the server pushes on a new day
}

void SkipToWeek(Autopilot& pilot, const Words& words) {
  constexpr int64_t kWeeks = Sandbox::kWeeksOfSeason;
  int64_t ahead =
      (int64_t(NumberAt(words, 0)) - 1 - Sandbox::ThisWeek().number % kWeeks + kWeeks) % kWeeks;
  if (ahead > 0) SkipTime(pilot, {std::to_string(ahead) + "w"});
}

void SkipToWeekday(Autopilot& pilot, const Words& words) {
  int64_t ahead = (int64_t(NumberAt(words, 0)) - Sandbox::DayOfWeek() + 7) % 7;
  if (ahead > 0) SkipTime(pilot, {std::to_string(ahead) + "d"});
}

void SkipToWarPhase(Autopilot& pilot, const Words& words) {
  constexpr int64_t kMatch = Sandbox::kWarMatchSeconds;
  auto phase = Sandbox::WarPhase(int32_t(NumberAt(words, 0)));
  if (phase < Sandbox::WarPhase::Register || phase > Sandbox::WarPhase::Reward)
    throw std::runtime_error("the phases are 1 to 9");
  int64_t goal = Sandbox::WarPhaseTimes(Sandbox::CurrentWarMatch(), phase).start +
                 int64_t(NumberAt(words, 1, 0));
  SkipTime(pilot, {std::to_string((goal - Time::UnixSeconds() + kMatch) % kMatch) + "s"});
}

void SkipToGuildWarStage(Autopilot& pilot, const Words& words) {
  namespace War = Sandbox::GuildWar;
  static const std::map<std::string, War::Stage> stages = {{"signup", War::Stage::SignUp},
                                                           {"grouping", War::Stage::Grouping},
                                                           {"battle", War::Stage::Battle},
                                                           {"counting", War::Stage::Statistic},
                                                           {"rewards", War::Stage::Distribute}};
  std::string name = words[0];
  int32_t round = 1;
  if (name.back() >= '1' && name.back() <= '0' + War::kRounds) {
    round = name.back() - '0';
    name.pop_back();
  }
  if (!stages.contains(name)) throw std::runtime_error("the guild war has no stage " + words[0]);
  // At its very first second a stage hasn't begun for the client.
  int64_t goal = War::StageTimes(War::Now().event, stages.at(name), round).start +
                 int64_t(NumberAt(words, 1, 1));
  int64_t ahead = (goal - Time::UnixSeconds() + War::kEventSeconds) % War::kEventSeconds;
  SkipTime(pilot, {std::to_string(ahead) + "s"});
}

void StageGuildWar(Autopilot& pilot, const Words& words) {
  Sandbox::GuildWar::StageBattle(pilot.Server().LoggedInPlayer(), words);
}

void Tap(Autopilot& pilot, const Words& words) { pilot.Tap(words[0], int(NumberAt(words, 1, 1))); }

void AlwaysTap(Autopilot& pilot, const Words& words) {
  pilot.AlwaysTap(words[0], words.size() > 1 ? words[1] : "");
}

void NeverTap(Autopilot& pilot, const Words& words) { pilot.NeverTap(words[0]); }

void Hold(Autopilot& pilot, const Words& words) {
  pilot.Touch(TouchPoint(words[0]), NumberAt(words, 1));
}

void Drag(Autopilot& pilot, const Words& words) {
  pilot.Drag(TouchPoint(words[0]), {float(NumberAt(words, 1)), float(NumberAt(words, 2))});
}

Cell CellAt(const Words& words) {
  if (words.size() == 1) return MapSteps::FindBuilding(words[0]);
  return {int32_t(NumberAt(words, 0)), int32_t(NumberAt(words, 1))};
}

void TapCell(Autopilot& pilot, const Words& words) { MapSteps::TapCell(pilot, CellAt(words)); }

void TapGoMarker(Autopilot& pilot, const Words&) { MapSteps::TapGoMarker(pilot); }

void Pan(Autopilot& pilot, const Words& words) {
  MapSteps::Pan(pilot, {float(NumberAt(words, 0)), float(NumberAt(words, 1))});
}

void Pinch(Autopilot& pilot, const Words& words) {
  MapSteps::Pinch(pilot, float(NumberAt(words, 0)));
}

void Scroll(Autopilot& pilot, const Words& words) {
  pilot.Await([&] {
    for (Node* node : FindNodes(words[0]))
      if (node->Active()) ScrollIntoView(*node);
    return WhyUntouchable(words[0]);
  });
}

void Type(Autopilot& pilot, const Words& words) {
  pilot.Tap(words[0]);
  pilot.Type(words[1]);
}

void Choose(Autopilot& pilot, const Words& words) { pilot.Choose(words[0], words[1]); }

void OpenScreen(Autopilot&, const Words& words) {
  if (!UIManager::Exists(words[0])) throw std::runtime_error("there is no such screen");
  UIManager::Instance().OpenScreen(words[0], ReadArguments({words.begin() + 1, words.end()}));
}

void SelectLanguage(Autopilot& pilot, const Words& words) {
  auto& locales = Texts::Locales();
  if (std::ranges::count(locales, words[0]) == 0)
    throw std::runtime_error(fmt::format("there are {}", fmt::join(locales, ", ")));
  Texts::Select(words[0]);
  pilot.Frame();
}

void Give(Autopilot& pilot, const Words& words) {
  pilot.PlayerOnServer().Add(int32_t(NumberAt(words, 0)), int64_t(NumberAt(words, 1)));
  pilot.Wait(0.1);  // for the push
}

// A player who is offline gets it at the next login.
void SendStateAnew(Autopilot& pilot) {
  if (pilot.PlayerOnServer().line) pilot.Server().Fault("reinit");
  pilot.Wait(0.1);  // for the push
}

void CountDeeds(Autopilot& pilot, const Words& words) {
  int32_t deed = 0;
  if (!ParseEnumerator(EnumeratorsOf(TaskTypeEnum()), words.at(0), deed))
    throw std::runtime_error("no such deed: " + words[0]);
  Sandbox::CountProgress(pilot.PlayerOnServer(), TaskTypeEnum(deed), int64_t(NumberAt(words, 1)));
  pilot.Wait(0.1);  // for the push
}

void GainLevels(Autopilot& pilot, const Words& words) {
  auto& player = pilot.PlayerOnServer();
  int32_t highest = ConfigManager::Instance().GetLastConfig<GameLevelConfig>()->Level;
  int32_t level = player.data.GameData->Level + int32_t(NumberAt(words, 0));
  Sandbox::PlaceAtLevel(player, std::clamp(level, 1, highest));
  Sandbox::UpdatePower(player);
  SendStateAnew(pilot);
}

void FinishRank(Autopilot& pilot, const Words&) {
  auto& player = pilot.PlayerOnServer();
  UpgradeTask& rank = *player.data.UpgradeTask;
  for (auto& task : rank.Tasks) {
    task->CurrentValue = task->TaskRequestValue;
    task->IsDone = true;
  }
  auto cap = ConfigManager::Instance().GetConfigByIndex<GameLevelConfig>(rank.CurrentMaxLevel - 1);
  Sandbox::AddExp(player, std::max<int64_t>(0, cap->TotalExp - player.data.GameData->TotalExp));
  SendStateAnew(pilot);
}

void OrderFault(Autopilot& pilot, const Words& words) {
  pilot.Server().Fault(fmt::format("{}", fmt::join(words, " ")));
  if (words[0] == "random" || words[0] == "clear") pilot.SetRandomFaults(words[0] == "random");
}

void ServeOthers(Autopilot& pilot, const Words&) {
  Sandbox::ListenOnTcp(pilot.Server().Port());
  std::printf("Other programs reach the server at %s\n", pilot.Server().Address().c_str());
  std::fflush(stdout);
}

void RunAndReportMonkey(Autopilot& pilot, int actions, uint32_t seed, const Words& events) {
  // Printed first, so that a crash can be replayed too.
  std::printf("The monkey starts with seed %u.\n", seed);
  std::fflush(stdout);
  auto reached = RunMonkey(pilot, actions, seed, events);
  auto screens = Gallery::Screens();
  std::printf("It reached %zu of %zu screens:\n", reached.size(), screens.size());
  for (auto* screen : screens) {
    std::string name(screen->name);
    if (reached.contains(name) || !events.empty())
      std::printf("  %s%s\n", reached.contains(name) ? "" : "not ", name.c_str());
  }
  std::fflush(stdout);
}

void LetMonkeyLoose(Autopilot& pilot, const Words& words) {
  auto seed = uint32_t(words.size() > 1 ? NumberAt(words, 1) : Random::Next());
  RunAndReportMonkey(pilot, int(NumberAt(words, 0)), seed, {});
}

void LetMonkeyLooseAmidEvents(Autopilot& pilot, const Words& words) {
  Words events;
  for (auto& file : Words(words.begin() + 1, words.end())) {
    auto text = Files::Read(file);
    if (!text) throw std::runtime_error("there is no file " + file);
    for (auto line : Utf8::Split(*text, '\n'))
      if (!SplitValues(line).empty()) events.emplace_back(line);
  }
  RunAndReportMonkey(pilot, int(NumberAt(words, 0)), uint32_t(Random::Next()), events);
}

void ExpectText(Autopilot&, const Words& words) {
  Node* first = FindVisible(words[0]);
  if (!first) throw std::runtime_error(WhyHidden(words[0]));
  for (Node* each : FindNodes(words[0]))
    if (!Sight(*each).hidden && TextOn(*each).find(words[1]) != std::string::npos) return;
  throw std::runtime_error(fmt::format("it says \"{}\"", TextOn(*first)));
}

void ExpectLog(Autopilot& pilot, const Words& words) {
  if (!pilot.log.Contains(words[0])) throw std::runtime_error("the log has no such line");
}

// A packet meets one expectation only, so that the next such step needs a later packet.
void ExpectSent(Autopilot& pilot, const Words& words) {
  pilot.Server();
  auto& sent = pilot.Sent(words[0]);
  auto takeMatch = [&]() -> std::string {
    if (sent.empty()) return "it wasn't sent";
    auto match = words.size() > 1 ? std::ranges::find(sent, words[1]) : sent.begin();
    if (match == sent.end()) return fmt::format("it was sent with \"{}\"", sent.back());
    sent.erase(sent.begin(), match + 1);
    return "";
  };
  pilot.Await(takeMatch, kRoundTrip);
}

void ExpectSynced(Autopilot& pilot, const Words&) { AwaitAgreement(pilot, kRoundTrip); }

void ExpectUnlocked(Autopilot&, const Words&) { RequireAllUnlocked(); }

void ExpectCell(Autopilot& pilot, const Words& words) {
  pilot.Await([cell = CellAt(words)] { return MapSteps::WhyOffCentre(cell); }, kRoundTrip);
}

// The map learns of a change with its next poll, a second later at most.
void ExpectMap(Autopilot& pilot, const Words&) {
  pilot.Await([&] { return MapSteps::DifferenceFromServer(pilot); }, 1 + 2 * kRoundTrip);
}

void AlwaysExpectMap(Autopilot&, const Words&) { MapSteps::CheckEveryStatus(); }

void SavePicture(Autopilot& pilot, const Words& words) { pilot.SavePicture(words[0]); }

void SaveTree(Autopilot& pilot, const Words& words) {
  if (pilot.writesFiles) CreateFile(words[0]) << DescribeScene();
}

}  // namespace Step
}  // namespace

const std::vector<StepForm>& StepForms() {
  static const std::vector<StepForm> forms = {
      {"start WHO", "logs in as a new player (new) or the veteran", Step::Start},
      {"tutorials on", "features are announced and taught, as for a person", Step::ShowTutorials},
      {"tutorial ID [PICTURES]", "unlocks the feature anew and follows its tutorial",
       Step::PlayTutorial},
      {"set KEY COUNT", "a number among the device's preferences", Step::SetPreference},
      {"wait SECONDS", "lets frames pass", Step::Wait},
      {"frames COUNT", "so many in a second without a window, in place of 60", Step::SetFrameRate},
      {"until NODE [SECONDS]", "waits until it is visible", Step::WaitUntilVisible},
      {"gone NODE [SECONDS]", "waits until it isn't", Step::WaitUntilGone},
      {"skip SPAN", "moves the date without frames: 30s, 5m, 2h, 3d, 1w", Step::SkipTime},
      {"week NUMBER", "skips whole weeks until this one of a season runs, 1 to 4",
       Step::SkipToWeek},
      {"weekday NUMBER", "skips whole days until this one runs; 1 is Monday", Step::SkipToWeekday},
      {"phase NUMBER [SECONDS]", "skips ahead, so far into that phase of the alliance war",
       Step::SkipToWarPhase},
      {"kingdom STAGE [SECONDS]",
       "the same for signup, grouping1, battle1, counting1 (each up to 3) or rewards",
       Step::SkipToGuildWarStage},
      {"tap cell X Y", "on the guild war's map, panning there if need be", Step::TapCell},
      {"tap building WHICH", "home, here, next or front: see driver/MapSteps.h", Step::TapCell},
      {"tap go marker", "beside the building that is chosen in the overview", Step::TapGoMarker},
      {"tap NODE [PLACE]", "PLACE counts from 1, in reading order", Step::Tap},
      {"always tap NODE", "whenever it can be touched", Step::AlwaysTap},
      {"always tap NODE while NODE", "only while the other one is visible", Step::AlwaysTap},
      {"never tap NODE", "ends that", Step::NeverTap},
      {"hold NODE SECONDS", "keeps a finger on it", Step::Hold},
      {"drag NODE DX DY", "to the right and up", Step::Drag},
      {"pan DX DY", "drags the map", Step::Pan},
      {"pinch RATIO", "two fingers on the map; above 1 zooms in", Step::Pinch},
      {"scroll NODE", "moves its list until it can be touched", Step::Scroll},
      {"type NODE TEXT", "\\n is the enter key", Step::Type},
      {"choose NODE OPTION", "in a drop-down, by \"text\" or by place from 1", Step::Choose},
      {"open CLASS ARGUMENTS...", "opens a screen; the arguments are JSON or $fight(won)",
       Step::OpenScreen},
      {"monkey COUNT [SEED]", "so many random actions, then back to the main scene",
       Step::LetMonkeyLoose},
      {"monkey COUNT amid FILES...", "and now and then a line of these files: see driver/Monkey.h",
       Step::LetMonkeyLooseAmidEvents},
      {"play SPAN [PICTURES]", "taps only what the game offers: see driver/guided/",
       Step::PlayAsGuided},
      {"play SPAN on COUNT days", "the same, with a night and more checks after each",
       Step::PlayEachDay},
      {"play SPAN on COUNT days without ID", "and without an item, which is taken from the player",
       Step::PlayEachDay},
      {"play SPAN every COUNT days for DAYS", "the same, with as many nights between",
       Step::PlayOnSomeDays},
      {"hurry SECONDS [UNITS]", "taps everything three times, so far apart and up to so far off",
       Step::Hurry},
      {"language LOCALE", "en or zh", Step::SelectLanguage},
      {"give ID COUNT", "the server gives the player an item", Step::Give},
      {"count DEED TIMES", "the player has done so, by the names of TaskTypeEnum",
       Step::CountDeeds},
      {"gain COUNT levels", "with the rank and the forge that go with them", Step::GainLevels},
      {"finish rank", "the player has the experience and the tasks for the next", Step::FinishRank},
      {"battle ORDER...", "sets up the guild war's map: see sandbox/world/kingdom/Staging.h",
       Step::StageGuildWar},
      {"server FAULT...", "makes the server misbehave: see sandbox/Faults.h", Step::OrderFault},
      {"serve others", "other programs on this machine can play on the server", Step::ServeOthers},
      {"expect sent COMMAND [PARAM]", "a packet that no earlier step has met", Step::ExpectSent},
      {"expect synced", "client and server agree about the player", Step::ExpectSynced},
      {"expect map", "it shows the server's owners and marches", Step::ExpectMap},
      {"always expect map", "it shows what each status says, until it closes",
       Step::AlwaysExpectMap},
      {"expect cell X Y", "the map shows it in the middle", Step::ExpectCell},
      {"expect unlocked", "the player has every feature", Step::ExpectUnlocked},
      {"expect log TEXT", "such an error doesn't fail the script", Step::ExpectLog},
      {"expect NODE TEXT", "the text on it contains this", Step::ExpectText},
      {"shot FILE", "saves a picture", Step::SavePicture},
      {"tree FILE", "saves a list of all nodes", Step::SaveTree},
  };
  return forms;
}
