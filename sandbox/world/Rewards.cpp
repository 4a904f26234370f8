#include "sandbox/world/Rewards.h"

#include "records/Battle.h"
#include "sandbox/Player.h"
#include "sandbox/Reply.h"

namespace Sandbox {

void GrantClaim(Player& player, const Items& rewards, const char* refusal) {
  if (rewards.empty()) throw Refusal(refusal);
  GrantAndShow(player, rewards);
}

void RefuseRepetition(Player& player, const char* refusal) {
  player.PushAll();
  throw Refusal(refusal);
}

void DropOnBattlefield(Player& player, const AssertUpdate& drop) {
  Grant(player, {drop});
  player.Push("BuildEquipmentDrop", drop);
}

void ListRewards(BattleData& record, const Items& rewards) {
  for (auto& item : rewards) record.Rewards[item.Id] += int32_t(item.Count);
}

List<Ptr<AssertUpdate>> AsRecords(const Items& items) {
  List<Ptr<AssertUpdate>> records = kEmpty;
  for (auto& item : items) records.push_back(New<AssertUpdate>(item));
  return records;
}

}  // namespace Sandbox
