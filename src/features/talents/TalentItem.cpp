#include "features/talents/TalentItem.h"

#include <fmt/format.h>

#include <algorithm>

#include "data/TalentData.h"
#include "foundation/utils/Numbers.h"

COMPONENT_SOURCE(TalentItem)
COMPONENT_SOURCE(TalentBonus)

void TalentItem::ShowPortrait(const TalentConfig& row) {
  TeamIcon->SetSprite(row.BattleBorder);
  TalenIcon->SetSprite(row.Icon);
  TalenIcon->SetColor(Color());
  for (Node* mark : {SelectMask.Get(), TipsMask.Get(), LevelMask.Get(), UnlockMask.Get()})
    mark->SetActive(false);
}

void TalentItem::Show(const Ptr<TalentConfig>& row) {
  ShowPortrait(*row);
  auto talent = TalentData::GetTalentDetail(row->Id);
  int32_t level = talent ? talent->Level : 0, needed = talent ? talent->UpgradeNeed : 0;
  int64_t fragments = talent ? GetFragmentCount(*talent) : 0;
  bool isReady = IsTalentReady(row->Id);

  if (level == 0 && !isReady) TalenIcon->SetColor(Color::Hex(0x808080));
  SelectMask->SetActive(GetTalents().IsInBattle(row->Id));
  TipsMask->SetActive(isReady);
  UnlockMask->SetActive(isReady && level == 0);
  LevelMask->SetActive(level != 0);
  LevelText->SetText(Utils::LevelText(level));
  FullBar->SetActive(isReady);
  NoFullBar->SetFillAmount(needed > 0 ? std::min(float(fragments) / float(needed), 1.f) : 0);
  bool isFinished = talent && talent->IsAtHighestLevel();
  ShuipianText->SetText(isFinished ? fmt::to_string(fragments)
                                   : fmt::format("{}/{}", fragments, needed));
}

void TalentBonus::Show(const Line& line) {
  nameText->SetText(line.name);
  valueText->SetText(line.value);
  upImage->SetActive(line.risesNext);
  if (line.fontSize <= 0) return;
  nameText->SetFontSize(line.fontSize);
  valueText->SetFontSize(line.fontSize);
}
