/*
 * Lets the player pick one item from each of up to two groups and hands the choice to OnConfirm.
 * OnShow must bring the options before OnStart builds a cell for each. Each tile stands for its
 * group and holds the picked item, so the tiles are the only record of the choice. Pick fills a
 * tile, SwitchTo2 changes the visible group, and SellBtnClick reads the tiles.
 */
#include "features/packs/RechargeItemSelectDialogUIView.h"

#include "engine/ui/Views.h"
#include "foundation/utils/TableTexts.h"
#include "records/Shop.h"
#include "ui/common/RewardList.h"
#include "ui/common/Toast.h"
#include "ui/widgets/ButtonLook.h"

SCREEN_SOURCE(RechargeItemSelectDialogUI)

void RechargeItemSelectDialogUIView::OnShow(List<std::string> first, List<std::string> second) {
  data = std::move(first);
  data2 = std::move(second);
}

void RechargeItemSelectDialogUIView::OnStart() {
  ConfirmBtn->OnClick([this] { SellBtnClick(); });
  // An empty second list means that the pack has one slot to fill. The second tile is then hidden
  // and never required.
  item2->node->SetActive(!data2.empty());
  InitGroup(data, item1, item1Container);
  InitGroup(data2, item2, item2Container);
  SwitchTo2(false);
  ConfirmBtn->node->Get<ButtonLook>()->ShowChosen(false);
}

void RechargeItemSelectDialogUIView::InitGroup(const List<std::string>& options,
                                               PropsWithAnimNoName* tile, Node* container) {
  // Tapping a tile brings up its options, so that an earlier pick can be changed.
  auto showGroup = [this, tile] { SwitchTo2(tile == item2); };
  tile->SetAdd(showGroup);
  tile->AddBtn->OnClick(showGroup);
  for (auto& option : RewardList(options)) {
    auto* cell = Views::Make("PropsWithAnimNoName", container)->Get<PropsWithAnimNoName>();
    cell->node->SetName("Option" + std::to_string(option->itemId));
    cell->SetData(option->itemId, option->itemCount);
    cell->AddBtn->OnClick([this, cell, tile] { Pick(*cell, *tile); });
  }
}

void RechargeItemSelectDialogUIView::Pick(PropsWithAnimNoName& option, PropsWithAnimNoName& tile) {
  // Clearing the whole group first leaves one check mark in it and makes the previous pick
  // available again.
  ClearItemState(option.node->Parent());
  option.PropsCheck->SetActive(true);
  option.AddBtn->SetInteractable(false);
  tile.SetData(option.SelectedId, option.SelectedIdCount);
  propname->SetText(ItemNameOf(option.SelectedId));
  propdesc->SetText(ItemDescriptionOf(option.SelectedId));
  // A pick in the first group leads on to the second. A pick in the second stays there, as the
  // switch changes nothing.
  if (!data2.empty()) SwitchTo2(true);
  ConfirmBtn->node->Get<ButtonLook>()->ShowChosen(IsChoiceComplete());
}

void RechargeItemSelectDialogUIView::ClearItemState(Node* parent) {
  for (Node* cell : parent->Children()) {
    auto* option = cell->Get<PropsWithAnimNoName>();
    option->PropsCheck->SetActive(false);
    option->AddBtn->SetInteractable(true);
  }
}

// The tile whose options are shown takes no taps.
void RechargeItemSelectDialogUIView::SwitchTo2(bool is2) {
  // Applies to every button below the tile's node, not just AddBtn.
  auto setReady = [](PropsWithAnimNoName& tile, bool isReady) {
    tile.node->EachInChildren<Button>([=](Button* each) { each->SetInteractable(isReady); });
  };
  setReady(*item1, is2);
  setReady(*item2, !is2);
  item1->SelectedBg->SetActive(!is2);
  item1View->SetActive(!is2);
  item2->SelectedBg->SetActive(is2);
  item2View->SetActive(is2);
}

bool RechargeItemSelectDialogUIView::IsChoiceComplete() const {
  // The second tile counts only when there are options for it, since it could never be filled
  // otherwise.
  return !item1->GetSelectedId().empty() && (data2.empty() || !item2->GetSelectedId().empty());
}

void RechargeItemSelectDialogUIView::SellBtnClick() {
  // An incomplete choice leaves the dialog open with what has been picked so far.
  if (!IsChoiceComplete()) return Toast::Show("Packs/choice_missing");
  PackChoice chosen;
  // The first slot's item comes first. A tile with id 0 is skipped, so a pack with one slot yields
  // one entry.
  for (auto* tile : {item1.Get(), item2.Get()})
    if (tile->SelectedId != 0)
      chosen.push_back(
          New<AlreadyPurchasedItemData>(tile->SelectedId, int32_t(tile->SelectedIdCount)));
  if (OnConfirm) OnConfirm(chosen);
  Close();
}
