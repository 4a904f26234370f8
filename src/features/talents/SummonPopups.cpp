/*
 * Reveals gained talents cell by cell, and fills a table of summon chances. OnShow makes the cells
 * and starts the clock, and DoUpdate reveals the next one each time the delay has passed.
 */
#include "features/talents/SummonPopups.h"

#include "engine/base/Format.h"
#include "engine/base/Time.h"
#include "foundation/utils/Numbers.h"
#include "records/Common.h"
#include "records/growth/Talent.h"

SCREEN_SOURCE(GenisWishGainUI)
SCREEN_SOURCE(TalentCallDetailUI)

void GenisWishGainUIView::OnShow(List<Ptr<AssertUpdate>> gains, float delay) {
  cells = TalentGetItem::MakeCells(layerContent, gains);
  _playTime = Time::Game();
  _delayTime = delay;
  // A tap during the reveal removes the delay, so each further update shows a cell. Once none are
  // left, a tap closes the popup.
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

void TalentCallDetailUIView::OnStart() {
  auto show = [](Node* row, const char* name, float percent) {
    // The chances are in percent but ToPercentage takes a fraction: 5 is passed as 0.05.
    row->Find(name)->Get<Text>()->SetText(FloatExtensions::ToPercentage(percent / 100));
  };
  for (size_t index = 0; index < kFragmentChances.size(); ++index) {
    Node* row = node->Find(Format("quality{0}", index + 1));
    show(row, "fragmentsChance", kFragmentChances[index]);
    show(row, "wholeChance", kWholeChances[index]);
  }
}
