#include "features/guildtrial/TrialDots.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "engine/scene/Routine.h"
#include "net/commands/Guild.h"
#include "progress/redpoints/RedPointLogicBase.h"
#include "records/Player.h"
#include "records/guild/Guild.h"
#include "records/guild/GuildTrial.h"

namespace {

using Targets = List<Ptr<UnionChallengePersonlRewordData>>;

// No push tells that the fights have ended, or that a new trial has begun. The rewards of the old
// one may have lapsed then.
class GuildTrialLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override {}
  void Reset() override;
  Routine AwaitEndOfFights(int64_t seconds);

  RoutineHandle waiting;
};

void GuildTrialLogic::Init() {
  using enum RedPointConst;
  if (!Player().UnionId.empty())
    Commands::GetUnionChallengeData(ForThisPlayer<Ptr<UnionChallengeData>>([this](auto& trial) {
      if (!trial) return;
      GuildTrial::CountTries(*trial);
      waiting.Stop();
      waiting = Routines::Start(nullptr, AwaitEndOfFights(trial->ChallengeRemainTime));
    }));
  if (IsLit(Union_Challenge_Reward_Union))
    Commands::GetUnionChallengeRewardData(
        ForThisPlayer<Ptr<UnionChallengeRewordData>>([](auto& trial) {
          if (trial) GuildTrial::CountGuildRewards(trial->Rewards);
        }));
  if (IsLit(Union_Challenge_Reward_Personal))
    Commands::GetUnionChallengeDamageRewardData(ForThisPlayer<Targets>(GuildTrial::CountTargets));
}

Routine GuildTrialLogic::AwaitEndOfFights(int64_t seconds) {
  int64_t end = Time::UnixSeconds() + seconds;
  while (Time::UnixSeconds() < end) co_await NextFrame();
  GuildTrial::CountTries({});
}

void GuildTrialLogic::Reset() {
  RedPointLogicBase::Reset();
  waiting.Stop();
}

RED_POINTS(GuildTrialLogic)

}  // namespace

void GuildTrial::CountTries(const UnionChallengeData& trial) {
  auto& points = RedPointSystem::Instance();
  points.SetRedPointNum(RedPointConst::Union_Challenge_Inspiring, trial.InspireTimes);
  points.SetRedPointNum(RedPointConst::Union_Challenge_FightBtn, trial.ChallengeTimes);
}

void GuildTrial::CountGuildRewards(const List<Ptr<UnionRewards>>& left) {
  RedPointSystem::Instance().SetRedPointNum(RedPointConst::Union_Challenge_Reward_Union,
                                            !left.empty());
}

bool GuildTrial::IsClaimable(const Ptr<UnionChallengePersonlRewordData>& target) {
  return target->Damage >= target->TargetDamage && !target->IsGetReward;
}

void GuildTrial::CountTargets(const Targets& targets) {
  RedPointSystem::Instance().SetRedPointNum(RedPointConst::Union_Challenge_Reward_Personal,
                                            int32_t(std::ranges::count_if(targets, IsClaimable)));
}
