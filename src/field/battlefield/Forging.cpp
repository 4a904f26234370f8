#include <algorithm>

#include "data/DataManager.h"
#include "data/EventManager.h"
#include "data/SettingDataManager.h"
#include "engine/base/EventBus.h"
#include "engine/base/Log.h"
#include "engine/base/Texts.h"
#include "engine/base/Time.h"
#include "field/battlefield/BuildEquipment.h"
#include "field/forge/AutoFilter.h"
#include "field/forge/ChestAutoOpenUIView.h"
#include "field/forge/ChestOpenUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Props.h"
#include "net/RequestManager.h"
#include "net/commands/Field.h"
#include "progress/UnlockManager.h"
#include "records/Equipment.h"
#include "records/Player.h"
#include "records/Settings.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"

// The second half of the battlefield: what the forge draws, and what becomes of it.

using Pieces = List<Ptr<EquipmentData>>;

namespace {

constexpr double kPatience = 10;
constexpr int32_t kAutoMode = 10005;

const ChestAutoSetting& Settings() {
  return *SettingDataManager::Instance().SettingData->ChestAutoSetting;
}

bool Contains(const Pieces& pieces, const EquipmentData& piece) {
  return std::ranges::any_of(pieces, [&](auto& each) { return each->Id == piece.Id; });
}

bool IsPending(const EquipmentData& piece) {
  auto& game = *Player().GameData;
  return Contains(game.TempEquipments, piece) || Contains(game.RewardEquipments, piece);
}

}  // namespace

// What the forge draws

void BuildEquipment::Command(int32_t count, Challenge fallen, int32_t type,
                             std::function<void(const Pieces&)> onReply,
                             std::function<void(int32_t, const std::string&)> onError) {
  auto& wanted = Settings();
  Commands::BuildEquipment(count, IsAutoOpen(), wanted.isEnable1, wanted.secondaryAttribute1,
                           wanted.tertiaryAttribute1, wanted.isEnable2, wanted.secondaryAttribute2,
                           wanted.tertiaryAttribute2, int32_t(fallen), type,
                           WhileOpen(std::move(onReply)), std::move(onError));
}

// A kill is paid. Whatever happens to the request, the fight goes on after it.
Routine BuildEquipment::Draw() {
  struct Order {
    bool answered = false, late = false;
    Pieces pieces;
  };
  auto order = std::make_shared<Order>();
  const char* rewards = fought == Challenge::None ? nullptr : "BossRewardUIContext";
  auto drawn = [=, this](const Pieces& pieces) {
    order->answered = true;
    order->pieces = pieces;
    if (order->late) Start(Receive(pieces, rewards));
  };
  auto refused = [order](int32_t, const std::string& message) {
    order->answered = true;
    Toast::ShowToast(message);
  };
  bool several = IsAutoOpen() && Settings().isConsumeMultipleChecked;
  Command(several ? Settings().consumeAmountValue : 1, fought, 0, drawn, refused);

  double deadline = Time::Game() + kPatience;
  auto over = [=] {
    return order->answered || Time::Game() >= deadline ||
           !RequestManager::Instance().IsReconnected();
  };
  co_await Until(over);
  order->late = !order->answered;
  // Beside the fight, which a piece that can't be shown must not end.
  auto receiving = Start(Receive(order->pieces, rewards));
  auto received = [receiving] { return !receiving.Running(); };
  co_await Until(received);
}

// Pieces drop once the player has seen them on their reward screen, if there is one.
Routine BuildEquipment::Receive(Pieces pieces, const char* rewardScreen) {
  if (pieces.empty()) co_return;
  ++receiving;
  if (rewardScreen) {
    Ref<UIContext> screen = UIManager::Instance().OpenScreen(rewardScreen, Arguments::Of(pieces));
    auto closed = [screen] { return !screen; };
    co_await Until(closed);
  }
  --receiving;
  for (auto& piece : pieces)
    if (piece && IsPending(*piece)) drops->Throw(piece);
  if (!IsAutoOpen()) AskAboutPending();
}

// What becomes of it

Pieces BuildEquipment::Pending() const {
  auto& game = *Player().GameData;
  return game.RewardEquipments.empty() ? game.TempEquipments : game.RewardEquipments;
}

void BuildEquipment::AskAboutPending() {
  if (Pending().empty()) return;
  Events.Raise(GameEventDef::EVENT_BUILD_EQUIPMENT, 1);
  if (!questions.Running()) questions = Start(Questions());
}

// One after the other. Those that come meanwhile are asked about, too; those that the player puts
// off wait for the next tap.
Routine BuildEquipment::Questions() {
  Pieces asked;
  while (true) {
    auto pending = Pending();
    auto next =
        std::ranges::find_if(pending, [&](auto& piece) { return !Contains(asked, *piece); });
    if (next == pending.end()) co_return;
    asked.push_back(*next);
    co_await Ask(*next);
  }
}

// Over as soon as the dialog has gone, whoever closed it.
Routine BuildEquipment::Ask(Ptr<EquipmentData> piece) {
  co_await Until(
      [this] { return receiving == 0 && drops->Landed() && !IsElsewhere() && !question; });
  OpenQuestion(piece);
  co_await Until([this] { return !question; });
}

void BuildEquipment::OpenQuestion(const Ptr<EquipmentData>& piece) {
  if (question || IsElsewhere() || !IsPending(*piece)) return;
  auto worn = Player().GetEquipment(piece->Index);
  question = UIManager::Instance().Open<ChestOpenUIContext>(piece, worn);
}

bool BuildEquipment::IsElsewhere() const {
  return isDezariDozeror || DataManager::Instance().IsFlyIntoSpace;
}

// The automatic mode

void BuildEquipment::PressAutoButton() {
  EventManager::PushEventWithCommon("click_automatic");
  if (DataManager::Instance().IsFlyIntoSpace) return Log::Warning("IsFlyIntoSpace");
  if (IsAutoOpen()) {
    EventManager::PushEventWithCommon("automatic_off");
    StopAuto();
  } else {
    UIManager::Instance().Open<ChestAutoOpenUIContext>();
  }
}

void BuildEquipment::StartAuto() {
  if (!UnlockManager::Instance().IsUnlock(kAutoMode) || IsAutoOpen()) return;
  hero->SetEndless(true);
  automatic = Start(PlayByItself());
}

void BuildEquipment::StopAuto() {
  hero->SetEndless(false);
  hero->SetSpeed(speed);
  automatic.Stop();
}

// Does what there is to do, so nothing has to wake it: neither a draw without pieces nor a lost
// connection nor a hero in new clothes.
Routine BuildEquipment::PlayByItself() {
  while (true) {
    if (!Pending().empty()) {
      co_await Sort();
    } else if (monster->Stands() && hero->Resting()) {
      if (!HasStrength()) {
        Toast::ShowToast(Texts::Get("Field", "stamina_exhausted"));
        co_return StopAuto();
      }
      hero->SetSpeed(Pace());
      hero->Strike(Pace());
    }
    co_await NextFrame();
  }
}

// Asks about the pieces that the player wants to see and sells the others.
Routine BuildEquipment::Sort() {
  co_await Until([this] { return receiving == 0 && drops->Landed() && !questions.Running(); });
  Pieces shown, rest;
  for (auto& piece : Pending()) (IsWanted(*piece, Settings()) ? shown : rest).push_back(piece);
  if (shown.empty() && rest.empty()) co_return;
  Events.Raise(GameEventDef::EVENT_BUILD_EQUIPMENT, 1);
  for (auto& piece : shown) co_await Ask(piece);

  DataManager::Instance().SellEquipment(rest);
  if (Settings().isTicketFullChecked &&
      Player().GetPropsCount(Props::ArenaTicket) >= Player().PvPTicketMaxCount) {
    Toast::ShowToast(Texts::Get("Field", "tickets_full"));
    co_return StopAuto();
  }
  // What was merely put off would be asked about again at once.
  auto decided = [shown] {
    return std::ranges::none_of(shown, [](auto& piece) { return IsPending(*piece); });
  };
  co_await Until(decided);
}
