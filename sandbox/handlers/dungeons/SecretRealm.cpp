/*
 * Runs the daily fight against a boss, where damage decides both the boxes and the ranking. A
 * fight uses up an attempt, is resolved, opens its boxes, and then updates the best damage and the
 * place in RealmDay. RealmDamageToday is the one source of scores for the place and the rankings,
 * and it also makes the rivals fight. When the day is over, PayOutRealmDay awards the prize for
 * the stored place.
 */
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
#include "sandbox/world/Progress.h"
#include "sandbox/world/Rankings.h"
#include "sandbox/world/Rivals.h"
#include "sandbox/world/Unlocks.h"

namespace Sandbox {
namespace {

constexpr int32_t kRealmRounds = 8;
constexpr size_t kRealmPlacesListed = 100;

// Rivals fight only once a day, so the place after the player's last fight is the one that the day
// ends with.
struct RealmDay {
  int64_t Day = 0, Damage = 0;  // of the best fight
  int32_t UnpaidPlace = 0;
  FIELDS(Day, Damage, UnpaidPlace)
};

Payout PayOutRealmDay(Player&, const RealmDay& day) {
  return {.prizes = PrizeOfPlace(GenieDungeonConfig::kRankType, day.UnpaidPlace),
          .news = Sentence("Your best fight of the day put you in place {0}.", day.UnpaidPlace)};
}

const PeriodRecord<RealmDay> realmDays("SecretRealm", &RealmDay::Day, Today, "Secret Realm",
                                       PayOutRealmDay);

const GenieDungeonConfig& Realm() {
  return *ConfigManager::Instance().GetConfigByIndex<GenieDungeonConfig>(0);
}

Ptr<BattleData> ResolveRealmFight(Player& player) {
  Fighter hero = FighterOf(player);
  // The boss is built from the hero as well as the config, so the hero has to exist first.
  Fighter boss = BossOf(Realm(), hero);
  return ResolveFight(hero, boss, kRealmRounds);
}

// A rival fights when somebody first asks for the day's damages.
int64_t RealmDamageToday(Player& player) {
  if (!HasLevelFor(player, Feature::SecretRealm)) return 0;
  if (!IsRivalId(player.id)) return realmDays.Of(player).Damage;
  RealmDay& day = realmDays.Stored(player);
  // The day number guards the fight: later requests on the same day return the stored damage, so a
  // rival's score doesn't change between them.
  if (day.Day != Today().number)
    day = {.Day = Today().number, .Damage = ResolveRealmFight(player)->LeftTotalDamage};
  return day.Damage;
}

// The box that is being filled counts too, so that every fight brings something.
int32_t CountBoxes(int64_t damage) {
  int32_t boxes = 0;
  // The steps must be in ascending order. With sums of 100 and 200 and boxes of 1 and 3, a damage
  // of 100 gives 1 box and 150 gives 3. Damage beyond the last step gets that step's boxes, and an
  // empty table gives 0.
  for (auto& step : ConfigManager::Instance().GetList<GenieDungeonDamageLevelConfig>()) {
    boxes = step->RewardBoxSum;
    if (damage <= step->DamageSum) break;
  }
  return boxes;
}

void OpenBoxes(Player& player, BattleData& record) {
  const GenieDungeonConfig& realm = Realm();
  // Each box is one draw by weight. Equal props add up under one id in the record, and the grant
  // is made from these totals, so the two agree.
  for (int32_t left = CountBoxes(record.LeftTotalDamage); left > 0; --left)
    for (size_t drawn : Utils::DrawByWeight(1, realm.PropsWeight))
      record.Rewards[realm.PropsList[drawn]] += realm.PropsCount[drawn];
  Items found;
  for (auto& [id, count] : record.Rewards) found.push_back({id, count});
  Grant(player, found);
}

Command fightInRealm("StartDamageDungeon", [](Player& player) {
  RequireLevelFor(player, Feature::SecretRealm);
  // The level is checked first, so a player who is too low doesn't use up an attempt.
  UseQuota(DungeonTriesOf(player).DamageDungeonTimes, Realm().BattleRoundMax,
           "No attempts are left");

  auto record = ResolveRealmFight(player);
  for (auto& step : ConfigManager::Instance().GetList<GenieDungeonDamageLevelConfig>())
    record->DamageSize.push_back(step->DamageSum);
  OpenBoxes(player, *record);

  RealmDay& day = realmDays.Of(player);
  // The boxes went by this fight alone, but the ranking keeps the best: 300 after 500 leaves 500.
  record->HistoryDamage = day.Damage = std::max(day.Damage, record->LeftTotalDamage);
  // This must follow the update of Damage, which RealmDamageToday reads for the player.
  day.UnpaidPlace = PlaceBy(player, RealmDamageToday);
  CountProgress(player, TaskTypeEnum::GenieDungeonTimes);
  return record;
});

Command getRealmRanking("GetDamageDungeonRandDataList", [](Player& player) {
  Ranking ranking(player, RealmDamageToday);
  return GenieDungeonRankData{ranking.own.index + 1, ranking.own.score,
                              ranking.Rows<GenieDungeonRankListData>(kRealmPlacesListed)};
});
RankingType realmRanking(GenieDungeonConfig::kRankType, RealmDamageToday);

}  // namespace
}  // namespace Sandbox
