#include "features/dragons/DragonSlotPopupUIView.h"

#include "features/dragons/DragonBag.h"
#include "features/dragons/DragonTexts.h"
#include "features/dragons/DragonUpgradeUIView.h"
#include "net/commands/Dragons.h"
#include "records/growth/Dragon.h"
#include "ui/UIManager.h"

SCREEN_SOURCE(DragonSlotPopupUI)

void DragonSlotPopupUIView::OnShow(Ptr<DragonDetail> dragon, Ref<Node> tapped, int32_t menu,
                                   Ptr<DragonDetail> main) {
  if (!dragon) return Close();
  data = dragon;
  type = menu;
  mainDragon = main;
  Type1Menu->SetActive(type == kDeployMenu);
  Type2Menu->SetActive(type == kPartnerMenu);
  Dragons::ShowHead(DragonIcon, SlotBackground, data->GetConfig());
  LockIcon->SetActive(data->IsLock);
  levelText->SetText(Dragons::LevelText(data->Level));
  QualityIcon->node->SetActive(HasRole());

  UpgradeBtn->OnClick([this] { OpenUpgrade(); });
  for (Button* button : {UpBtn.Get(), Up2Button.Get()}) {
    button->OnClick([this] { GiveRole(); });
    button->SetInteractable(!HasRole());
  }
  Vec2 pos = tapped ? node->ToLocal(tapped->ToWorld({})) : Vec2();
  Container->SetLocalPosition(pos - Vec2{2, 56});
}

bool DragonSlotPopupUIView::HasRole() const {
  if (type == kDeployMenu) return data->Id == std::to_string(Dragons::Bag().InBattleDragonId);
  return type == kPartnerMenu && mainDragon && data->Id == std::to_string(mainDragon->CooperateId);
}

void DragonSlotPopupUIView::GiveRole() {
  auto close = WhileOpen([this] { Close(); });
  if (type == kDeployMenu) {
    Commands::SetupBattleDragon(data->Number(), close);
  } else if (type == kPartnerMenu && mainDragon) {
    Commands::SetupCooperateDragon(mainDragon->Number(), data->Number(), close);
  }
}

void DragonSlotPopupUIView::OpenUpgrade() {
  auto dragon = data;
  Close();
  UIManager::Instance().Open<DragonUpgradeUIContext>(dragon);
}
