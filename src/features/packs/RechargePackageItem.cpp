#include "features/packs/RechargePackageItem.h"

#include <algorithm>

#include "engine/base/Utf8.h"
#include "engine/ui/StrayTaps.h"
#include "engine/ui/Views.h"
#include "features/packs/PackContents.h"
#include "features/packs/RechargeItemSelectDialogUIView.h"
#include "features/shop/Spending.h"
#include "foundation/config/Shop.h"
#include "foundation/utils/Words.h"
#include "records/CountLeft.h"
#include "records/Lookup.h"
#include "records/Shop.h"
#include "ui/Turns.h"
#include "ui/UIManager.h"
#include "ui/common/LimitText.h"

COMPONENT_SOURCE(RechargePackageItem)
COMPONENT_SOURCE(PackCardList)

void RechargePackageItem::OnBind() {
  ElementHost::OnBind();
  for (auto& slot : slots)
    if (slot) slot->node->Find("ChooseBtn")->Get<Button>()->OnClick([this] { Choose(); });
}

void RechargePackageItem::SetData(const Ptr<DailyRechargeItemData>& data) {
  entry = data;
  config = Lookup<RechargeConfig>(data->Id);
  node->SetActive(bool(config));
  if (!config) return;

  TitleText->SetText(PackName(*config));
  LimitedTimeText->SetText(LimitText(LimitPeriod::Day, CountLeft(config->BuyNum, data->Num)));

  bool isFree = config->NowPrice == 0;
  OriginalPriceText->node->SetActive(false);
  PriceText->Show(*config);
  RedPoint->SetActive(isFree);
  if (isFree && AdIcon) AdIcon->SetActive(false);
  SelectedIds = isFree ? kFree : "";
  SelectedCounts.clear();

  DiscountText->node->Parent()->SetActive(config->Discount > 0);
  DiscountText->SetText(PackWorthText(*config));
  SoldoutContainer->SetActive(data->Num >= config->BuyNum);
  AvailableContainer->SetActive(!IsSoldOut());
  SetProps(config->DropItem);
  if (AddIcon) ShowChoiceSlots();
}

void RechargePackageItem::ShowChoiceSlots() {
  propsGroup.clear();
  for (auto& options : config->Value) {
    auto& usable = propsGroup.emplace_back();
    for (auto& option : Utils::SplitStringIntoList('|', options))
      if (IsOfUse(option)) usable.push_back(option);
  }
  // A sold-out card shows only what was chosen: an empty slot would invite to a choice.
  size_t shown = propsGroup.size();
  if (IsSoldOut()) shown = std::min(shown, entry->Items.size());
  AddIcon->SetActive(shown > 0);
  for (size_t i = 0; i < slots.size(); ++i) {
    PropsWithAnim& slot = *slots[i];
    slot.node->SetActive(i < shown);
    if (i >= shown) continue;
    slot.node->Find("ChooseBtn")->SetActive(!IsSoldOut());
    if (IsSoldOut()) {
      slot.SetData(entry->Items[i]->Id, entry->Items[i]->Count);
    } else {
      slot.SetAdd(propsGroup[i]);
    }
  }
}

void RechargePackageItem::Choose() {
  auto second = propsGroup.size() == 2 ? propsGroup[1] : List<std::string>();
  auto* dialog =
      UIManager::Instance().Open<RechargeItemSelectDialogUIContext>(propsGroup[0], second);
  dialog->OnViewCreated(this, [this](RechargeItemSelectDialogUIView* view) {
    view->OnConfirmAction = WhileOpen(
        [this](const std::string& id1, const std::string& id2) { RefreshSelectProps(id1, id2); });
  });
}

void RechargePackageItem::RefreshSelectProps(const std::string& id1, const std::string& id2) {
  SelectedIds.clear();
  SelectedCounts.clear();
  size_t index = 0;
  for (auto& choice : {id1, id2}) {
    if (choice.empty()) break;
    auto parts = Utf8::Split(choice, ',');
    int32_t id = 0;
    int64_t count = 0;
    if (!Utf8::ParseNumber(parts[0], id) || !Utf8::ParseNumber(parts.back(), count)) break;
    slots[index]->SetData(id, count);
    const char* separator = index++ > 0 ? "," : "";
    SelectedIds += separator + std::to_string(id);
    SelectedCounts += separator + std::to_string(count);
  }
}

bool AreCardsTrue(const std::vector<Ptr<DailyRechargeItemData>>& shown,
                  const std::vector<Ptr<DailyRechargeItemData>>& now) {
  return std::ranges::equal(shown, now, [](auto& one, auto& other) {
    return one->Id == other->Id && one->Num == other->Num;
  });
}

void PackCardList::Show(const List<Ptr<DailyRechargeItemData>>& entries) {
  std::vector<Ptr<DailyRechargeItemData>> sorted;
  for (auto& each : entries)
    if (auto& row = Lookup<RechargeConfig>(each->Id); row && IsPackOfUse(*row))
      sorted.push_back(each);
  std::ranges::stable_sort(sorted, {}, [](auto& each) { return each->Id; });
  emptyState->SetActive(sorted.empty());
  if (AreCardsTrue(packs, sorted)) {
    if (!rearranging.Running()) RearrangeList();
    return;
  }

  packs = sorted;
  cards->DestroyChildren();
  for (auto& each : sorted) {
    Node* made = Views::Make(card, cards);
    made->SetName("Pack" + std::to_string(each->Id));
    auto* item = made->Get<RechargePackageItem>();
    item->SetData(each);
    item->BuyBtn->OnClick([this, item] { OnBuy(*item); });
  }
  RearrangeList();
}

void PackCardList::CountPurchase(int32_t packId) {
  auto* item = FindCard(packId);
  if (!item) return;
  ++item->entry->Num;
  item->SetData(item->entry);
  rearranging.Stop();
  rearranging = Start(RearrangeAtRest());
}

Routine PackCardList::RearrangeAtRest() {
  co_await AwaitRest(this);
  RearrangeList();
  StrayTaps::ReplaceRows(cards);
}

RechargePackageItem* PackCardList::FindCard(int32_t packId) const {
  for (Node* child : cards->Children())
    if (auto* item = child->Get<RechargePackageItem>(); item->config->Id == packId) return item;
  return nullptr;
}

bool PackCardList::HasFreePack() const {
  return std::ranges::any_of(cards->Children(), [](Node* child) {
    auto* item = child->Get<RechargePackageItem>();
    return item->config->NowPrice == 0 && !item->IsSoldOut();
  });
}

void PackCardList::RearrangeList() {
  for (Node* child : std::vector(cards->Children()))
    if (child->Get<RechargePackageItem>()->IsSoldOut()) child->SetLast();
}
