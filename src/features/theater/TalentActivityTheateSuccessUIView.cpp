#include "features/theater/TalentActivityTheateSuccessUIView.h"

#include "data/DataManager.h"
#include "engine/anim/Tween.h"
#include "features/theater/TalentActivityTheateDetailUIView.h"
#include "features/theater/TheaterRules.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/utils/Numbers.h"
#include "records/Common.h"
#include "records/Player.h"
#include "records/growth/TalentTheater.h"
#include "ui/AudioManager.h"
#include "ui/UIManager.h"

SCREEN_SOURCE(TalentActivityTheateSuccessUI)

void TalentActivityTheateSuccessUIView::OnShow(Ptr<TalentShowResultData> result) {
  data = result ? result : New<TalentShowResultData>();
  Context->CloseAction.Set(this, [this] { LeaveShow(); });
}

void TalentActivityTheateSuccessUIView::OnStart() {
  auto& theater = Player().talentTheaterData;
  FireText->SetText(Utils::NumberToString(theater ? theater->Value : data->Value));
  AddFireText->SetText("+" + Utils::NumberToString(data->Value));
  RankText->SetText(std::to_string(data->NowIndex));
  // All cells take their places at once, so that none moves when the next one appears.
  PropsGroup->onFill = [this](BackpackGoodsItem& cell, int32_t) {
    cell.node->SetLocalScale(0);
    cells.push_back(cell.node);
  };
  PropsGroup->Show(data->Rewards, {}, data->Rewards.size());
  Start(Reveal());
}

Routine TalentActivityTheateSuccessUIView::Reveal() {
  co_await Seconds(0.1);
  for (size_t i = 0; i < cells.size(); ++i) {
    Tween::Scale(cells[i], 1, 0.25f).Ease(Ease::OutBack);
    AudioManager::Instance().PlaySound(Sound::Draw);
    co_await Seconds(0.2);
  }
}

void TalentActivityTheateSuccessUIView::LeaveShow() {
  UIManager::Instance().Close<TalentActivityTheateDetailUIContext>();
  Events.Raise(GameEventDef::EVENT_TALENT_THEATER_UPDATE);
}
