/*
 * Declares the bag page, which lists dragons in slots and offers actions on the selected one, from
 * deploying and upgrading to resetting, selling and locking. The list is made of `DragonSlot`
 * elements, drawn from `Place` values, and a separate view shows the selected dragon's partner.
 * The selection is held as an id, so the dragon itself is obtained through `Selected()` when it is
 * needed.
 */
#pragma once

#include <functional>

#include "engine/ui/Toggle.h"
#include "features/dragons/DragonWidgets.h"
#include "foundation/Lasting.h"
#include "ui/lists/ListOf.h"
#include "ui/widgets/PriceLabel.h"

// A place in the bag: a dragon's, an empty one, or the next one for sale.
class DragonSlot : public ElementHost {
  COMPONENT(DragonSlot, ElementHost)
 public:
  struct Place {
    Ptr<DragonDetail> dragon;
    int32_t price = 0;
    std::string RowId() const;  // of the dragon, if there is one
  };
  void Show(const Place& place, int32_t index);

  Element<Node> SelectedBg{this, "SelectedBg"};

 private:
  // Takes a reference, so it can be called only for a place whose dragon is set.
  void ShowDragon(DragonDetail& dragon);

  Element<Node> DragonContainer{this, "DragonContainer"}, EmptyContainer{this, "EmptyContainer"},
      UnlockContainer{this, "UnlockContainer"}, InBattleIcon{this, "InBattleIcon"},
      Reddot{this, "Reddot"}, LockIcon{this, "LockIcon"};
  Element<Image> SlotBackground{this, "SlotBackground"}, DragonIcon{this, "DragonIcon"};
  Element<Text> levelText{this, "levelText"};
  Element<PriceLabel> unlockMaterialCount{this, "unlockMaterialCount"};
  Element<DragonStarsView> StarsWhole{this, "StarsWhole"};
};

// The partner of the selected dragon, or the empty place for one.
class DragonCooprateView : public ElementHost {
  COMPONENT(DragonCooprateView, ElementHost)
 public:
  void Show(const Ptr<DragonDetail>& partner, bool suggestsOne);

 private:
  Element<Image> DragonIcon{this, "DragonIcon"}, DragonIconBg{this, "DragonIconBg"};
  Element<Node> EmptyIcon{this, "EmptyIcon"}, badge{this, "badge"};
};

// The bag, and all that can be done with the dragon that is selected in it.
class DragonBagPage : public UIView {
  COMPONENT(DragonBagPage, UIView)
 public:
  // To be set from outside the page. Calling an empty `std::function` throws, so it must be set or
  // tested before the call.
  std::function<void()> ShowCaptureTab;

  void Refresh();

 protected:
  void OnStart() override;

 private:
  Ptr<DragonDetail> Selected() const;
  void Select(DragonDetail& dragon);
  void RefreshDragonSlots();
  void SetupBattleDragon();
  void ShowActions(DragonDetail& dragon);
  // The action is a pointer to a member function, so one binding routine serves many buttons. Only
  // methods with this signature fit: `Deploy` to `AskToSell` do, while `SendLock`, which takes a
  // bool, does not.
  void OnSelected(Button* button, void (DragonBagPage::*action)(const Ptr<DragonDetail>&));

  void Deploy(const Ptr<DragonDetail>& dragon);
  void Upgrade(const Ptr<DragonDetail>& dragon);
  void OpenStarUp(const Ptr<DragonDetail>& dragon);
  void OpenPartners(const Ptr<DragonDetail>& dragon);
  void OpenSkillLevels(const Ptr<DragonDetail>& dragon);
  void AskToReset(const Ptr<DragonDetail>& dragon);
  void AskToSell(const Ptr<DragonDetail>& dragon);
  void SendLock(bool isLocked);

  ListOf<DragonSlot> slots{this, "DragonsContainer"};
  Element<Text> DragonAmountText{this, "DragonAmountText"}, UpBtnText{this, "UpBtnText"},
      DragonSkillDesc{this, "DragonSkillDesc"};
  Element<Node> dragonActions{this, "dragonActions"}, dragonSheet{this, "dragonSheet"},
      emptyBag{this, "emptyBag"}, UpgradeBadge{this, "UpgradeBadge"}, btnBadge{this, "btnBadge"},
      highestLevelNote{this, "highestLevelNote"};
  Element<Button> UpBtn{this, "UpBtn"}, UpgradeBtn{this, "UpgradeBtn"}, EatBtn{this, "EatBtn"},
      ResetBtn{this, "ResetBtn"}, LetGoBtn{this, "LetGoBtn"}, CollectionBtn{this, "CollectionBtn"},
      SkillLevelBtn{this, "SkillLevelBtn"}, SkillDetailBtn{this, "SkillDetailBtn"},
      partnerBtn{this, "CooperateView"}, firstDragonBtn{this, "firstDragonBtn"};
  Element<SkeletonGraphic> DragonSkeleton{this, "DragonSkeleton"}, UpgradeSkel{this, "UpgradeSkel"};
  Element<DragonLevelPanel> LevelBackground{this, "LevelBackground"};
  Element<Toggle> LockObject{this, "LockObject"};
  // Has the same node name as `partnerBtn` above, so the two strings must be renamed together.
  Element<DragonCooprateView> CooperateView{this, "CooperateView"};
  Element<DragonPercentages> percentages{this, "percentages"};
  Element<DragonSkillSlots> entries{this, "entries"};
  Element<PriceLabel> DragonShitCount{this, "DragonShitCount"};

  // The first dragon has been picked for its tutorial.
  static inline bool isResetGuide = false;
  // Both are static, so one flag serves all instances and outlives a closed page. The flag has to
  // be declared first, because this initializer names it.
  static inline const Lasting lasting{isResetGuide};
  int64_t BattleDragonId = 0;  // the selected dragon, which need not be the deployed one
};
