#include "field/forge/ChestOpenUIView.h"

#include "data/DataManager.h"
#include "data/EventManager.h"
#include "engine/base/EventBus.h"
#include "field/FieldEvents.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "progress/UnlockManager.h"
#include "records/Equipment.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "ui/UIManager.h"
#include "ui/common/CommonAlertUIView.h"
#include "ui/common/Rating.h"
#include "ui/widgets/ButtonLook.h"

SCREEN_SOURCE(ChestOpenUI)

using namespace GameEventDef;

namespace {

constexpr int32_t kPraisedQuality = 7;  // equipping this quality or more asks for a rating

void Wear(const Ptr<EquipmentData>& piece) {
  DataManager::Instance().SetupEquipment(piece, [piece] {
    if (piece->Quality >= kPraisedQuality) OfferRating();
  });
}

}  // namespace

void ChestOpenUIView::OnShow(Ptr<EquipmentData> piece, Ptr<EquipmentData> worn) {
  newDragonData = piece;
  oldDragonData = worn;
}

void ChestOpenUIView::SetOthers(List<Ptr<EquipmentData>> pieces) {
  others = pieces;
  OthersText->node->SetActive(!others.empty());
}

void ChestOpenUIView::OnStart() {
  if (!newDragonData) return Close();
  SellBtn->OnClick([this] { SellBtnClick(); });
  CommitBtn->OnClick([this] { CommitBtnClick(); });
  AddGlobalEvent(EVENT_PLAYERDATA_INIT, [this] { FindPieceAnew(); });
  ShowPieces();
  Start(ReportOpening());
}

// The server has sent the whole state once more, in which the piece may no longer wait.
void ChestOpenUIView::FindPieceAnew() {
  newDragonData = FirstWith(&EquipmentData::Id, newDragonData->Id,
                            Player().GameData->PendingPiecesOfSlot(newDragonData->Index));
  if (!newDragonData) return Close();
  oldDragonData = Player().GetEquipment(newDragonData->Index);
  ShowPieces();
}

void ChestOpenUIView::ShowPieces() {
  NewDragonInfo->Show(newDragonData);
  if (OldDragonInfo) OldDragonInfo->node->SetActive(bool(oldDragonData));
  if (OldDragonInfo && oldDragonData) {
    OldDragonInfo->Show(oldDragonData);
    NewDragonInfo->Compare(*newDragonData, *oldDragonData);
  }
  ShowPower();
}

// Shows the change of power, and paints the button of the better choice golden. That one stands
// where "Strike" is, so that a finger which goes on striking follows the advice.
void ChestOpenUIView::ShowPower() {
  int64_t gain = newDragonData->BattleValue;
  PowerText->SetText((gain < 0 ? "-" : "+") + Utils::NumberToString(std::abs(gain)));
  PowerText->SetColor(GetValue<Color>(gain < 0 ? "worse" : "better"));
  powerLoss->SetActive(gain < 0);
  finaAnim->SetActive(gain > 0);

  Button* advised = (gain > 0 ? CommitBtn : SellBtn).Get();
  for (Button* each : {SellBtn.Get(), CommitBtn.Get()})
    each->node->Get<ButtonLook>()->Show(each == advised ? ButtonPaint::Gold : ButtonPaint::Own);
  advised->node->SetLast();
}

Routine ChestOpenUIView::ReportOpening() {
  co_await Seconds(0.3f);
  if (UnlockManager::Instance().IsUnlock(Feature::Quests))
    UIManager::Instance().ClearHollowOutArea();
  EventManager::PushEventWithCommon(
      "equipment_obtained",
      {{"drumsticks", DataManager::Instance().GetPropsCount(Props::Stamina)},
       {"mode", "undefined"},
       {"old_quality", oldDragonData ? oldDragonData->getQualityName() : "null"},
       {"new_quality", newDragonData->getQualityName()},
       {"power_change", PowerText->GetText()}});
}

void ChestOpenUIView::LogAnalytics(const char* event) const {
  EventManager::PushEventWithCommon(
      event, {{"drumsticks", DataManager::Instance().GetPropsCount(Props::Stamina)},
              {"mode", "undefined"},
              {"power_change", PowerText->GetText()}});
}

bool ChestOpenUIView::OnCloseTap() {
  Close();
  Events.Raise(EVENT_EGG_FINISH);
  return true;
}

void ChestOpenUIView::SellBtnClick() {
  if (newDragonData->BattleValue > 0)
    return AskToConfirm("Common/sell_equip_des", &ChestOpenUIView::SellAction);
  LogAnalytics("click_sell");
  SellAction();
}

void ChestOpenUIView::CommitBtnClick() {
  bool losesPower = newDragonData->BattleValue < 0;
  if (losesPower && UnlockManager::Instance().IsUnlockFinishState(Feature::FirstSteps))
    return AskToConfirm("Common/power_loss_des", &ChestOpenUIView::CommitAction);
  if (!losesPower) LogAnalytics("click_equip");
  CommitAction();
}

void ChestOpenUIView::AskToConfirm(const char* question, void (ChestOpenUIView::*action)()) {
  AskUnlessSilenced({.saveKey = Format("Forge {0}", question),
                     .content = Localize(question),
                     .asker = this,
                     .onConfirm = WhileOpen([=, this] { (this->*action)(); })});
}

void ChestOpenUIView::SellAction() {
  DataManager::Instance().SellEquipment({newDragonData});
  Events.Raise(EVENT_EGG_SELL);
  Close();
}

void ChestOpenUIView::CommitAction() {
  Wear(newDragonData);
  for (auto& each : others) Wear(each);
  Close();
}
