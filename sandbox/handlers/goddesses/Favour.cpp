#include "sandbox/handlers/goddesses/Favour.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Ids.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/Goddess.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Rivals.h"
#include "sandbox/world/Unlocks.h"

// What favour gives, how energy comes back, and whom the veteran and the rivals have won.
namespace Sandbox {
namespace {

using Goddesses::FightTalent;
using Goddesses::kBonusKeys;
using Goddesses::kPercentBonusKeys;

constexpr int32_t kEnergyCap = 20;
constexpr int64_t kSecondsAnEnergy = 30 * 60;

struct TourEnergy {
  int64_t CountedUntil = 0;  // when the period of the next point began
  FIELDS(CountedUntil)
};

// Her talents begin to work at the first stage.
void SetFavourLevel(FairyDetail& goddess, int32_t level) {
  auto& row = *Lookup<GoddessConfig>(goddess.ConfigId);
  goddess.Level = level;
  goddess.MaxExp = level < row.MaxLevel ? Lookup<GoddessLevelConfig>(level + 1)->LevelupExp : 0;
  FightTalent first(row.FightTalent1), second(row.FightTalent2);
  int32_t stage = Goddesses::ReachedStage(row, level);
  bool works = level >= row.GoodOpinionLevel[0];
  goddess.TalentType1 = first.type;
  goddess.TalentType2 = second.type;
  goddess.TalentValue1 = works ? first.At(stage) : 0;
  goddess.TalentValue2 = works ? second.At(stage) : 0;
}

float SumOfTalent(const FairyData& goddesses, GoddessTalent talent) {
  float sum = 0;
  for (auto& [id, goddess] : goddesses.Fairies)
    if (goddess->TalentType1 == int32_t(talent)) sum += goddess->TalentValue1;
  return sum;
}

void SumBonuses(FairyData& goddesses) {
  auto& bonus = goddesses.Bonus;
  for (auto* key : kPercentBonusKeys) bonus[key] = 0;
  for (auto* key : kBonusKeys) bonus[key] = 0;
  auto addTalent = [&](int32_t type, float value) {
    if (type > FightTalent::kLastAttribute) return;
    bonus[type < Goddesses::kFlatAttributes ? kPercentBonusKeys[size_t(type)]
                                            : kBonusKeys.at(size_t(type))] += value;
  };
  for (auto& [id, goddess] : goddesses.Fairies) {
    addTalent(goddess->TalentType1, goddess->TalentValue1);
    addTalent(goddess->TalentType2, goddess->TalentValue2);
    for (int32_t level = 1; level <= goddess->Level; ++level) {
      auto& gain = Lookup<GoddessLevelConfig>(level + 1);
      bonus[kBonusKeys.at(size_t(gain->AttributeType))] += gain->AttributeValue;
    }
  }
  goddesses.MaxTravel = kEnergyCap + int32_t(SumOfTalent(goddesses, GoddessTalent::TourEnergy));
}

FairyData& CompleteGoddesses(Player& player) {
  auto& goddesses = player.data.FairyData;
  if (!goddesses) goddesses = New<FairyData>();
  for (auto& row : ConfigManager::Instance().GetList<GoddessConfig>()) {
    auto& goddess = goddesses->Fairies[row->Id];
    if (goddess) continue;
    goddess = New<FairyDetail>(row->Id);
    SetFavourLevel(*goddess, 0);
  }
  if (goddesses->MaxTravel == 0) {
    SumBonuses(*goddesses);
    goddesses->TravelCount = goddesses->MaxTravel;
  }
  return *goddesses;
}

FairyDetail& GiveGoddess(Player& player, int32_t id, int32_t level) {
  FairyData& goddesses = CompleteGoddesses(player);
  FairyDetail& goddess = *goddesses.Fairies[id];
  goddess.IsUnlock = true;
  SetFavourLevel(goddess, level);
  SumBonuses(goddesses);
  return goddess;
}

PowerShare goddessesPower([](Player& player, AttributeInfo& hero) {
  if (!player.data.FairyData) return;
  auto& bonus = player.data.FairyData->Bonus;
  for (size_t type = 0; type < kBonusKeys.size(); ++type)
    AddAttribute(hero, int32_t(type), bonus.Get(kBonusKeys[type]));
  hero.AttackBonus += bonus.Get("AttackBonus");
  hero.HpBonus += bonus.Get("HpBonus");
  hero.DefenseBonus += bonus.Get("DefenseBonus");
  hero.SpeedBonus += bonus.Get("SpeedBonus");
});

Veteran veteransGoddesses([](Player& player) {
  FairyDetail& first = GiveGoddess(player, 1, 27);
  first.Exp = 36;
  first.ChallengeIndex = 1;
  GiveGoddess(player, 2, 14).ChallengeIndex = 1;
  GiveGoddess(player, 3, 4).Exp = 8;
  GoddessesOf(player).TravelCount = 14;
});

// A rival wins another goddess every fifteen levels.
RivalShare rivalsGoddesses([](Player& rival) {
  int32_t favour = LevelsPastUnlock(rival, Feature::Goddesses);
  for (auto& row : ConfigManager::Instance().GetList<GoddessConfig>()) {
    if (favour < 0) break;
    GiveGoddess(rival, row->Id, std::min(favour, row->MaxLevel));
    favour -= 15;
  }
});

}  // namespace

float TalentOfGoddesses(Player& player, GoddessTalent talent) {
  return player.data.FairyData ? SumOfTalent(*player.data.FairyData, talent) : 0;
}

FairyData& GoddessesOf(Player& player) {
  FairyData& goddesses = CompleteGoddesses(player);
  int64_t now = Time::UnixSeconds();
  int64_t& counted = player.Own<TourEnergy>("TourEnergy").CountedUntil;
  counted = std::min(counted, now);
  int64_t room = std::max(goddesses.MaxTravel - goddesses.TravelCount, 0);
  int64_t gained = std::min((now - counted) / kSecondsAnEnergy, room);
  goddesses.TravelCount += int32_t(gained);
  bool isFull = gained == room;
  counted = isFull ? now : counted + gained * kSecondsAnEnergy;
  goddesses.AddRemainTime = isFull ? 0 : counted + kSecondsAnEnergy - now;
  return goddesses;
}

void AddFavour(Player& player, FairyDetail& goddess, int64_t favour) {
  int32_t before = goddess.Level;
  favour += goddess.Exp;
  while (goddess.MaxExp > 0 && favour >= goddess.MaxExp) {
    favour -= goddess.MaxExp;
    SetFavourLevel(goddess, goddess.Level + 1);
  }
  goddess.Exp = goddess.MaxExp > 0 ? int32_t(favour) : 0;
  if (goddess.Level == before) return;
  SumBonuses(*player.data.FairyData);
  UpdatePower(player);
}

void RequireGoddessFeature(Player& player, Feature feature) {
  if (!HasUnlocked(player, feature)) throw Refusal("This isn't unlocked yet");
}

}  // namespace Sandbox
