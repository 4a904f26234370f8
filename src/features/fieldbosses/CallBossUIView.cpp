/*
 * Shows when a boss comes and leaves, and starts the fight. New boss data arrives through Show,
 * which keeps it in `boss`; a repeating call then redraws the countdown from there. SummonBoss
 * raises the event for the fight and closes the screen.
 */
#include "features/fieldbosses/CallBossUIView.h"

#include "data/DataManager.h"
#include "engine/base/EventBus.h"
#include "engine/base/Texts.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Delays.h"
#include "foundation/utils/Times.h"
#include "records/Player.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"

SCREEN_SOURCE(CallBossUI)

void CallBossUIView::OnStart() {
  BattleBtn->OnClick([this] { SummonBoss(); });
  Utils::RepeatInvoke(
      this,
      [this] {
        // The repeating call may run before Show has stored a boss.
        if (boss) ShowCountdown();
      },
      1);
  ShowsOne(
      GameEventDef::EVENT_SPECIAL_BOSS_DATA_UPDATE,
      [] { return DataManager::Instance().specialBossData; },
      [this](const Ptr<SpecialBossData>& called) { Show(called); });
}

void CallBossUIView::Show(const Ptr<SpecialBossData>& called) {
  boss = called;
  bool isKilled = boss->ChallengeTimes < 1;
  BattleBtnText->SetText(Texts::Get("Field", isKilled ? "killed" : "fight"));
  ShowCountdown();
}

// Counts down to the boss's arrival, then to its departure. After that the screen closes.
void CallBossUIView::ShowCountdown() {
  int64_t now = Time::UnixSeconds();
  // With a window from 1000 to 1600, the text at 940 counts 60 seconds to the arrival, at 1000 it
  // turns to 600 seconds until the departure, and at 1600 the screen closes.
  if (now >= boss->EndTime) return Close();
  bool hasArrived = now >= boss->StartTime;
  BattleBtn->SetInteractable(hasArrived && boss->ChallengeTimes > 0);
  TimeDescText->SetText(
      Texts::Get("Field", hasArrived ? "dragon_king_leaves" : "dragon_king_comes"));
  TimeText->SetText(Utils::GetTimeFormat((hasArrived ? boss->EndTime : boss->StartTime) - now));
}

void CallBossUIView::SummonBoss() {
  int64_t now = Time::UnixSeconds();
  // The fights left are read from the stored data, which may be newer than the boss on display.
  auto& current = DataManager::Instance().specialBossData;
  if (now < boss->StartTime || now > boss->EndTime) return Toast::Show("Field/not_the_time");
  if (current && current->ChallengeTimes < 1) return Toast::Show("Field/no_challenges");
  Events.Raise(GameEventDef::EVENT_SPECIAL_BOSS_CHALLENGE);
  // The fight takes place on the battlefield, which the panel of running events covers.
  auto& ui = UIManager::Instance();
  ui.Close(ui.Find("DoingSidebarUIContext"));
  Close();
}
