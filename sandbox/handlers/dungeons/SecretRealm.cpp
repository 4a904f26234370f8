#include <algorithm>

#include "foundation/config/Campaign.h"
#include "foundation/config/Ids.h"
#include "foundation/utils/Lookups.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/Ranking.h"
#include "sandbox/Handler.h"
#include "sandbox/Sentence.h"
#include "sandbox/fights/Resolver.h"
#include "sandbox/handlers/dungeons/DailyTries.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/Limits.h"
#include "sandbox/world/Mail.h"
#include "sandbox/world/Progress.h"
#include "sandbox/world/Rankings.h"
#include "sandbox/world/Rivals.h"
#include "sandbox/world/Unlocks.h"

namespace Sandbox {
namespace {

constexpr int32_t kRealmRounds = 8;
constexpr size_t kRealmPlacesListed = 100;

// The best fight of the last day on which the player fought. Rivals fight only once a day, so the
// place after the player's last fight is the one that the day ends with.
struct RealmBest {
  int64_t Day = 0, Damage = 0;
  int32_t UnpaidPlace = 0;
  FIELDS(Day, Damage, UnpaidPlace)
};

RealmBest& RealmBestOf(Player& player) { return player.Own<RealmBest>("SecretRealm"); }

const GenieDungeonConfig& Realm() {
  return *ConfigManager::Instance().GetConfigByIndex<GenieDungeonConfig>(0);
}

Ptr<BattleData> ResolveRealmFight(Player& player) {
  Fighter hero = FighterOf(player);
  Fighter boss = BossOf(Realm(), hero);
  return ResolveFight(hero, boss, kRealmRounds);
}

// A rival fights when somebody first asks for the day's damages.
int64_t RealmDamageToday(Player& player) {
  if (!HasLevelFor(player, Feature::SecretRealm)) return 0;
  RealmBest& best = RealmBestOf(player);
  if (best.Day == Today().number) return best.Damage;
  if (!IsRivalId(player.id)) return 0;
  best = {.Day = Today().number, .Damage = ResolveRealmFight(player)->LeftTotalDamage};
  return best.Damage;
}

// The box that is being filled counts too, so that every fight brings something.
int32_t CountBoxes(int64_t damage) {
  int32_t boxes = 0;
  for (auto& step : ConfigManager::Instance().GetList<GenieDungeonDamageLevelConfig>()) {
    boxes = step->RewardBoxSum;
    if (damage <= step->DamageSum) break;
  }
  return boxes;
}

void OpenBoxes(Player& player, BattleData& record) {
  const GenieDungeonConfig& realm = Realm();
  for (int32_t left = CountBoxes(record.LeftTotalDamage); left > 0; --left)
    for (size_t drawn : Utils::DrawByWeight(1, realm.PropsWeight))
      record.Rewards[realm.PropsList[drawn]] += realm.PropsCount[drawn];
  Items found;
  for (auto& [id, count] : record.Rewards) found.push_back({id, count});
  Grant(player, found);
}

Command fightInRealm("StartDamageDungeon", [](Player& player) {
  RequireLevelFor(player, Feature::SecretRealm);
  UseQuota(DungeonTriesOf(player).DamageDungeonTimes, Realm().BattleRoundMax,
           "No attempts are left");

  auto record = ResolveRealmFight(player);
  for (auto& step : ConfigManager::Instance().GetList<GenieDungeonDamageLevelConfig>())
    record->DamageSize.push_back(step->DamageSum);
  OpenBoxes(player, *record);

  record->HistoryDamage = std::max(RealmDamageToday(player), record->LeftTotalDamage);
  RealmBestOf(player) = {.Day = Today().number, .Damage = record->HistoryDamage};
  RealmBestOf(player).UnpaidPlace = PlaceBy(player, RealmDamageToday);
  CountProgress(player, TaskTypeEnum::GenieDungeonTimes);
  return record;
});

Command getRealmRanking("GetDamageDungeonRandDataList", [](Player& player) {
  Ranking ranking(player, RealmDamageToday);
  return GenieDungeonRankData{ranking.own.index + 1, ranking.own.score,
                              ranking.Rows<GenieDungeonRankListData>(kRealmPlacesListed)};
});
RankingType realmRanking(GenieDungeonConfig::kRankType, RealmDamageToday);

NewDay payRealmPrize([](Player& player) {
  int32_t place = std::exchange(RealmBestOf(player).UnpaidPlace, 0);
  MailPrize(player, {.title = "Secret Realm",
                     .content = Sentence("Your best fight of the day took place {0}.", place),
                     .items = PrizeOfPlace(GenieDungeonConfig::kRankType, place)});
});

}  // namespace
}  // namespace Sandbox
