/*
 * Opens rune chests, for keys or for a video, and hands out rune fragments. A draw picks a quality
 * by weight, then any rune of that quality, then a number of fragments. Paid draws also move a
 * saved counter that makes the last draw of each cycle the best quality; free ones leave it alone.
 */
#include <utility>

#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "foundation/config/Runes.h"
#include "foundation/utils/Lookups.h"
#include "records/Player.h"
#include "records/growth/RuneRules.h"
#include "sandbox/Handler.h"
#include "sandbox/handlers/runes/OwnedRunes.h"
#include "sandbox/world/Chance.h"
#include "sandbox/world/Limits.h"
#include "sandbox/world/Progress.h"
#include "sandbox/world/Tables.h"
#include "sandbox/world/Unlocks.h"

// The rune chest.
namespace Sandbox {
namespace {

constexpr int32_t kVideosPerDay = 2;

// The drawn index starts at 0 and qualities at 1, so the first rate belongs to quality 1.
int32_t DrawQuality() {
  return 1 + int32_t(Utils::DrawByWeight(1, List(Symbol::QualityRates())).at(0));
}

// The best quality always comes with enough fragments to unlock the rune.
AssertUpdate DrawFragments(int32_t quality) {
  int32_t id = DrawAny(RowsWith(&SymbolConfig::Quality, quality))->FragmentId;
  int32_t wholeRune = Symbol::FragmentsForNextStar(0);
  if (quality == Symbol::kBestQuality) return {id, wholeRune};
  return {id, Utils::GetRandom<int32_t>(1, {2, 3, 5, wholeRune}, {0.4f, 0.3f, 0.2f, 0.1f})[0]};
}

// Progress counts draws, not fragments: ten chests count 10.
Items HandOver(Player& player, const Items& drawn) {
  Grant(player, drawn);
  CountProgress(player, TaskTypeEnum::SymbolGetTimes, int64_t(drawn.size()));
  return drawn;
}

Items PriceOfDraws(Player& player, int32_t count) {
  AssertUpdate single = Symbol::PriceOfOneDraw();
  AssertUpdate all = count == 1 ? single : Symbol::PriceOfTenDraws();
  int64_t keys = player.Count(all.Id);
  if (keys >= all.Count) return {all};
  int64_t coveredDraws = std::min<int64_t>(count, keys / single.Count);
  // Keys pay for as many whole draws as they can, and the second price covers the rest. If a draw
  // costs 1 key and ten cost 10, a player with 4 keys pays those 4 and the price of six missing
  // draws. Without keys the first entry is 0.
  return {{single.Id, coveredDraws * single.Count}, Symbol::PriceOfMissingDraws(count, keys)};
}

Command getSymbol("GetSymbol", [](Player& player, int32_t count) {
  if (count != 1 && count != 10) throw Refusal("Open one chest or ten");
  // Payment comes first, so that a refusal leaves the cycle where it was.
  Pay(player, PriceOfDraws(player, count));
  int32_t& drawsInCycle = RunesOf(player).GetSymbolTimes;
  Items drawn;
  for (int32_t i = 0; i < count; ++i) {
    // The counter is kept between commands. In a cycle of 50, a count of 49 wraps to 0 and that
    // draw is the best quality.
    drawsInCycle = (drawsInCycle + 1) % Symbol::DrawsPerCycle();
    drawn.push_back(DrawFragments(drawsInCycle == 0 ? Symbol::kBestQuality : DrawQuality()));
  }
  return HandOver(player, drawn);
});

Command getSymbolByAd("GetSymbolByAd", [](Player& player) {
  UseQuota(RunesOf(player).AdGetTimes, player.data.SymbolAdTimes, "No free chests are left today");
  return HandOver(player, {DrawFragments(DrawQuality())})[0];
});

NewDay renewVideoChests([](Player& player) {
  player.data.SymbolAdTimes = kVideosPerDay;
  RunesOf(player).AdGetTimes = 0;
});

Unlocked firstKeys(Feature::Runes, [](Player& player) {
  Grant(player, {Symbol::PriceOfTenDraws(), {Props::RuneDust, 200}});
});

}  // namespace
}  // namespace Sandbox
