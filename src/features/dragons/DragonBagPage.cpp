/*
 * Shows the dragon bag as a list of slots above the sheet and the actions of one selected dragon.
 * BattleDragonId holds the number of that selection, while the dragon in battle is
 * Bag().InBattleDragonId. Refresh first rebuilds the slots, which also repairs the selection, and
 * then fills the sheet from it. Buttons look the dragon up anew at each tap, and actions send a
 * command or open a screen by number, so no dragon object is kept as the selection.
 */
#include "features/dragons/DragonBagPage.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/EventManager.h"
#include "features/dragons/DragonBag.h"
#include "features/dragons/DragonCollectionUIView.h"
#include "features/dragons/DragonConfirmations.h"
#include "features/dragons/DragonCooperateUIView.h"
#include "features/dragons/DragonEatUIView.h"
#include "features/dragons/DragonSkillLists.h"
#include "features/dragons/DragonTexts.h"
#include "features/dragons/DragonUpgradeUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Numbers.h"
#include "net/commands/Dragons.h"
#include "progress/guide/GuideManager.h"
#include "records/growth/Dragon.h"
#include "ui/OpenScreen.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"
#include "ui/support/ShowRefusalThen.h"
#include "ui/widgets/ButtonLook.h"

COMPONENT_SOURCE(DragonSlot)
COMPONENT_SOURCE(DragonCooprateView)
COMPONENT_SOURCE(DragonBagPage)

using Dragons::Bag;

namespace {

constexpr int32_t kMostSlots = 1000;  // whatever the server says

// Compares numbers, so unlike Dragons::SuggestsUpgrade it would also work on a copy of the dragon.
bool IsDeployed(const DragonDetail& dragon) { return dragon.Number() == Bag().InBattleDragonId; }

}  // namespace

std::string DragonSlot::Place::RowId() const { return dragon ? dragon->Id : ""; }

void DragonSlot::Show(const Place& place, int32_t index) {
  node->SetName("DragonSlot(Clone)" + std::to_string(index));
  DragonContainer->SetActive(bool(place.dragon));
  EmptyContainer->SetActive(!place.dragon && place.price < 1);
  // A price of 1 or more marks the place that is for sale. RefreshDragonSlots gives such a place
  // no dragon, so just one of the three containers is on.
  UnlockContainer->SetActive(place.price >= 1);
  if (place.price >= 1)
    unlockMaterialCount->ShowCost(Bag().BagSize->BuyBagSlotPropsId, place.price);
  if (place.dragon) ShowDragon(*place.dragon);
}

void DragonSlot::ShowDragon(DragonDetail& dragon) {
  Dragons::ShowHead(DragonIcon, SlotBackground, dragon.GetConfig());
  levelText->SetText(Utils::LevelText(dragon.Level));
  StarsWhole->Stars(dragon.Star);
  LockIcon->SetActive(dragon.IsLock);
  InBattleIcon->SetActive(IsDeployed(dragon));
  // The honey dot can fall on the deployed dragon or on its partner; the star dot is limited to
  // the deployed one.
  Reddot->SetActive(Dragons::SuggestsUpgrade(dragon) ||
                    (IsDeployed(dragon) && Bag().SuggestsStarUp(dragon)));
}

void DragonCooprateView::Show(const Ptr<DragonDetail>& partner, bool suggestsOne) {
  Dragons::ShowHead(DragonIcon, DragonIconBg, partner ? partner->GetConfig() : nullptr);
  EmptyIcon->SetActive(!partner);
  // A partner hides the badge whatever the caller suggests.
  badge->SetActive(!partner && suggestsOne);
}

void DragonBagPage::OnStart() {
  // Reads the selection whenever a slot is filled, which is why Select must refresh the slots
  // after changing BattleDragonId.
  slots.OnFill([this](DragonSlot& slot, auto& place) {
    slot.SelectedBg->SetActive(place.dragon && place.dragon->Number() == BattleDragonId);
  });
  // Dereferences the dragon unchecked, so PopupClick must be tappable only in a slot that holds
  // one.
  slots.OnTap("PopupClick", [this](auto& place) { Select(*place.dragon); });
  slots.OnTap("AddBtn", [this](auto&) { ShowCaptureTab(); });
  slots.OnTap("UnlockBtn", [](auto&) { Dragons::AskToBuySlot(); });
  firstDragonBtn->OnClick([this] { ShowCaptureTab(); });
  CollectionBtn->OnClick(OpenScreen<DragonCollectionUIContext>);
  SkillDetailBtn->OnClick(OpenScreen<DragonSkillDetailUIContext>);
  LockObject->OnChange([this](bool isLocked) { SendLock(isLocked); });
  OnSelected(UpBtn, &DragonBagPage::Deploy);
  OnSelected(UpgradeBtn, &DragonBagPage::Upgrade);
  OnSelected(EatBtn, &DragonBagPage::OpenStarUp);
  OnSelected(partnerBtn, &DragonBagPage::OpenPartners);
  OnSelected(SkillLevelBtn, &DragonBagPage::OpenSkillLevels);
  OnSelected(ResetBtn, &DragonBagPage::AskToReset);
  OnSelected(LetGoBtn, &DragonBagPage::AskToSell);
  // Hiding the effect at its end also allows the next one: Upgrade starts it only while the node
  // is off.
  UpgradeSkel->State().onComplete.Add([this](auto&) { UpgradeSkel->node->SetActive(false); });

  using namespace GameEventDef;
  // Honey decides only the red dots and the look of the cost, so the figure, the skills and the
  // rest of the sheet aren't rebuilt.
  AddGlobalEvent(EventOf(EVNET_UPDATE_PROPS, Props::DragonHoney), [this] {
    slots.Refresh();
    if (auto dragon = Selected()) ShowActions(*dragon);
  });
}

void DragonBagPage::OnSelected(Button* button,
                               void (DragonBagPage::*action)(const Ptr<DragonDetail>&)) {
  // Looks up the selection at the tap and not at set-up. The actions can therefore rely on a
  // dragon that isn't null, and a tap without a selection does nothing.
  button->OnClick([this, action] {
    if (auto dragon = Selected()) (this->*action)(dragon);
  });
}

Ptr<DragonDetail> DragonBagPage::Selected() const { return Bag().Find(BattleDragonId); }

void DragonBagPage::Select(DragonDetail& dragon) {
  Dragons::LogDragonInfo(dragon);
  // The exchange stores the new number and returns the old one. Tapping the selected dragon again
  // is still logged but rebuilds nothing.
  if (std::exchange(BattleDragonId, dragon.Number()) == dragon.Number()) return;
  slots.Refresh();
  SetupBattleDragon();
}

void DragonBagPage::Refresh() {
  RefreshDragonSlots();
  SetupBattleDragon();
}

void DragonBagPage::RefreshDragonSlots() {
  auto dragons = Bag().InBagOrder();
  // Keeps the selection as long as its dragon is in the bag. Otherwise, as on the first visit or
  // after a sale, the first in bag order takes over. This must come before SetupBattleDragon.
  if (!Selected() && !dragons.empty()) BattleDragonId = dragons[0]->Number();
  // The tutorial goes on with the newest dragon.
  if (GuideManager::GuidingId() == Feature::FirstDragon && !dragons.empty() &&
      !std::exchange(isResetGuide, true)) {
    // Happens once for this page: isResetGuide is tested last, so it is set only when the tutorial
    // is running and there is a dragon to select. The sort changes the local list, so the places
    // built below follow this order too.
    std::ranges::sort(dragons, std::greater(), [](auto& dragon) { return dragon->Id; });
    Select(*dragons[0]);
  }
  // Without a size from the server the bag counts as exactly full: 3 dragons give 3 places, none
  // of them empty.
  DragonBagSize room = Bag().BagSize ? *Bag().BagSize : DragonBagSize{int32_t(dragons.size())};
  DragonAmountText->SetText(Localize("Dragon/dragon_count", dragons.size(), room.Size));

  // The clamp comes before the cast, because a negative size would turn into a huge unsigned
  // number.
  std::vector<DragonSlot::Place> places(size_t(std::clamp(room.Size, 0, kMostSlots)));
  // With 10 places and 3 dragons, 3 are filled and 7 stay empty. If there are more dragons than
  // places, the surplus isn't shown and nothing is written past the end.
  for (size_t i = 0; i < std::min(places.size(), dragons.size()); ++i)
    places[i].dragon = dragons[i];
  // Added after the clamp and behind the last place, so the offer is there even when the bag is
  // full.
  if (room.BuyBagSlotCost >= 1) places.push_back({.dragon = nullptr, .price = room.BuyBagSlotCost});
  slots.ShowInOrder(places);
}

// Fills everything outside the slot list. The three containers are switched before the early
// return, so an empty bag hides the old sheet; everything after it may dereference the dragon.
void DragonBagPage::SetupBattleDragon() {
  auto dragon = Selected();
  emptyBag->SetActive(!dragon);
  dragonActions->SetActive(bool(dragon));
  dragonSheet->SetActive(bool(dragon));
  if (!dragon) return;
  Dragons::ShowFigure(DragonSkeleton, dragon->GetConfig());
  LevelBackground->Show(*dragon);
  // Set silently, because an ordinary change would reach SendLock and send a command for a state
  // that came from the record.
  LockObject->SetOnSilently(dragon->IsLock);
  DragonSkillDesc->SetText(Dragons::SkillTextWithLevel(*dragon));
  percentages->Show(*dragon);
  entries->Show(dragon->OtherBonus);
  // SuggestsPartner speaks of the deployed dragon, so its answer counts only while that one is
  // selected.
  CooperateView->Show(Bag().Find(dragon->CooperateId),
                      IsDeployed(*dragon) && Dragons::SuggestsPartner());
  ShowActions(*dragon);
}

// Kept apart from SetupBattleDragon so that a change of honey can update the buttons alone.
void DragonBagPage::ShowActions(DragonDetail& dragon) {
  bool isDeployed = IsDeployed(dragon);
  UpBtn->SetInteractable(!isDeployed);
  UpBtnText->SetText(Localize(isDeployed ? "Common/deployed" : "Common/deploy"));
  UpgradeBtn->node->SetActive(!dragon.IsAtHighestLevel());
  highestLevelNote->SetActive(dragon.IsAtHighestLevel());
  UpgradeBadge->SetActive(Dragons::SuggestsUpgrade(dragon));
  btnBadge->SetActive(isDeployed && Bag().SuggestsStarUp(dragon));
  // The paint only tells the player that there is no further star; OpenStarUp checks NextStar
  // again for itself.
  EatBtn->node->Get<ButtonLook>()->Show(dragon.NextStar() ? ButtonPaint::Own : ButtonPaint::Grey);
  DragonShitCount->ShowCost(Props::DragonHoney, dragon.UpgradePropsCount);
}

void DragonBagPage::Deploy(const Ptr<DragonDetail>& dragon) {
  Commands::SetupBattleDragon(dragon->Number());
}

void DragonBagPage::Upgrade(const Ptr<DragonDetail>& dragon) {
  // Returns before the event and the command, so an upgrade that can't be paid is neither logged
  // nor sent.
  if (!GetPropsCountIsMeet(Props::DragonHoney, dragon->UpgradePropsCount, true)) return;
  EventManager::PushEventWithCommon("dragon_upgrade", {{"meat", dragon->UpgradePropsCount}});
  // Holds on to the dragon from before the upgrade. The comparison of skill levels below works
  // only if the reply brings another object instead of changing this one.
  auto celebrate = [this, before = dragon](const Ptr<DragonDetail>& now) {
    if (!now || !Bag().Find(before->Number())) return;
    // The player may have selected another dragon while waiting for the reply. The effect is then
    // skipped, but a raised skill level still opens its screen.
    if (BattleDragonId == now->Number() && !UpgradeSkel->node->ActiveSelf()) {
      UpgradeSkel->node->SetActive(true);
      UpgradeSkel->State().Play(0, "lvup", false);
    }
    if (before->SkillLevel != now->SkillLevel)
      UIManager::Instance().Open<DragonUpgradeSuccessUIContext>(before, now);
  };
  Commands::UpgradeDragon(dragon->Number(), WhileOpen(celebrate));
}

void DragonBagPage::OpenStarUp(const Ptr<DragonDetail>& dragon) {
  if (!dragon->NextStar()) return Toast::Show("Common/talent_limited");
  UIManager::Instance().Open<DragonEatUIContext>(dragon->Number());
}

void DragonBagPage::OpenPartners(const Ptr<DragonDetail>& dragon) {
  // A partner must be another dragon, so with a single one the player is told so and led to where
  // more can be had.
  if (Bag().Dragons.size() > 1) {
    UIManager::Instance().Open<DragonCooperateUIContext>(dragon->Number());
  } else {
    Toast::Show("Dragon/no_dragon_des");
    ShowCaptureTab();
  }
}

void DragonBagPage::OpenSkillLevels(const Ptr<DragonDetail>& dragon) {
  UIManager::Instance().Open<DragonSkillLevelDetailUIContext>(dragon->ConfigId);
}

void DragonBagPage::AskToReset(const Ptr<DragonDetail>& dragon) {
  if (dragon->IsLock) return Toast::Show("Dragon/dragon_in_battle");
  if (dragon->Level <= 1) return Toast::Show("Common/lowwest_level_des");
  UIManager::Instance().Open<GenieResetUIContext>(dragon->Number());
}

void DragonBagPage::AskToSell(const Ptr<DragonDetail>& dragon) {
  if (dragon->IsLock) return Toast::Show("Dragon/not_support_dragon");
  // The lock is tested first, so a dragon both locked and deployed gets the message about the
  // lock.
  if (IsDeployed(*dragon)) return Toast::Show("Dragon/dragon_in_battle");
  UIManager::Instance().Open<GenieSellUIContext>(dragon->Number());
}

void DragonBagPage::SendLock(bool isLocked) {
  // The switch has already changed when the command goes out. If the server refuses,
  // SetupBattleDragon sets it back from the record's IsLock, silently, so no second command
  // follows.
  auto restore = WhileOpen([this] { SetupBattleDragon(); });
  auto& command = isLocked ? Commands::LockDragon : Commands::UnlockDragon;
  command(BattleDragonId, {}, ShowRefusalThen(restore));
}
