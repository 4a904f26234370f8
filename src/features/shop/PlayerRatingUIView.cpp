#include "features/shop/PlayerRatingUIView.h"

#include "data/EventManager.h"
#include "engine/base/Preferences.h"
#include "engine/platform/Platform.h"
#include "foundation/BuildSettings.h"
#include "net/commands/Activities.h"
#include "ui/common/Rating.h"

SCREEN_SOURCE(PlayerRatingUI)

void PlayerRatingUIView::OnStart() {
  ratingButton->OnClick([this] { OpenRateGame(); });
  EventManager::PushEventWithCommon("popup_rating");
}

bool PlayerRatingUIView::OnCloseTap() {
  NoteRatingRefused();
  CloseBtnClick();
  return true;
}

void PlayerRatingUIView::OpenRateGame() {
  Platform::OpenLink(BuildSettings.storeUrl);
  NoteRatingGiven();
  CloseBtnClick();
  Commands::RatingReward();
  EventManager::PushEventWithCommon("click_rate");
}

void PlayerRatingUIView::CloseBtnClick() {
  Preferences::SetInt(IsNewServerOpenDay, 0);
  Close();
}
