/*
 * Handles the goddess commands: listing the goddesses, winning one, giving gifts and going on
 * dates. The commands for a single goddess find her through FindGoddess or FindWonGoddess, which
 * also check that the feature is open. Winning and gifts change her record in place and reply with
 * WithConditionsChecked, which works out the progress towards each goddess anew. A date replies
 * with its rewards instead.
 */
#include <algorithm>

#include "foundation/config/Campaign.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Ids.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/Goddess.h"
#include "sandbox/Handler.h"
#include "sandbox/handlers/goddesses/Favour.h"
#include "sandbox/world/Items.h"
#include "sandbox/world/Progress.h"

// Winning goddesses, gifts and dates.
namespace Sandbox {
namespace {

using Goddesses::UnlockNeed;

TaskTypeEnum ProgressOfKind(int32_t kind) {
  switch (kind) {
    case 2: return TaskTypeEnum::AdventureLevel;
    case 3: return TaskTypeEnum::GoddessGiftCost;
    case 4: return TaskTypeEnum::SailTimes;
    case 5: return TaskTypeEnum::BuildEquipmentLevel;
    case 6: return TaskTypeEnum::GenieDungeonTimes;
    default: throw std::out_of_range("no condition " + std::to_string(kind));
  }
}

// Where the goal is 1 because the condition names an id, the progress says whether it is met.
int32_t ProgressTowards(Player& player, const UnlockNeed& need) {
  if (need.kind == UnlockNeed::kFree) return 1;
  if (need.kind == UnlockNeed::kItem) return player.Count(need.value) >= need.count;
  int32_t progress = ProgressOf(player, ProgressOfKind(need.kind));
  // Where goal and value are equal the progress is capped: for a value of 30, a progress of 45
  // gives 30 and one of 12 gives 12. With a goal of 1, the same two give 1 and 0.
  return need.goal == need.value ? std::min(progress, need.goal) : progress >= need.value;
}

FairyData& WithConditionsChecked(Player& player) {
  FairyData& goddesses = GoddessesOf(player);
  for (auto& row : ConfigManager::Instance().GetList<GoddessConfig>()) {
    FairyDetail& goddess = *goddesses.Fairies[row->Id];
    UnlockNeed need(*row);
    // A goddess who has joined shows her full goal whatever the player has now, so paying an item
    // for her doesn't make the shown progress drop.
    goddess.UnlockTargetValue = goddess.IsUnlock ? need.goal : ProgressTowards(player, need);
    goddess.CanUnlock = !goddess.IsUnlock && goddess.UnlockTargetValue >= need.goal;
  }
  return goddesses;
}

FairyDetail& FindGoddess(Player& player, int32_t id) {
  RequireGoddessFeature(player, Feature::Goddesses);
  // The id comes with the command, so it has to be in the config before it serves as an index into
  // Fairies.
  if (!Lookup<GoddessConfig>(id)) throw Refusal("There is no such goddess");
  return *GoddessesOf(player).Fairies[id];
}

FairyDetail& FindWonGoddess(Player& player, int32_t id) {
  FairyDetail& goddess = FindGoddess(player, id);
  if (!goddess.IsUnlock) throw Refusal("She hasn't joined you yet");
  return goddess;
}

Arrival meetGoddesses(WithConditionsChecked);

Command getFairyData("GetFairyData", [](Player& player) { return WithConditionsChecked(player); });

Command winGoddess("UnlockFairy", [](Player& player, int32_t id) {
  FairyDetail& goddess = FindGoddess(player, id);
  if (goddess.IsUnlock) throw Refusal("She has joined you already");
  UnlockNeed need(*Lookup<GoddessConfig>(id));
  if (need.kind == UnlockNeed::kItem)
    Pay(player, {{need.value, need.count}});
  else if (ProgressTowards(player, need) < need.goal)
    throw Refusal("Her wish isn't fulfilled yet");
  goddess.IsUnlock = true;
  return WithConditionsChecked(player);
});

// Gifts that the highest level has no use for stay with the player.
Command giveGifts("UpgradeFairy", [](Player& player, int32_t id, int32_t itemId, int64_t count) {
  FairyDetail& goddess = FindWonGoddess(player, id);
  auto row = Lookup<GoddessConfig>(id);
  size_t slot = size_t(std::ranges::find(row->GiftItem, itemId) - row->GiftItem.begin());
  if (slot == row->GiftItem.size()) throw Refusal("This is no gift");
  if (goddess.MaxExp == 0) throw Refusal("Her favour can't grow any further");
  if (count < 1 || count > player.Count(itemId)) throw Refusal("You don't have this gift");

  // Adds up the favour for the levels still ahead, less what she has towards the next one: with
  // Exp 30 and two levels that take 100 and 150, 220 is missing.
  int64_t missing = -goddess.Exp, favour = row->GiftExp[slot];
  for (int32_t level = goddess.Level; level < row->MaxLevel; ++level)
    missing += Lookup<GoddessLevelConfig>(level + 1)->LevelupExp;
  // Rounds up, so the last gift may overshoot: 220 missing at 50 a gift makes (220 + 49) / 50 = 5
  // gifts. Payment, favour and progress all use this reduced count.
  count = std::min(count, (missing + favour - 1) / favour);
  Pay(player, {{itemId, count}});
  AddFavour(player, goddess, favour * count);
  CountProgress(player, TaskTypeEnum::GoddessGiftCost, count);
  return WithConditionsChecked(player);
});

Command goOnDate("GetFairyChallengeBattleData", [](Player& player, int32_t id, int32_t index) {
  FairyDetail& goddess = FindWonGoddess(player, id);
  auto date = player.data.FairyData->GetGoddessDungeonConfig(id);
  // The index must be that of the next date. It moves on before the rewards are granted, so a
  // repeated request is refused and not rewarded twice.
  if (!date || index != goddess.ChallengeIndex) throw Refusal("This is not her next date");
  if (!goddess.IsReadyFor(*date, player.data.GameData->Level))
    throw Refusal("It is too early for this date");
  ++goddess.ChallengeIndex;
  Items rewards = ItemsOf(date->Props, date->PropsCount);
  Grant(player, rewards);
  return rewards;
});

}  // namespace
}  // namespace Sandbox
