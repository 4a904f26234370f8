#include "foundation/ConfigManager.h"
#include "foundation/config/Companions.h"
#include "records/Player.h"
#include "records/growth/Talent.h"
#include "sandbox/Handler.h"

namespace Sandbox {
namespace {

// A fight shows only those of the player's talents that the player owns.
Veteran ownEveryTalent([](Player& player) {
  auto& talents = player.data.Talent;
  if (!talents) talents = New<Talent>();
  for (auto& row : ConfigManager::Instance().GetList<TalentConfig>()) {
    auto& owned = talents->AllTalents[row->Id];
    if (owned) continue;
    owned = New<TalentDetail>();
    owned->ConfigId = row->Id;
    owned->Level = 5;
    owned->BattleEffectLevel = 1;
  }
});

}  // namespace
}  // namespace Sandbox
