/*
 * Sets the button's visibility when it is bound, and again whenever EVENT_AD_TIMES_FRESH reports a
 * change that matters.
 */
#include "features/ads/VideoOffer.h"

#include "engine/scene/Node.h"
#include "engine/ui/Button.h"
#include "engine/ui/StrayTaps.h"
#include "features/ads/AdsController.h"
#include "foundation/GameEventDef.h"

COMPONENT_SOURCE(VideoOffer)

void VideoOffer::OnBind() {
  FindButton().SetActive(AdsController::Instance().HasVideos());
  Events.Register(GameEventDef::EVENT_AD_TIMES_FRESH, this, [this] {
    Node& button = FindButton();
    bool hasVideos = AdsController::Instance().HasVideos();
    // The event can come without any change for this button; nothing has moved then, and the taps
    // are left alone.
    if (button.ActiveSelf() == hasVideos) return;
    button.SetActive(hasVideos);
    StrayTaps::Replace(button.Parent());  // the buttons beside it may have moved
  });
}

Node& VideoOffer::FindButton() const { return *node->GetInParents<Button>()->node; }
