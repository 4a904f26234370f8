#include <algorithm>
#include <utility>

#include "engine/base/Random.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Lookups.h"
#include "records/Common.h"
#include "records/Player.h"
#include "records/growth/Talent.h"
#include "sandbox/Handler.h"
#include "sandbox/handlers/theater/TheaterRun.h"
#include "sandbox/world/Chance.h"
#include "sandbox/world/Items.h"
#include "sandbox/world/Limits.h"
#include "sandbox/world/Progress.h"
#include "sandbox/world/Tables.h"

namespace Sandbox {
namespace {

constexpr int32_t kMostSummons = 100, kVideosPerDay = 3;
constexpr int64_t kFewFragments = 3;

int32_t DrawQuality(const List<float>& chances) {
  return int32_t(Utils::DrawByWeight(1, chances).at(0)) + 1;
}

Ptr<TalentConfig> DrawTalentOf(int32_t quality) {
  return DrawAny(RowsWith(&TalentConfig::Quality, quality));
}

struct Summoned {
  Ptr<TalentConfig> row;
  int64_t fragments;
};

Summoned SummonOne(Talent& talents) {
  if (++talents.GetTalentTimes >= GetSummonsPerCycle()) {
    talents.GetTalentTimes = 0;
    return {DrawTalentOf(DrawQuality({0, 0, 70, 30})), kFragmentsOfWholeTalent};
  }
  float wholeShare = 0;
  for (float chance : kWholeChances) wholeShare += chance / 100;
  bool isWhole = Random::Value() < wholeShare;
  return {DrawTalentOf(DrawQuality(isWhole ? kWholeChances : kFragmentChances)),
          isWhole ? kFragmentsOfWholeTalent : kFewFragments};
}

// The reply names talents, while the player gets their fragments.
List<Ptr<AssertUpdate>> Summon(Player& player, int32_t times) {
  List<Ptr<AssertUpdate>> reply;
  Items granted;
  for (int32_t i = 0; i < times; ++i) {
    auto [row, fragments] = SummonOne(*player.data.Talent);
    reply.push_back(New<AssertUpdate>(row->Id, fragments));
    granted.push_back({row->FragmentId, fragments});
    AddPopularity(player, row->LucyPopularityValue[fragments >= kFragmentsOfWholeTalent]);
  }
  Grant(player, granted);
  CountProgress(player, TaskTypeEnum::TalentGetTimes, times);
  return reply;
}

Command getTalent("GetTalent", [](Player& player, int32_t times) {
  if (times < 1 || times > kMostSummons) throw Refusal("Choose how many");
  int64_t feathers = player.Count(Props::Feather);
  Pay(player, {{Props::Feather, std::min<int64_t>(times, feathers)},
               {Props::Gems, GemsForMissingFeathers(times, feathers)}});
  return Summon(player, times);
});

Command getTalentByAd("GetTalentByAd", [](Player& player, int32_t times) {
  if (times != 1) throw Refusal("A video gives one summon");
  UseQuota(player.data.Talent->AdGetTimes, player.data.TalentAdTimes,
           "No free summons are left today");
  return Summon(player, times);
});

NewDay renewVideoSummons([](Player& player) {
  player.data.TalentAdTimes = kVideosPerDay;
  player.data.Talent->AdGetTimes = 0;
});

}  // namespace
}  // namespace Sandbox
