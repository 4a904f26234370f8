/*
 * Manages the player's dragons: finds and orders them, picks twins to devour for a star, keeps
 * bonds and partnerships in step as dragons come and go, and advances the wish and refresh
 * counters. Dragon ids are kept as text and converted to numbers for comparison with other ids.
 * Star rules come from the config row for the dragon's quality, so a dragon without a config row
 * or rules gets no next star and no suggestion to gain one.
 */
#include "records/growth/Dragon.h"

#include <algorithm>
#include <tuple>

#include "engine/base/Utf8.h"
#include "foundation/config/Dragons.h"
#include "foundation/utils/GlobalNumber.h"
#include "records/Lookup.h"
#include "records/NumberOrZero.h"

namespace {

// Reads a setting such as "1:0.1,2:0.15".
std::optional<float> ValueForQuality(GlobalSetting setting, int32_t quality) {
  // The colon belongs to the key, so that quality 1 doesn't match an entry such as "10:0.5".
  std::string key = std::to_string(quality) + ":";
  for (std::string_view entry : GlobalTexts(setting)) {
    float value = 0;
    // An entry whose number can't be read is passed over, and the search goes on.
    if (entry.starts_with(key) && Utf8::ParseNumber(entry.substr(key.size()), value)) return value;
  }
  return std::nullopt;
}

}  // namespace

std::optional<float> Dragons::PartnerShare(int32_t quality) {
  return ValueForQuality(GlobalSetting::PartnerShares, quality);
}

std::optional<float> Dragons::PartnerChance(int32_t quality) {
  return ValueForQuality(GlobalSetting::PartnerChances, quality);
}

float Dragons::MainSkillBoost(int32_t quality) { return quality == kBestQuality ? 0.25f : 0.2f; }

Ptr<DragonDetail> DragonGenieData::Find(int64_t id) const {
  // Zero stands for no dragon, as in a cleared CooperateId, so such ids skip the search.
  return id > 0 ? FirstWith(&DragonDetail::Id, std::to_string(id), Dragons) : nullptr;
}

std::vector<Ptr<DragonDetail>> DragonGenieData::InBagOrder() const {
  // Sorted in descending order, which puts the deployed dragon first because true ranks above
  // false. The id comes last to settle ties between otherwise equal dragons.
  auto rank = [deployed = Deployed()](const Ptr<DragonDetail>& dragon) {
    return std::tuple(dragon == deployed, dragon->Quality(), dragon->ConfigId, dragon->Star,
                      dragon->Level, dragon->Id);
  };
  // Sorts a copy of the pointers, leaving the order of the stored list alone.
  std::vector<Ptr<DragonDetail>> sorted(Dragons.begin(), Dragons.end());
  std::ranges::sort(sorted, std::greater(), rank);
  return sorted;
}

bool DragonGenieData::IsSpareTwin(const DragonDetail& twin, const DragonDetail& dragon) const {
  return twin.ConfigId == dragon.ConfigId && twin.Id != dragon.Id && !twin.IsLock &&
         twin.Number() != InBattleDragonId;
}

std::vector<Ptr<DragonDetail>> DragonGenieData::TwinsToDevour(DragonDetail& dragon) const {
  auto next = dragon.NextStar();
  if (!next) return {};
  // A requirement of -1 accepts twins of any star; any other value has to match exactly.
  int32_t star = next->GetRequestStar(dragon.Star);
  auto twins = InBagOrder();
  std::erase_if(twins, [&](auto& twin) {
    return !IsSpareTwin(*twin, dragon) || (star != -1 && twin->Star != star);
  });
  // Reversing the bag order puts the lowest twins first.
  std::ranges::reverse(twins);
  return twins;
}

// Twins that would waste stars don't count. Requiring at least 1 keeps a RequestCount of 0 from
// suggesting a star with no twin at hand.
bool DragonGenieData::SuggestsStarUp(DragonDetail& dragon) const {
  auto next = dragon.NextStar();
  auto isWorthIt = [&](auto& twin) { return !dragon.WastesStarsOf(*twin); };
  return next &&
         std::ranges::count_if(TwinsToDevour(dragon), isWorthIt) >= std::max(next->RequestCount, 1);
}

// A dragon already present isn't added again, but its bond is still marked. Only the first bond
// that contains its ConfigId is updated.
void DragonGenieData::Add(const Ptr<DragonDetail>& dragon) {
  if (!Find(dragon->Number())) Dragons.push_back(dragon);
  for (auto& bond : DragonBonds) {
    auto member = std::ranges::find(bond->DragonIds, dragon->ConfigId);
    if (member == bond->DragonIds.end()) continue;
    // DragonReady may be shorter than DragonIds, so it is grown before the write; for ids 5, 7 and
    // 9, dragon 7 sets entry 1.
    bond->DragonReady.Edit().resize(bond->DragonIds.size());
    bond->DragonReady[size_t(member - bond->DragonIds.begin())] = true;
    return;
  }
}

// Does nothing when no stored dragon has this id.
void DragonGenieData::Replace(const Ptr<DragonDetail>& dragon) {
  for (auto& each : Dragons)
    if (each->Id == dragon->Id) each = dragon;
}

// Also dissolves partnerships with the removed dragon, and returns whether there were any.
bool DragonGenieData::Remove(int64_t id) {
  std::erase_if(Dragons.Edit(), [id](auto& dragon) { return dragon->Number() == id; });
  bool wasPartner = false;
  for (auto& dragon : Dragons) {
    if (dragon->CooperateId != id) continue;
    dragon->CooperateId = 0;
    wasPartner = true;
  }
  return wasPartner;
}

// With a WishMaxTime of 10, the counter climbs to 10 and the eleventh best-quality offer sets it
// back to 0. The leading :: is needed because the member Dragons hides the outer name.
void DragonGenieData::CountOffer(DragonDetail& offer) {
  if (offer.Quality() == ::Dragons::kBestQuality) ++WishCurrentTime;
  if (WishCurrentTime > WishMaxTime) WishCurrentTime = 0;
}

void DragonGenieData::CountCardRefresh() {
  DragonRefreshTimes = (DragonRefreshTimes + 1) % ::Dragons::kRefreshCycle;
}

const Ptr<DragonGenieConfig>& DragonDetail::GetConfig() { return Lookup(config, ConfigId); }

int64_t DragonDetail::Number() const { return NumberOrZero<int64_t>(Id); }

// GetConfig has to be called before config is read; an unknown ConfigId gives quality 0.
int32_t DragonDetail::Quality() { return GetConfig() ? config->Quality : 0; }

Ptr<DragonRandomQualityConfig> DragonDetail::Rules() {
  return Lookup<DragonRandomQualityConfig>(Quality());
}

std::optional<DragonStarConfig> DragonDetail::NextStar() {
  auto rules = Rules();
  auto* range = rules ? rules->GetDragonStarConfig(Star) : nullptr;
  // Returns a copy, so callers don't depend on the rules object that the pointer leads into.
  return range ? std::optional(*range) : std::nullopt;
}

// Matters only where twins of any star are accepted. A twin brings its own stars plus one: at star
// 8 of a range ending at 10, a twin of star 1 fits exactly, while one of star 2 would waste a
// star.
bool DragonDetail::WastesStarsOf(const DragonDetail& twin) {
  auto next = NextStar();
  return next && next->GetRequestStar(Star) == -1 && twin.Star + 1 > next->End - Star;
}

// Without a config row the answer is false, so SuggestsUpgrade then depends on the honey alone.
bool DragonDetail::IsAtHighestLevel() { return GetConfig() && Level >= config->MaxLevel; }

bool DragonDetail::SuggestsUpgrade(int64_t honey) {
  return honey >= UpgradePropsCount && !IsAtHighestLevel();
}
