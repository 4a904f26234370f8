#include <algorithm>

#include "data/DataManager.h"
#include "data/EventManager.h"
#include "data/FieldState.h"
#include "data/SettingDataManager.h"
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
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "net/RequestManager.h"
#include "net/commands/Field.h"
#include "progress/UnlockManager.h"
#include "progress/guide/GuideManager.h"
#include "progress/quests/TaskManager.h"
#include "records/Equipment.h"
#include "records/Player.h"
#include "records/Settings.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"

// The second half of the battlefield: the forge's draws, and what becomes of the pieces.

namespace {

using PieceList = List<Ptr<EquipmentData>>;

const ChestAutoSetting& AutoSettings() { return *Settings().ChestAutoSetting; }

// The dialog about a piece would cover any small screen that is open.
Routine RunAfterPopups(std::function<void()> action) {
  co_await Until([] {
    return std::ranges::none_of(UIManager::Instance().Contexts(), [](auto& screen) {
      return screen && screen->Row().ScreenFillRate < UIManager::FULL_SCREEN;
    });
  });
  action();
}

// Only the first tutorial is about pieces. Any other closes the dialog about one when it goes on,
// and that dialog would end the guide of a quest.
bool IsGuideInTheWay() {
  if (TaskManager::Instance().IsGuiding()) return true;
  return GuideManager::IsGuiding() && GuideManager::GuidingId() != Feature::FirstSteps;
}

// The pieces that wait for a decision, rewards first. One that is worn already needs none.
PieceList PendingPieces() {
  auto& game = *Player().GameData;
  PieceList pending;
  for (auto* list : {&game.RewardEquipments, &game.TempEquipments}) {
    for (auto& piece : *list) {
      auto worn = Player().GetEquipment(piece->Index);
      if (!worn || worn->Id != piece->Id) pending.push_back(piece);
    }
  }
  return pending;
}

bool IsReward(const std::string& id) {
  return std::ranges::any_of(Player().GameData->RewardEquipments,
                             [&](auto& piece) { return piece->Id == id; });
}

template <class Condition>
Ptr<EquipmentData> FindPendingPiece(Condition condition) {
  for (auto& piece : PendingPieces())
    if (condition(*piece)) return piece;
  return nullptr;
}

}  // namespace

// The draw

void BuildEquipment::SendDraw(int32_t count, Challenge killed, int32_t type,
                              std::function<void(const Pieces&)> onReply,
                              std::function<void(int32_t, const std::string&)> onError) {
  auto& filter = AutoSettings();
  Commands::BuildEquipment(count, isAutoOpen(), filter.isEnable1, filter.secondaryAttribute1,
                           filter.tertiaryAttribute1, filter.isEnable2, filter.secondaryAttribute2,
                           filter.tertiaryAttribute2, int32_t(killed), type,
                           WhileOpen(std::move(onReply)), std::move(onError));
}

// Ends when the pieces have been presented, or when the request has failed or timed out. A reply
// that comes after that is still presented.
Routine BuildEquipment::DrawForKill() {
  struct Request {
    bool answered = false, paid = false, abandoned = false;
    Pieces pieces;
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
    request->answered = request->paid = true;
    request->pieces = pieces;
    if (!request->abandoned) return;
    countKill();
    Start(PresentDraw(pieces, rewardScreen));
  };
  auto onRefusal = [request](int32_t code, const std::string& message) {
    request->answered = true;
    if (TcpNetworkClient::IsRefusal(code)) Toast::ShowToast(message);
  };
  bool several = isAutoOpen() && AutoSettings().isConsumeMultipleChecked;
  SendDraw(several ? AutoSettings().consumeAmountValue : 1, challenge, 0, onReply, onRefusal);

  // A state that comes before the reply doesn't know of this kill.
  auto onNewState = AddGlobalEvent(GameEventDef::EVENT_PLAYERDATA_INIT, [request, countKill] {
    if (!request->paid) countKill();
  });
  std::function<bool()> isAnswered = [request] { return request->answered; };
  co_await AwaitDraw(isAnswered);
  onNewState.Unregister();
  request->abandoned = true;
  // The server counts only kills that it has paid, and the two counts should stay equal.
  if (!request->paid) {
    CountKills(-1);
    ReturnSpecialBuff(buff);
  }
  // A routine of its own, so that an error while showing a piece doesn't stop the fight.
  auto presentation = Start(PresentDraw(request->pieces, rewardScreen));
  auto isPresented = [presentation] { return !presentation.Running(); };
  co_await Until(isPresented);
}

// The flight is over, so its pieces are asked for until the server answers.
Routine BuildEquipment::DrawForFlight() {
  auto isAnswered = std::make_shared<bool>(false);
  auto onRefusal = [isAnswered](int32_t code, const std::string& message) {
    if (!TcpNetworkClient::IsRefusal(code)) return;
    *isAnswered = true;
    Toast::ShowToast(message);
  };
  for (bool isRepeated = false; !*isAnswered; isRepeated = true) {
    auto onReply = [=, this](const Pieces& pieces) {
      *isAnswered = true;
      // The server had drawn already, and only its reply was lost.
      bool areWaiting = isRepeated && pieces.empty();
      Start(PresentDraw(areWaiting ? PendingPieces() : pieces, RewardScreen::Flight));
    };
    SendDraw(0, Challenge::None, 1, onReply, onRefusal);
    std::function<bool()> isOver = [isAnswered] { return *isAnswered; };
    co_await AwaitDraw(isOver);
    auto canRepeat = [isAnswered] {
      return *isAnswered || RequestManager::Instance().IsReconnected();
    };
    co_await Until(canRepeat);
  }
}

// Holds back the review of older pieces until the server has answered, or no answer is likely.
Routine BuildEquipment::AwaitDraw(std::function<bool()> isAnswered) {
  auto isOver = [=] { return isAnswered() || !RequestManager::Instance().IsReconnected(); };
  ++unpresentedDraws;
  co_await Until(isOver);
  --unpresentedDraws;
}

// Shows the pieces on their reward screen, if they have one. Then they drop and are reviewed.
Routine BuildEquipment::PresentDraw(Pieces pieces, RewardScreen rewardScreen) {
  if (pieces.empty()) co_return;
  Ref<UIContext> screen;
  if (rewardScreen == RewardScreen::Boss)
    screen = UIManager::Instance().Open<BossRewardUIContext>(pieces);
  if (rewardScreen == RewardScreen::Flight)
    screen = UIManager::Instance().Open<FlyBattleRewardUIContext>(pieces);
  if (screen) {
    auto isClosed = [screen] { return !screen; };
    ++unpresentedDraws;
    co_await Until(isClosed);
    --unpresentedDraws;
  }
  Events.Raise(GameEventDef::EVENT_BUILD_EQUIPMENT, 1);
  if (!isAutoOpen()) StartReview();
}

// The review of pending pieces

void BuildEquipment::StrikeOrReview() {
  if (!PendingPieces().empty()) return StartReview();
  if (!landscapes->IsHeroWalking() && CheckStamina()) hero->Strike(AutoSpeed());
}

// Another feature has granted equipment.
void BuildEquipment::OnRewardPiece(const Ptr<EquipmentData>& piece) {
  if (isAutoOpen()) Toast::Show("Field/auto_stopped_for_reward");
  eggAutoStop();
  if (!piece) return Log::Debug("After receiving the equipment event");
  Log::Debug("Receive the equipment event and Start checking if RewardEquipments has any");
  auto& rewards = Player().GameData->RewardEquipments;
  if (rewards.empty()) return Log::Debug("No bonus weapons");
  Log::Debug(" The received equipment event displays the equipment of RewardEquipments:{}",
             rewards[0]->Id);
  if (compareDialog) UIManager::Instance().Close(compareDialog.Get());
  Start(RunAfterPopups([this] { StartReview(); }));
}

void BuildEquipment::StartReview() {
  reviewed.clear();
  if (!review.Running()) review = Start(ReviewPendingPieces());
}

// Shows each pending piece once, also those that arrive meanwhile.
Routine BuildEquipment::ReviewPendingPieces() {
  auto isNew = [this](const EquipmentData& piece) {
    return !reviewed.contains(piece.Id) && !IsSortedOut(piece);
  };
  while (auto piece = FindPendingPiece(isNew)) co_await AskEquipOrSell(piece->Id);
}

// Ends when the dialog has closed, whoever closed it.
Routine BuildEquipment::AskEquipOrSell(std::string id) {
  // A guide ends on the screen that it leads to, which the player then wants to use. Only the
  // automatic mode can't wait for that.
  bool isOnTaughtScreen = false;
  // A reward is shown where it was won. A piece on the ground can wait, and would cover what the
  // player has opened since the blow.
  bool isReward = IsReward(id);
  co_await Until([&, this] {
    bool isStillOpen = !isAutoOpen() && !UIManager::Instance().Contexts().empty();
    isOnTaughtScreen = IsGuideInTheWay() || (isOnTaughtScreen && isStillOpen);
    bool isElsewhere = !isReward && !isAutoOpen() && UIManager::Instance().hasUIOpen();
    return HaveDropsSettled() && !IsInAnotherMode() && !compareDialog && !isOnTaughtScreen &&
           !isElsewhere;
  });
  auto isSortedOut = [&](const EquipmentData& piece) {
    return piece.Id == id && IsSortedOut(piece);
  };
  if (FindPendingPiece(isSortedOut)) co_return;
  isPiecePutOff = false;
  OpenCompareDialog(id);
  co_await Until([this] { return !compareDialog; });
  // The automatic mode leaves a piece alone that the player has put off, but must ask again about
  // one whose dialog was swept away with other screens, or whose request fails.
  if (isAutoOpen() && !isPiecePutOff) reviewed.erase(id);
}

// The automatic mode may begin while a question waits, and then sells what its filter doesn't keep.
// A reward, which may have been paid for, is never sold unseen.
bool BuildEquipment::IsSortedOut(const EquipmentData& piece) const {
  return isAutoOpen() && !IsReward(piece.Id) && !IsWanted(piece, AutoSettings());
}

// The piece is looked up by its id, because the server may have sent the pending pieces anew.
void BuildEquipment::OpenCompareDialog(const std::string& id) {
  if (compareDialog || IsInAnotherMode()) return;
  auto piece = FindPendingPiece([&](const EquipmentData& each) { return each.Id == id; });
  if (!piece) return;
  reviewed.insert(id);
  auto worn = Player().GetEquipment(piece->Index);
  auto* dialog = UIManager::Instance().Open<ChestOpenUIContext>(piece, worn);
  if (!worn) dialog->NewAssetKey = "ChestOpenFirstUIView";
  compareDialog = dialog;
}

void BuildEquipment::openNewMonsterPreview(int32_t monsterId) { Start(PresentMonster(monsterId)); }

Routine BuildEquipment::PresentMonster(int32_t monsterId) {
  co_await Until([this] { return HaveDropsSettled() && !review.Running() && !compareDialog; });
  UIManager::Instance().Open<SpecialMonsterPreviewUIContext>(monsterId);
}

bool BuildEquipment::HaveDropsSettled() const {
  return unpresentedDraws == 0 && drops->HaveLanded(Player().GameData->TempEquipments);
}

// The guild war's hub and map replace each other, so only the open screens tell whether one is
// left.
bool BuildEquipment::IsInAnotherMode() const {
  auto& screens = UIManager::Instance();
  bool isDezariDozeror =
      screens.Find("DezariDozerorMainUIContext") || screens.Find("DezariDozerorGamePlayUIContext");
  return isDezariDozeror || screens.Has<FlyIntoSpaceBattleUIContext>();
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
  hero->SetEndless(true);
  reviewed.clear();
  autoMode = Start(RunAutoMode());
}

void BuildEquipment::eggAutoStop() {
  hero->SetEndless(false);
  hero->SetSpeed(defaultFightSpeed);
  autoMode.Stop();
}

// One step without the automatic mode: pieces that were put off are shown again. If there are none,
// the hero strikes. The player has asked for nothing, and so isn't told that stamina is missing.
void BuildEquipment::eggAutoOpen() {
  if (!PendingPieces().empty()) return StartReview();
  bool canStrike = Player().GetPropsCount(Props::Stamina) > 0;
  if (canStrike && UnlockManager::Instance().IsUnlock(Feature::AutoForging)) StrikeOrReview();
}

bool BuildEquipment::WasPutOff(const EquipmentData& piece) const {
  return reviewed.contains(piece.Id);
}

// It looks for work in every frame, so it needs no restart after an empty draw, a lost connection
// or a change of the hero's figure.
Routine BuildEquipment::RunAutoMode() {
  auto isUndecided = [this](const EquipmentData& piece) { return !WasPutOff(piece); };
  while (true) {
    if (FindPendingPiece(isUndecided)) {
      co_await SortPendingPieces();
    } else if (monster->Stands() && hero->Resting()) {
      if (!CheckStamina()) {
        Toast::Show("Field/stamina_exhausted");
        co_return eggAutoStop();
      }
      hero->SetSpeed(AutoSpeed());
      hero->Strike(AutoSpeed());
    }
    co_await NextFrame();
  }
}

// Shows the pieces that pass the player's filter and sells the others. Each piece is judged when
// its turn comes, because equipping one changes what the next would add.
Routine BuildEquipment::SortPendingPieces() {
  co_await Until([this] { return HaveDropsSettled() && !review.Running() && !compareDialog; });
  auto isToBeShown = [this](const EquipmentData& piece) {
    return !WasPutOff(piece) && !IsSortedOut(piece);
  };
  while (auto piece = FindPendingPiece(isToBeShown)) co_await AskEquipOrSell(piece->Id);

  Pieces unwanted;
  for (auto& piece : PendingPieces())
    if (!WasPutOff(*piece)) unwanted.push_back(piece);
  DataManager::Instance().SellEquipment(unwanted);
  if (AutoSettings().isTicketFullChecked &&
      Player().GetPropsCount(Props::ArenaTicket) >= Player().PvPTicketMaxCount) {
    Toast::Show("Field/tickets_full");
    eggAutoStop();
  }
}
