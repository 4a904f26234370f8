/*
 * Runs the mine's main screen: taps and server events come in, and the shaft, the treasure slots,
 * the skills and the level bar are redrawn from Mine::Owned(). A dig swings the hammer, sends the
 * request and starts FinishDig, which waits for the animations, scrolls new rows in, offers a
 * found part and then takes up a tap made meanwhile. The reply's events run beside that routine
 * and time their effects by the hammer. Automatic digging is left to MinecavesAutoDigManager,
 * whose events use the same hammer and dig routine here.
 */
#include "features/mine/MinecavesMapUIView.h"

#include <algorithm>

#include "data/DataManager.h"
#include "engine/base/Acting.h"
#include "features/hero/DragonMasterMainUIView.h"
#include "features/mine/MineRequests.h"
#include "features/mine/MinecavesAutoDigManager.h"
#include "features/mine/MinecavesAutoUIView.h"
#include "features/mine/MinecavesChangeUIView.h"
#include "features/mine/MinecavesCollectionUIView.h"
#include "features/mine/MinecavesOpenUIView.h"
#include "features/mine/MinecavesPopups.h"
#include "features/mine/MinecavesUpgradeUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "foundation/config/TreasureMine.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "progress/UnlockManager.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "ui/AudioManager.h"
#include "ui/OpenScreen.h"
#include "ui/Turns.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"
#include "ui/widgets/ButtonLook.h"

COMPONENT_SOURCE(MinecavesTreasureItem)
COMPONENT_SOURCE(MinecavesSkillItem)
SCREEN_SOURCE(MinecavesMapUI)

using namespace GameEventDef;

namespace {

constexpr int32_t kMastersRunesTab = 2;

// Either the card or the unlocked feature is enough. The button's action and its lock picture both
// ask here, so they can't disagree.
bool CanDigAutomatically() {
  return Player().GotLifelongCard || UnlockManager::Instance().IsUnlock(Feature::AutoDigging);
}

}  // namespace

void MinecavesTreasureItem::OnBind() {
  ElementHost::OnBind();
  // Connected once; the handler reads `part` at the moment of the tap, so Show only has to replace
  // that field.
  btnOpt->OnClick([this] {
    if (part) UIManager::Instance().Open<MinecavesInfoDetailUIContext>(part);
  });
}

void MinecavesTreasureItem::Show(const TreasureConfig& slot, const Mine::Part& worn) {
  part = worn;
  bool isLocked = Mine::Owned().Level < slot.UnlockSlo;
  lockGroup->SetActive(isLocked);
  txtLock->SetText(Localize("Mine/unlock_level", slot.UnlockSlo));
  // A locked slot shows its lock instead of the empty text, and a worn part rules the empty text
  // out.
  txtEmpty->SetActive(!isLocked && !part);
  btnOpt->SetInteractable(bool(part));
  txtName->SetText(Mine::SlotName(part ? part->ConfigId : slot.Id));
  txtLevel->SetText(part ? Utils::LevelText(part->Level) : "");
  if (part) return Mine::ShowPartIcon(*part, imgIcon, imgBorder);
  imgIcon->node->SetActive(false);
  imgBorder->SetSprite("cell_empty");
}

// A missing skill and a skill without a row in the tables are treated alike: the whole item
// disappears.
void MinecavesSkillItem::Show(const Ptr<TreasureData::TreasureSkillData>& skill) {
  auto row = skill ? Lookup<TreasureSkillConfig>(skill->SkillId) : nullptr;
  node->SetActive(bool(row));
  if (!row) return;
  imgIcon->SetSprite(row->SuitIcon);
  txtName->SetText(Mine::SkillName(row->Id));
  txtCount->SetText(Format("{0}/{1}", skill->Level, row->MaxLevel));
}

void MinecavesMapUIView::OnStart() {
  ConnectButtons();
  ListenToDigs();
  ListenToPanels();
  // The mine as it was last seen stands in until the reply.
  if (Mine::Owned().Level > 0) {
    ShowMine();
    OnSkillUpdateHandler();
    OnExpUpdateHandler();
  }
  MineRequests::Instance().Reload();
}

// Automatic digging plays on this screen's shaft, so it ends with the screen.
void MinecavesMapUIView::Dispose() { MinecavesAutoDigManager::Instance().StopAuto(); }

void MinecavesMapUIView::ConnectButtons() {
  shaft->OnGridClick = [this](int32_t x, int32_t y) { OnGridClick(x, y); };
  btnAttrTips->OnClick(OpenScreen<MinecavesAttributeDetailUIContext>);
  btnExoticBook->OnClick(OpenScreen<MinecavesCollectionUIContext>);
  btnSwitchMap->OnClick(OpenScreen<MinecavesChangeUIContext>);
  btnUpgrateHammer->OnClick(OpenScreen<MinecavesUpgradeUIContext>);
  btnAuto->OnClick([this] { OnAutoButton(); });
  btnUseFuyun->OnClick([this] {
    auto* dialog = UIManager::Instance().Open<FuyunConfirmDialogUIContext>();
    dialog->OnViewCreated(this, [](FuyunConfirmDialogUIView* view) {
      view->ActionCallback = [](bool isConfirmed) {
        if (!isConfirmed) return;
        UIManager::Instance().Open<DragonMasterMainUIContext>(kMastersRunesTab);
      };
    });
  });
}

void MinecavesMapUIView::ListenToDigs() {
  // While a dig runs, FinishDig makes this call itself once the rows have stopped scrolling.
  // Reacting here as well would cover the shaft too early.
  AddGlobalEvent(EVENT_MINECAVES_TEMP_UPDATE, [this] {
    if (!dig.Running() && Mine::PendingPart()) RevealInTurn();
  });
  // The reply may arrive before the hammer has landed, so the block is told how long to wait
  // before it changes.
  AddGlobalEvent(EVENT_MINECAVES_GRIDS_STATE, [this](int32_t x, int32_t y, int32_t type) {
    if (auto* grid = shaft->GridAt(x, y))
      grid->SetGridType(type, shaft->hammer->SecondsUntilStrike());
  });
  // The rows are only queued here. Starting FinishDig afresh makes it wait for the current blow
  // and then scroll them in.
  AddGlobalEvent(EVENT_MINECAVES_GRIDS_ADD, [this](int32_t count) {
    shaft->QueueLines(count);
    BeginDig();
  });
  AddGlobalEvent(EVENT_MINECAVES_SHOW_DIG_RESULT,
                 [this](const Mine::DigResult& result) { OnShowDigResultHandler(result); });
  // The part flies from the burst block to the slot of its type; a type without a slot gets just
  // the sound.
  AddGlobalEvent(EVENT_MINECAVES_SETUP_ITEM, [this](const Mine::Part& part) {
    AudioManager::Instance().PlaySound(Sound::Wear);
    if (Node* slot = SlotOf(part->Type)) shaft->gridEffect->FlyPartTo(*part, *slot);
  });
  AddGlobalEvent(EVENT_MINECAVES_FORGET, [this](int32_t dust) { OnShowFuyunFlyHandler(dust); });

  // The manager gets the shaft to dig in and reports its choices through the result event below,
  // which only swings the hammer here.
  AddGlobalEvent(EVENT_MINECAVES_MAP_AUTO_DIG,
                 [this] { MinecavesAutoDigManager::Instance().StartAuto(*shaft); });
  Shows(EVENT_MINECAVES_MAP_AUTO_STATE, [this] { ShowAutoState(); });
  AddGlobalEvent(EVENT_MINECAVES_MAP_AUTO_RESULT,
                 [this](int32_t x, int32_t y) { PlayHammer(x, y); });
}

void MinecavesMapUIView::ListenToPanels() {
  AddGlobalEvent(EVENT_MINECAVES_DATA_UPDATE, [this] { ShowMine(); });
  // The player's new state says nothing about the mine.
  AddGlobalEvent(EVENT_PLAYERDATA_INIT, [] { MineRequests::Instance().Reload(); });
  // The bonus figures are redrawn together with the worn parts.
  AddGlobalEvent(EVENT_MINECAVES_TREASUREITEMS_UPDATE, [this] {
    UpdateTreasureItems();
    OnAtrributeUpdateHandler();
  });
  AddGlobalEvent(EVENT_MINECAVES_SKILL_UPDATE, [this] { OnSkillUpdateHandler(); });
  AddGlobalEvent(EVENT_MINECAVES_MAP_UPDATE, [this] { OnMapUpdateHandler(); });
  // A new level can open slots, because each slot compares the mine's level with its UnlockSlo.
  AddGlobalEvent(EVENT_MINECAVES_EXP_UPDATE, [this] {
    OnExpUpdateHandler();
    UpdateTreasureItems();
  });
}

// Stopping comes before the unlock check, so a running automatic dig can be ended in any case.
void MinecavesMapUIView::OnAutoButton() {
  auto& automatic = MinecavesAutoDigManager::Instance();
  if (automatic.IsAuto()) return automatic.StopAuto();
  if (!CanDigAutomatically()) return Toast::ShowUnlockToast(Feature::AutoDigging);
  UIManager::Instance().Open<MinecavesAutoUIContext>();
}

// Decides what a tap on a block does. The checks go from what forbids a dig for now, through a
// part that awaits a decision, to the cost in hammers; only then is a request sent.
void MinecavesMapUIView::OnGridClick(int32_t x, int32_t y) {
  auto& automatic = MinecavesAutoDigManager::Instance();
  // During automatic digging the player may dig by hand only while it rests.
  if (automatic.IsAuto() && !automatic.IsResting()) return;
  // Rows that wait to scroll in have moved the server's window already.
  if (shaft->IsDigUnderWay() || shaft->HasQueuedLines()) {
    Ref<MinecavesGrid> grid = shaft->GridAt(x, y);
    // Remembers the tap for DigNext, each block once. Without a running routine nobody would take
    // up the list, so the tap gets only the toast.
    if (dig.Running() && !std::ranges::count(next, grid)) next.push_back(grid);
    return Toast::Show("Mine/excavating");
  }
  if (Mine::PendingPart()) {
    // A FinishDig that still waits for the scroll would otherwise go on to reveal the same part.
    dig.Stop();
    // While automatic digging rests, the screen is to close after one decision instead of showing
    // the next part.
    UIManager::Instance().Open<MinecavesOpenUIContext>(!automatic.IsAuto());
    return;
  }
  // The cost belongs to the block, so different blocks may need different numbers of hammers.
  // Without enough of them neither swing nor request follows.
  if (auto* grid = shaft->GridAt(x, y))
    if (!GetPropsCountIsMeet(Props::Hammer, grid->CostHammer(), true)) return;
  // Swings before the request goes out, because the handlers of the reply ask this hammer how long
  // it still needs.
  PlayHammer(x, y);
  MineRequests::Instance().Dig(x, y);
  BeginDig();
}

void MinecavesMapUIView::PlayHammer(int32_t x, int32_t y) {
  if (auto* grid = shaft->GridAt(x, y)) shaft->hammer->ShowHammer(*grid->node);
}

void MinecavesMapUIView::BeginDig() {
  // Only one FinishDig may run; two would both scroll the shaft and both start on the remembered
  // taps.
  dig.Stop();
  dig = Start(FinishDig());
}

Routine MinecavesMapUIView::FinishDig() {
  // The reply's remaining events still speak of the window before the scroll.
  co_await NextFrame();
  while (shaft->IsDigUnderWay()) co_await NextFrame();
  // Waits until the dig is over, since moving the rows earlier would pull the bursting block away
  // from its effect.
  shaft->DoAddLine();
  // What has scrolled away will show another block.
  std::erase_if(next, [](auto& grid) { return !grid->CanBeDug(); });
  while (shaft->IsScrolling()) co_await NextFrame();
  RevealInTurn();
  // Runs apart from `dig`, so stopping that handle doesn't end the wait for the player's decision.
  if (!next.empty()) Start(DigNext());
}

// What the player has found comes first.
Routine MinecavesMapUIView::DigNext() {
  while (Mine::PendingPart()) co_await NextFrame();
  // ShowMine may have emptied the list while this routine waited.
  if (next.empty()) co_return;
  Ref<MinecavesGrid> wanted = next.front();
  // Takes one block per finished dig. Of three remembered taps, two stay in the list for a later
  // FinishDig.
  next.erase(next.begin());
  wanted->Dig();
}

void MinecavesMapUIView::RevealInTurn() {
  // Both the event for a pending part and FinishDig lead here, so a reveal that already waits for
  // its turn is left alone.
  if (reveal.Running()) return;
  Acting byItself{Cause()};  // the player goes on digging meanwhile
  reveal = Start(AwaitReveal());
}

// The turn may come much later, so RevealIfDue checks the pending part and the automatic state
// only then.
Routine MinecavesMapUIView::AwaitReveal() {
  co_await AwaitTurn(this, Turn::Piece);
  RevealIfDue();
}

void MinecavesMapUIView::RevealIfDue() {
  if (Mine::PendingPart() && !MinecavesAutoDigManager::Instance().IsAuto())
    UIManager::Instance().Open<MinecavesOpenUIContext>();
}

// Of several parts the last one is shown, and of several items the first.
void MinecavesMapUIView::OnShowDigResultHandler(const Mine::DigResult& result) {
  auto* grid = shaft->GridAt(result->X, result->Y);
  if (!grid) return;
  MinecavesGridEffect::Find find;
  for (auto& part : result->Treasure) {
    if (!SlotOf(part->Type)) break;
    find.part = part;
  }
  // An item is shown only when the dig brought no part at all, so the two never share the block.
  if (result->Treasure.empty() && !result->Assets.empty()) {
    find.asset = result->Assets[0];
    // Gold and gems fly to their bars. Other items get no target and just rise above the block.
    if (find.asset->Id == Props::Gold) find.assetTarget = _goldBarContent.Get();
    if (find.asset->Id == Props::Gems) find.assetTarget = _diamondBarContent.Get();
  }
  shaft->gridEffect->Play(*grid->node, find, shaft->hammer->SecondsUntilStrike());
}

// The discarded part vanishes at once, and the dust that it became flies to the button where it is
// used.
void MinecavesMapUIView::OnShowFuyunFlyHandler(int32_t amount) {
  shaft->gridEffect->HidePart();
  Toast::Show("Mine/dust_gained", amount);
  runeYunGetContent->FlyTo(*btnUseFuyun->node);
}

void MinecavesMapUIView::ShowMine() {
  // The remembered taps refer to blocks of the shaft that is about to be rebuilt.
  next.clear();
  shaft->Rebuild();
  UpdateTreasureItems();
  OnMapUpdateHandler();
  OnAtrributeUpdateHandler();
}

void MinecavesMapUIView::UpdateTreasureItems() {
  // The layout sets the number of slots: the loop ends at the first missing child. A slot without
  // a row in the tables is hidden.
  for (int32_t type = 0; Node* slot = SlotOf(type); ++type) {
    auto row = ConfigManager::Instance().GetConfigByIndex<TreasureConfig>(type);
    slot->SetActive(bool(row));
    auto worn = FirstWith(&TreasureData::TreasurePart::Type, type, Mine::Owned().Parts);
    if (row) slot->Get<MinecavesTreasureItem>()->Show(*row, worn);
  }
}

// The children count from 1 and the data from 0, so "skill_1" shows entry 0.
void MinecavesMapUIView::OnSkillUpdateHandler() {
  for (int32_t i = 0; Node* item = skills->Child(Format("skill_{0}", i + 1)); ++i)
    item->Get<MinecavesSkillItem>()->Show(Utils::TryGetValue(Mine::Owned().TreasureSkillData, i));
}

// Here the children count from 0, and the number in the name is itself the value of BonusTypeEnum.
void MinecavesMapUIView::OnAtrributeUpdateHandler() {
  for (int32_t i = 0; Node* item = attributes->Child(Format("attribute_{0}", i)); ++i)
    item->GetInChildren<Text>()->SetText(
        AttributeOverview::ValueText(Mine::Owned().AttributeInfo, BonusTypeEnum(i)));
}

void MinecavesMapUIView::OnExpUpdateHandler() {
  auto& mine = Mine::Owned();
  auto& row = Lookup<TreasureLevelConfig>(mine.Level);
  int32_t needed = row ? row->LevelupExp : 0;
  txtLevel->SetText(Utils::LevelText(mine.Level));
  // With 30 of 120 points the bar is a quarter full. A level without a row, or one that needs no
  // points, shows a full bar and avoids a division by zero.
  imgExpBar->SetFillAmount(needed > 0 ? float(mine.TotalExp) / float(needed) : 1);
  txtExp->SetText(row ? Format("{0}/{1}", mine.TotalExp, needed) : "");
}

void MinecavesMapUIView::OnMapUpdateHandler() {
  auto& row = Lookup<TreasureMapConfig>(Mine::Owned().MapType);
  // An unknown map leaves the previous background, vines and name in place.
  if (!row) return;
  imgBackground->SetSprite(row->MapBgName);
  shaft->ShowVines(row->BarName);
  txtCaveName->SetText(Utils::TextOf("Common", row->Id, "_cave_name"));
}

// Resting still counts as automatic: the text says so and the indicator goes out, but a tap on the
// button stops it.
void MinecavesMapUIView::ShowAutoState() {
  auto& automatic = MinecavesAutoDigManager::Instance();
  bool isAuto = automatic.IsAuto(), rests = automatic.IsResting();
  autoIndicator->SetActive(isAuto && !rests);
  bool isLocked = !CanDigAutomatically();
  autoLock->SetActive(isLocked);
  btnAuto->node->Get<ButtonLook>()->Show(isLocked ? ButtonPaint::Grey : ButtonPaint::Own);
  txtAuto->SetText(Localize(rests ? "Mine/resting" : isAuto ? "Mine/stop" : "Mine/auto"));
}

Node* MinecavesMapUIView::SlotOf(int32_t type) const {
  // Type 0 is "treasureItem_1". The sum is made in 64 bits, so even the largest type can't
  // overflow.
  return treasureSlots->Child(Format("treasureItem_{0}", int64_t(type) + 1));
}
