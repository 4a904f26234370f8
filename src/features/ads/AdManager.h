#pragma once

#include <functional>

#include "engine/base/Texts.h"
#include "foundation/Singleton.h"
#include "foundation/utils/Trace.h"
#include "ui/common/Toast.h"

// In the web build the platform shows the ads. This holds the callbacks of the screen that waits
// for the outcome.
class AdManager : public Singleton<AdManager> {
 public:
  void RegisterAdCallback(std::function<void()> error, std::function<void()> close) {
    onError = std::move(error);
    onClose = std::move(close);
  }
  void UnRegisterAdCallback() { onError = onClose = nullptr; }

  // Grants the reward at once, without an ad.
  void ShowAd() {
    Utils::Log("show ad");
    if (onClose) onClose();
  }
  void FinshAdCallback(int32_t resultCode) {
    if (resultCode != 1) return Toast::ShowToast(Texts::Get("Login", "ad_interrupted"));
    if (onClose) onClose();
  }

 private:
  friend class Singleton<AdManager>;
  AdManager() = default;
  std::function<void()> onError, onClose;
};
