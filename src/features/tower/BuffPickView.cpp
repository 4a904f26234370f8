#include "features/tower/BuffPickView.h"

#include "engine/ui/StrayTaps.h"
#include "features/tower/TowerEvents.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "net/commands/Campaign.h"
#include "records/Lookup.h"
#include "ui/common/CommonAlertUIView.h"
#include "ui/support/ShowRefusalThen.h"

namespace {

bool AreAllPicksUsed() { return DungeonData::Instance().GetResidueNum() < 1; }

}  // namespace

void BuffPickView::OnStart() {
  RefreshBtn->OnClick([this] { RefreshBtnClick(); });
  for (DungeonBuffPickItem* card : Cards()) {
    card->ClickBtn->OnClick(
        [this, card] { UpdateSelect(card->dungeonAttributeItem->AttributeData->ConfigId); });
  }
  AddGlobalEvent(GameEventDef::EVENT_DUNGEON_BUFF_CHANGE,
                 [this](const List<DungeonData::Buff>& offers) { ShowOffers(offers); });
  auto findRun = [] {
    auto& run = DungeonData::Instance();
    return run.HasPicksToUse() ? run.InfoData : nullptr;
  };
  ShowsOne(GameEventDef::EVENT_DUNGEON_RUN_UPDATE, findRun,
           [this](const Ptr<DungeonInfoData>& run) { Show(*run); });
}

void BuffPickView::Show(const DungeonInfoData& run) {
  ShowPicksLeft();
  if (isWaiting) return;
  if (run.Temp.empty()) return FinishPick(this, false);
  if (Json::Write(run.Temp) != Json::Write(AttributeData)) ShowOffers(run.Temp);
}

void BuffPickView::ShowOffers(const List<DungeonData::Buff>& offers) {
  if (offers.empty()) return Close();
  AttributeData = offers;
  int32_t index = 0;
  for (DungeonBuffPickItem* card : Cards()) card->Show(Utils::TryGetValue(offers, index++));
  UpdateSelect(offers[0]->ConfigId);
  // New offers cost a pick, and the last one would bring none.
  RefreshBtn->node->SetActive(DungeonData::Instance().GetResidueNum() > 1);
  SetWaiting(false);
  StrayTaps::Renew(controls->node);  // other cards lie on the same buttons now
}

void BuffPickView::UpdateSelect(int32_t buffId) {
  CurrBuffID = buffId;
  for (DungeonBuffPickItem* card : Cards()) card->MarkIfChosen(buffId);
}

DungeonData::Buff BuffPickView::GetCurDungeonBonusAttributeData() const {
  return FirstWith(&DungeonBonusAttributeData::ConfigId, CurrBuffID, AttributeData);
}

void BuffPickView::SaveChoice() {
  if (!GetCurDungeonBonusAttributeData() || !BeginPick()) return;
  Commands::SaveAddition(
      CurrBuffID, [view = Ref<BuffPickView>(this)] { FinishPick(view, AreAllPicksUsed()); },
      ReloadOnRefusal());
}

void BuffPickView::ReplaceWithChoice(int32_t heldId) {
  if (!GetCurDungeonBonusAttributeData() || !BeginPick()) return;
  Commands::ReplaceAddition(
      CurrBuffID, heldId, [view = Ref<BuffPickView>(this)] { FinishPick(view, AreAllPicksUsed()); },
      ReloadOnRefusal());
}

void BuffPickView::RefreshBtnClick() {
  AskUnlessSilenced({.saveKey = "TowerRefresh",
                     .content = Localize("Tower/refresh_question"),
                     .confirm = Localize("Tower/refresh"),
                     .onConfirm = WhileOpen([this] { GiveUpOffers(); })});
}

void BuffPickView::GiveUpOffers() {
  if (!BeginPick()) return;
  Commands::GiveUpAddition(
      [view = Ref<BuffPickView>(this)](int32_t picksLeft) { FinishPick(view, picksLeft < 1); },
      ReloadOnRefusal());
}

// Returns false while another pick is on its way.
bool BuffPickView::BeginPick() {
  if (isWaiting) return false;
  SetWaiting(true);
  return true;
}

void BuffPickView::SetWaiting(bool value) {
  isWaiting = value;
  controls->SetInteractable(!value);
}

// If the reply of an earlier pick was lost, the server has carried it out and refuses the next one.
TcpNetworkClient::OnError BuffPickView::ReloadOnRefusal() {
  return ShowRefusalThen(WhileOpen([this] {
    auto onRun = [this] { FinishPick(this, AreAllPicksUsed()); };
    auto onRefused = [this](int32_t, const std::string&) { SetWaiting(false); };
    Commands::GetDungeonTowerData(WhileOpen(onRun), WhileOpen(onRefused));
  }));
}

// The tower hears of the pick even if this screen has been closed meanwhile.
void BuffPickView::FinishPick(Ref<BuffPickView> view, bool wasLast) {
  auto leave = [view] {
    if (view) view->Close();
    Events.Raise(GameEventDef::EVENT_DUNGEON_BUFF_SUB);
  };
  if (!view || wasLast) return leave();
  view->SetWaiting(true);
  Commands::BuildAdditions(
      [](const List<DungeonData::Buff>& offers) {
        Events.Raise(GameEventDef::EVENT_DUNGEON_BUFF_CHANGE, offers);
        Events.Raise(GameEventDef::EVENT_DUNGEON_BUFF_SUB);
      },
      ShowRefusalThen(leave));
}
