/*
 * Lists the magic circles and either puts the selected one into battle or buys it first. The
 * selection lives in CurrBattleCircleId, and Select redraws the marks, bonus, price and buttons
 * from it and from the stored record. It therefore runs again after a purchase and when the
 * player's data is loaded anew.
 */
#include "features/tower/DungeonFazhenUIView.h"

#include <algorithm>
#include <functional>

#include "data/DataManager.h"
#include "data/EventManager.h"
#include "features/circles/Circles.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "net/commands/Goddesses.h"
#include "records/Lookup.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(DungeonFazhenName)
SCREEN_SOURCE(DungeonFazhenUI)

namespace {

bool OwnsCircle(int32_t id) {
  return std::ranges::count(Circles::Stored()->UnlockCircleIds, id) > 0;
}

// Puts the circle into battle, also if the player has closed the screen meanwhile.
void SetUp(const Ptr<MagicCircleConfig>& circle, bool wasBought, std::function<void()> onSetUp) {
  // Nothing is sent for the circle already in battle, and onSetUp isn't called either.
  if (circle->Id == Circles::Stored()->BattleCircleId) return;
  Commands::SetupMagicCircle(circle->Id, [circle, wasBought, onSetUp] {
    Toast::Show(wasBought ? "Common/unlock_switch_stone" : "Common/switch_stone");
    EventManager::PushEventWithCommon("adven_use_magic_stone",
                                      {{"magic_stone", Circles::NameOf(circle->Id)},
                                       {"price", int64_t(wasBought ? circle->CostDiamond : 0)}});
    onSetUp();
  });
}

}  // namespace

void DungeonFazhenName::Show(const Ptr<MagicCircleConfig>& circle) {
  ItemID = circle->Id;
  icon->SetSprite(circle->IconName);
  Name->SetText(Circles::NameOf(ItemID));
  MaskLocked->SetActive(!OwnsCircle(ItemID));
}

void DungeonFazhenUIView::OnStart() {
  NextBtn->OnClick([this] {
    if (auto circle = SelectedRow()) SetUp(circle, false, WhileOpen([this] { Close(); }));
  });
  unlockBtn->OnClick([this] { Unlock(); });
  FazhenLayout.OnTap([this](const Ptr<MagicCircleConfig>& circle) { Select(circle->Id); });
  FazhenLayout.OnFill([this](DungeonFazhenName& cell, const Ptr<MagicCircleConfig>&) {
    cell.CheckSelected(CurrBattleCircleId);
  });
  FazhenLayout.Show(ConfigManager::Instance().GetList<MagicCircleConfig>());
  Select(Circles::Stored()->BattleCircleId);
  AddGlobalEvent(GameEventDef::EVENT_PLAYERDATA_INIT, [this] { Select(CurrBattleCircleId); });
}

// A circle may be named by its id or by its index.
Ptr<MagicCircleConfig> DungeonFazhenUIView::SelectedRow() const {
  // The remainder is the same for both forms: index 3 and kIdOfIndexZero + 3 both lead to the row
  // kIdOfIndexZero + 3. The initial -1 and a remainder of 0 give no circle.
  int32_t index = CurrBattleCircleId % MagicCircle::kIdOfIndexZero;
  return index > 0 ? Lookup<MagicCircleConfig>(MagicCircle::kIdOfIndexZero + index) : nullptr;
}

void DungeonFazhenUIView::Select(int32_t circleId) {
  // Set before the refresh, because the fill handler reads it to mark the selected cell.
  CurrBattleCircleId = circleId;
  FazhenLayout.Refresh();
  auto circle = SelectedRow();
  std::string bonus = FloatExtensions::ToPercentage(Circles::Stored()->SpecifyAnt);
  std::string resistance =
      circle ? Circles::ResistanceName(circle->Id - MagicCircle::kIdOfIndexZero) : "";
  BuffText->SetText(circle ? Utils::GainText(resistance, bonus) : Localize("Common/no_bonus"));
  // For an existing circle exactly one of the three controls shows: in use, owned but not in use,
  // or still to be bought.
  bool isInUse = circleId == Circles::Stored()->BattleCircleId;
  InUseBtn->SetActive(circle && isInUse);
  NextBtn->node->SetActive(!isInUse && OwnsCircle(circleId));
  unlockBtn->node->SetActive(!isInUse && !OwnsCircle(circleId));
  if (circle) costText->ShowCost(Props::Gems, circle->CostDiamond);
}

void DungeonFazhenUIView::Unlock() {
  auto circle = SelectedRow();
  if (!circle) return;
  // These two touch the view and so are bound to its being open. The reply handler below holds no
  // view itself, which lets the set-up follow the purchase even after the screen has closed.
  std::function<void()> showOwned = WhileOpen([this] { Select(CurrBattleCircleId); });
  std::function<void()> showInUse =
      WhileOpen([this] { Select(Circles::Stored()->BattleCircleId); });
  Circles::Buy(*circle, [circle, showOwned, showInUse] {
    showOwned();
    // Ownership is read from the record again, so a circle that it doesn't list is not put into
    // battle.
    if (OwnsCircle(circle->Id)) SetUp(circle, true, showInUse);
  });
}
