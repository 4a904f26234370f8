#include "features/kingdom/panels/TileQueues.h"

#include <algorithm>

COMPONENT_SOURCE(TileQueues)

using DezariDozeror::DTO::TileStatus;

namespace {

constexpr int32_t kFacesInLine = 5;

}  // namespace

void TileQueues::UpdateQueue(const TileStatus& tile, Cell position) {
  ShowDefenders(tile, position);
  ShowAttackers(tile, position);
  ShowFirstFight(tile, position);
  defenseCount.Show(tile.NumberOfDefenders(), kFacesInLine);
  attackCount.Show(tile.NumberOfAttackers(), kFacesInLine);
  fightingCount.Show(int32_t(tile.FightingPlayers.size()), 1);
}

void TileQueues::Counter::Show(int32_t count, int32_t room) {
  total->SetText(count);
  remain->SetText(count - room);
  more->SetActive(count > room);
}

void TileQueues::ShowDefenders(const TileStatus& tile, Cell position) {
  std::vector<GuildWar::Fighter> faces;
  for (auto& player : GuildWar::DefendingPlayers(tile)) faces.push_back({player, position});
  // The places behind the players are the guards'.
  faces.resize(size_t(std::clamp(tile.NumberOfDefenders(), 0, kFacesInLine)), {nullptr, position});
  defenders.ShowInOrder(faces);
}

void TileQueues::ShowAttackers(const TileStatus& tile, Cell position) {
  std::vector<GuildWar::Fighter> faces;
  for (int32_t index = 0; index < std::min(tile.NumberOfAttackers(), kFacesInLine); ++index)
    if (auto player = tile.GetAttackerInfo(index)) faces.push_back({player, position});
  attackers.ShowInOrder(faces);
}

void TileQueues::ShowFirstFight(const TileStatus& tile, Cell position) {
  auto fight = tile.FightingPlayers.empty() ? nullptr : tile.FightingPlayers[0];
  bool isShown = fight && fight->Attacker && fight->Defender;
  firstFight->SetActive(isShown);
  if (!isShown) return;
  attacker->Show({fight->Attacker, position});
  defender->Show({fight->Defender, position});
}
