#include "ui/common/NetLoadingUI.h"

#include <algorithm>

#include "engine/anim/Tween.h"
#include "engine/ui/Views.h"
#include "ui/UIManager.h"

void NetLoadingUI::ShowLoading(const std::string& id, float delay, float duration) {
  auto& ui = Instance();
  if (ui.isReconnect) return;
  if (id == kReconnect) {
    Clear();
    ui.isReconnect = true;
  }
  auto [waiting, isNew] = ui.ids.try_emplace(id);
  if (isNew) waiting->second.routine = Routines::Start(nullptr, ui.Wait(id, delay, duration));
}

Routine NetLoadingUI::Wait(std::string id, float delay, float duration) {
  if (delay > 0) co_await RealSeconds(delay);
  ids[id].shown = true;
  Update();
  if (duration <= 0) co_return;
  co_await RealSeconds(duration);
  HideLoading(id);
}

void NetLoadingUI::HideLoading(const std::string& id) {
  auto& ui = Instance();
  if (id == kReconnect) ui.isReconnect = false;
  auto found = ui.ids.find(id);
  if (found == ui.ids.end()) return;
  found->second.routine.Stop();
  ui.ids.erase(found);
  ui.Update();
}

void NetLoadingUI::Clear() {
  auto& ui = Instance();
  for (auto& [id, waiting] : ui.ids) waiting.routine.Stop();
  ui.ids.clear();
  ui.Update();
}

void NetLoadingUI::Update() {
  bool wanted = std::any_of(ids.begin(), ids.end(), [](auto& each) { return each.second.shown; });
  if (wanted == bool(overlay)) return;
  if (!wanted) return overlay->Destroy();
  auto& binder = UIManager::Instance().UIBinder;
  if (!binder) return;
  overlay = Views::Make("NetLoadingUI", binder->MaskCanvas.Get());
  if (!overlay) return;
  Ref<Node> hourglass = overlay->Find("hourglass");
  Tween::Sequence(hourglass).Wait(0.9f).Then(Tween::Spin(hourglass, -180, 0.6f)).Loops(-1);
}
