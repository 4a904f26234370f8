#include "features/talents/SummonPopups.h"

#include "data/DataManager.h"
#include "data/TalentData.h"
#include "engine/base/Time.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "records/Common.h"
#include "records/Player.h"

SCREEN_SOURCE(TalentBuyFeatherUI)
SCREEN_SOURCE(GenisWishGainUI)
SCREEN_SOURCE(TalentCallDetailUI)

void TalentBuyFeatherUIView::OnShow(int64_t cost) {
  diamondCostNum = cost;
  int64_t gems = Player().GetPropsCount(Props::Gems);
  if (Player().IsUsedDiamondDefaultInCallGenie && gems >= cost) {
    ConfirmAction();
    return Close();
  }
  TipsText->SetText(Localize("Common/buy_feather_des", cost));
  CountText->SetText(fmt::format("{}/{}", Utils::NumberToString(gems), cost));
  if (gems < cost) CountText->SetColor(GetValue<Color>("tooDear"));
}

void TalentBuyFeatherUIView::OnStart() {
  ConfirmBtn->OnClick([this] {
    Confirm();
    Close();
  });
  CancelBtn->OnClick([this] {
    CancelAction();
    Close();
  });
  SelectBtn->SetOnSilently(Player().IsUsedDiamondDefaultInCallGenie);
  SelectBtn->OnChange([this](bool isOn) { IsUsedDiamondDefaultInCallGenie = isOn; });
}

void TalentBuyFeatherUIView::Confirm() {
  if (!GetPropsCountIsMeet(Props::Gems, diamondCostNum, true)) return;
  SetPaysFeathersWithGems(IsUsedDiamondDefaultInCallGenie);
  ConfirmAction();
}

void GenisWishGainUIView::OnShow(List<Ptr<AssertUpdate>> gains, float delay) {
  cells = TalentGetItem::MakeCells(layerContent, gains);
  _playTime = Time::Game();
  _delayTime = delay;
  btnMask->OnClick([this] {
    _delayTime = 0;
    if (_playIndex >= cells.size()) Close();
  });
}

void GenisWishGainUIView::DoUpdate() {
  if (_playIndex >= cells.size() || Time::Game() - _playTime < _delayTime) return;
  _playTime = Time::Game();
  cells[_playIndex++]->Reveal({.bursts = true});
}
