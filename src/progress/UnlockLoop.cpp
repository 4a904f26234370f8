#include "progress/UnlockLoop.h"

#include "engine/base/EventBus.h"
#include "engine/scene/Node.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Progress.h"
#include "foundation/utils/Delays.h"
#include "net/commands/Field.h"
#include "progress/UnlockManager.h"
#include "progress/quests/IdleHint.h"
#include "ui/UIManager.h"

void UnlockLoop::OnStart() {
  auto unlockDueFeatures = [] {
    if (UIManager::Instance().hasUIOpen()) return;
    auto rows = ConfigManager::Instance().GetList<UnlockConfig>();
    for (auto& row : rows) {
      if (!UnlockManager::Instance().UnlockProcessInLoop(row->Id)) continue;
      Commands::SaveUnlockId(row->Id, int32_t(UnlockStatueEnum::UnLock));
      Events.Raise(EventOf(GameEventDef::EVENT_SYSTEM_UNLOCK, row->Id));
      Events.Raise(EventOf(GameEventDef::EVENT_SYSTEM_GUIDE_FINISH, row->Id));
      Commands::SaveUnlockId(row->Id, int32_t(UnlockStatueEnum::FINISH_GUIDE));
    }
  };
  UnlockManager::Instance().Init();
  Utils::RepeatInvoke(this, unlockDueFeatures, 0.5f);
  auto* hint = node->GetOrAdd<IdleHint>();
  Utils::RepeatInvoke(
      hint, [hint] { hint->CheckIsShouldTaskGuideEgg(false); }, IdleHint::kInterval);
}
