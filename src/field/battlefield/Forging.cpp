#include <algorithm>
#include <limits>

#include "data/DataManager.h"
#include "data/EventManager.h"
#include "data/FieldState.h"
#include "data/SettingDataManager.h"
#include "engine/base/Acting.h"
#include "engine/base/EventBus.h"
#include "engine/base/Log.h"
#include "engine/base/Texts.h"
#include "engine/base/Time.h"
#include "features/fieldbosses/BossRewardUIView.h"
#include "features/fieldbosses/SpecialMonsterPreviewUIView.h"
#include "field/battlefield/BuildEquipment.h"
#include "field/flight/FlyBattleRewardUIView.h"
#include "field/flight/FlyIntoSpaceBattleUIView.h"
#include "field/forge/AutoFilter.h"
#include "field/forge/ChestAutoOpenUIView.h"
#include "field/forge/ChestOpenUIView.h"
#include "foundation/BuildSettings.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "net/Asker.h"
#include "net/RequestManager.h"
#include "net/commands/Field.h"
#include "progress/UnlockManager.h"
#include "records/Equipment.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/Settings.h"
#include "ui/Turns.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"

// The second half of the battlefield: the forge's draws, and what becomes of the pieces.

namespace {

const ChestAutoSetting& AutoSettings() { return *Settings().ChestAutoSetting; }

constexpr size_t kMostPendingPieces = 30;

// With a draw, another server may forget the pieces that were drawn before.
bool KeepsDrawnPieces() { return BuildSettings.isServerBuiltIn; }

bool IsFlying() { return UIManager::Instance().Has<FlyIntoSpaceBattleUIContext>(); }

// The player has closed the question about the piece.
bool HasBeenSeen(const EquipmentData& piece) {
  return std::ranges::count(Settings().SeenPieces, piece.Id) > 0;
}

// The server may list a piece for which its answer is still to come.
bool IsDecided(const EquipmentData& piece) {
  auto worn = Player().GetEquipment(piece.Index);
  return (worn && worn->Id == piece.Id) ||
         DataManager::Instance().DecidedPieces().contains(piece.Id);
}

bool IsReward(const std::string& id) {
  return std::ranges::any_of(Player().GameData->RewardEquipments,
                             [&](auto& piece) { return piece->Id == id; });
}

}  // namespace

// The draw

void BuildEquipment::SendDraw(int32_t count, Challenge killed, int32_t type,
                              std::function<void(const Pieces&)> onReply,
                              std::function<void(int32_t, const std::string&)> onError) {
  auto& filter = AutoSettings();
  // Nobody waits for what the automatic mode finds.
  AskedBy finder(isAutoOpen() ? Asker::Poll : AskedBy::Current());
  Commands::BuildEquipment(count, isAutoOpen(), filter.isEnable1, filter.secondaryAttribute1,
                           filter.tertiaryAttribute1, filter.isEnable2, filter.secondaryAttribute2,
                           filter.tertiaryAttribute2, int32_t(killed), type,
                           WhileOpen(std::move(onReply)), std::move(onError));
}

// Ends when the server has nothing left that it could forget with the next draw.
Routine BuildEquipment::AwaitSafeDraw() {
  auto isSafe = [this] {
    return RequestManager::Instance().IsReconnected() && !awaitsSpoils && DrawnPieces().empty() &&
           DataManager::Instance().DecidedPieces().empty();
  };
  if (KeepsDrawnPieces() || isSafe()) co_return;
  AskAboutAllPieces();
  for (; !isSafe(); co_await NextFrame()) SellUnwantedPieces();
}

// Ends when the server has answered, or no answer is likely. A reply that comes after that still
// counts.
Routine BuildEquipment::DrawForKill() {
  struct Request {
    bool answered = false, paid = false, abandoned = false;
    int64_t kill = std::numeric_limits<int64_t>::max();  // its number, once it is sent
  };
  auto request = std::make_shared<Request>();
  CountKills(1);
  int32_t buff = std::exchange(buffOfKill, 0);
  RewardScreen rewardScreen =
      challenge == Challenge::None ? RewardScreen::None : RewardScreen::Boss;
  auto countKill = [buff] {
    CountKills(1);
    if (buff != 0) UseSpecialBuff();
  };
  auto onReply = [=, this](const Pieces& pieces) {
    request->answered = true;
    if (!std::exchange(request->paid, true) && request->abandoned) countKill();
    Start(PresentDraw(pieces, rewardScreen));
  };
  auto onRefusal = [request](int32_t code, const std::string& message) {
    request->answered = true;
    if (TcpNetworkClient::IsRefusal(code)) Toast::ShowToast(message);
  };
  // A state that comes before the reply may be from before the draw or from after it.
  auto onNewState = AddGlobalEvent(GameEventDef::EVENT_PLAYERDATA_INIT, [request, countKill] {
    if (request->paid) return;
    request->paid = Player().MonsterIndex >= request->kill;
    if (!request->paid) countKill();
  });
  Challenge killed = challenge;
  co_await AwaitSafeDraw();
  // A server may refuse a draw for which the stamina doesn't suffice.
  int64_t most = std::max<int64_t>(1, Player().GetPropsCount(Props::Stamina));
  bool several = isAutoOpen() && AutoSettings().isConsumeMultipleChecked;
  int64_t count = several ? std::min<int64_t>(AutoSettings().consumeAmountValue, most) : 1;
  request->kill = Player().MonsterIndex;
  SendDraw(int32_t(count), killed, 0, onReply, onRefusal);

  auto isOver = [request] {
    return request->answered || !RequestManager::Instance().IsReconnected();
  };
  co_await Until(isOver);
  onNewState.Unregister();
  request->abandoned = true;
  // The server counts only kills that it has paid, and the two counts should stay equal.
  if (request->paid) co_return;
  CountKills(-1);
  ReturnSpecialBuff(buff);
}

// Nobody can summon the special boss again after his visit, so a draw that was lost with the
// connection is sent once more. The new state tells whether the server had carried it out.
Routine BuildEquipment::DrawForSpecialBoss() {
  int64_t kill = Player().MonsterIndex + 1;
  KeepSpecialBossUntil(kill);
  auto isConnected = [] { return RequestManager::Instance().IsReconnected(); };
  do {
    co_await DrawForKill();
    if (isConnected()) co_return;
    co_await Until(isConnected);
  } while (Player().MonsterIndex < kill);
}

void BuildEquipment::KeepSpecialBossUntil(int64_t kill) {
  SettingDataManager::Change(
      [kill](GameSettingData& settings) { settings.SpecialBossStaysUntilKill = kill; });
}

// The flight is over, so its pieces are asked for until the server answers.
Routine BuildEquipment::DrawForFlight() {
  awaitsSpoils = true;
  auto onRefusal = [this](int32_t code, const std::string& message) {
    if (!TcpNetworkClient::IsRefusal(code)) return;
    awaitsSpoils = false;
    Toast::ShowToast(message);
  };
  for (bool isRepeated = false; awaitsSpoils; isRepeated = true) {
    auto onReply = [=, this](const Pieces& pieces) {
      awaitsSpoils = false;
      // The server had drawn already, and only its reply was lost.
      bool areWaiting = isRepeated && pieces.empty();
      Start(PresentDraw(areWaiting ? PendingPieces() : pieces, RewardScreen::Flight));
    };
    SendDraw(0, Challenge::None, 1, onReply, WhileOpen(onRefusal));
    auto isOver = [this] { return !awaitsSpoils || !RequestManager::Instance().IsReconnected(); };
    co_await Until(isOver);
    auto canRepeat = [this] { return !awaitsSpoils || RequestManager::Instance().IsReconnected(); };
    co_await Until(canRepeat);
  }
  SettingDataManager::Change(
      [](GameSettingData& settings) { settings.AwaitsFlightSpoils = false; });
}

// The pieces drop when their reward screen has closed, if they have one.
Routine BuildEquipment::PresentDraw(Pieces pieces, RewardScreen rewardScreen) {
  if (pieces.empty()) co_return;
  Ref<UIContext> screen;
  if (rewardScreen == RewardScreen::Boss)
    screen = UIManager::Instance().Open<BossRewardUIContext>(pieces);
  if (rewardScreen == RewardScreen::Flight)
    screen = UIManager::Instance().Open<FlyBattleRewardUIContext>(pieces);
  if (screen) {
    for (auto& piece : pieces) onRewardScreen.insert(piece->Id);
    auto isClosed = [screen] { return !screen; };
    co_await Until(isClosed);
    for (auto& piece : pieces) onRewardScreen.erase(piece->Id);
  }
  if (rewardScreen == RewardScreen::Flight) lastSale = Start(SortLastPieces());
  Events.Raise(GameEventDef::EVENT_BUILD_EQUIPMENT, 1);
}

// The pending pieces

// Returns those that wait for a decision, rewards first.
BuildEquipment::Pieces BuildEquipment::PendingPieces() const {
  auto& game = *Player().GameData;
  Pieces pending;  // most frames find none, and allocate nothing
  for (auto* list : {&game.RewardEquipments, &game.TempEquipments})
    for (auto& piece : *list)
      if (!IsDecided(*piece) && !onRewardScreen.contains(piece->Id)) pending.push_back(piece);
  return pending;
}

// Returns those of the forge, also while a reward screen still shows them.
BuildEquipment::Pieces BuildEquipment::DrawnPieces() const {
  Pieces drawn;
  for (auto& piece : Player().GameData->TempEquipments)
    if (!IsDecided(*piece)) drawn.push_back(piece);
  return drawn;
}

bool BuildEquipment::MustDecideFirst() const {
  if (KeepsDrawnPieces()) return false;
  return std::ranges::any_of(DrawnPieces(), [this](auto& piece) { return !IsSortedOut(*piece); });
}

Ptr<EquipmentData> BuildEquipment::FindPieceToAskAbout() const {
  if (isPlayerBusy) return nullptr;
  for (auto& piece : PendingPieces())
    if (!putOff.contains(piece->Id) && !IsSortedOut(*piece)) return piece;
  return nullptr;
}

// Asks about the next piece when the battlefield is in front. Ends when the dialog has closed,
// whoever closed it.
Routine BuildEquipment::AskEquipOrSell() {
  constexpr double kPauseBeforeAskingAgain = 1;
  auto haveSettled = [this] { return HaveDropsSettled(); };
  // A boss that the player has challenged isn't covered, unless the fight can't go on before.
  auto isFree = [this] { return !FacesBoss() || IsAutoModeResting() || MustDecideFirst(); };
  do {
    co_await Until(haveSettled);
    co_await Until(isFree);
    co_await AwaitTurn(this, Turn::Piece);
  } while (awaitsSpoils || !isFree());  // a flight or a challenge was in front
  auto piece = FindPieceToAskAbout();
  if (!piece) co_return;
  OpenCompareDialog(piece->Id);
  auto isClosed = [this] { return !compareDialog; };
  co_await Until(isClosed);
  // Something else than the player has closed it.
  if (FindPieceToAskAbout() == piece) co_await Seconds(kPauseBeforeAskingAgain);
}

// The piece is looked up by its id, because the server may have sent the pending pieces anew.
void BuildEquipment::OpenCompareDialog(const std::string& id) {
  auto piece = FirstWith(&EquipmentData::Id, id, PendingPieces());
  if (!piece || compareDialog) return;
  isPlayerBusy = false;
  auto worn = Player().GetEquipment(piece->Index);
  auto* dialog = UIManager::Instance().Open<ChestOpenUIContext>(piece, worn);
  if (!worn) dialog->NewAssetKey = "ChestOpenFirstUIView";
  compareDialog = dialog;
  comparedId = id;
}

// Whoever closes a question has no time for the others either.
void BuildEquipment::PutOffPendingPieces() {
  std::set<std::string> waiting;
  List<std::string> seen = kEmpty;
  for (auto& piece : PendingPieces()) {
    if (piece->Id == comparedId || HasBeenSeen(*piece)) seen.push_back(piece->Id);
    if (piece->Id == comparedId || !IsSortedOut(*piece)) waiting.insert(piece->Id);
  }
  putOff = waiting;
  SettingDataManager::Change([&](GameSettingData& settings) { settings.SeenPieces = seen; });
  // The next piece falls a second later, which is no time to go elsewhere.
  isPlayerBusy = isAutoOpen();
}

void BuildEquipment::AskAboutAllPieces() {
  putOff.clear();
  isPlayerBusy = false;
}

bool BuildEquipment::HaveDropsSettled() const {
  return !awaitsSpoils && drops->HaveLanded(PendingPieces());
}

void BuildEquipment::openNewMonsterPreview(int32_t monsterId) { Start(PresentMonster(monsterId)); }

Routine BuildEquipment::PresentMonster(int32_t monsterId) {
  co_await Until([this] { return !question.Running(); });
  co_await AwaitTurn(this, Turn::News);
  UIManager::Instance().Open<SpecialMonsterPreviewUIContext>(monsterId);
}

// The automatic mode

void BuildEquipment::OnAutoButton() {
  EventManager::PushEventWithCommon("click_automatic");
  if (UIManager::Instance().Has<FlyIntoSpaceBattleUIContext>())
    return Log::Warning("IsFlyIntoSpace");
  if (isAutoOpen()) {
    EventManager::PushEventWithCommon("automatic_off");
    eggAutoStop();
  } else {
    UIManager::Instance().Open<ChestAutoOpenUIContext>();
  }
}

void BuildEquipment::ChestAutoAutoOpen() {
  if (!UnlockManager::Instance().IsUnlock(Feature::AutoForging) || isAutoOpen()) return;
  // It goes on by itself, so what it opens comes long after the player's tap.
  Acting byItself{Cause()};
  autoMode = Start(RunAutoMode());
}

void BuildEquipment::eggAutoStop() {
  hero->SetEndless(false);
  hero->SetSpeed(defaultFightSpeed);
  if (isAutoOpen()) lastSale = Start(SortLastPieces());
  autoMode.Stop();
}

// Sorts once what waits as the automatic mode does. The hero's last swing may still bring a piece.
Routine BuildEquipment::SortLastPieces() {
  co_await Until([this] { return IsMonsterDue() && !draw.Running(); });
  SellUnwantedPieces();
}

void BuildEquipment::RestDuringFlight() {
  hero->SetEndless(false);
  lastSale.Stop();
}

bool BuildEquipment::IsAutoModeResting() const {
  return isAutoOpen() && (PendingPieces().size() >= kMostPendingPieces || MustDecideFirst());
}

bool BuildEquipment::IsMonsterDue() const {
  return monster->Stands() && hero->Resting() && HaveDropsSettled() && !IsFlying();
}

// One step of the automatic mode. The player has asked for nothing, and so isn't told that stamina
// is missing.
void BuildEquipment::StrikeOnce() {
  bool isOpen = UnlockManager::Instance().IsUnlock(Feature::AutoForging);
  if (isOpen && HasStamina()) Strike();
}

// It looks for work in every frame, so it needs no restart after an empty draw, a lost connection
// or a change of the hero's figure.
Routine BuildEquipment::RunAutoMode() {
  auto isMonsterDue = [this] { return IsMonsterDue(); };
  auto hasRested = [this] { return !IsAutoModeResting(); };
  while (true) {
    co_await Until(isMonsterDue);
    SellUnwantedPieces();
    if (AutoSettings().isTicketFullChecked &&
        Player().GetPropsCount(Props::ArenaTicket) >= Player().PvPTicketMaxCount) {
      Toast::Show("Field/tickets_full");
      co_return eggAutoStop();
    }
    hero->SetEndless(hasRested());
    if (!hasRested()) {
      isPlayerBusy = false;  // nothing goes on before he has looked at the finds
      Start(ExplainRest());
      co_await Until(hasRested);
    } else if (HasStamina()) {
      hero->SetSpeed(AutoSpeed());
      Strike();
      co_await NextFrame();  // the hero may still rest
    } else {
      Toast::Show("Field/stamina_exhausted");
      Start(OfferStamina());
      co_return eggAutoStop();
    }
  }
}

// Tells a player who has put off the last question why nothing goes on.
Routine BuildEquipment::ExplainRest() {
  auto isOver = [this] { return !IsAutoModeResting(); };
  auto isPuzzling = [this] {
    return !FindPieceToAskAbout() && UIManager::Instance().IsInFront(nullptr, Turn::News);
  };
  std::function<bool()> isDue = [=] { return isOver() || isPuzzling(); };
  co_await Until(isDue);
  if (!isOver()) Toast::Show("Field/auto_rests");
}

// The player may be elsewhere, and have found some by the time that he comes back.
Routine BuildEquipment::OfferStamina() {
  co_await AwaitTurn(this, Turn::News);
  GetPropsCountIsMeet(Props::Stamina, 1, true);
}

void BuildEquipment::SellUnwantedPieces() {
  Pieces unwanted;
  for (auto& piece : PendingPieces())
    if (IsSortedOut(*piece)) unwanted.push_back(piece);
  DataManager::Instance().SellEquipment(unwanted);
}

// A reward may have been paid for, and the others have been seen by the player.
bool BuildEquipment::IsLeftToPlayer(const EquipmentData& piece) const {
  bool isCompared = compareDialog && comparedId == piece.Id;
  return isCompared || putOff.contains(piece.Id) || HasBeenSeen(piece) || IsReward(piece.Id);
}

// Returns whether the automatic mode sells the piece without a question.
bool BuildEquipment::IsSortedOut(const EquipmentData& piece) const {
  return (isAutoOpen() || lastSale.Running()) && !IsLeftToPlayer(piece) &&
         !IsWanted(piece, AutoSettings(), GainOfRivals(piece));
}

// The automatic mode finds more while the player is elsewhere or thinks about a piece, and may have
// ended since. If he has asked for power alone, one question decides about the best piece for each
// slot.
void BuildEquipment::ShowPiecesToWearToo() {
  if (!compareDialog || !compareDialog->GetView()) return;
  if (auto piece = FirstWith(&EquipmentData::Id, comparedId, PendingPieces()))
    compareDialog->GetView()->node->Get<ChestOpenUIView>()->SetOthers(PiecesToWearWith(*piece));
}

BuildEquipment::Pieces BuildEquipment::PiecesToWearWith(const EquipmentData& compared) const {
  auto& filter = AutoSettings();
  Pieces others;
  if (!filter.isPowerUpChecked || filter.isEnable1 || filter.isEnable2) return others;
  for (auto& piece : PendingPieces())
    if (piece->Index != compared.Index && piece->BattleValue > 0 && !IsLeftToPlayer(*piece) &&
        IsWanted(*piece, filter, GainOfRivals(*piece)))
      others.push_back(piece);
  return others;
}

// Returns the most power that another piece would bring which waits for the same slot.
int64_t BuildEquipment::GainOfRivals(const EquipmentData& piece) const {
  int64_t most = 0;
  bool isOlder = true;
  for (auto& rival : PendingPieces()) {
    if (rival->Id == piece.Id) {
      isOlder = false;
    } else if (rival->Index == piece.Index &&
               (IsLeftToPlayer(*rival) || IsWanted(*rival, AutoSettings()))) {
      // Of two equal pieces the older one stays.
      most = std::max(most, rival->BattleValue - (isOlder ? 0 : 1));
    }
  }
  return most;
}
