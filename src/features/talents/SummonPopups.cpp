#include "features/talents/SummonPopups.h"

#include "engine/base/Time.h"
#include "records/Common.h"

SCREEN_SOURCE(GenisWishGainUI)
SCREEN_SOURCE(TalentCallDetailUI)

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
