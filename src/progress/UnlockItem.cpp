#include "progress/UnlockItem.h"

#include <algorithm>

#include "engine/base/EventBus.h"
#include "engine/scene/Node.h"
#include "foundation/GameEventDef.h"
#include "progress/UnlockManager.h"

COMPONENT_SOURCE(UnlockItem)

// The handler is added this early so that a screen can remove it in its own OnStart.
void UnlockItem::OnBind() {
  if (Icon) originalIconColor = Icon->GetColor();
  if (!LockingClickBtn) return;
  onClick = LockingClickBtn->OnClick([this] { ExplainLock(); });
}

void UnlockItem::ExplainLock() const {
  if (!UnlockIds.empty() && !IsUnlock()) Toast::ShowUnlockToast(UnlockIds[0]);
}

void UnlockItem::OnStart() {
  UnlockManager::Instance().Init();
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

void UnlockItem::Lift() {
  ShowLocked(false);
  node->Remove(this);
}

void UnlockItem::OnPointerClick(PointerEvent&) {
  if (!LockingClickBtn || !LockingClickBtn->Active()) return;
  if (Pressable::PlaySound) Pressable::PlaySound({});
  LockingClickBtn->Click();
}

void UnlockItem::updateUI() { ShowLocked(!IsUnlock()); }

// The lock doesn't cover what hangs out of the button. Taps there come here once the button is off.
void UnlockItem::ShowLocked(bool locked) {
  node->EachInChildren<Pressable>([&](Pressable* each) {
    if (each != LockingClickBtn.Get()) each->SetEnabled(!locked);
  });
  if (LockingClickBtn) LockingClickBtn->node->SetActive(locked);
  if (Icon) Icon->SetColor(locked ? Color::Hex(0x808080) : originalIconColor);
}
