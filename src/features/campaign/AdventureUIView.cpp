/*
 * Previews the current campaign level and starts its fight. The level record comes from the opener
 * and is then renewed by a poll, and either way ShowLevel draws it. The battle button starts the
 * Fight routine, which asks for a battle record and hands it to the battle screen. While that
 * routine runs, further clicks and polled records are ignored.
 */
#include "features/campaign/AdventureUIView.h"

#include "battle/BattleManager.h"
#include "battle/stage/StageSides.h"
#include "battle/stage/TalentCells.h"
#include "features/campaign/AdventureBattleUIView.h"
#include "features/campaign/ChapterRewardUIView.h"
#include "features/campaign/Levels.h"
#include "foundation/utils/Loading.h"
#include "foundation/utils/TableTexts.h"
#include "net/Asker.h"
#include "net/commands/Campaign.h"
#include "records/Battle.h"
#include "records/Common.h"
#include "ui/UIManager.h"
#include "ui/support/AwaitedReply.h"

SCREEN_SOURCE(AdventureUI)

void AdventureUIView::OnShow(Ptr<AdventureLevelInfo> level) { levelData = level; }

void AdventureUIView::OnStart() {
  BattleBtn->OnClick([this] {
    // A second click while the reply is awaited would ask for another battle.
    if (!fight.Running()) fight = Start(Fight());
  });
  InfoBtn->OnClick([this] { Campaign::OpenMonsterDetails(Campaign::RowOf(levelData)); });
  ChapterRewardBtn->OnClick(
      [this] { UIManager::Instance().Open<ChapterRewardUIContext>(levelData); });
  // Draws the opener's record at once, without waiting for the first poll.
  if (levelData) ShowLevel();
  Asks(AsPoll([this] {
    Commands::GetAdventureLevelInfo(WhileOpen([this](const Ptr<AdventureLevelInfo>& level) {
      // levelData must stay the level that the fight was asked for, because OpenBattle takes the
      // monster, label and background from it.
      if (!level || fight.Running()) return;
      levelData = level;
      ShowLevel();
    }));
  }));
}

void AdventureUIView::ShowLevel() {
  auto row = Campaign::RowOf(levelData);
  TitleText->SetText(Campaign::LabelOf(row));
  LevelNode->SetActive(bool(row));
  BattleBtn->node->SetActive(bool(row));
  AllCleared->SetActive(!row);
  // A row exists only if there is a record, so levelData can be used below without a check.
  if (!row) return;
  ShowMonster(*row);
  rewardsContent->Show(levelData->Rewards);
}

void AdventureUIView::ShowMonster(const AdventureLevelConfig& row) {
  MonsterName->SetText(TranslateCell(row.MonsterName));
  AttributeTypeText->SetText(TranslateCell(row.AttributeType));
  AttributeTypeObject->SetActive(!row.AttributeType.empty());
  PowerBar->SetPowerCount(Campaign::MonsterPowerOf(*levelData));
  ground->Show(row.Background);
  monster->node->SetLocalScale(row.UIScale);
  Utils::LoadSkeleton(monster, row.MonsterSkeleton, "idle");
  TalentCells::ShowOfMonster(TalentCells::FindIn(node), row.BattleTalents, row.TalentLevels);
}

// The request ends in one of three ways. A refusal leaves the preview open for another try, a
// record opens the battle, and an end with neither closes the preview and goes back through
// BattleManager.
Routine AdventureUIView::Fight() {
  AwaitedReply<Ptr<BattleData>> reply;
  // The reply may come after this screen has gone. Its record can then no longer reach OpenBattle,
  // so the result is shown by itself.
  auto onRecord = [screen = Ref<AdventureUIView>(this),
                   keep = reply.OnData()](const Ptr<BattleData>& record) {
    keep(record);
    if (!screen && record) ShowResultAlone(*record);
  };
  Commands::StartAdventureBattle(onRecord, reply.OnError());
  co_await reply.Ended();
  if (reply.WasRefused()) co_return;
  if (auto record = reply.Value()) co_return OpenBattle(record);
  // The fight may have been won all the same, so the map opens the level that is current now.
  Close();
  BattleManager::Instance().StartAdventureBattle();
}

// Needs a level with a row, which holds because the battle button is hidden without one and
// levelData does not change during a fight. The record gets its looks and name before the battle
// screen receives it.
void AdventureUIView::OpenBattle(const Ptr<BattleData>& record) {
  auto row = Campaign::RowOf(levelData);
  SetLooks(*record, StageSide::OfMonster(*row));
  record->levelName = Campaign::LabelOf(row);
  UIManager::Instance().Open<AdventureBattleUIContext>(record, row->Background);
  Close();
}
