/*
 * Fills the cells that show rewards, owned items, pack contents and the sources of an item. List
 * cells remember the entry they show, and their tap handlers and subclasses read its id from
 * there. The cells for choosing add a counter to this and leave the limit to their owner through
 * canChanged. The functions on sources at the end decide whether a row of the guide is painted
 * grey.
 */
#include "features/backpack/ItemCells.h"

#include "data/DataManager.h"
#include "features/backpack/ItemDetailPopups.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Items.h"
#include "foundation/config/Runes.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/TableTexts.h"
#include "progress/EntryLocks.h"
#include "progress/quests/GoToTask.h"
#include "records/Player.h"
#include "records/growth/Runes.h"
#include "ui/UIManager.h"

COMPONENT_SOURCE(BackpackGoodsItem)
COMPONENT_SOURCE(BackpackItem)
COMPONENT_SOURCE(DebrisListItem)
COMPONENT_SOURCE(RunePackItem)
COMPONENT_SOURCE(PropsGuideItem)

void BackpackGoodsItem::OnBind() {
  ElementHost::OnBind();
  // The count is read when the tap comes, so a later SetCount is respected.
  ClickDetailsr->OnClick([this] { OpenDetails(count); });
}

void BackpackGoodsItem::OpenDetails(int64_t quantity) {
  UIManager::Instance().Open<BackpackItemDetailPopupUIContext>(propsConfig, node, quantity);
}

void BackpackGoodsItem::SetGoods(const Ptr<PropsConfig>& item, int64_t amount,
                                 const GoodsState& state) {
  propsConfig = item;
  cell->ShowItem(item);
  SetCount(amount);
  Name->SetText(item ? ItemNameOf(item->Id) : "");
  if (item) Name->SetColor(Utils::ToColor(item->TxtColor));
  if (state.badgeId != EBadgeIDEnum::NONE) Badge->SetBadgeID(state.badgeId);
  SetLock(state.isShowLock);
  SetMask(state.isShowMask);
  SetAnimation(state.animatiorEnum);
}

// Unlike other cells this one writes the count out in full.
void BackpackGoodsItem::SetCount(int64_t value) {
  count = value;
  CountText->SetText(std::to_string(count));
}

// The details button lies over ClickListener, so switching it off is what lets a tap reach the
// claim handler.
void BackpackGoodsItem::SetAnimation(BackpackGoodsAnimatiorEnum animatiorEnum) {
  bool claimable = animatiorEnum == BackpackGoodsAnimatiorEnum::RUN;
  ready->SetActive(claimable);
  if (claimDot) claimDot->SetActive(claimable);
  ClickDetailsr->node->SetActive(!claimable);
}

void BackpackGoodsItem::SetMask(bool received) {
  MaskReceived->SetActive(received);
  ClickListener->SetInteractable(!received);
  // A received item stops its glow, and this also brings the details button back, so a tap still
  // explains the item.
  if (received) SetAnimation(BackpackGoodsAnimatiorEnum::IDLE);
}

// A view without a smallLock shows the lock mask of the inner cell instead.
void BackpackGoodsItem::SetLock(bool locked) {
  (smallLock ? smallLock : cell->LockMask)->SetActive(locked);
  ClickListener->SetInteractable(!locked);
}

int32_t ItemEntry::Id() const {
  // A null row of whatever kind gives 0, which is how the cells recognise an empty socket.
  return std::visit([](auto& known) { return known ? known->Id : 0; }, row);
}

// Filling a cell restarts its glow, so one that stays the same is left alone.
void ItemListCell::Show(const ItemEntry& entry) {
  bool isEmpty = entry.Id() == 0;
  cell->node->SetActive(!isEmpty);
  ClickListener->node->SetActive(!isEmpty);
  // The new entry is stored even when the cell turns empty. An item that returns after an empty
  // socket therefore differs from what was stored, and is filled again.
  if (std::exchange(shown, entry) == entry || isEmpty) return;
  if (auto* item = std::get_if<Ptr<PropsConfig>>(&entry.row))
    return cell->ShowItem(*item, entry.count);

  CellContent content;
  if (entry.count > 0) content.count = std::to_string(entry.count);
  int32_t quality = 0;
  if (auto* dragon = std::get_if<Ptr<DragonGenieConfig>>(&entry.row)) {
    content.icon = (*dragon)->Icon;
    content.border = (*dragon)->QualityIconBackground;
    content.name = Utils::TextOf("DragonGenie", entry.Id(), "_dragon_genie_name");
    quality = (*dragon)->Quality;
  } else {
    // The other two kinds have been ruled out above, so the row must be an inscription here.
    auto& inscription = std::get<Ptr<InscriptConfig>>(entry.row);
    content.icon = inscription->Icon;
    content.border = inscription->Border;
    content.name = Utils::TextOf("InscriptConfig", entry.Id(), "_inscript_name");
    quality = inscription->QualityType;
  }
  cell->Show(content);
  cell->ShowQuality(quality);
}

void DebrisListItem::OnBind() {
  ElementHost::OnBind();
  // A plus asks the owner first and counts only if allowed. A minus counts first and then tells
  // the owner, who can't refuse. The id is read at the tap, so it fits the entry shown at that
  // time.
  AddBtn->OnClick([this] {
    if (canChanged && canChanged(shown.Id(), true)) SetCount(count + 1);
  });
  MinusBtn->OnClick([this] {
    SetCount(count - 1);
    if (canChanged) canChanged(shown.Id(), false);
  });
  SetCount(0);
}

void DebrisListItem::SetCount(int32_t value) {
  count = value;
  CountText->SetText(count);
  // This keeps the count from falling below 0, since the handler of the minus button doesn't check
  // it.
  MinusBtn->SetInteractable(count > 0);
}

void RunePackItem::Show(const ItemEntry& entry) {
  DebrisListItem::Show(entry);
  auto& store = DataManager::Instance();
  auto rune = ConfigManager::Instance().GetSymbolConfigByFragmentId(entry.Id());
  auto owned = store.ServerData ? store.ServerData->SymbolData : nullptr;
  bool hasRune = rune && owned && owned->IsSymbolUnlocked(rune->Id);
  // Set on every call, even when the base class skipped an unchanged entry, because what the
  // player owns may have changed meanwhile. A rune that is unlocked is marked even with 0
  // fragments left.
  OwnIcon->SetActive(hasRune || store.GetPropsCount(entry.Id()) > 0);
}

// An UnlockId of 0 or less means that the source depends on no feature.
bool IsLocked(const PropsGuideConfig& source) {
  return source.UnlockId > 0 && !DataManager::Instance().IsUnlock(Feature(source.UnlockId));
}

bool NeedsGuild(const PropsGuideConfig& source) {
  return Feature(source.UnlockId) == Feature::Guild && Player().UnionId.empty();
}

// A quest source is judged by its task type alone. For others the feature and the guild come
// first, then the activity if the source names one, and otherwise the screen it leads to.
bool IsShut(const PropsGuideConfig& source) {
  if (source.Type == kQuestSource) return IsLocked(source.TaskType);
  if (IsLocked(source) || NeedsGuild(source)) return true;
  return source.ActivityId > 0 ? IsShut(Activity(source.ActivityId)) : IsShut(source.ViewName);
}

void PropsGuideItem::Show(const Ptr<PropsGuideConfig>& source) {
  node->SetName("Source" + std::to_string(source->Id));
  PropName->SetText(Utils::TextOf("PropsGuide", source->Id, "_props_guide_name"));
  PropDesc->SetText(Utils::TextOf("PropsGuide", source->Id, "_props_guide_jumpsname"));
  ClickPropBtn->Show(IsShut(*source) ? ButtonPaint::Grey : ButtonPaint::Own);
}
