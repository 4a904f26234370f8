/*
 * Draws one lair level and works out what can be done with it. Show compares the level's id with
 * the best cleared one: a lower id is finished, the same id can be swept, the next one can be
 * fought if the hero's level allows it, and the others are locked. ShowSweep adds the price and
 * the sweeps left.
 */
#include "features/dungeons/lair/FuBenDetailListItem.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/DungeonTries.h"
#include "engine/base/Format.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/TableTexts.h"
#include "records/Player.h"
#include "ui/widgets/ButtonLook.h"

COMPONENT_SOURCE(FuBenDetailListItem)

int32_t LairLevel::RowId() const { return row->Id; }

int32_t BestLairLevelId() {
  constexpr int32_t kBeforeFirstLevel = 10000;
  // The floor lets a player who has cleared nothing go through the same comparisons: a stored 0
  // becomes 10000, so level 10001 counts as the next.
  return std::max(Player().GameData->DungeonChallengeId, kBeforeFirstLevel);
}

int32_t NextSweepPrice(const EggDungeonConfig& level) {
  int32_t sweeps = DungeonTries::Sweeps();
  // The price goes by the sweeps already made, capped at one below the maximum. With a maximum of
  // 5, both 4 and 5 sweeps ask for price 4.
  return sweeps == 0 ? 0 : level.SweepPrice(std::min(sweeps, Player().ResDungeonMaxTimes - 1));
}

void FuBenDetailListItem::Show(const LairLevel& level) {
  const EggDungeonConfig& row = *level.row;
  int32_t best = BestLairLevelId();
  Icon->SetSprite(row.MonsterIcon);
  titleName->SetText(Localize("Dungeons/lair_level", row.Index));
  monsterName->SetText(TranslateCell(row.MonsterName));
  goBtn->SetName(Format("DragonKingBattleBtn{0}", level.position));

  RewardList shown;
  // The best level shows its regular reward and those above it their first-clear reward; a lower
  // level shows none.
  if (row.Id == best) shown.Add(row.Props, row.PropsCount);
  if (row.Id > best) shown = {row.FstProps, row.FstPropsCount};
  rewards->Show(shown);

  bool isHeroTooLow = Player().GameData->Level < row.UnlockLevel;
  // Relies on consecutive ids: after 10003 only 10004 can be next.
  bool isNext = row.Id - 1 == best && !isHeroTooLow;
  finishMask->SetActive(row.Id < best);
  quickBtn->SetActive(row.Id == best);
  goBtn->SetActive(isNext);
  lockMask->SetActive(row.Id > best && !isNext);
  unlockText->SetText(isHeroTooLow ? Localize("Common/level_unlock", row.UnlockLevel)
                                   : Localize("Common/level_previous_unlock"));
  if (row.Id == best) ShowSweep(row);
}

void FuBenDetailListItem::ShowSweep(const EggDungeonConfig& row) {
  bool isFree = DungeonTries::Sweeps() == 0;
  quickTimeText->SetText(Localize("Dungeons/sweeps_left", DungeonTries::SweepsLeft()));
  quickBtn->Get<ButtonLook>()->Show(isFree ? ButtonPaint::Gold : ButtonPaint::Own);
  btnRedPoint->SetActive(isFree);
  quickFreeBtnText->SetActive(isFree);
  quickBtnTextRoot->node->SetActive(!isFree);
  quickBtnTextRoot->ShowCost(Props::Gems, NextSweepPrice(row));
}
