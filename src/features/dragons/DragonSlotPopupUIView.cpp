/*
 * Fills a small menu that opens at a tapped dragon. OnShow stores the ids and the menu kind first,
 * because HasRole and GiveRole read them later, and then ties Show to the dragon refresh event, so
 * that head, lock, level and role mark follow the dragon's record. Both role buttons lead to
 * GiveRole, which picks its command by the menu kind.
 */
#include "features/dragons/DragonSlotPopupUIView.h"

#include "features/dragons/DragonBag.h"
#include "features/dragons/DragonTexts.h"
#include "features/dragons/DragonUpgradeUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Numbers.h"
#include "net/commands/Dragons.h"
#include "records/growth/Dragon.h"
#include "ui/UIManager.h"

SCREEN_SOURCE(DragonSlotPopupUI)

void DragonSlotPopupUIView::OnShow(int64_t dragonId, Ref<Node> tapped, int32_t menu,
                                   int64_t mainId) {
  id = dragonId;
  type = menu;
  mainDragonId = mainId;
  Type1Menu->SetActive(type == kDeployMenu);
  Type2Menu->SetActive(type == kPartnerMenu);
  UpgradeBtn->OnClick([this] { OpenUpgrade(); });
  for (Button* button : {UpBtn.Get(), Up2Button.Get()}) button->OnClick([this] { GiveRole(); });
  // Without a tapped node the position starts at the origin, which puts the container at (-2,
  // -56).
  Vec2 pos = tapped ? node->ToLocal(tapped->ToWorld({})) : Vec2();
  Container->SetLocalPosition(pos - Vec2{2, 56});
  ShowsOne(GameEventDef::EVENT_DRAGON_MAIN_VIEW_REFRESH, Dragons::Finder(id),
           [this](const Ptr<DragonDetail>& dragon) { Show(dragon); });
}

void DragonSlotPopupUIView::Show(const Ptr<DragonDetail>& dragon) {
  Dragons::ShowHead(DragonIcon, SlotBackground, dragon->GetConfig());
  LockIcon->SetActive(dragon->IsLock);
  levelText->SetText(Utils::LevelText(dragon->Level));
  QualityIcon->node->SetActive(HasRole());
  for (Button* button : {UpBtn.Get(), Up2Button.Get()}) button->SetInteractable(!HasRole());
}

bool DragonSlotPopupUIView::HasRole() const {
  if (type == kDeployMenu) return Dragons::Bag().InBattleDragonId == id;
  // The partner role is read from the main dragon's record, so a main dragon that is not in the
  // bag counts as having no such partner.
  auto main = Dragons::Bag().Find(mainDragonId);
  return type == kPartnerMenu && main && main->CooperateId == id;
}

void DragonSlotPopupUIView::GiveRole() {
  auto close = WhileOpen([this] { Close(); });
  if (type == kDeployMenu) {
    Commands::SetupBattleDragon(id, close);
  } else if (type == kPartnerMenu && mainDragonId > 0) {
    Commands::SetupCooperateDragon(mainDragonId, id, close);
  }
}

void DragonSlotPopupUIView::OpenUpgrade() {
  // The id is copied first, so that nothing is read from this view once it has been closed.
  int64_t dragonId = id;
  Close();
  UIManager::Instance().Open<DragonUpgradeUIContext>(dragonId);
}
