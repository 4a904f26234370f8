/*
 * Lists the dragons that can be sent to a place in a valley area and dispatches the chosen one.
 * OnShow sets up the button and the handlers first and asks for the dragons' states last; the
 * event that reports them fills the list, in the order given by Valley::DispatchChoices. The
 * selection governs the confirm button, and Dispatch checks it once more.
 */
#include "features/valley/ArrangeDragonUIView.h"

#include "data/DataManager.h"
#include "features/dragons/DragonTexts.h"
#include "features/dragons/DragonWidgets.h"
#include "features/valley/ValleyRules.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Dragons.h"
#include "foundation/utils/Loading.h"
#include "net/commands/DragonValley.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "ui/common/Toast.h"
#include "ui/widgets/ButtonLook.h"

COMPONENT_SOURCE(ArrangeDragonItem)
SCREEN_SOURCE(ArrangeDragonUI)

void ArrangeDragonItem::OnCreate() {
  btnSelect->OnClick([this] { Select(); });
}

void ArrangeDragonItem::Show(const Ptr<DragonExploringStatus>& dragon) {
  auto& kind = Lookup<DragonGenieConfig>(dragon->Config);
  Dragons::ShowHead(imgDragon, imgBorder, kind);
  imgDragon->SetGrey(!dragon->IsEnabled);
  imgBorder->SetGrey(!dragon->IsEnabled);
  // A dragon without a row in the table shows no element and a gain of 0.
  imgElent->node->SetActive(bool(kind));
  if (kind) Utils::LoadSpriteAsync(imgElent, kind->ElementIcon);
  textSending->SetActive(dragon->DispatchStatus);
  txtName->SetText(Dragons::NameOf(dragon->Config));
  txtEfficiency->SetText(Valley::GainText(kind ? kind->Income : 0));
}

void ArrangeDragonUIView::OnShow(int32_t areaRowId, int32_t areaId, int32_t pos) {
  auto area = Valley::AreaRow(areaId);
  btnConfirm->OnClick([this, areaRowId, pos] { Dispatch(areaRowId, pos); });
  btnConfirm->SetInteractable(false);
  dragons->SetSelectChangeHandler([this](int32_t index) {
    btnConfirm->SetInteractable(index >= 0);
    // An Id below 1 marks a dragon that isn't owned. It can still be selected and confirmed, but
    // Dispatch then only shows a message. The index is tested first, since a negative one means no
    // selection and can't be used on the records.
    bool isOwned = index >= 0 && dragons.Records()[size_t(index)]->Id > 0;
    btnConfirm->node->Get<ButtonLook>()->ShowChosen(isOwned);
  });
  dragons.OnFill([area](ArrangeDragonItem& row, const Ptr<DragonExploringStatus>& dragon) {
    row.imgDouble->SetActive(Valley::IsFavoured(area, dragon->Config));
  });
  AddGlobalEvent(GameEventDef::EVENT_DRAGONEXPLORINGRANK_STATUS, [this, area] {
    dragons.ShowInOrder(Valley::DispatchChoices(Player().dragonExploringStatusList, area));
  });
  Asks([] { Commands::GetDragonExploringStatus(); });
}

void ArrangeDragonUIView::Dispatch(int32_t areaRowId, int32_t pos) {
  int32_t selected = dragons->SelectedIndex();
  // The event may have filled the list anew since the selection, so the index is held against the
  // present count.
  if (selected < 0 || selected >= dragons->Count()) return;
  int64_t dragonId = dragons.Records()[size_t(selected)]->Id;
  // Nothing is sent and the screen stays open, so another dragon can be chosen.
  if (dragonId < 1) return Toast::Show("Common/dispatch_dragon_fail");
  Commands::DispatchDragon(areaRowId, pos, dragonId);
  Close();
}
