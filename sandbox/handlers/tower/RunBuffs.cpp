/*
 * Lets the player spend the picks earned in the tower on buffs for the run. An offer is drawn into
 * run.Temp and stays there until a pick is used, and Additions holds the buffs that have been
 * taken. The commands begin with RunWithPickLeft, and those that take, swap or decline a buff end
 * up in UsePick, which counts the pick and clears the offer.
 */
#include <algorithm>

#include "foundation/config/Campaign.h"
#include "foundation/utils/Lookups.h"
#include "records/Lookup.h"
#include "sandbox/Handler.h"
#include "sandbox/handlers/tower/TowerRun.h"

namespace Sandbox {
namespace {

using RunBuff = Ptr<DungeonBonusAttributeData>;

RunBuff FindBuff(const List<RunBuff>& buffs, int32_t buffId) {
  return FirstWith(&DungeonBonusAttributeData::ConfigId, buffId, buffs);
}

DungeonInfoData& RunWithPickLeft(Player& player) {
  DungeonInfoData& run = TowerRunOf(player);
  if (run.AdditionSelectedNum >= run.AdditionNum) throw Refusal("No choices are left");
  return run;
}

RunBuff RequireOffer(const DungeonInfoData& run, int32_t buffId) {
  auto offer = FindBuff(run.Temp, buffId);
  if (!offer) throw Refusal("This buff is not on offer");
  return offer;
}

void UsePick(DungeonInfoData& run) {
  ++run.AdditionSelectedNum;
  run.Temp = kEmpty;
}

// Buffs that are held at their highest level aren't offered again.
List<RunBuff> DrawOffers(const DungeonInfoData& run) {
  constexpr int32_t kOffers = 3;
  // Ids and weights grow side by side, so an index drawn from the weights also finds the id.
  List<int32_t> ids;
  List<float> weights;
  for (auto& row : ConfigManager::Instance().GetList<DungeonTowerBuffConfig>()) {
    auto held = FindBuff(run.Additions, row->Id);
    if (held && held->Level >= row->MaxLevel) continue;
    ids.push_back(row->Id);
    weights.push_back(row->Probability);
  }
  List<RunBuff> offers = kEmpty;
  for (size_t drawn : Utils::DrawByWeight(kOffers, weights))
    offers.push_back(MakeRunBuff(ids[drawn]));
  return offers;
}

const List<RunBuff>& OffersOf(DungeonInfoData& run) {
  // An offer that is still open is returned as it is, so asking again doesn't draw other buffs.
  if (run.Temp.empty()) run.Temp = DrawOffers(run);
  return run.Temp;
}

// Returns the buff as it is held afterwards.
RunBuff TakeOffer(DungeonInfoData& run, RunBuff offer) {
  UsePick(run);
  if (auto held = FindBuff(run.Additions, offer->ConfigId)) {
    ++held->Level;
    return held;
  }
  run.Additions.push_back(offer);
  return offer;
}

// The most preferred kind wins, then the best quality. An empty preference matches every kind, but
// only after those that name one.
RunBuff BestOffer(const List<RunBuff>& offers, const List<std::string>& preferences) {
  // The smallest pair wins. With preferences 3 and 1, a buff of type 3 and quality 2 gives (0, -2)
  // and beats type 1 with quality 5 at (1, -5). A type that isn't listed gets the end position,
  // here 2. The offers must not be empty.
  return *std::ranges::min_element(offers, {}, [&](const RunBuff& offer) {
    auto place = std::ranges::find(preferences, std::to_string(offer->AType));
    return std::pair(place - preferences.begin(), -offer->Quality);
  });
}

Command buildAdditions("BuildAdditions",
                       [](Player& player) { return OffersOf(RunWithPickLeft(player)); });

Command saveAddition("SaveAddition", [](Player& player, int32_t buffId) {
  DungeonInfoData& run = RunWithPickLeft(player);
  return TakeOffer(run, RequireOffer(run, buffId));
});

Command autoSelectAddition("AutoSelectAddition", [](Player& player, List<std::string> preferences) {
  DungeonInfoData& run = RunWithPickLeft(player);
  List<RunBuff> gained = kEmpty;
  // OffersOf fills run.Temp, which the body then reads. The loop also ends with picks to spare
  // when each buff is at its highest level.
  while (run.AdditionSelectedNum < run.AdditionNum && !OffersOf(run).empty()) {
    RunBuff buff = TakeOffer(run, BestOffer(run.Temp, preferences));
    // TakeOffer returns the pointer that the run holds, so a buff raised twice is listed once and
    // shows its final level.
    if (!FindBuff(gained, buff->ConfigId)) gained.push_back(buff);
  }
  return gained;
});

Command replaceAddition("ReplaceAddition", [](Player& player, int32_t offeredId, int32_t heldId) {
  DungeonInfoData& run = RunWithPickLeft(player);
  RunBuff offer = RequireOffer(run, offeredId), held = FindBuff(run.Additions, heldId);
  // A buff that is already held can't come in as a replacement, or Additions would hold it twice.
  if (!held || FindBuff(run.Additions, offeredId)) throw Refusal("This buff can't be replaced");
  // The held entry is overwritten in place: it keeps its position in the list and takes over the
  // offer's level along with the rest.
  UsePick(run);
  *held = *offer;
  return offer;
});

// The pick is spent without a buff. challengeTower refuses while picks are left, so this is also
// the way onward when nothing can be offered any more.
Command giveUpAddition("GiveUpAddition", [](Player& player) {
  DungeonInfoData& run = RunWithPickLeft(player);
  UsePick(run);
  return run.AdditionNum - run.AdditionSelectedNum;
});

}  // namespace
}  // namespace Sandbox
