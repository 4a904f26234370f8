/*
 * Shows the secret realm's boss, its rewards, the fights left and the time until midnight, and
 * starts fights. OnStart takes the realm from the first row of its config and fills the screen;
 * methods that count the fights or start one read this row and need it to be set. A tap on
 * BattleBtn asks the server for a fight, and the record that comes back goes through OpenFight to
 * the battle screen.
 */
#include "features/dungeons/realm/GenieDungeonUIView.h"

#include "battle/stage/StageSides.h"
#include "data/DungeonTries.h"
#include "data/EventManager.h"
#include "features/dungeons/realm/DamageDungeonBattleUIView.h"
#include "features/dungeons/realm/GenieDungeonRankUIView.h"
#include "features/rankings/GenieDungeonwardUIView.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Campaign.h"
#include "foundation/utils/Delays.h"
#include "foundation/utils/Loading.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/TableTexts.h"
#include "foundation/utils/Times.h"
#include "net/commands/Campaign.h"
#include "records/CountLeft.h"
#include "ui/OpenScreen.h"
#include "ui/UIManager.h"

SCREEN_SOURCE(GenieDungeonUI)

namespace {

// The looks and the damage mark must be in the record before the screen opens, since the record is
// all that is handed to it.
void OpenFight(const Ptr<BattleData>& record, const GenieDungeonConfig& realm) {
  std::string name = TranslateCell(realm.MonsterName);
  SetLooks(*record, StageSide::OfMonster(realm.MonsterPrefab, name, {}, {}));
  record->right->isBattleForDamage = true;
  UIManager::Instance().Open<DamageDungeonBattleUIContext>(record);
}

}  // namespace

void GenieDungeonUIView::OnStart() {
  realm = ConfigManager::Instance().GetConfigByIndex<GenieDungeonConfig>(0);
  // Without a realm the screen closes before a handler is set that would read it.
  if (!realm) return Close();
  CloseBtn->OnClick([] { EventManager::PushEventClickBackHome("secret_realm"); });
  BattleBtn->OnClick([this] { StartFight(); });
  RankRewardBtn->OnClick(
      [] { UIManager::Instance().Open<GenieDungeonwardUIContext>(GenieDungeonConfig::kRankType); });
  RankDailyBtn->OnClick(OpenScreen<GenieDungeonRankUIContext>);
  // The tries can change while this screen is open, so the number is written again on this event.
  AddGlobalEvent(GameEventDef::EVENT_DUNGEON_TRIES_UPDATE, [this] { ShowFightsLeft(); });

  LevelName->SetText(TranslateCell(realm->MonsterName));
  Monster->node->SetLocalScale(realm->UIScale);
  Utils::LoadSkeleton(Monster.Get(), realm->MonsterSkeleton, "idle");
  RewardProps->Show({realm->PropsList, realm->PropsCount});
  ShowFightsLeft();
  Utils::RepeatInvoke(this, [this] { ShowTimeLeft(); }, 1);
}

int32_t GenieDungeonUIView::FightsLeft() const {
  return CountLeft(realm->BattleRoundMax, DungeonTries::RealmFights());
}

void GenieDungeonUIView::ShowFightsLeft() {
  ChallengeTimeText->SetText(
      Localize("Common/num_challenge_des", FightsLeft(), realm->BattleRoundMax));
}

void GenieDungeonUIView::ShowTimeLeft() {
  TimeText->SetText(
      Localize("Common/settlement_cooldown_des", Utils::TimeToString(Utils::GetNowTimeTill2400())));
}

// The server decides whether a fight is left.
void GenieDungeonUIView::StartFight() {
  // This is sent before the request, so it carries the number of fights left before this one.
  EventManager::PushEventClickChallenge("secret_realm", -1, -1, -1, -1, FightsLeft());
  // The fight is shown also if this screen has been closed meanwhile.
  Commands::StartDamageDungeon([realm = realm](const Ptr<BattleData>& record) {
    // Without a record no fight opens. The callback holds its own pointer to the realm, because it
    // may outlive the screen and its field.
    if (record) OpenFight(record, *realm);
  });
}
