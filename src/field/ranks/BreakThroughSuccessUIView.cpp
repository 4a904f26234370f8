/*
 * Fills the promotion screen from the record handed to OnShow and loads the hero in the clothes of
 * the new rank. The texts are written at once, while the hero arrives through a callback. Both
 * parts cope with a missing record: the texts are then left alone and the hero is not dressed.
 */
#include "field/ranks/BreakThroughSuccessUIView.h"

#include "battle/bodies/BattleEntityUIBinder.h"
#include "features/avatars/MainRoleSkeleton.h"
#include "field/ranks/RankGains.h"
#include "foundation/config/Hero.h"
#include "foundation/utils/Loading.h"
#include "foundation/utils/Numbers.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "ui/common/Rating.h"

SCREEN_SOURCE(BreakThroughSuccessUI)

void BreakThroughSuccessUIView::OnStart() {
  BgBtn->OnClick([this] { Close(); });
  if (data) ShowRanks();
  LoadHero();
}

void BreakThroughSuccessUIView::ShowRanks() {
  // Either row can be missing from the config; its salary is then left blank, and a missing
  // reached row also hides the title card.
  auto& left = Lookup<LevelTaskConfig>(data->LevelTaskId);
  auto& reached = Lookup<LevelTaskConfig>(data->NextLevelTaskId);
  Ranks::ShowGains(node, *data, [](int64_t value) { return Utils::NumberToString(value); });
  RewardCountOld->SetText(left ? Utils::NumberToString(left->Salary) : "");
  RewardCountNew->SetText(reached ? Utils::NumberToString(reached->Salary) : "");
  jinshengTitleView->SetData(reached);

  constexpr int32_t kPraisedCap = 209;
  if (reached && reached->MaxLevel >= kPraisedCap) OfferRating();
}

void BreakThroughSuccessUIView::LoadHero() {
  // The callback gets null when the prefab could not be loaded, and the screen then stays without
  // a hero.
  Utils::LoadChildPrefab(PrebHolder, "BattleEntityUI_Man", [this](Node* hero) {
    if (!hero) return;
    auto* fighter = hero->Get<BattleEntityUIBinder>();
    fighter->isRight = true;
    fighter->healthBar->node->SetActive(false);
    hero->SetLocalScale(3);
    if (data) hero->GetInChildren<MainRoleSkeleton>()->WearClothesOfRank(data->NextLevelTaskId);
  });
}
