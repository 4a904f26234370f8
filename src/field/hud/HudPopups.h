#pragma once

#include <map>

#include "engine/base/Acting.h"
#include "ui/UIContext.h"
#include "ui/common/RewardList.h"

struct AssertUpdate;

namespace Hud {

// The pop-ups that come by themselves. After the login these are gifts; whatever is to be bought
// waits until the player has done something since.
class HudPopups : public UIView {
  COMPONENT(HudPopups, UIView)
 protected:
  void OnStart() override;

 private:
  enum class CheckIn { Undecided, Due, NotDue };

  Routine ShowPopupDialog();
  Routine AwaitOffer();
  void AskForCheckIn(int32_t today);
  Routine OfferFirstPack(int32_t today);
  void IntroduceGuildWar();
  Routine OpenWarIntroduction(int64_t end);
  void receivedDropItem(int32_t itemId, int64_t count);
  void assertGet(const List<Ptr<AssertUpdate>>& grants);
  Routine ShowDrops();
  Routine ShowGrants(RewardList rewards, Cause cause);
  Routine ShowLimitPack();
  Routine OfferUpgradePack();

  CheckIn showSignin = CheckIn::Undecided;
  bool hasPlayed = false;            // a piece of equipment or a quest was dealt with
  std::map<int32_t, int64_t> drops;  // not shown yet, by item
  RoutineHandle dropNotice;
  RoutineHandle limitedOffer, upgradeOffer;  // one window shows all offers of its kind
};

}  // namespace Hud
