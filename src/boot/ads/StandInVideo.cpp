/*
 * Provides an AdLibrary without a network, whose ads are cards with a five-second countdown.
 * ShowStandInVideo makes the card and hands it both callbacks. The card reports the reward when
 * the countdown ends, and the closing when it is destroyed, which each of its three buttons does.
 */
#include "boot/ads/StandInVideo.h"

#include <cmath>
#include <utility>

#include "engine/base/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Element.h"
#include "engine/ui/Slider.h"
#include "engine/ui/StrayTaps.h"
#include "engine/ui/Text.h"
#include "engine/ui/Views.h"

namespace {

// Runs on real time, since the game stands still behind it.
class StandInVideo : public ElementHost {
  COMPONENT(StandInVideo, ElementHost)
 public:
  AdLibrary::Call onRewarded, onClosed;

 protected:
  void OnStart() override {
    for (auto* button : {&closeBtn, &collectBtn, &finished})
      (*button)->OnClick([this] { node->Destroy(); });
    Start(CountDown());
  }

  // Scaled by real time, so the speed doesn't depend on the frame rate.
  void OnFrame() override { rays->SetLocalRotation(rays->Turn() - 18 * Time::RealDelta()); }

  // A change of scene removes the card too, and the game must go on then as well.
  void OnDestroy() override {
    if (onClosed) onClosed();
  }

 private:
  Routine CountDown() {
    constexpr double kSeconds = 5;
    for (double left = kSeconds; left > 0; left -= Time::RealDelta()) {
      // Rounding up shows 5 at the start and 1 through the last second, never 0. With 4.2 seconds
      // left the text is 5 and the bar stands at 1 - 4.2 / 5 = 0.16.
      secondsText->SetText(std::to_string(int(std::ceil(left))));
      bar->SetValue(float(1 - left / kSeconds));
      co_await NextFrame();
    }
    playing->SetActive(false);
    finished->node->SetActive(true);
    StrayTaps::HoldOff(finished->node);
    // Comes only after the whole countdown. The card stays open, and onClosed follows when it is
    // destroyed.
    if (onRewarded) onRewarded();
  }

  Element<Node> rays{this, "rays"}, playing{this, "VideoPlaying"};
  Element<Text> secondsText{this, "VideoSeconds"};
  Element<Slider> bar{this, "VideoBar"};
  Element<Button> closeBtn{this, "VideoCloseBtn"}, collectBtn{this, "VideoCollectBtn"},
      finished{this, "VideoFinished"};
};
COMPONENT_SOURCE(StandInVideo)

void ShowStandInVideo(AdLibrary::Call onRewarded, AdLibrary::Call onClosed) {
  Node* card = Views::Make("StandInVideo");
  // RewardedAdProvider has stopped game time before this call and starts it again only on closing,
  // so a card that can't be made has to report that at once.
  if (!card) return onClosed();
  auto* video = card->Get<StandInVideo>();
  video->onRewarded = std::move(onRewarded);
  video->onClosed = std::move(onClosed);
}

}  // namespace

AdLibrary MakeStandInAdLibrary() {
  return {.Initialize = [](AdLibrary::Call onReady) { onReady(); },
          .Load = [](const std::string&, AdLibrary::OnLoad onLoad) { onLoad(true, "stand-in"); },
          .CanShow = [] { return true; },
          .Show = ShowStandInVideo};
}
