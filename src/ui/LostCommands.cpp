#include "ui/LostCommands.h"

#include <algorithm>
#include <cmath>
#include <map>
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

// How long a loss explains why something has gone, and how long its answer may still come.
constexpr int64_t kSecondsUntilState = 15, kSecondsUntilAnswer = 60;
// The server may push what it has granted after the new state.
constexpr double kSecondsForPushes = 1;
// An answer and what its command has brought arrive within this time of each other.
constexpr double kMoment = 0.04;
const std::string kDragon = "dragon ", kInscription = "inscription ";

// A command that the player waits for.
struct Awaited {
  std::string id;
  enum {
    Sent,
    Lost,
    Listed,  // the player has seen what has come since
    Ended,   // by an answer, or with a word to the player
  } state = Sent;
  int64_t lostAt = 0;
  Ref<UIContext> sender;
  std::function<std::string()> describe;  // what he reads if nothing has come

  bool IsLostFor(int64_t seconds) const { return Time::UnixSeconds() - lostAt > seconds; }
};
std::vector<Awaited> commands;

// Counts by the name of what is counted.
using Counts = std::map<std::string, int64_t>;
// Each increase is kept, because the hero may use up the same items meanwhile.
struct Gain {
  double time;
  std::string what;
  int64_t count;
};
Counts owned;
std::vector<Gain> gains;      // since the first of these commands was sent
std::vector<double> shownAt;  // when a screen has shown what had just come

RoutineHandle listing;
const Lasting lastingLosses{commands, owned, gains, shownAt, listing};

Awaited* Find(const std::string& id) {
  auto found = std::ranges::find(commands, id, &Awaited::id);
  return found == commands.end() ? nullptr : &*found;
}

UIContext* FindSender() {
  auto* control = dynamic_cast<Component*>(Acting::Now().who.Get());
  return control ? control->node->GetInParents<UIContext>() : nullptr;
}

template <class Record>
void AddRecords(const List<Ptr<Record>>* records, const std::string& kind, Counts& counts) {
  if (!records) return;
  counts[kind] = 1;
  for (auto& each : *records) counts[kind + each->Id] = 1;
}

Counts CountOwned() {
  Counts counts;
  auto& player = DataManager::Instance().ServerData;
  if (!player) return counts;
  for (auto& [item, count] : player->GameData->Asserts) counts[std::to_string(item)] = count;
  // Peak tickets come with time, too, and the server doesn't tell of those.
  counts.erase(std::to_string(Props::PeakTicket));
  AddRecords(player->DragonData ? &player->DragonData->Dragons : nullptr, kDragon, counts);
  AddRecords(player->SymbolData ? &player->SymbolData->Inscripts : nullptr, kInscription, counts);
  return counts;
}

bool IsShown(double time) {
  return std::ranges::any_of(shownAt,
                             [time](double each) { return std::abs(each - time) <= kMoment; });
}

Counts TakeUnseenGains() {
  Counts unseen;
  for (auto& gain : std::exchange(gains, {}))
    if (!IsShown(gain.time)) unseen[gain.what] += gain.count;
  return unseen;
}

// Those of the player's records whose ids are among the gains. A list that the client didn't know
// before is no gain.
template <class Record>
List<Ptr<Record>> Gained(const List<Ptr<Record>>& records, const std::string& kind,
                         const Counts& unseen) {
  List<Ptr<Record>> gained;
  if (unseen.contains(kind)) return gained;
  for (auto& each : records)
    if (unseen.contains(kind + each->Id)) gained.push_back(each);
  return gained;
}

// Returns whether there was anything to show.
bool ShowGains(const Counts& unseen) {
  RewardList items;
  for (auto& [item, count] : Player().GameData->Asserts)
    if (auto gain = unseen.find(std::to_string(item)); gain != unseen.end())
      items.Add(item, gain->second);
  if (!items.empty()) ShowRewards(items);

  auto& screens = UIManager::Instance();
  auto& runes = Player().SymbolData;
  auto inscriptions = Gained(runes ? runes->Inscripts : kEmpty, kInscription, unseen);
  if (!inscriptions.empty())
    screens.OpenScreen("RuneInscriptRewardUIContext", Arguments::Of(int32_t(1), inscriptions));

  auto& bag = Player().DragonData;
  auto dragons = Gained(bag ? bag->Dragons : kEmpty, kDragon, unseen);
  if (dragons.size() == 1) {
    screens.OpenScreen("DragonRewardUIContext", Arguments::Of(dragons[0]));
  } else if (!dragons.empty()) {
    RewardList rewards;
    for (auto& dragon : dragons) AddDragonReward(rewards, dragon->ConfigId, 1);
    ShowRewards(rewards);
  }
  return !items.empty() || !inscriptions.empty() || !dragons.empty();
}

Routine ListGains() {
  do co_await RealSeconds(kSecondsForPushes);
  while (!RequestManager::Instance().IsReconnected());
  // The answers may have come after all.
  if (std::ranges::find(commands, Awaited::Lost, &Awaited::state) == commands.end()) co_return;
  LostCommands::FollowGains();
  bool isListed = ShowGains(TakeUnseenGains());
  std::set<std::string> texts;
  for (auto& each : commands) {
    if (each.state != Awaited::Lost) continue;
    each.state = isListed ? Awaited::Listed : Awaited::Ended;
    if (!isListed) texts.insert(each.describe ? each.describe() : Localize("Common/answer_lost"));
  }
  for (auto& text : texts) Toast::ShowToast(text);
}

}  // namespace

void LostCommands::Begin(const std::string& command) {
  bool isFirst =
      std::ranges::none_of(commands, [](auto& each) { return each.state <= Awaited::Lost; });
  if (isFirst) {
    owned = CountOwned();
    gains.clear();
    shownAt.clear();
  }
  commands.push_back({command});
}

void LostCommands::FollowGains() {
  std::erase_if(commands, [](auto& each) {
    return each.state > Awaited::Lost && each.IsLostFor(kSecondsUntilAnswer);
  });
  if (commands.empty()) return;
  for (auto& [what, count] : CountOwned()) {
    int64_t gain = count - std::exchange(owned[what], count);
    if (gain > 0) gains.push_back({Time::Real(), what, gain});
  }
}

void LostCommands::End(const std::string& command) {
  FollowGains();
  Awaited* ended = Find(command);
  if (!ended) return;
  ended->state = Awaited::Ended;
  NoteShownGains();
}

void LostCommands::Lose(const std::string& command, const std::function<std::string()>& describe) {
  Awaited* lost = Find(command);
  if (!lost) lost = &commands.emplace_back(command, Awaited::Ended);
  lost->lostAt = Time::UnixSeconds();
  lost->sender = FindSender();
  if (lost->state == Awaited::Ended) return;
  lost->state = Awaited::Lost;
  lost->describe = describe;
  auto& binder = UIManager::Instance().UIBinder;
  if (listing.Running() || !binder) return;
  Acting byItself{Cause()};
  listing = binder->Start(ListGains());
}

bool LostCommands::ListLateGains(const std::string& command) {
  Awaited* late = Find(command);
  if (!late || late->state != Awaited::Listed) return false;
  Lose(command, [] { return std::string(); });
  return true;
}

void LostCommands::Forget() {
  commands.clear();
  listing.Stop();
}

void LostCommands::NoteShownGains() { shownAt.push_back(Time::Real()); }

void LostCommands::NoteServersScreen() {
  // It belongs to an answer that has just come, or else to the newest command.
  if (!commands.empty() && !IsShown(Time::Real())) commands.back().state = Awaited::Ended;
  NoteShownGains();
}

bool LostCommands::HaveComeFrom(const UIContext* screen) {
  return std::ranges::any_of(commands, [&](auto& each) {
    return each.sender && each.sender.Get() == screen && !each.IsLostFor(kSecondsUntilState);
  });
}
