#include "features/theater/TalentActivityTheateDetailUIView.h"

#include "data/DataManager.h"
#include "features/theater/TalentActivityTheateSuccessUIView.h"
#include "features/theater/TheaterRules.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Companions.h"
#include "foundation/utils/Lookups.h"
#include "net/commands/Activities.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/TalentTheater.h"
#include "ui/UIManager.h"
#include "ui/common/LeadToMissing.h"
#include "ui/common/RewardUIView.h"
#include "ui/common/Toast.h"
#include "ui/widgets/ButtonLook.h"

SCREEN_SOURCE(TalentActivityTheateDetailUI)

void TalentActivityTheateDetailUIView::OnStart() {
  StartBtn->OnClick([this] { StartShow(); });
  for (auto& slot : TalentItems) slot->node->Get<Button>()->OnClick([this] { OpenPicker(); });
  ShowsOne(
      GameEventDef::EVENT_GENIE_THREATER_DATA_REFRESH, [this] { return hasPlayed || IsOnOffer(); },
      [this](bool) { Draw(); });
}

bool TalentActivityTheateDetailUIView::IsOnOffer() {
  auto& theater = Player().talentTheaterData;
  // A new state has no shows until the theater's window has asked for them.
  if (!theater) return bool(config);
  auto show = FirstWith(&ShowTalentData::Index, index, theater->ShowList);
  if (!show || show->Showed || (config && config->Id != show->Id)) return false;
  config = Lookup<GenieTheaterConfig>(show->Id);
  return bool(config);
}

void TalentActivityTheateDetailUIView::Draw() {
  for (size_t slot = 0; slot < Theater::kMostCast; ++slot)
    TalentItems[slot]->node->SetActive(int32_t(slot) < config->Star);
  txtTitle->SetText(Theater::NameOfShow(*config));
  Icon->SetSprite(config->BackgroundImage);
  PropsGroup->Show(config->Rewards);
  for (auto& cost : RewardList(List<std::string>{config->Cost}))
    price->ShowCost(cost->itemId, cost->itemCount);
  std::erase_if(PickTalentIds.Edit(),
                [](int32_t id) { return Theater::HasPerformed(Player(), id); });
  ShowSlots();
}

void TalentActivityTheateDetailUIView::ShowSlots() {
  for (size_t slot = 0; slot < Theater::kMostCast; ++slot) {
    Ptr<TalentConfig> talent;
    if (slot < PickTalentIds.size()) talent = Lookup<TalentConfig>(PickTalentIds[slot]);
    TalentItems[slot]->Show(talent);
    skeletons[slot]->node->SetActive(bool(talent));
    if (talent) skeletons[slot]->SetFigure(talent->SkeletonName);
  }
  FireRewardText->SetText(Theater::RangeOfShow(*config, PickTalentIds));
  StartBtn->node->Get<ButtonLook>()->ShowChosen(!PickTalentIds.empty());
}

void TalentActivityTheateDetailUIView::OpenPicker() {
  auto* picker =
      UIManager::Instance().Open<TalentActivityTheatePickUIContext>(PickTalentIds, config->Star);
  picker->OnViewCreated(this, [this](TalentActivityTheatePickUIView* view) {
    view->TalentPickAction = WhileOpen([this](const List<int32_t>& picked) {
      PickTalentIds = picked;
      ShowSlots();
    });
  });
}

// The player sees what the show has brought even after leaving the theater meanwhile.
void TalentActivityTheateDetailUIView::StartShow() {
  if (PickTalentIds.empty()) return Toast::Show("Theater/pick_first");
  auto noteResult = WhileOpen([this] { hasPlayed = true; });
  auto showResult = [noteResult](const Ptr<TalentShowResultData>& result) mutable {
    if (!result) return;
    noteResult();
    UIManager::Instance().Open<TalentActivityTheateSuccessUIContext>(result);
  };
  Commands::StartShow(index, PickTalentIds[0], Utils::TryGetValue(PickTalentIds, 1),
                      Utils::TryGetValue(PickTalentIds, 2), showResult, LeadToMissing(price.Get()));
}
