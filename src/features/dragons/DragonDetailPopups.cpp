#include "features/dragons/DragonDetailPopups.h"

#include "foundation/utils/Numbers.h"

SCREEN_SOURCE(DargonDetailPopupUI)
SCREEN_SOURCE(DargonSkillDetailPopupUI)

void DargonDetailPopupUIView::OnShow(Ref<Node> tapped, std::string title, std::string content) {
  PointAt(tapped);
  TitleText->SetText(title);
  DescriptionText->SetText(content);
}

void DargonSkillDetailPopupUIView::OnShow(Ref<Node> tapped, std::string title, std::string content,
                                          int32_t level) {
  PointAt(tapped);
  TitleText->SetText(title);
  AmountText->SetText(Utils::LevelText(level));
  DescriptionText->SetText(content);
}
