/*
 * Fills the tower's view between fights from DungeonData: the quick pass, the current monster or
 * the cleared state, with the talents of both sides. OnStart wires the buttons to their pop-ups
 * and follows the automatic mode by event; the other public methods wait for the panel's owner to
 * call them. The best climbers come from a request of their own, so they may appear later than the
 * level.
 */
#include "features/tower/TowerLevelPanel.h"

#include "battle/stage/StageSides.h"
#include "data/DungeonData.h"
#include "features/campaign/Levels.h"
#include "features/tower/DungeonBuffPresetUIView.h"
#include "features/tower/DungeonBuffUIView.h"
#include "features/tower/DungeonDetailUIView.h"
#include "features/tower/DungeonFazhenUIView.h"
#include "features/tower/DungeonRankUIView.h"
#include "features/tower/DungeonRewardUIView.h"
#include "features/tower/TowerEvents.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/TableTexts.h"
#include "net/commands/Campaign.h"
#include "records/Lookup.h"
#include "ui/OpenScreen.h"
#include "ui/UIManager.h"

COMPONENT_SOURCE(DungeonItemName)
COMPONENT_SOURCE(DungeonSimpleRankItem)
COMPONENT_SOURCE(TowerLevelPanel)

namespace {

// The talent cells are numbered through: the monster has BattleTalent_0 to BattleTalent_2, the
// player BattleTalent_3 to BattleTalent_5.
constexpr int32_t kFirstMonsterTalentCell = 0, kFirstOwnTalentCell = 3;

}  // namespace

void DungeonItemName::init(const Ptr<PropsConfig>& item, int64_t count, bool isHidden) {
  node->SetActive(bool(item));
  if (!item) return;
  auto* cell = node->Get<PropsUI>();
  cell->ShowStock(item, count, true);
  cell->reviceMask->SetActive(isHidden);
  text->SetText(std::to_string(count));
  Name->node->SetActive(!Name->GetText().empty());
  Name->SetColor(Utils::ToColor(item->TxtColor));
}

void DungeonSimpleRankItem::Show(const DungeonRankingUser& climber) {
  node->SetActive(true);
  txtRank->SetText(std::to_string(climber.Ranking));
  txtName->SetText(Texts::Literal(climber.Name));
  auto& level = Lookup<DungeonTowerConfig>(climber.MaxLevelId);
  txtDamage->SetText(
      level ? Localize("InstanceMenu/challenge_stage", level->Chapter, level->LevelNum) : "");
}

void TowerLevelPanel::OnStart() {
  auto onClick = [this](const char* name, std::function<void()> handler) {
    node->Find(name)->Get<Button>()->OnClick(std::move(handler));
  };
  onClick("btnRanking", OpenScreen<DungeonRankUIContext>);
  onClick("bottomRankBtn", OpenScreen<DungeonRankUIContext>);
  onClick("btnReward", OpenScreen<DungeonRewardUIContext>);
  onClick("btnPreset", OpenScreen<DungeonBuffPresetUIContext>);
  onClick("btnAllBuff", OpenScreen<DungeonBuffUIContext>);
  btnDetails->OnClick([] {
    auto& run = DungeonData::Instance();
    // With no current level the best one is explained instead; with neither, the tap does nothing.
    if (auto level = run.CurrConfig ? run.CurrConfig : run.MaxConfig)
      UIManager::Instance().Open<DungeonDetailUIContext>(level);
  });
  btnReplace->OnClick(OpenScreen<DungeonFazhenUIContext>);
  btnReplace->node->SetActive(Campaign::HasMagicCircle());
  Events.Register(GameEventDef::EVENT_DUNGEON_AUTO_CHANGE, this, [this] { ShowAutoMode(); });
}

void TowerLevelPanel::ShowAutoMode() {
  bool isOn = DungeonData::IsDungeonAutoEnable();
  // The skeleton's own visibility serves as the memory of the last state. Without this check a
  // repeated call would start the animation over.
  if (isOn == AutoSkeletonGraphic->node->ActiveSelf()) return;
  AutoSkeletonGraphic->node->SetActive(isOn);
  if (!isOn) return;
  // The opening plays once, and the loop waits behind it on the same track.
  AutoSkeletonGraphic->State().Play(0, "action", false);
  AutoSkeletonGraphic->State().Queue(0, "auto", true);
}

void TowerLevelPanel::ShowLevel() {
  auto& run = DungeonData::Instance();
  // With a current level, either the pass or the challenge is shown. Without one the cleared view
  // appears, together with the pass if the run is in that state.
  nodePass->SetActive(run.IsPassState());
  nodeChallenge->SetActive(run.CurrConfig && !run.IsPassState());
  nodeCleared->SetActive(!run.CurrConfig);
  if (run.IsPassState()) ShowPassRewards();
  if (run.CurrConfig) ShowMonster(*run.CurrConfig);
  TalentCells::ShowOfPlayer(TalentCellsFrom(kFirstOwnTalentCell));
  // InfoData is read directly, so the run's record must have arrived before ShowLevel is called.
  bool isFirstLevel = run.InfoData->CurrentLevelId == DungeonData::kFirstLevel;
  NextBtnText->SetText(Localize(isFirstLevel ? "Tower/start" : "Tower/continue"));
}

void TowerLevelPanel::HideLevel() {
  nodeChallenge->SetActive(false);
  for (Button* button : MainButtons()) button->node->SetActive(false);
}

void TowerLevelPanel::ShowPassRewards() {
  // The rewards are those of the level that the best level's ResetId names, not of the best level
  // itself. MaxConfig must be set here, which ShowLevel leaves to the pass state.
  auto target = Lookup<DungeonTowerConfig>(DungeonData::Instance().MaxConfig->ResetId);
  passText->SetText(target ? Localize("Tower/pass_hint", target->Chapter, target->LevelNum) : "");
  // An empty row takes the place of a missing target, because the loop below reads its lists
  // without asking whether there is one.
  if (!target) target = New<DungeonTowerConfig>();
  int32_t index = 0;
  for (auto& cell : passItems) {
    // Items and counts are paired by position: the second cell takes entry 1 of both lists.
    cell->init(Lookup<PropsConfig>(Utils::TryGetValue(target->MopupRewardItem, index)),
               Utils::TryGetValue(target->MopupItemCount, index), false);
    ++index;
  }
}

void TowerLevelPanel::ShowMonster(const DungeonTowerConfig& level) {
  text_monster_name->SetText(TranslateCell(level.MonsterName));
  text_monster_attribute->SetText(TranslateCell(level.AttributeType));
  // Asks the same description of the monster's side that TowerScenery puts on the stage, so the
  // room is there just when a dragon is listed.
  DragonRoom->SetActive(!StageSide::OfMonster(level).dragonIds.empty());
  TalentCells::ShowOfMonster(TalentCellsFrom(kFirstMonsterTalentCell), level.BattleTalents,
                             level.TalentLevels);
}

TalentCells::Cells TowerLevelPanel::TalentCellsFrom(int32_t first) const {
  TalentCells::Cells cells;
  for (int32_t number : {first, first + 1, first + 2})
    cells.push_back(node->Find(Format("BattleTalent_{0}", number))->Get<BattleTalent>());
  return cells;
}

void TowerLevelPanel::RefreshTopThree() {
  // The reply may come after the screen has closed, and the handler holds `this`; hence WhileOpen.
  Commands::DungeonTowerRanking(WhileOpen([this](const Ptr<DungeonRankingData>& ranking) {
    if (ranking) ShowTopThree(*ranking);
  }));
}

void TowerLevelPanel::ShowTopThree(const DungeonRankingData& ranking) {
  // Stops at the shorter of the two: two climbers fill two cells, and the third keeps the state it
  // had.
  for (size_t i = 0; i < std::min(ranking.Top3.size(), std::size(topThree)); ++i)
    topThree[i]->Show(*ranking.Top3[i]);
  // Judged by the first cell and not by the ranking, so climbers shown earlier also keep the hint
  // away.
  noClimbers->SetActive(!topThree[0]->node->ActiveSelf());
}
