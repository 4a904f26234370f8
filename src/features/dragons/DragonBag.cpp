/*
 * Answers questions about the player's dragons for several screens and asks before a dragon or
 * gems are given up. Everything starts from Bag(), which can be read even before the server has
 * sent a bag. The red dots follow one rule, in DragonToRaise, so that the dot on a slot and the
 * overall one agree. Dialogs get their follow-up as a callback, which may run at once or after the
 * player's answer.
 */
#include "features/dragons/DragonBag.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/EventManager.h"
#include "features/dragons/DragonTexts.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Localize.h"
#include "net/commands/Dragons.h"
#include "progress/UnlockManager.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "ui/common/CommonAlertUIView.h"

const DragonGenieData& Dragons::Bag() {
  // One empty bag is shared by all callers, so the result is const and callers needn't check for
  // null.
  static const DragonGenieData empty;
  auto& bag = Player().DragonData;
  return bag ? *bag : empty;
}

std::function<Ptr<DragonDetail>()> Dragons::Finder(int64_t id) {
  // Keeps the number and not the dragon, so a caller gets the present object after the bag
  // changes, or whatever Find gives once the dragon is gone.
  return [id] { return Bag().Find(id); };
}

namespace {

Ptr<DragonDetail> DragonToRaise() {
  auto dragon = Dragons::Bag().Deployed();
  bool isGrown = dragon && dragon->IsAtHighestLevel();
  // A deployed dragon below its highest level comes first; its partner gets a turn only after
  // that. The result can be null, so callers check it or merely compare it.
  return isGrown ? Dragons::Bag().Find(dragon->CooperateId) : dragon;
}

}  // namespace

bool Dragons::SuggestsUpgrade(DragonDetail& dragon) {
  // Compares addresses, so the dragon must be the bag's own object; a copy with the same number
  // would never match.
  return DragonToRaise().Get() == &dragon &&
         dragon.SuggestsUpgrade(Player().GetPropsCount(Props::DragonHoney));
}

bool Dragons::SuggestsAnyUpgrade() {
  auto dragon = DragonToRaise();
  return dragon && SuggestsUpgrade(*dragon);
}

bool Dragons::SuggestsPartner() {
  auto dragon = Bag().Deployed();
  return dragon && dragon->CooperateId < 1 && Bag().Dragons.size() > 1 &&
         UnlockManager::Instance().IsUnlock(Feature::DragonPartners);
}

void Dragons::LogDragonInfo(DragonDetail& dragon) {
  auto& kind = dragon.GetConfig();
  if (!kind) return;
  EventManager::PushEventWithCommon("dragon_info", {{"rarity", kind->QualityName},
                                                    {"level_dragon", dragon.Level},
                                                    {"star", dragon.Star},
                                                    {"id", dragon.ConfigId},
                                                    {"status", dragon.Level > 0}});
}

void Dragons::AskBeforeLosing(UIView& dialog, const std::vector<int64_t>& ids,
                              std::function<void()> goOn) {
  for (auto& dragon : Bag().Dragons) {
    auto partner = Bag().Find(dragon->CooperateId);
    if (!partner || std::ranges::count(ids, partner->Number()) == 0) continue;
    // Only the first pair found is named, and a single agreement lets the whole list go on. goOn
    // is moved into the dialog, so the loop must end here.
    AskUnlessSilenced({.content = Localize("Dragon/partner_question", NameOf(partner->ConfigId),
                                           NameOf(dragon->ConfigId)),
                       .asker = &dialog,
                       .onConfirm = std::move(goOn)});
    return;
  }
  // None of the ids is a partner, so there is nothing to ask and the caller's action runs before
  // this function returns.
  goOn();
}

void Dragons::AskToBuySlot(const std::string& question) {
  auto& room = Bag().BagSize;
  if (!room) return;
  AskUnlessSilenced(
      {.content = Localize(question),
       .costId = room->BuyBagSlotPropsId,
       .cost = room->BuyBagSlotCost,
       .costNow = [] { return int64_t(Bag().BagSize ? Bag().BagSize->BuyBagSlotCost : 0); },
       .onConfirm = [] { Commands::BuyBagSize(); }});
}
