#pragma once

#include "features/appearance/AppearancePage.h"
#include "features/avatars/MainRoleSkeleton.h"
#include "features/avatars/RoleDetailManager.h"
#include "ui/widgets/AppearanceUnlockBtn.h"

// The picked look of a page: how it looks, what it gives, and the buttons that unlock, upgrade and
// wear it.
class LookPane : public ElementHost {
  COMPONENT(LookPane, ElementHost)
 public:
  // The page must outlive the pane, or the next call.
  void Show(const Looks::Page& shown);

 protected:
  void OnBind() override;

 private:
  void ShowPreview(const AppearanceConfig& row);
  void ShowButtons(const AppearanceConfig& row);
  // Returns 0, and says so, when nothing is picked.
  int32_t RequirePick() const;
  void OKBtnClick();
  void UpgradeBtnClick();
  void UnlockBtnClick();

  const Looks::Page* page = nullptr;

  Element<Node> details{this, "details"}, heroStand{this, "heroStand"}, expiry{this, "expiry"},
      inUse{this, "inUse"};
  Element<MainRoleSkeleton> SkinSkeletonGraphic{this, "SkinSkeletonGraphic"};
  Element<RoleDetailManager> PickAvatarUI{this, "PickAvatarUI"};
  Element<WornTitle> PickTitleIcon{this, "PickTitleIcon"};
  Element<Text> NameText{this, "NameText"}, EffectText{this, "EffectText"},
      OverTimeText{this, "OverTimeText"}, UnlockText{this, "UnlockText"}, OwnText{this, "OwnText"};
  Element<Button> OKBtn{this, "OKBtn"};
  Element<AppearanceUnlockBtn> UpgradeBtn{this, "UpgradeBtn"}, UnlockBtn{this, "UnlockBtn"};
};
