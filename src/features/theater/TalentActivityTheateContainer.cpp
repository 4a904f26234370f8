#include "features/theater/TalentActivityTheateContainer.h"

#include "data/DataManager.h"
#include "features/theater/TalentActivityTheateDetailUIView.h"
#include "features/theater/TheaterRules.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Activities.h"
#include "foundation/utils/Localize.h"
#include "net/commands/Activities.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/TalentTheater.h"
#include "ui/UIManager.h"
#include "ui/common/CommonAlertUIView.h"

COMPONENT_SOURCE(TalentActivityTheateItem)
COMPONENT_SOURCE(TalentActivityTheateContainer)

using namespace GameEventDef;

void TalentActivityTheateItem::Show(const Ptr<ShowTalentData>& show) {
  auto& row = *Lookup<GenieTheaterConfig>(show->Id);
  BG->SetSprite(row.Icon);
  NameText->SetText(Theater::NameOfShow(row));
  for (int32_t star = 0; Node* mark = Stars->Child(star); ++star) mark->SetActive(star < row.Star);
  PropsGroup->Show(row.Rewards, {.isShowMask = show->Showed});
  GoBtn->SetActive(!show->Showed);
  DoneBtn->SetActive(show->Showed);
}

void TalentActivityTheateContainer::OnCreate() {
  ScrollView.OnTap("GoBtn", [](const Ptr<ShowTalentData>& show) {
    UIManager::Instance().Open<TalentActivityTheateDetailUIContext>(show->Index);
  });
  if (auto& rows = ConfigManager::Instance().GetList<GenieTheaterConfig>(); !rows.empty())
    for (auto& price : RewardList(List<std::string>{rows[0]->RefreshCost})) {
      RefreshBtn->Tips->ShowCost(price->itemId, price->itemCount);
      auto refresh = [redraw = WhileOpen([this] { Rebuild(); })] { Commands::RefreshShow(redraw); };
      RefreshBtn->node->Get<Button>()->OnClick([price, refresh] {
        AskUnlessSilenced({.saveKey = "TheaterRefresh",
                           .content = Localize("Theater/refresh_question"),
                           .confirm = Localize("Theater/refresh"),
                           .costId = price->itemId,
                           .cost = price->itemCount,
                           .onConfirm = refresh});
      });
    }
  for (auto event : {EVENT_TALENT_THEATER_UPDATE, EVENT_GENIE_THREATER_DATA_REFRESH})
    AddGlobalEvent(event, [this] { Rebuild(); });
  Rebuild();
}

void TalentActivityTheateContainer::Rebuild() {
  auto& theater = Player().talentTheaterData;
  if (!theater) return;
  std::vector<Ptr<ShowTalentData>> shows;
  for (auto& show : theater->ShowList)
    if (show && Lookup<GenieTheaterConfig>(show->Id)) shows.push_back(show);
  ScrollView.ShowInOrder(shows);
}
