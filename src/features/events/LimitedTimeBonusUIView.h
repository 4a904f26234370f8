/*
 * Declares the window of the daily bonuses, its card and the event that reports how a subscription
 * to reminders went. The window receives the server's data and hands each card a config row and a
 * state; the card keeps the activity id for its later claim.
 */
#pragma once

#include "engine/base/EventBus.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "progress/guide/GuideTextEffect.h"
#include "ui/UIContext.h"

struct DailyBenefitdata;
struct GiveBrawnConfig;

namespace GameEventDef {

EVENT(EVENT_SUB_SUCCESS, int32_t)  // -1 when refused

}  // namespace GameEventDef

// The card of the noon or the night bonus.
class LimitedTimeBonusItemView : public ElementHost {
  COMPONENT(LimitedTimeBonusItemView, ElementHost)
 public:
  // The server's numbers are cast straight to this type, so the order carries meaning: 0, 1 and 2.
  enum class DailyBenefitStatus : int32_t { NotTheTime, CanGet, Got };

  void Show(const GiveBrawnConfig& row, DailyBenefitStatus status);

 protected:
  void OnBind() override;

 private:
  // Leaves reward and hours alone, so that a claim can change the state without the config row.
  void ShowStatus(DailyBenefitStatus status);
  void Claim();

  Element<Image> RewardIcon{this, "RewardIcon"};
  Element<Text> RewardCountText{this, "RewardCountText"}, TimeupText{this, "TimeupText"};
  Element<Button> GetBtn{this, "GetBtn"};
  Element<Node> UnavailableBtn{this, "UnavailableBtn"}, GotImg{this, "GotImg"};
  // Stays 0 until Show sets it; Claim sends it.
  int32_t ActivityId = 0;
};

// Two gifts a day, each within its hours.
class LimitedTimeBonusUIView : public UIView {
  COMPONENT(LimitedTimeBonusUIView, UIView)
 public:
  bool isSubscribing = false;  // for a platform that sends reminders

 protected:
  void OnStart() override;

 private:
  void Refresh(const DailyBenefitdata& data);

  Element<LimitedTimeBonusItemView> NoonCard{this, "NoonCard"}, NightCard{this, "NightCard"};
  Element<Button> SubBtn{this, "SubscribeBtn"};
  Element<Node> BubbleImg{this, "BubbleImg"};
  Element<GuideTextEffect> BubbleText{this, "BubbleText"};
};

SCREEN(LimitedTimeBonusUI, .Layer = UILayer::Top, .ScreenFillRate = 0)
