/*
 * Puts messages and the fight logo on the popup canvas that the UI manager's binder holds.
 */
#include "ui/common/Toast.h"

#include "foundation/utils/Loading.h"
#include "foundation/utils/Toasts.h"
#include "ui/UICanvasBinder.h"
#include "ui/UIManager.h"

namespace {

Node* PopupCanvas() {
  // Null while there is no binder: the logo is then skipped, but ShowToast passes the null on.
  auto& binder = UIManager::Instance().UIBinder;
  return binder ? binder->PopupCavas.Get() : nullptr;
}

}  // namespace

void Toast::ShowToast(const std::string& text, float duration) {
  Utils::ShowToastIn(PopupCanvas(), text, duration);
}

void Toast::ShowStartFightLogo(Vec3 position) {
  if (Node* canvas = PopupCanvas())
    Utils::LoadPrefab("StartFightingLogoAnimUIView", canvas, position);
}
