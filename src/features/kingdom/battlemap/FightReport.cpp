/*
 * Tells the player after a fight which points and spoils it brought. Follow has to receive each
 * status in turn, because it finds the start and the end of a fight by comparing with the previous
 * one. Begin notes the spoils and the battle history, and End compares both with their new state.
 * A toast appears only if the history holds a victory that wasn't there before.
 */
#include "features/kingdom/battlemap/FightReport.h"

#include <vector>

#include "data/DataManager.h"
#include "engine/assets/Assets.h"
#include "engine/json/Json.h"
#include "features/kingdom/panels/EnergyRules.h"
#include "foundation/config/Items.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Toasts.h"
#include "net/Asker.h"
#include "net/commands/GuildWar.h"
#include "records/Lookup.h"
#include "records/guild/GuildWarEvent.h"
#include "records/guild/GuildWarMap.h"
#include "records/guild/TreasureMaps.h"
#include "ui/UICanvasBinder.h"
#include "ui/UIManager.h"

namespace GuildWar {
namespace {

std::map<int32_t, int64_t> CountSpoils() {
  std::vector<int32_t> ids{Props::EggShell, Props::DragonFruit};
  for (auto& size : TreasureMaps::kSizes) ids.push_back(size.fragment);
  std::map<int32_t, int64_t> counts;
  for (int32_t id : ids) counts[id] = DataManager::Instance().GetPropsCount(id);
  return counts;
}

// Returns the points of the victories that weren't known yet, or none.
std::optional<int32_t> PointsWon(const BattleHistoryCollection& history, FightReport::Known known) {
  // This stays empty without a new victory, so a victory worth 0 points is still told.
  std::optional<int32_t> points;
  for (auto& fight : history.FightingHistory) {
    // Fights are compared by their whole JSON text. A match is removed from the copy in known, so
    // one known entry hides one fight, and a second identical one counts as new.
    if (auto old = known.find(Json::Write(fight)); old != known.end())
      known.erase(old);
    else if (fight->IsMatchWin)
      points = points.value_or(0) + fight->Point;
  }
  return points;
}

void TellVictory(int32_t points, const std::map<int32_t, int64_t>& gains) {
  std::string text = Localize("DezariDozeror/dk_fight_won", points);
  std::vector<SpriteRef> icons;
  for (auto [id, count] : gains) {
    auto& item = Lookup<PropsConfig>(id);
    // Spoils that didn't grow are left out; a count can even be negative if some were spent during
    // the fight.
    if (count < 1 || !item) continue;
    // The number is the icon's index, so it has to be read before the icon is added. Skipped items
    // leave no gap: the first one shown is sprite 0.
    text += Format("  <sprite={0}>+{1}", icons.size(), count);
    icons.push_back(Assets::Sprite(item->Icon));
  }
  auto& canvases = UIManager::Instance().UIBinder;
  if (canvases) Utils::ShowToastIn(canvases->PopupCavas.Get(), text, 2, icons);
}

}  // namespace

void FightReport::Follow(const DezariDozeror::DTO::MapStatus& status) {
  bool hasBegun = status.IsFighting && !wasFighting, hasEnded = !status.IsFighting && wasFighting;
  wasFighting = status.IsFighting;
  if (hasBegun) Begin();
  if (hasEnded && knownBefore) End();
}

void FightReport::Begin() {
  spoilsBefore = CountSpoils();
  // Each fight gets a new holder, shared with its reply. A late reply thus fills the holder of its
  // own fight, not that of the next.
  knownBefore = New<std::optional<Known>>();
  auto store = [known = knownBefore](const Ptr<BattleHistoryCollection>& history) {
    known->emplace();
    if (!history) return;
    for (auto& fight : history->FightingHistory) (*known)->insert(Json::Write(fight));
  };
  AskedBy poll(Asker::Poll);
  Commands::GetDKBattleHistory(store);
}

void FightReport::End() {
  auto gains = CountSpoils();
  // With 9 before and 12 now, the gain is 3.
  for (auto [id, count] : spoilsBefore) gains[id] -= count;
  auto tell = [gains, known = knownBefore](const Ptr<BattleHistoryCollection>& history) {
    // If the first history hasn't arrived yet, old and new victories can't be told apart, so
    // nothing is shown.
    auto points = history && *known ? PointsWon(*history, **known) : std::nullopt;
    if (points) TellVictory(*points, gains);
  };
  AskedBy poll(Asker::Poll);
  Commands::GetDKBattleHistory(tell);
}

}  // namespace GuildWar
