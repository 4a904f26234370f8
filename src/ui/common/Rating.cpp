#include "ui/common/Rating.h"

#include "engine/base/Acting.h"
#include "engine/base/Calendar.h"
#include "engine/base/Log.h"
#include "engine/base/Preferences.h"
#include "foundation/BuildSettings.h"
#include "net/Asker.h"
#include "ui/UIManager.h"

namespace {

// A page may find out late that there is a reason to ask.
bool IsPlayerElsewhere() {
  auto& cause = Acting::Now();
  auto* page = dynamic_cast<Component*>(cause.who.Get());
  auto* screen = page ? page->node->GetInParents<UIContext>() : nullptr;
  return cause.kind == Cause::Kind::Itself && screen &&
         !UIManager::Instance().IsInFront(screen, Turn::Offer);
}

constexpr const char* kGiven = "RatingGiven";
constexpr const char* kRestsUntil = "RatingRestsUntil";  // a day

bool MayAsk() {
  return !BuildSettings.storeUrl.empty() && Preferences::GetInt(kGiven) == 0 &&
         Calendar::Now().Days() >= Preferences::GetInt(kRestsUntil) &&
         Preferences::GetInt(IsNewServerOpenDay) == 1;
}

}  // namespace

void NoteRatingGiven() { Preferences::SetInt(kGiven, 1); }

void NoteRatingRefused() {
  constexpr int32_t kDaysOfRest = 30;
  Preferences::SetInt(kRestsUntil, int32_t(Calendar::Now().Days()) + kDaysOfRest);
}

bool OfferRating() {
  if (AskedBy::Current() == Asker::Poll) return false;  // the player has done nothing just now
  if (IsPlayerElsewhere()) return false;
  if (!MayAsk()) return false;
  Log::Debug("Rate 5 stars");
  UIManager::Instance().OpenScreen("PlayerRatingUIContext");
  return true;
}
