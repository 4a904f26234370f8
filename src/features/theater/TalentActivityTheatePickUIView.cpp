#include "features/theater/TalentActivityTheatePickUIView.h"

#include <algorithm>

#include "data/DataManager.h"
#include "features/theater/TheaterRules.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "ui/common/Toast.h"
#include "ui/widgets/ButtonLook.h"
#include "ui/widgets/ChoiceCount.h"

COMPONENT_SOURCE(TalentActivityTheatePickItem)
SCREEN_SOURCE(TalentActivityTheatePickUI)

void TalentActivityTheatePickItem::ClearData() {
  Use->SetActive(false);
  Pick->SetActive(false);
  Lock->SetActive(false);
  Finish->SetActive(false);
}

void TalentActivityTheatePickItem::Show(const Ptr<TalentConfig>& talent) {
  constexpr Color kInColour{1, 1, 1}, kDimmed{0.5f, 0.5f, 0.5f};
  ClearData();
  portrait->SetActive(bool(talent));
  if (!talent) return Use->SetActive(true);
  int32_t level = Theater::LevelOfTalent(Player(), talent->Id);
  bool isOwned = level >= 1, isReady = isOwned && !Theater::HasPerformed(Player(), talent->Id);
  frame->SetSprite(talent->BattleBorder);
  BorderIcon->SetSprite(talent->QualityBanner);
  TalenIcon->SetSprite(talent->Icon);
  TalenIcon->SetColor(isReady ? kInColour : kDimmed);
  FireText->SetText(Theater::RangeOfTalent(*talent));
  LevelText->SetText(Utils::LevelText(level));
  LevelText->node->SetActive(isReady);
  Lock->SetActive(!isOwned);
  Finish->SetActive(isOwned && !isReady);
}

void TalentActivityTheatePickUIView::OnShow(List<int32_t> picked, int32_t count) {
  PickedTalentIds = picked;
  Count = count;
}

void TalentActivityTheatePickUIView::OnStart() {
  OKBtn->OnClick([this] { Confirm(); });
  talents.OnTap([this](const Ptr<TalentConfig>& talent) { TogglePick(talent->Id); });
  talents.OnFill([this](TalentActivityTheatePickItem& cell, const Ptr<TalentConfig>& talent) {
    cell.ShowPicked(IsPicked(talent->Id));
  });
  Rebuild();
}

bool TalentActivityTheatePickUIView::IsPicked(int32_t talentId) const {
  return std::ranges::count(PickedTalentIds, talentId) > 0;
}

void TalentActivityTheatePickUIView::TogglePick(int32_t talentId) {
  if (Theater::LevelOfTalent(Player(), talentId) < 1) return Toast::Show("Theater/not_obtained");
  if (IsPicked(talentId)) {
    std::erase(PickedTalentIds.Edit(), talentId);
  } else if (int32_t(PickedTalentIds.size()) >= Count) {
    Toast::Show("Theater/cast_full");
  } else if (Theater::HasPerformed(Player(), talentId)) {
    Toast::Show("Theater/performed_today");
  } else {
    PickedTalentIds.push_back(talentId);
  }
  Rebuild();
}

void TalentActivityTheatePickUIView::Rebuild() {
  talents.Show(Theater::TalentsInPickOrder(Player(), PickedTalentIds));
  auto picked = int32_t(PickedTalentIds.size());
  ChoiceCount::Show(*noteText, Localize("Theater/pick_note", picked, Count), picked == Count);
  OKBtn->node->Get<ButtonLook>()->ShowChosen(picked > 0);
}

void TalentActivityTheatePickUIView::Confirm() {
  if (PickedTalentIds.empty()) return Toast::Show("Theater/none_picked");
  if (TalentPickAction) TalentPickAction(Theater::BestFirst(PickedTalentIds));
  Close();
}
