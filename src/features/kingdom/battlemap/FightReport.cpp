#include "features/kingdom/battlemap/FightReport.h"

#include <vector>

#include "data/DataManager.h"
#include "engine/assets/Assets.h"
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

void TellVictory(int32_t points, const std::map<int32_t, int64_t>& gains) {
  std::string text = Localize("DezariDozeror/dk_fight_won", points);
  std::vector<SpriteRef> icons;
  for (auto [id, count] : gains) {
    auto& item = Lookup<PropsConfig>(id);
    if (count < 1 || !item) continue;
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
  if (hasBegun) spoilsBefore = CountSpoils();
  if (!hasEnded) return;

  auto gains = CountSpoils();
  for (auto [id, count] : spoilsBefore) gains[id] -= count;
  auto tell = [gains](const Ptr<BattleHistoryCollection>& history) {
    if (!history || history->FightingHistory.empty()) return;
    auto& latest = history->FightingHistory[0];
    if (latest->IsMatchWin) TellVictory(latest->Point, gains);
  };
  AskedBy poll(Asker::Poll);
  Commands::GetDKBattleHistory(tell);
}

}  // namespace GuildWar
