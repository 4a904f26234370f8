#include "progress/UnlockItem.h"

#include <algorithm>

#include "engine/base/EventBus.h"
#include "engine/scene/Node.h"
#include "foundation/GameEventDef.h"
#include "progress/UnlockManager.h"

COMPONENT_SOURCE(UnlockItem)

// The handler is added this early so that a screen can remove it in its own OnStart.
void UnlockItem::OnBind() {
  if (!LockingClickBtn) return;
  onClick = LockingClickBtn->OnClick([this] { ExplainLock(); });
}

void UnlockItem::ExplainLock() const {
  if (!UnlockIds.empty() && !IsUnlock()) Toast::ShowUnlockToast(UnlockIds[0]);
}

void UnlockItem::OnStart() {
  UnlockManager::Instance().Init();
  if (Icon) originalIconColor = Icon->GetColor();
  for (Feature feature : UnlockIds)
    Events.Register(EventOf(GameEventDef::EVENT_SYSTEM_UNLOCK, feature), this,
                    [this] { ShowLocked(false); });
  updateUI();
}

void UnlockItem::RemoveLockBtnListener() {
  if (LockingClickBtn) LockingClickBtn->RemoveClick(onClick);
}

bool UnlockItem::IsUnlock() const {
  return std::any_of(UnlockIds.begin(), UnlockIds.end(),
                     [](Feature each) { return UnlockManager::Instance().IsUnlock(each); });
}

void UnlockItem::updateUI() { ShowLocked(!IsUnlock()); }

void UnlockItem::ShowLocked(bool locked) {
  if (LockingClickBtn) LockingClickBtn->node->SetActive(locked);
  if (Icon) Icon->SetColor(locked ? Color::Hex(0x808080) : originalIconColor);
}
