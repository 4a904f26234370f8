/*
 * Fills the cells for soul parts and the labels for their skills, and opens the detail screens
 * from them. A cell keeps the part from its last SetData(), and a tap reads that part to choose
 * between the plain screen and the one with skill levels.
 */
#include "features/souls/SoulCells.h"

#include "features/souls/SoulDetailViews.h"
#include "foundation/config/Dragons.h"
#include "foundation/utils/Numbers.h"
#include "records/Lookup.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(DragonSoulItem)
COMPONENT_SOURCE(MainSoulLabel)

void DragonSoulItem::OnBind() {
  ElementHost::OnBind();
  // A cell with a negative Type ignores touches until OnTap() gives it an action.
  frame->SetTouchable(Type >= 0);
  ClickListener->OnClick([this] {
    if (!Data || Type < 0) return;
    if (Data->SkillId < 1) {
      UIManager::Instance().Open<DsMiniItemAttributeDetailUIContext>(Data);
    } else {
      UIManager::Instance().Open<DsItemAttributeDetailUIContext>(Data);
    }
  });
}

void DragonSoulItem::OnTap(std::function<void()> action) {
  frame->SetTouchable(true);
  ClickListener->OnClick(std::move(action));
}

void DragonSoulItem::SetData(const Souls::Part& part) {
  Data = part;
  node->SetActive(bool(part));
  if (!part) return;
  Souls::ShowPartIcon(*part, Icon, frame);
  LvText->SetText(Utils::LevelText(part->Level));
  bool hasSkill = part->SkillId > 0 && part->GetDragonSoulSkillConfig();
  skillBadge->SetActive(hasSkill);
  if (hasSkill) AttributeIcon->SetSprite(part->GetDragonSoulSkillConfig()->Icon);
}

void MainSoulLabel::Show(const Ptr<DragonSoulSkillData>& skill) {
  // The skill must have a config row; DragonSoulTabView::updateSoulLabel() filters out those
  // without one.
  AttributeIcon->SetSprite(Lookup<DragonSoulSkillConfig>(skill->SkillId)->Icon);
  Name->SetText(Utils::LevelText(Souls::SkillName(skill->SkillId), skill->Level));
}

void MainSoulLabel::OpenBestPart(const Ptr<DragonSoulSkillData>& skill) {
  Souls::Part best;
  // Only a higher level replaces the best so far, so the first of several equal parts wins.
  for (auto& part : Souls::Owned().Parts)
    if (part->SkillId == skill->SkillId && (!best || part->Level > best->Level)) best = part;
  if (!best) return Toast::Show("Souls/skill_not_found", skill->SkillId);
  UIManager::Instance().Open<DsItemAttributeDetailUIContext>(best);
}
