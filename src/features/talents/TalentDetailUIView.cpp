#include "features/talents/TalentDetailUIView.h"

#include "battle/bodies/BattleEffects.h"
#include "data/DataManager.h"
#include "data/EventManager.h"
#include "data/TalentData.h"
#include "features/talents/TalentPickUIView.h"
#include "features/talents/TalentSkillDetailUIView.h"
#include "features/talents/Talents.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Ids.h"
#include "foundation/utils/Numbers.h"
#include "net/commands/Talents.h"
#include "records/Player.h"
#include "ui/AudioManager.h"
#include "ui/UIManager.h"
#include "ui/common/Rating.h"
#include "ui/common/Toast.h"
#include "ui/share/ShareButton.h"

SCREEN_SOURCE(TalentDetailUI)

namespace {

constexpr int32_t kPraisedQuality = 4;

// The place of the bonus that the next level raises. Past the last bonus it raises the skill.
size_t GetCurBonusIndex(const TalentDetail& talent) {
  return size_t(talent.Level % kTalentLevelsPerSkillLevel);
}

std::string DescribeNextLevel(const TalentDetail& talent) {
  auto& row = talent.GetConfig();
  size_t place = GetCurBonusIndex(talent);
  if (talent.IsAtHighestLevel()) return Localize("Common/full_level");
  int32_t skillLevel = std::max(talent.BattleEffectLevel, 1);
  // At the last level of the skill's cycle, all bonuses have the values of that skill level.
  auto bonuses = GetTalentBonuses(row, skillLevel * kTalentLevelsPerSkillLevel - 1);
  if (place < bonuses.size())
    return Utils::GainText(bonuses[place].name,
                           FloatExtensions::ToPercentage(bonuses[place].value));
  return Localize("Common/upgrade_detail", Talents::SkillNameOf(row->Id), skillLevel + 1);
}

}  // namespace

void TalentDetailUIView::OnShow(int32_t id) {
  talentId = id;
  auto talent = TalentData::GetTalentDetail(id);
  if (!talent || !talent->GetConfig()) Close();
}

void TalentDetailUIView::OnStart() {
  ConnectButtons();
  auto row = TalentData::GetTalentDetail(talentId)->GetConfig();
  Color color = Utils::ToColor(row->TextColor);
  for (Text* name : {TalentName.Get(), ShareName.Get()}) {
    name->SetText(Talents::NameOf(talentId));
    name->SetColor(color);
  }
  halo->SetColor(color);
  QualityName->SetText(Talents::SkillNameOf(talentId));
  QualityIcon->SetSprite(row->QualityIcon);
  for (SkeletonGraphic* figure : {TalentSkeletonAnim.Get(), ShareFigure.Get()})
    figure->SetFigure(row->SkeletonName);
  ShareBtn->Get<ShareAction>()->Subject = Talents::NameOf(talentId);

  AddGlobalEvent(GameEventDef::EVENT_TALENT_UPGRADE, [this] { updateUI(); });
  AddGlobalEvent(EventOf(GameEventDef::EVNET_UPDATE_PROPS, row->FragmentId),
                 [this] { updateUI(); });
  updateUI();
}

void TalentDetailUIView::ConnectButtons() {
  auto confirm = [] { Toast::Show("Common/successful"); };
  for (Button* each : {UpgradeBtn.Get(), UnlockBtn.Get()})
    each->OnClick([this] { UpgradeBtnClick(); });
  UpBtn->OnClick([=, this] {
    int32_t level = Player().GameData->Level;
    bool isFull = !GetTalents().CanFillSeat(level);
    if (isFull && GetSeatCounet(level) > 1) {
      Toast::Show("Talents/seats_taken");
      UIManager::Instance().Open<TalentPickUIContext>();
      return;
    }
    // With one seat there is nothing to choose.
    if (isFull)
      for (int32_t id : GetTalents().InBattleTalents.Copy()) Commands::TakeoffTalent(id);
    Commands::SetupTalent(talentId, WhileOpen(confirm));
  });
  DownBtn->OnClick([=, this] { Commands::TakeoffTalent(talentId, WhileOpen(confirm)); });
  TipBtn->OnClick([this] { UIManager::Instance().Open<TalentSkillDetailUIContext>(talentId); });
}

void TalentDetailUIView::updateUI() {
  auto talent = TalentData::GetTalentDetail(talentId);
  auto row = talent ? talent->GetConfig() : nullptr;
  if (!row) return;
  bool isObtained = talent->Level > 0, isInBattle = GetTalents().IsInBattle(talentId);
  TalentLevel->SetText(isObtained ? Utils::LevelText(talent->Level)
                                  : Localize("Common/not_obtain"));
  nextTalentItem->Show(row);
  QualityLevel->SetText(Utils::LevelText(talent->BattleEffectLevel));
  BattleEffectText->SetText(
      Talents::DescribeSkill(*row, talent->BattleEffectValue, talent->BattleEffectValue1));
  bool canRise = !talent->IsAtHighestLevel();
  UpgradeLevelTips->node->SetActive(canRise);
  if (isObtained) UpgradeLevelTips->SetText(Localize("Common/fairy_level", talent->Level + 1));
  UpgradeInfoTips->SetText(DescribeNextLevel(*talent));
  UpdateBonuses(*talent);

  for (PriceLabel* price : {upgradePrice.Get(), unlockPrice.Get()})
    price->ShowCost(row->FragmentId, talent->UpgradeNeed);
  UnlockBtn->node->SetActive(!isObtained);
  UpgradeBtn->node->SetActive(isObtained && canRise);
  ShareBtn->SetActive(isObtained);
  UpBtn->node->SetActive(isObtained && !isInBattle);
  DownBtn->node->SetActive(isObtained && isInBattle);
}

void TalentDetailUIView::UpdateBonuses(const TalentDetail& talent) {
  NoTextObject->SetActive(talent.Level <= 0);
  BonusObject->SetActive(talent.Level > 0);
  auto bonuses = talent.GetBonus();
  for (size_t place = 0; place < std::size(bouns); ++place) {
    bouns[place]->node->SetActive(place < bonuses.size());
    if (place >= bonuses.size()) continue;
    bouns[place]->Show({.name = bonuses[place].name,
                        .value = "+" + FloatExtensions::ToPercentage(bonuses[place].value),
                        .risesNext = place == GetCurBonusIndex(talent)});
  }
}

void TalentDetailUIView::UpgradeBtnClick() {
  auto talent = TalentData::GetTalentDetail(talentId);
  if (!talent || !GetPropsCountIsMeet(talent->GetConfig()->FragmentId, talent->UpgradeNeed, true))
    return;
  auto celebrate = [this](const Ptr<TalentDetail>& talent) {
    if (!talent) return;
    EventManager::PushEventWithCommon("fairy_upgrade");
    Toast::Show(talent->Level > 1 ? "Common/upgrade_success" : "Common/unlocked");
    AudioManager::Instance().PlaySound(Sound::LevelUp);
    BattleEffects::PlayOnce(*upgradeEffect, "animation");
    auto& row = talent->GetConfig();
    if (row && row->Quality >= kPraisedQuality) OfferRating();
  };
  Commands::UpgradeTalent(talentId, WhileOpen(celebrate));
}
