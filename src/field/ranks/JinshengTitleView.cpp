/*
 * Writes a rank's config row onto its card, or hides the card when there is no row.
 */
#include "field/ranks/JinshengTitleView.h"

#include "field/ranks/Ranks.h"
#include "foundation/config/Hero.h"
#include "foundation/utils/Localize.h"

COMPONENT_SOURCE(JinshengTitleView)

void JinshengTitleView::SetData(const Ptr<LevelTaskConfig>& rank) {
  node->SetActive(bool(rank));
  if (!rank) return;
  auto& sprites = rank->TaskDescIcon;
  int32_t index = 0;
  for (Node* star : Stars->Children()) {
    // With 3 stars in the row, children 0 to 2 are shown and the rest hidden.
    star->SetActive(index++ < rank->Stars);
    if (sprites.size() > 1) star->Get<Image>()->SetSprite(sprites[1]);
  }
  if (!sprites.empty()) Icon->SetSprite(sprites[0]);
  TitleText->SetText(Ranks::NameOf(rank->Id));
  LevelText->SetText(Localize("Common/level_cap", rank->MaxLevel));
}
