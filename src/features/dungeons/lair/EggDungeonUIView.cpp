/*
 * Lists the lair's levels and starts a fight or a sweep from their buttons. ShowLevels rebuilds
 * the list from the config table whenever the tries or the lair's progress change. Challenge asks
 * the server for a fight record and opens the battle screen with it; a victory there raises the
 * event that brings the list up to date. Sweep runs at once when it is free and otherwise asks for
 * gems first.
 */
#include "features/dungeons/lair/EggDungeonUIView.h"

#include <algorithm>

#include "battle/stage/StageSides.h"
#include "data/DataManager.h"
#include "data/DungeonTries.h"
#include "data/EventManager.h"
#include "features/dungeons/lair/ResDungeonBattleUIView.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Localize.h"
#include "net/commands/Campaign.h"
#include "records/Common.h"
#include "ui/UIManager.h"
#include "ui/common/CommonAlertUIView.h"
#include "ui/common/RewardUIView.h"
#include "ui/common/Toast.h"

SCREEN_SOURCE(EggDungeonUI)

namespace {

void LogLairFight(const EggDungeonConfig& level, const char* status) {
  constexpr int32_t kUsualSweeps = 5;
  // The count is taken before the fight or sweep. With all 5 sweeps left the status is "free"
  // whatever the caller passed; with 4 left, a sweep is logged as "diamond".
  int32_t left = DungeonTries::SweepsLeft();
  EventManager::PushEventWithCommon("devil_lair_fight",
                                    {{"level_devil", level.Index},
                                     {"status", left == kUsualSweeps ? "free" : status},
                                     {"times", left}});
}

void OpenFight(const Ptr<BattleData>& record, const EggDungeonConfig& level) {
  // The looks are written into the record itself, so this comes before the battle screen receives
  // it.
  SetLooks(*record, StageSide::OfMonster(level));
  auto* fight = UIManager::Instance().Open<ResDungeonBattleUIContext>(record);
  fight->OnViewCreated(nullptr, [](ResDungeonBattleUIView* view) {
    // Besides this list, the lair's red points listen to this event, so both are brought up to
    // date after a victory.
    view->WinAction = [] { Events.Raise(GameEventDef::EVENT_MONSTER_KING_TIME_UPDATE); };
  });
}

// The server lists the level's reward first, and then what the goddesses add.
void ShowSweepRewards(const RewardList& rewards) {
  // Counting starts at 1 to leave the level's own reward with its name; a list of one reward is
  // not changed at all.
  for (size_t i = 1; i < rewards.size(); ++i) rewards[i]->name = Localize("Common/goddess_bonus");
  ShowRewards(rewards, Localize("Common/obtain_item"));
}

}  // namespace

void EggDungeonUIView::OnStart() {
  levels.OnTap("goBtn", [this](const LairLevel& level) { Challenge(level.row); });
  levels.OnTap("quickBtn", [this](const LairLevel& level) { Sweep(*level.row); });
  Shows(GameEventDef::EVENT_DUNGEON_TRIES_UPDATE, [this] { ShowLevels(); });
  AddGlobalEvent(GameEventDef::EVENT_MONSTER_KING_TIME_UPDATE, [this] { ShowLevels(); });
}

bool EggDungeonUIView::OnCloseTap() {
  EventManager::PushEventClickBackHome("devil_lair");
  return UIView::OnCloseTap();
}

// The best level comes first, and those below it stand at the end.
void EggDungeonUIView::ShowLevels() {
  std::vector<LairLevel> all;
  for (auto& row : ConfigManager::Instance().GetList<EggDungeonConfig>())
    all.push_back({row, int32_t(all.size())});
  // Stable, so both groups keep the table's order. With ids 10001 to 10005 and 10003 as the best,
  // the result is 10003, 10004, 10005, 10001, 10002.
  std::ranges::stable_partition(all, [](auto& each) { return each.row->Id >= BestLairLevelId(); });
  levels.ShowInOrder(all);
}

void EggDungeonUIView::Challenge(const Ptr<EggDungeonConfig>& level) {
  LogLairFight(*level, "free");
  // The fight is shown also if this screen has been closed meanwhile.
  Commands::StartResDungeonChallenge(level->Id, [level](const Ptr<BattleData>& record) {
    // Without a record no battle screen is opened.
    if (record) OpenFight(record, *level);
  });
}

void EggDungeonUIView::Sweep(const EggDungeonConfig& level) {
  // Logged before the check for sweeps left, so refused and cancelled attempts are counted too.
  LogLairFight(level, "diamond");
  if (DungeonTries::SweepsLeft() < 1) return Toast::Show("Dungeons/no_sweeps");
  // The id is copied because the sweep may run only after the player has confirmed, when the
  // reference to the level may no longer be valid.
  auto sweep = [id = level.Id] {
    Commands::SweepResDungeon(id, [](const List<Ptr<AssertUpdate>>& items) {
      if (!items.empty()) ShowSweepRewards(items);
    });
  };
  int32_t price = NextSweepPrice(level);
  // A price of 0 means the free sweep, which needs no question.
  if (price == 0) return sweep();
  AskUnlessSilenced({.content = Localize("Dungeons/sweep_question"),
                     .confirm = Localize("Dungeons/sweep"),
                     .costId = Props::Gems,
                     .cost = price,
                     .onConfirm = sweep});
}
