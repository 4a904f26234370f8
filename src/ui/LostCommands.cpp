#include "ui/LostCommands.h"

#include <algorithm>
#include <array>
#include <map>
#include <optional>
#include <set>
#include <utility>
#include <vector>

#include "data/DataManager.h"
#include "engine/base/Acting.h"
#include "engine/base/Time.h"
#include "foundation/Lasting.h"
#include "foundation/config/Props.h"
#include "net/RequestManager.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "records/growth/Runes.h"
#include "ui/UICanvasBinder.h"
#include "ui/UIManager.h"
#include "ui/common/RewardUIView.h"
#include "ui/common/Toast.h"
#include "ui/support/DragonRewards.h"

namespace {

// How long the answer to a lost command may still come.
constexpr int64_t kSecondsUntilAnswer = 60;
// The server may push what it has granted after the new state.
constexpr double kSecondsForPushes = 1;

using Counts = std::map<std::string, int64_t>;  // by id

std::optional<Counts> CountItems(const GamePlayerData& player) {
  Counts counts;
  for (auto& [item, count] : player.GameData->Asserts) counts[std::to_string(item)] = count;
  // Peak tickets come with time, too, and the server doesn't tell of those.
  counts.erase(std::to_string(Props::PeakTicket));
  return counts;
}

void ShowItems(const Counts& gained) {
  RewardList rewards;
  for (auto& [item, count] : Player().GameData->Asserts)
    if (auto gain = gained.find(std::to_string(item)); gain != gained.end())
      rewards.Add(item, gain->second);
  if (!rewards.empty()) ShowRewards(rewards);
}

template <class Record>
Counts CountEach(const List<Ptr<Record>>& records) {
  Counts counts;
  for (auto& each : records) counts[each->Id] = 1;
  return counts;
}

template <class Record>
List<Ptr<Record>> WithIds(const Counts& ids, const List<Ptr<Record>>& records) {
  List<Ptr<Record>> found = kEmpty;
  for (auto& each : records)
    if (ids.contains(each->Id)) found.push_back(each);
  return found;
}

std::optional<Counts> CountInscriptions(const GamePlayerData& player) {
  if (!player.SymbolData) return {};
  return CountEach(player.SymbolData->Inscripts);
}

void ShowInscriptions(const Counts& gained) {
  auto inscriptions = WithIds(gained, Player().SymbolData->Inscripts);
  if (inscriptions.empty()) return;  // they have gone again
  UIManager::Instance().OpenScreen("RuneInscriptRewardUIContext",
                                   Arguments::Of(int32_t(1), inscriptions));
}

std::optional<Counts> CountDragons(const GamePlayerData& player) {
  if (!player.DragonData) return {};
  return CountEach(player.DragonData->Dragons);
}

void ShowDragons(const Counts& gained) {
  auto dragons = WithIds(gained, Player().DragonData->Dragons);
  if (dragons.size() == 1) {
    UIManager::Instance().OpenScreen("DragonRewardUIContext", Arguments::Of(dragons[0]));
    return;
  }
  RewardList rewards;
  for (auto& dragon : dragons) AddDragonReward(rewards, dragon->ConfigId, 1);
  if (!rewards.empty()) ShowRewards(rewards);
}

// What a command may bring, in the order in which it is shown.
struct GainKind {
  // Returns none while the client doesn't know what the player has.
  std::optional<Counts> (*count)(const GamePlayerData& player);
  void (*show)(const Counts& gained);
  std::optional<Counts> owned = {};  // at the last count
};
constexpr size_t kItems = 0;
std::array<GainKind, 3> kinds{{
    {CountItems, ShowItems},
    {CountInscriptions, ShowInscriptions},
    {CountDragons, ShowDragons},
}};

// A command that the player waits for. It is forgotten once it has an answer.
struct Awaited {
  std::string id;
  enum {
    Sent,
    Lost,
    Listed,  // the player has seen what has come since, but the answer may still follow
  } state = Sent;
  double tap = Acting::Now().time;  // its time tells it from others
  int64_t lostAt = 0;
  std::function<std::string()> describe = {};  // what he reads if nothing has come
};
std::vector<Awaited> commands;

// What has come and hasn't been shown by an answer. Each increase is noted, because the hero may
// use up the same items meanwhile.
struct Gain {
  GainKind* kind;
  std::string id;
  int64_t count;                    // negative for what the server has shown
  double tap = Acting::Now().time;  // the connection knows which one it belongs to
  int64_t frame = Time::Frame();
};
std::vector<Gain> gains;
std::optional<double> answeredTap;  // the last one with an answer

RoutineHandle listing;
const Lasting lastingLosses{kinds, commands, gains, answeredTap, listing};

bool IsLost(const Awaited& command) { return command.state == Awaited::Lost; }

Awaited* Find(const std::string& id) {
  auto found = std::ranges::find(commands, id, &Awaited::id);
  return found == commands.end() ? nullptr : &*found;
}

UIContext* FindSender() {
  auto* control = dynamic_cast<Component*>(Acting::Now().who.Get());
  return control ? control->node->GetInParents<UIContext>() : nullptr;
}

void AddGain(const Gain& gain) {
  // The server may push what a command has brought right after the answer, which has shown it.
  bool isShown = gain.tap == answeredTap && !std::ranges::count(commands, gain.tap, &Awaited::tap);
  if (!isShown) gains.push_back(gain);
}

void FollowKind(GainKind& kind) {
  auto& player = DataManager::Instance().ServerData;
  auto counts = player ? kind.count(*player) : std::nullopt;
  if (!counts) return;
  // What the client only gets to know now is no gain.
  if (!kind.owned) kind.owned = counts;
  for (auto& [id, count] : *counts) {
    int64_t gain = count - std::exchange((*kind.owned)[id], count);
    if (gain > 0) AddGain({&kind, id, gain});
  }
}

// For a tap whose answer has shown what it has brought. While a newer tap waits as well, the
// connection takes all pushes for that one's. Then those that came last belong to the answer.
void DropGainsOf(double tap) {
  bool isFound = std::erase_if(gains, [tap](auto& gain) { return gain.tap == tap; }) > 0;
  if (isFound || gains.empty() || gains.back().tap < tap) return;
  int64_t last = gains.back().frame;
  std::erase_if(gains, [last](auto& gain) { return gain.frame == last; });
}

void ShowGains() {
  for (auto& kind : kinds) {
    Counts gained;
    for (auto& gain : gains)
      if (gain.kind == &kind) gained[gain.id] += gain.count;
    std::erase_if(gained, [](auto& each) { return each.second <= 0; });
    if (!gained.empty()) kind.show(gained);
  }
  gains.clear();
}

void SayThatNothingHasCome() {
  std::set<std::string> texts;
  for (auto& each : commands)
    if (IsLost(each))
      texts.insert(each.describe ? each.describe() : Localize("Common/answer_lost"));
  std::erase_if(commands, IsLost);
  for (auto& text : texts) Toast::ShowToast(text);
}

Routine ListGains() {
  do co_await RealSeconds(kSecondsForPushes);
  while (!RequestManager::Instance().IsReconnected());
  if (std::ranges::none_of(commands, IsLost)) co_return;  // the answers have come after all
  LostCommands::FollowGains();
  if (gains.empty()) {
    SayThatNothingHasCome();
    co_return;
  }
  ShowGains();
  for (auto& each : commands)
    if (IsLost(each)) each.state = Awaited::Listed;
}

}  // namespace

void LostCommands::Begin(const std::string& command) {
  bool isFirst =
      std::ranges::all_of(commands, [](auto& each) { return each.state == Awaited::Listed; });
  commands.push_back({command});
  if (!isFirst) return;
  gains.clear();
  for (auto& kind : kinds) kind.owned.reset();
  FollowGains();  // which only counts this time
}

void LostCommands::FollowGains() {
  std::erase_if(commands, [](auto& each) {
    return each.state == Awaited::Listed && Time::UnixSeconds() - each.lostAt > kSecondsUntilAnswer;
  });
  if (commands.empty()) return;
  for (auto& kind : kinds) FollowKind(kind);
}

void LostCommands::End(const std::string& command) {
  FollowGains();
  Awaited* answered = Find(command);
  if (!answered) return;
  answeredTap = answered->tap;
  std::erase_if(commands, [&](auto& each) { return each.id == command; });
  DropGainsOf(*answeredTap);
}

void LostCommands::Lose(const std::string& command, const std::function<std::string()>& describe) {
  if (UIContext* sender = FindSender()) sender->lostCommandAt = Time::UnixSeconds();
  Awaited* lost = Find(command);
  if (!lost) return;
  lost->state = Awaited::Lost;
  lost->lostAt = Time::UnixSeconds();
  lost->describe = describe;
  auto& binder = UIManager::Instance().UIBinder;
  if (listing.Running() || !binder) return;
  Acting byItself{Cause()};
  listing = binder->Start(ListGains());
}

bool LostCommands::ReplacesLateAnswer(const std::string& command) {
  Awaited* late = Find(command);
  if (!late || late->state != Awaited::Listed) return false;
  Lose(command, [] { return std::string(); });
  return true;
}

void LostCommands::Forget() {
  commands.clear();
  listing.Stop();
}

void LostCommands::NoteShown(int32_t item, int64_t count) {
  if (!commands.empty()) AddGain({&kinds[kItems], std::to_string(item), -count});
}
