#include "field/ranks/Ranks.h"

#include "engine/base/Time.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Ids.h"
#include "foundation/utils/Lookups.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "ui/AudioManager.h"

namespace Ranks {
namespace {

constexpr double kReplySeconds = 10;

std::weak_ptr<double> riseDeadline;

}  // namespace

std::string NameOf(int32_t rankId) {
  if (!Lookup<LevelTaskConfig>(rankId)) return "";
  return Utils::TextOf("LevelTaskConfig", rankId, "_level_task_desc");
}

bool EndsWithPromotion(int32_t rankId) {
  auto& row = Lookup<LevelTaskConfig>(rankId);
  return row && row->JieDuan == 1;
}

Ptr<LevelTaskConfig> NextRowOf(const UpgradeTask& rank) {
  auto& next = Lookup<LevelTaskConfig>(rank.NextLevelTaskId);
  return next ? next : Lookup<LevelTaskConfig>(rank.LevelTaskId);
}

bool IsHighest(const UpgradeTask& rank) {
  auto next = NextRowOf(rank);
  return !next || next->Id == rank.LevelTaskId;
}

Rise HoldRise() {
  auto rise = std::make_shared<double>(Time::Real() + kReplySeconds);
  riseDeadline = rise;
  return rise;
}

bool IsRising() {
  auto deadline = riseDeadline.lock();
  return deadline && Time::Real() < *deadline;
}

void PlayRewardSound() { AudioManager::Instance().PlaySound(Sound::Reward); }

}  // namespace Ranks
