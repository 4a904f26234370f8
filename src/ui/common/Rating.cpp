#include "ui/common/Rating.h"

#include "engine/base/Log.h"
#include "engine/base/Preferences.h"
#include "net/Asker.h"
#include "ui/UIManager.h"

bool OfferRating() {
  if (AskedBy::Current() == Asker::Poll) return false;  // the player has done nothing just now
  if (Preferences::GetInt(IsNewServerOpenDay) != 1) return false;
  Log::Debug("Rate 5 stars");
  UIManager::Instance().OpenScreen("PlayerRatingUIContext");
  return true;
}
