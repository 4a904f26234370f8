/*
 * Lets a player win, raise and field talents, and turns them into power. The commands work on the
 * record in player.data.Talent, which CompleteTalents creates on arrival, so they use it without a
 * null check. A level bought with fragments replaces the entry in AllTalents, while
 * InBattleTalents holds just the ids that are fielded. Raising a talent or a collection ends in
 * UpdatePower, since talentsPower adds the bonuses of both to the hero. Further hooks set up the
 * talents of the veteran and of rivals.
 */
#include <algorithm>

#include "engine/base/Random.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Ids.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/Talent.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Chat.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Items.h"
#include "sandbox/world/Progress.h"
#include "sandbox/world/Rivals.h"
#include "sandbox/world/Unlocks.h"

namespace Sandbox {
namespace {

constexpr int32_t kAnnouncedQuality = 4;

// If a skill level took 10 talent levels, a MaxLevel of 5 would give 5 * 10 - 1 = 49.
int32_t HighestLevelOf(const TalentConfig& row) {
  return row.MaxLevel * kTalentLevelsPerSkillLevel - 1;
}

// Level has to rise first, because the bonus is computed from it: 10 at the start and 5 per level
// make 20 at level 2. talentsPower reads the stored BonusValue, so code that changes Level must
// also renew the bonus.
void RaiseCollection(TalentCollection& collection) {
  auto& row = collection.GetConfig();
  ++collection.Level;
  collection.BonusValue =
      row->PermanentBonusInit + row->PermanentBonusAdd * float(collection.Level);
}

// An existing record is kept and only completed, so this can run more than once. veteransTalents
// calls it too and so doesn't depend on startTalents having run first.
Talent& CompleteTalents(Player& player) {
  auto& talents = player.data.Talent;
  if (!talents) talents = New<Talent>();
  talents->InBattleTalents.Edit();
  talents->AddMissing();
  return *talents;
}

Arrival startTalents([](Player& player) { CompleteTalents(player); });

// A first talent, which the tutorial unlocks and fields.
Unlocked giveFirstTalent(Feature::Fairies, [](Player& player) {
  constexpr int32_t kFirstTalent = 10003;
  Grant(player, {{Lookup<TalentConfig>(kFirstTalent)->FragmentId, kFragmentsOfWholeTalent}});
});

Command getTalentData("GetTalentData", [](Player& player) { return player.data.Talent; });

Command upgradeTalent("UpgradeTalent", [](Player& player, int32_t id) {
  Talent& talents = *player.data.Talent;
  // This pointer still leads to the old talent after the map entry is replaced below, so the test
  // for a first win can read the old level from it.
  auto before = talents.AllTalents.Get(id);
  if (!before) throw Refusal("There is no such fairy");
  auto row = before->GetConfig();
  if (before->IsAtHighestLevel()) throw Refusal("This fairy is at its highest level");
  Pay(player, {{row->FragmentId, before->UpgradeNeed}});
  auto raised = talents.AllTalents[id] = MakeTalent(row, before->Level + 1);
  UpdatePower(player);

  // Level 0 marks a talent that is listed but not won yet. The step from 0 to 1 therefore counts
  // as a win, and later steps count as upgrades.
  bool isNew = before->Level == 0;
  CountProgress(player, isNew ? TaskTypeEnum::ActiveTalentCount : TaskTypeEnum::TalentUpgradeTimes);
  if (isNew && row->Quality >= kAnnouncedQuality)
    Announce(player, ChatMessageType::FairyWon, std::to_string(id));
  return raised;
});

Command setupTalent("SetupTalent", [](Player& player, int32_t id) {
  Talent& talents = *player.data.Talent;
  if (talents.GetLevel(id) < 1) throw Refusal("Win this fairy over first");
  if (talents.IsInBattle(id)) throw Refusal("This fairy is in battle already");
  // The number of seats depends on the player's level. With 3 seats, a list of 2 ids takes one
  // more and a list of 3 refuses.
  if (int32_t(talents.InBattleTalents.size()) >= GetSeatCounet(player.data.GameData->Level))
    throw Refusal("Every place is taken. Recall a fairy first");
  talents.InBattleTalents.push_back(id);
  CountProgress(player, TaskTypeEnum::BattleTalentCount);
  return talents.InBattleTalents;
});

Command takeoffTalent("TakeoffTalent", [](Player& player, int32_t id) {
  auto& inBattle = player.data.Talent->InBattleTalents;
  // The number of erased ids tells whether the talent was fielded, so no separate search is
  // needed.
  if (std::erase(inBattle.Edit(), id) == 0) throw Refusal("This fairy isn't in battle");
  CountProgress(player, TaskTypeEnum::BattleTalentCount);
  return inBattle;
});

Command upgradeTalentCollection("UpgradeTalentCollection", [](Player& player, int32_t id) {
  Talent& talents = *player.data.Talent;
  auto collection = FirstWith(&TalentCollection::ConfigId, id, talents.Collections);
  if (!collection) throw Refusal("There is no such collection");
  if (!talents.IsReady(*collection)) throw Refusal("These fairies aren't ready yet");
  RaiseCollection(*collection);
  UpdatePower(player);
  return collection;
});

PowerShare talentsPower([](Player& player, AttributeInfo& hero) {
  auto& talents = player.data.Talent;
  if (!talents) return;
  // Talents add their bonuses whether they are fielded or not, because the loop runs over
  // AllTalents.
  for (auto& [id, talent] : talents->AllTalents)
    for (auto& bonus : talent->GetBonus()) AddBonus(hero, bonus.type, bonus.value);
  for (auto& collection : talents->Collections)
    if (auto& row = collection->GetConfig())
      AddBonus(hero, row->PermanentBonusType, collection->BonusValue);
});

// The veteran can still unlock a talent, raise some, and activate the fifth collection.
Veteran veteransTalents([](Player& player) {
  constexpr struct {
    int32_t level, fragments;
  } kOwned[] = {{12, 21}, {11, 9}, {10, 24}, {9, 30}, {7, 12}, {8, 5},  {0, 17}, {6, 4},
                {5, 11},  {4, 20}, {5, 9},   {3, 6},  {2, 7},  {0, 34}, {4, 13}, {0, 8}};
  Talent& talents = CompleteTalents(player);
  size_t place = 0;
  for (auto& row : ConfigManager::Instance().GetList<TalentConfig>()) {
    // The 16 pairs start over when the table has more rows: the 17th row gets level 12 and 21
    // fragments again.
    auto [level, fragments] = kOwned[place++ % std::size(kOwned)];
    talents.AllTalents[row->Id] = MakeTalent(row, level);
    player.data.GameData->Asserts[row->FragmentId] = fragments;
  }
  talents.InBattleTalents = {10013, 10015, 10011};
  talents.GetTalentTimes = 17;
  // An index that is listed twice raises its collection twice, so the first two collections gain
  // two levels and the third gains one.
  for (size_t index : {0, 0, 1, 1, 2}) RaiseCollection(*talents.Collections[index]);
});

// Rivals own the talents that they field, and rarer ones as they grow.
RivalShare rivalsTalents([](Player& rival) {
  constexpr int32_t kLevelsPerTalent = 3, kLevelsPerUpgrade = 6;
  int32_t level = rival.data.GameData->Level;
  int32_t grown = LevelsPastUnlock(rival, Feature::Fairies);
  if (grown < 0) return;
  auto& rows = ConfigManager::Instance().GetList<TalentConfig>();
  int32_t seats = GetSeatCounet(level);
  // The draw reaches one row further for every 3 levels past the unlock. With 4 seats and 12
  // levels past it, the first 8 rows can be drawn, or the whole table if it is shorter.
  int32_t reach = std::min(seats + grown / kLevelsPerTalent, int32_t(rows.size()));
  auto talents = rival.data.Talent = New<Talent>();
  // A talent that is drawn again is skipped, so the loop ends once enough different ones are
  // seated. This needs at least as many rows as seats.
  while (int32_t(talents->InBattleTalents.size()) < seats) {
    auto& row = rows[size_t(Random::Range(0, reach))];
    if (talents->IsInBattle(row->Id)) continue;
    talents->InBattleTalents.push_back(row->Id);
    // Twelve levels past the unlock give level 1 + 12 / 6 = 3, unless the talent's own limit is
    // lower.
    talents->AllTalents[row->Id] =
        MakeTalent(row, std::min(1 + grown / kLevelsPerUpgrade, HighestLevelOf(*row)));
  }
});

}  // namespace
}  // namespace Sandbox
