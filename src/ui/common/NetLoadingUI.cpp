/*
 * Keeps the waits in a map by id and derives the overlay and the small sign from their flags.
 * ShowLoading adds an entry and starts ShowAfter, which sets the flags as time passes. EndWait
 * stops that routine, frees the button and removes the entry. UpdateOverlay follows each of these
 * changes, and ShowIf then makes or destroys a view only where the result differs from what is on
 * screen.
 */
#include "ui/common/NetLoadingUI.h"

#include <algorithm>

#include "engine/anim/Tween.h"
#include "engine/base/Acting.h"
#include "engine/base/Log.h"
#include "engine/ui/Views.h"
#include "ui/UICanvasBinder.h"
#include "ui/UIManager.h"

void NetLoadingUI::ShowLoading(const std::string& id, float delay, float duration) {
  auto& ui = Instance();
  auto [waiting, isNew] = ui.ids.try_emplace(id);
  // Waits are not counted: a second call for an id that still waits changes nothing, and one
  // HideLoading ends it.
  if (!isNew) return;
  const Cause& cause = Acting::Now();
  Button* tapped = cause.IsTapNow() ? Button::Of(cause) : nullptr;
  if (id == kReconnect) {
    // The other waits lose their routines and flags but stay in the map, so their buttons remain
    // held until they end themselves.
    ui.HideOthers();
    ui.isReconnect = true;
  } else if (tapped) {
    waiting->second.button = tapped;
    tapped->BeginWait();
  }
  // A wait that begins during a reconnect is recorded and holds its button, but gets no routine
  // and thus no overlay.
  if (ui.isReconnect && id != kReconnect) return;
  RoutineHandle routine = Routines::Start(nullptr, ui.ShowAfter(id, delay, duration));
  // ShowAfter may already have ended the wait, as it does without a canvas binder. Writing through
  // ids[id] unchecked would bring the entry back, with nothing to end it.
  if (ui.ids.contains(id)) ui.ids[id].routine = routine;
}

Routine NetLoadingUI::ShowAfter(std::string id, float delay, float duration) {
  if (delay > 0) co_await RealSeconds(delay);
  if (!UIManager::Instance().UIBinder) {
    EndWait(id);
    co_return;
  }
  ids[id].shown = true;
  UpdateOverlay();
  if (duration <= 0) co_return;
  co_await RealSeconds(duration);
  ids[id].shown = false;
  ids[id].isLong = true;
  UpdateOverlay();
}

void NetLoadingUI::HideLoading(const std::string& id) {
  auto& ui = Instance();
  if (id == kReconnect) ui.isReconnect = false;
  ui.EndWait(id);
  for (auto& [other, waiting] : ui.ids)
    if (waiting.shown) Log::Debug("{}", other);
}

void NetLoadingUI::Clear() {
  // EndWait erases the entry, so the loop takes the first one anew each time instead of walking
  // the map.
  auto& ui = Instance();
  while (!ui.ids.empty()) ui.EndWait(ui.ids.begin()->first);
}

void NetLoadingUI::HideOthers() {
  for (auto& [id, waiting] : ids) {
    waiting.routine.Stop();
    waiting.shown = waiting.isLong = false;
  }
  UpdateOverlay();
}

void NetLoadingUI::EndWait(std::string id) {
  auto found = ids.find(id);
  if (found == ids.end()) return;
  found->second.routine.Stop();
  if (found->second.button) found->second.button->EndWait();
  ids.erase(found);
  UpdateOverlay();
}

void NetLoadingUI::UpdateOverlay() {
  auto isAny = [this](bool Waiting::* state) {
    return std::ranges::any_of(ids, [&](auto& each) { return each.second.*state; });
  };
  bool isCovered = isAny(&Waiting::shown);
  ShowIf(isCovered, overlay, "NetLoadingUI");
  // The sign gives way to the overlay: if one wait is long and another still covers the screen,
  // only the overlay shows.
  ShowIf(!isCovered && isAny(&Waiting::isLong), sign, "NetWaitingSign");
}

void NetLoadingUI::ShowIf(bool wanted, Ref<Node>& shown, const char* view) {
  if (wanted == bool(shown)) return;
  if (!wanted) return shown->Destroy();
  auto& binder = UIManager::Instance().UIBinder;
  if (!binder) return;
  shown = Views::Make(view, binder->MaskCanvas.Get());
  if (!shown) return;
  if (Node* notice = shown->Find("reconnecting")) notice->SetActive(isReconnect);
  Ref<Node> hourglass = shown->Find("hourglass");
  Tween::Sequence(hourglass).Wait(0.9f).Then(Tween::Spin(hourglass, -180, 0.6f)).Loops(-1);
}
