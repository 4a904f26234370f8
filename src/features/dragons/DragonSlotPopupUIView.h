#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "ui/UIContext.h"

struct DragonDetail;

// A menu over a tapped dragon: deploys it or makes it a partner, and leads to its upgrade.
class DragonSlotPopupUIView : public UIView {
  COMPONENT(DragonSlotPopupUIView, UIView)
 protected:
  static constexpr int32_t kDeployMenu = 1, kPartnerMenu = 2;

  // `main` is the dragon that gets the partner.
  void OnShow(int64_t dragonId, Ref<Node> tapped, int32_t menu = kDeployMenu, int64_t mainId = 0);

 private:
  void Show(const Ptr<DragonDetail>& dragon);
  bool HasRole() const;
  void GiveRole();
  void OpenUpgrade();

  int64_t id = 0, mainDragonId = 0;
  int32_t type = kDeployMenu;

  Element<Button> UpgradeBtn{this, "UpgradeBtn"}, UpBtn{this, "UpBtn"};
  Element<Button> Up2Button{this, "Up2Button"};
  Element<Node> Container{this, "Container"}, LockIcon{this, "LockIcon"};
  Element<Node> Type1Menu{this, "Type1Menu"}, Type2Menu{this, "Type2Menu"};
  Element<Image> SlotBackground{this, "SlotBackground"}, DragonIcon{this, "DragonIcon"};
  Element<Image> QualityIcon{this, "QualityIcon"};
  Element<Text> levelText{this, "levelText"};
};

SCREEN(DragonSlotPopupUI, .ScreenFillRate = 0)
