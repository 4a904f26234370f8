#include "features/kingdom/panels/TileRules.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/TileUtil.h"
#include "records/Player.h"

namespace GuildWar {
namespace {

constexpr int64_t kRecentFightSeconds = 5, kAnswerSeconds = 5;

}  // namespace

Situation Situation::OfPlayer() {
  auto& status = TileUtil::MapStatus();
  return {.roleId = Player().RoleId,
          .unionId = Player().UnionId,
          .position = TileUtil::PlayerCurrentPosition(),
          .destination = TileUtil::PlayerCurrentDestination(),
          .isMoving = TileUtil::IsPlayerMoving(),
          .isFighting = status && status->IsFighting,
          .canAccelerate = status && status->CanAccelerate};
}

TileButton ButtonFor(const DTO::TileStatus& tile, Cell target, const Situation& player) {
  if (player.isMoving && target == player.destination)
    return player.canAccelerate ? TileButton::Accelerate : TileButton::AccelerateOff;

  bool isFree = !player.isMoving && !player.isFighting;
  bool isThere = target == player.position;
  if (tile.UnionId == player.unionId)
    return isFree && tile.CanMove && !isThere ? TileButton::Move : TileButton::MoveOff;

  bool isQueued = isThere && std::ranges::any_of(tile.Attackers, [&](auto& attacker) {
                    return attacker->RoleId == player.roleId;
                  });
  return isFree && (tile.CanMove || isQueued) ? TileButton::Attack : TileButton::AttackOff;
}

std::vector<Ptr<DTO::TilePlayerStatus>> DefendingPlayers(const DTO::TileStatus& tile) {
  std::vector players(tile.Defenders.begin(), tile.Defenders.end());
  for (auto& fight : tile.FightingPlayers) {
    auto& defender = fight->Defender;
    if (defender && !defender->IsNpc() && defender->UnionId == tile.UnionId)
      players.push_back(defender);
  }
  return players;
}

std::vector<TileRow> AttackRows(const DTO::TileStatus& tile, Cell target, const Situation& player,
                                bool isOnTile) {
  bool mayAttack = isOnTile && tile.UnionId != player.unionId;
  bool isEnabled = !player.isMoving && !player.isFighting;
  std::vector<TileRow> rows;
  for (int32_t index = 0; index < tile.NumberOfAttackers(); ++index)
    if (auto attacker = tile.GetAttackerInfo(index))
      rows.push_back({.player = attacker,
                      .position = target,
                      .showsAttack = mayAttack && attacker->UnionId != player.unionId,
                      .enablesAttack = isEnabled});
  return rows;
}

std::vector<TileRow> DefenseRows(const DTO::TileStatus& tile, Cell target, const Situation& player,
                                 bool isOnTile) {
  bool isOwn = tile.UnionId == player.unionId;
  bool isEnabled = isOnTile && !isOwn && !player.isMoving && !player.isFighting;
  // Attackers of other guilds must be beaten first, then the defenders, and the guards last.
  auto rival = std::ranges::find_if(
      tile.Attackers, [&](auto& attacker) { return attacker->UnionId != player.unionId; });
  bool hasRival = !isOwn && rival != tile.Attackers.end();

  std::vector<TileRow> rows;
  auto add = [&](const Ptr<DTO::TilePlayerStatus>& who, bool isNext) {
    rows.push_back({.player = who,
                    .position = target,
                    .showsAttack = isNext && !hasRival && !isOwn,
                    .enablesAttack = isEnabled});
  };
  for (auto& defender : DefendingPlayers(tile)) add(defender, rows.size() < tile.Defenders.size());
  add(nullptr, false);
  if (hasRival) rows.back().rival = *rival;
  for (auto& guard : tile.NPCs) add(guard, tile.Defenders.empty());
  for (auto& fight : tile.FightingPlayers)
    if (fight->Defender && fight->Defender->IsNpc()) add(fight->Defender, false);
  return rows;
}

std::vector<FightRow> FightRows(const DTO::TileStatus& tile, Cell target, int64_t now) {
  std::vector<FightRow> rows;
  for (auto& fight : tile.FightingPlayers)
    if (fight->Attacker && fight->Defender && fight->Timestamp > now - kRecentFightSeconds)
      rows.push_back({fight, target});
  return rows;
}

bool CompareFightingPlayers(const List<Ptr<DTO::TileFighting>>& a,
                            const List<Ptr<DTO::TileFighting>>& b) {
  return a.IsNone() == b.IsNone() &&
         std::ranges::equal(a, b, [](auto& one, auto& other) { return *one == *other; });
}

bool ClickGuard::CanSendRequest(int64_t now) const {
  if (WaitingForResponse && now - sendTimestamp < kAnswerSeconds) return false;
  return now - ButtonClickTimestamp > 1;
}

int32_t ClickGuard::Begin(int64_t now) {
  WaitingForResponse = true;
  sendTimestamp = now;
  return ++lastAction;
}

void ClickGuard::OnReceiveResponse(int32_t action, int64_t now) {
  if (action != lastAction) return;
  WaitingForResponse = false;
  ButtonClickTimestamp = now;
}

}  // namespace GuildWar
