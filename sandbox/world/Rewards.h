#pragma once

#include "sandbox/world/Items.h"

struct BattleData;

// The ways in which rewards reach a player, and in which replies list them.

namespace Sandbox {

// Grants and shows what a claim has gathered, or refuses a claim that has found nothing.
void GrantClaim(Player& player, const Items& rewards, const char* refusal = "Nothing to claim");

// Refuses what the player has claimed or bought already. The client must have missed that reply, so
// it gets the whole state first.
[[noreturn]] void RefuseRepetition(Player& player, const char* refusal);

// Grants an item, which the client shows falling on the battlefield.
void DropOnBattlefield(Player& player, const AssertUpdate& drop);

// Adds rewards to those that the result of a fight shows. It doesn't grant them.
void ListRewards(BattleData& record, const Items& rewards);

// For a reply that has the ids and the counts in two lists.
template <class Reply>
void ListAsProps(Reply& reply, const Items& items) {
  reply.Props = kEmpty;
  reply.PropsCount = kEmpty;
  for (auto& item : items) {
    reply.Props.push_back(item.Id);
    reply.PropsCount.push_back(int32_t(item.Count));
  }
}

List<Ptr<AssertUpdate>> AsRecords(const Items& items);

}  // namespace Sandbox
