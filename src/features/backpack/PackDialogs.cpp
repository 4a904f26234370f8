/*
 * Runs the dialogs in which the player opens packs, either by choosing from the contents or by
 * setting how many to open. OnShow stores the pack and its count, and OnStart builds the matching
 * view from them. Picks are kept in SelectedItemDict, from which the total, the look of the button
 * and the cells' numbers are taken, and Confirm sends them. The subclasses decide which packs they
 * accept, what is listed and which popup explains an entry.
 */
#include "features/backpack/PackDialogs.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/replies/Dragons.h"
#include "engine/ui/ScrollView.h"
#include "features/backpack/ItemDetailPopups.h"
#include "features/runes/RuneInscriptions.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Runes.h"
#include "foundation/utils/Lookups.h"
#include "net/commands/Bag.h"
#include "records/Common.h"
#include "records/ItemUsage.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "ui/UIManager.h"
#include "ui/common/RewardUIView.h"
#include "ui/common/Toast.h"
#include "ui/support/DragonRewards.h"
#include "ui/widgets/ButtonLook.h"
#include "ui/widgets/ChoiceCount.h"

SCREEN_SOURCE(BackpackItemDetailDialogLongUI)
SCREEN_SOURCE(RuneStoreDetailDialogLongUI)

namespace {

// The view gives a list the most height that it may have.
void ShrinkToContent(Node* list) {
  // The list can only get smaller: with 600 allowed and 250 of content it becomes 250, and with
  // 900 of content it stays at 600.
  float content = list->Get<ScrollView>()->Content()->Size().y;
  list->SetSize(1, std::min(list->Size().y, content));
}

// Pairs each id with the number at the same index. Ids that the table lacks are left out without
// shifting the rest: if the second of three is unknown, the third still gets the third number.
template <class Row>
std::vector<ItemEntry> ContentsOf(const PropsConfig& pack) {
  std::vector<ItemEntry> entries;
  for (size_t i = 0; i < pack.BoxItem.size(); ++i)
    if (auto& row = Lookup<Row>(pack.BoxItem[i]))
      entries.push_back({row, Utils::TryGetValue(pack.BoxItemNum, int32_t(i))});
  return entries;
}

RewardList DragonRewards(const List<Ptr<AssertUpdate>>& granted) {
  RewardList rewards;
  for (auto& each : granted) AddDragonReward(rewards, each->Id, each->Count);
  return rewards;
}

void ShowGranted(const PropsConfig& pack, const List<Ptr<AssertUpdate>>& granted) {
  constexpr int32_t kListMode = 0;
  // Random inscriptions have a reward screen of their own, which takes the granted list directly.
  // The other packs turn it into rewards first.
  if (UsageOf(pack) == ItemUsage::RandomInscriptions) {
    UIManager::Instance().Open<RuneInscriptRewardUIContext>(kListMode, granted);
    return;
  }
  RewardList rewards = IsDragonPack(pack) ? DragonRewards(granted) : RewardList(granted);
  // Rewards from rune packs are shown without an item background.
  if (IsRunePack(pack))
    for (auto& reward : rewards) reward->itemBg.clear();
  ShowRewards(rewards);
}

}  // namespace

void PackDialog::OnShow(Ptr<PropsConfig> pack, int64_t owned) {
  // Both are stored before the check, as OnStart and the subclasses read them. A null pack closes
  // the dialog silently, while one that this dialog can't open is reported first.
  config = pack;
  maxCount = owned;
  if (config && CanOpen(*config)) return;
  if (config) Toast::Show("Backpack/illegal_pack", config->UsageType);
  Close();
}

void PackDialog::OnStart() {
  header->Show(config, maxCount);
  ConfirmBtn->OnClick([this] { Confirm(); });
  bool isChoice = IsChoicePack(*config);
  SelectContainer->SetActive(isChoice);
  RandomContainer->SetActive(!isChoice);
  isChoice ? BuildChoiceView() : BuildRandomView();

  // Only one of the two lists is in use, the one whose container was just made visible.
  auto& list = isChoice ? selectItems : randomItems;
  list.OnTap("ClickListener", [this](const ItemEntry& entry) {
    OpenDetailPopup(Button::Of(Acting::Now())->node, entry);
  });
  // The fill has to come first, since the list is shrunk to the height of its content.
  FillContents();
  ShrinkToContent(list->node);

  // The packs may be open already although the reply got lost, and a second tap would open more.
  AddGlobalEvent(EventOf(GameEventDef::EVNET_UPDATE_PROPS, config->Id), [this] {
    // Only a drop below the count at opening closes the dialog. Opened with 5 packs, it closes at
    // 4 but stays open at 6.
    if (Player().GetPropsCount(config->Id) < maxCount) Close();
  });
}

// The handler is attached before the limit is set, so that a change of the count caused by the
// limit also reaches the text.
void PackDialog::BuildRandomView() {
  quantity->OnChange(
      [this](int64_t count) { RandomCountText->SetText(Localize("Common/quantity", count)); });
  quantity->SetLimit(maxCount);
}

void PackDialog::BuildChoiceView() {
  ConfirmBtn->node->Get<ButtonLook>()->ShowChosen(false);
  if (config->BoxItem.IsNone()) return;
  selectedText->SetText(Localize("Backpack/selected", 0, maxCount));
  // The number is restored from the picks at each fill, because a filter can put another entry
  // into the same cell. The cast throws if the view gives this list cells without a counter.
  selectItems.OnFill([this](ItemListCell& cell, const ItemEntry& entry) {
    auto& choice = dynamic_cast<DebrisListItem&>(cell);
    auto pick = std::ranges::find(SelectedItemDict, entry.Id(), &Pick::id);
    choice.SetCount(pick == SelectedItemDict.end() ? 0 : pick->count);
    choice.canChanged = [this](int32_t id, bool plusOne) { return ItemCanChanged(id, plusOne); };
  });
}

// Also runs when the rune filter changes, so the new selection is shown from its beginning.
void PackDialog::FillContents() {
  auto& list = IsChoicePack(*config) ? selectItems : randomItems;
  list.ShowInOrder(Contents());
  list->ScrollToStart();
}

// Keeps the picks of all entries together within the number of packs: with 3 packs, two of one
// entry and one of another leave no room for a fourth. The cell changes its own number, while this
// updates the total.
bool PackDialog::ItemCanChanged(int32_t propsId, bool plusOne) {
  if (plusOne && Count() >= maxCount) {
    Toast::Show("Backpack/all_selected");
    return false;
  }
  auto pick = std::ranges::find(SelectedItemDict, propsId, &Pick::id);
  // The first change of an entry is a plus, since its minus button is off at 0. An entry that
  // falls back to 0 stays in the list and is skipped by Confirm.
  if (pick == SelectedItemDict.end()) {
    SelectedItemDict.push_back({propsId, 1});
  } else {
    pick->count += plusOne ? 1 : -1;
  }
  ChoiceCount::Show(*selectedText, ChangedPicksLine(Count()), Count() == maxCount);
  ConfirmBtn->node->Get<ButtonLook>()->ShowChosen(Count() > 0);
  return true;
}

std::string PackDialog::ChangedPicksLine(int64_t picked) const {
  return Localize("Backpack/selected", picked, maxCount);
}

// For a random pack the number comes from the quantity control. For a choice pack it is the sum of
// all picks, including those that the filter hides at the moment.
int64_t PackDialog::Count() const {
  if (!IsChoicePack(*config)) return quantity->Count();
  int64_t picked = 0;
  for (const Pick& pick : SelectedItemDict) picked += pick.count;
  return picked;
}

void PackDialog::Confirm() {
  if (Count() == 0) return Toast::Show("Backpack/nothing_selected");
  // Checked before anything is sent, and with as many slots as packs to be opened.
  if (IsDragonPack(*config) && FreeDragonSlots(Player().DragonData) < Count())
    return Toast::Show("Backpack/no_dragon_slots");

  // Ids and counts follow each other in one flat list: two of 7 and one of 9 become 7, 2, 9, 1.
  // For a random pack the list stays empty.
  List<int32_t> selections = kEmpty;
  for (const Pick& pick : SelectedItemDict) {
    if (pick.count == 0) continue;
    selections.push_back(pick.id);
    selections.push_back(pick.count);
  }
  // The update event may close the dialog before the reply arrives. The callback therefore holds
  // the pack and the dragon data itself, and reaches the dialog only through WhileOpen.
  auto onOpened =
      [pack = config, bag = Player().DragonData,
       close = WhileOpen([this] { Close(); })](const List<Ptr<AssertUpdate>>& granted) mutable {
        if (IsDragonPack(*pack)) ReserveDragonSlots(granted, bag);
        close();
        // The rewards open after the dialog has closed. An empty grant shows nothing.
        if (!granted.empty()) ShowGranted(*pack, granted);
      };
  Commands::UseProps(config->Id, Count(), selections, std::move(onOpened));
}

bool BackpackItemDetailDialogLongUIView::CanOpen(const PropsConfig& pack) const {
  return IsGiftPack(pack);
}

// The ids in a pack belong to different tables, so the kind of pack decides where they are looked
// up.
std::vector<ItemEntry> BackpackItemDetailDialogLongUIView::Contents() const {
  if (IsDragonPack(*config)) return ContentsOf<DragonGenieConfig>(*config);
  if (UsageOf(*config) == ItemUsage::RandomInscriptions) return ContentsOf<InscriptConfig>(*config);
  return ContentsOf<PropsConfig>(*config);
}

// No quantity is passed, so the popup hides its amount line.
void BackpackItemDetailDialogLongUIView::OpenDetailPopup(Node* cell, const ItemEntry& entry) const {
  UIManager::Instance().Open<BackpackItemDetailPopupUIContext>(entry.row, cell);
}

void RuneStoreDetailDialogLongUIView::OnStart() {
  PackDialog::OnStart();
  // The base class has filled the list once by now. From here on a change of the filter fills it
  // again.
  filter->OnChange([this](int32_t) { FillContents(); });
}

bool RuneStoreDetailDialogLongUIView::CanOpen(const PropsConfig& pack) const {
  return IsRunePack(pack);
}

std::vector<ItemEntry> RuneStoreDetailDialogLongUIView::Contents() const {
  int32_t type = filter->SelectedIndex();
  std::vector<ItemEntry> fragments;
  for (const ItemEntry& entry : ContentsOf<PropsConfig>(*config)) {
    auto rune = ConfigManager::Instance().GetSymbolConfigByFragmentId(entry.Id());
    // Type 0 lets everything through, and a fragment without a known rune passes every filter.
    // Only the row is copied, so the count is 0 and the cell shows none.
    if (type == 0 || !rune || rune->Type == type) fragments.push_back({entry.row});
  }
  return fragments;
}

// The row must be an item here, as Contents looks up nothing else.
void RuneStoreDetailDialogLongUIView::OpenDetailPopup(Node* cell, const ItemEntry& entry) const {
  UIManager::Instance().Open<RuneStoreItemDetailPopupUIContext>(
      std::get<Ptr<PropsConfig>>(entry.row), cell);
}

// Replaces the sentence of the base class with a short form, such as 2/5, once a pick has changed.
std::string RuneStoreDetailDialogLongUIView::ChangedPicksLine(int64_t picked) const {
  return Format("{0}/{1}", picked, maxCount);
}
