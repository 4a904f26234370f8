#include "ui/LostCommands.h"

#include <algorithm>
#include <set>
#include <utility>
#include <vector>

#include "data/DataManager.h"
#include "engine/base/Acting.h"
#include "engine/base/Time.h"
#include "foundation/Lasting.h"
#include "foundation/config/Props.h"
#include "net/RequestManager.h"
#include "records/Common.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "records/growth/Runes.h"
#include "ui/GainLedger.h"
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
const std::string kNotice = "notice", kDragon = "dragon ", kInscription = "inscription ";

struct LostCommand {
  std::string id;
  Ref<UIContext> sender;
  int64_t time = 0;
  bool isAwaited = false;                 // by the player
  std::function<std::string()> describe;  // what he reads if it has brought nothing
  enum {
    Open,      // nobody knows yet what it has brought
    Answered,  // by the server after all, or with a word to the player
    Shown,     // the player has seen what it has brought
  } state = Open;

  bool IsOlderThan(int64_t seconds) const { return Time::UnixSeconds() - time > seconds; }
};
std::vector<LostCommand> losses;

GainLedger ledger;
RoutineHandle show;
const Lasting lastingLosses{losses, ledger, show};

UIContext* FindSender() {
  auto* control = dynamic_cast<Component*>(Acting::Now().who.Get());
  return control ? control->node->GetInParents<UIContext>() : nullptr;
}

template <class Record>
void AddRecords(const List<Ptr<Record>>* records, const std::string& kind,
                GainLedger::Counts& counts) {
  if (!records) return;
  counts[kind] = 1;
  for (auto& each : *records) counts[kind + each->Id] = 1;
}

GainLedger::Counts CountOwned() {
  GainLedger::Counts counts;
  auto& player = DataManager::Instance().ServerData;
  if (!player) return counts;
  for (auto& [item, count] : player->GameData->Asserts) counts[std::to_string(item)] = count;
  // Peak tickets come with time, too, and the server doesn't tell of those.
  counts.erase(std::to_string(Props::PeakTicket));
  AddRecords(player->DragonData ? &player->DragonData->Dragons : nullptr, kDragon, counts);
  AddRecords(player->SymbolData ? &player->SymbolData->Inscripts : nullptr, kInscription, counts);
  return counts;
}

// Those of the player's records whose ids are among the gains. A list that the client didn't know
// before is no gain.
template <class Record>
List<Ptr<Record>> Gained(const List<Ptr<Record>>& records, const std::string& kind,
                         const GainLedger::Counts& gains) {
  List<Ptr<Record>> gained;
  if (gains.contains(kind)) return gained;
  for (auto& each : records)
    if (gains.contains(kind + each->Id)) gained.push_back(each);
  return gained;
}

// Returns whether there was anything to show.
bool ShowGains(const GainLedger::Counts& gains) {
  RewardList items;
  for (auto& [item, count] : Player().GameData->Asserts)
    if (auto gain = gains.find(std::to_string(item)); gain != gains.end())
      items.Add(item, gain->second);
  if (!items.empty()) ShowRewards(items);

  auto& screens = UIManager::Instance();
  auto& runes = Player().SymbolData;
  auto inscriptions = Gained(runes ? runes->Inscripts : kEmpty, kInscription, gains);
  if (!inscriptions.empty())
    screens.OpenScreen("RuneInscriptRewardUIContext", Arguments::Of(int32_t(1), inscriptions));

  auto& bag = Player().DragonData;
  auto dragons = Gained(bag ? bag->Dragons : kEmpty, kDragon, gains);
  if (dragons.size() == 1) {
    screens.OpenScreen("DragonRewardUIContext", Arguments::Of(dragons[0]));
  } else if (!dragons.empty()) {
    RewardList rewards;
    for (auto& dragon : dragons) AddDragonReward(rewards, dragon->ConfigId, 1);
    ShowRewards(rewards);
  }
  return !items.empty() || !inscriptions.empty() || !dragons.empty() || gains.contains(kNotice);
}

Routine ShowOnceKnown() {
  do co_await RealSeconds(kSecondsForPushes);
  while (!RequestManager::Instance().IsReconnected());
  LostCommands::FollowGains();
  std::vector<std::string> open;
  bool isAwaited = false;
  for (auto& each : losses) {
    if (each.state != LostCommand::Open) continue;
    open.push_back(each.id);
    isAwaited |= each.isAwaited;
  }
  auto gains = ledger.TakeGains(open);
  bool isShown = isAwaited && ShowGains(gains);
  std::set<std::string> texts;
  for (auto& each : losses) {
    if (each.state != LostCommand::Open) continue;
    each.state = isShown ? LostCommand::Shown : LostCommand::Answered;
    if (each.isAwaited && !isShown)
      texts.insert(each.describe ? each.describe() : Localize("Common/answer_lost"));
  }
  for (auto& text : texts) Toast::ShowToast(text);
}

}  // namespace

void LostCommands::Begin(const std::string& command) {
  FollowGains();
  ledger.Begin(command, Time::Real(), ledger.IsOpen() ? GainLedger::Counts() : CountOwned());
}

void LostCommands::FollowGains() {
  if (ledger.IsOpen()) ledger.Follow(Time::Real(), CountOwned());
}

void LostCommands::End(const std::string& command) {
  FollowGains();
  ledger.End(command, Time::Real());
  for (auto& each : losses)
    if (each.id == command) each.state = LostCommand::Answered;
}

void LostCommands::Lose(const std::string& command, bool isAwaited,
                        const std::function<std::string()>& describe) {
  std::erase_if(losses, [](auto& each) {
    return each.state != LostCommand::Open && each.IsOlderThan(kSecondsUntilAnswer);
  });
  bool isOpen = ledger.Knows(command);
  losses.push_back({command, FindSender(), Time::UnixSeconds(), isAwaited, describe,
                    isOpen ? LostCommand::Open : LostCommand::Answered});
  auto& binder = UIManager::Instance().UIBinder;
  if (!isOpen || show.Running() || !binder) return;
  Acting byItself{Cause()};
  show = binder->Start(ShowOnceKnown());
}

bool LostCommands::HasShownGains(const std::string& command) {
  return std::ranges::any_of(
      losses, [&](auto& each) { return each.id == command && each.state == LostCommand::Shown; });
}

void LostCommands::Forget() {
  ledger = {};
  losses.clear();
  show.Stop();
}

void LostCommands::NoteShownGains(const List<Ptr<AssertUpdate>>& gains) {
  GainLedger::Counts change{{kNotice, 1}};
  for (auto& gain : gains)
    if (gain) change[std::to_string(gain->Id)] -= gain->Count;
  ledger.Add(Time::Real(), std::move(change));
}

void LostCommands::NoteSale(int64_t gold) {
  ledger.Add(Time::Real(), {{std::to_string(Props::Gold), -gold}});
}

bool LostCommands::HaveComeFrom(const UIContext* screen) {
  return std::ranges::any_of(losses, [&](auto& each) {
    return each.sender && each.sender.Get() == screen && !each.IsOlderThan(kSecondsUntilState);
  });
}
