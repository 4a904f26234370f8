/*
 * Shows a countdown for a special boss and lets the player challenge it. OnShow stores the record,
 * OnStart chooses the moment to count towards, and Fight checks time and attempts again before it
 * raises the event.
 */
#include "field/bosses/CallBossUIView.h"

#include "data/DataManager.h"
#include "engine/base/EventBus.h"
#include "engine/base/Texts.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Delays.h"
#include "foundation/utils/Times.h"
#include "records/Player.h"
#include "ui/common/Toast.h"

SCREEN_ARGUMENTS(CallBossUI)

void CallBossUIView::OnShow(Ptr<SpecialBossData> called) { boss = called; }

void CallBossUIView::OnStart() {
  // The rest of the method reads the record, so this comes first.
  if (!boss) return Close();
  BattleBtn->OnClick([this] { Fight(); });
  if (boss->ChallengeTimes < 1) {
    BattleBtnText->SetText(Texts::Get("Field", "killed"));
    BattleBtn->SetInteractable(false);
  }
  // With a start of 100 and an end of 200, at 40 the text counts the 60 seconds to the start, and
  // at 150 the 50 to the end.
  int64_t now = Utils::GetTimeSecond(), end = boss->StartTime;
  if (boss->StartTime < now && now < boss->EndTime) {
    end = boss->EndTime;
  } else if (now >= boss->StartTime) {
    return Close();
  }
  bool here = end == boss->EndTime;
  TimeDescText->SetText(Texts::Get("Field", here ? "dragon_king_leaves" : "dragon_king_comes"));
  auto count = [this, end] {
    TimeText->SetText(Utils::GetTimeFormat(end - Utils::GetTimeSecond()));
  };
  Utils::RepeatInvoke(this, count, 1);
}

void CallBossUIView::Fight() {
  // The window can stay open past the end time, so the clock is read anew at the tap.
  int64_t now = Utils::GetTimeSecond();
  auto& current = DataManager::Instance().specialBossData;
  if (now < boss->StartTime || now > boss->EndTime)
    return Toast::ShowToast(Texts::Get("Field", "not_the_time"));
  if (current && current->ChallengeTimes < 1)
    return Toast::ShowToast(Texts::Get("Field", "no_challenges"));
  Events.Raise(GameEventDef::EVENT_SPECIAL_BOSS_CHALLENGE);
  Close();
}
