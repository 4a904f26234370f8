/*
 * Sets the guild trial's red dots from server replies. Init asks for the trial, and for a reward
 * list only where its dot is lit; the replies go to the counting functions of GuildTrial, which
 * the reward screens use for their own replies too. A routine held in `waiting` counts again when
 * the time for fights runs out.
 */
#include "features/guildtrial/TrialDots.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "engine/scene/Routine.h"
#include "foundation/utils/Times.h"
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
      // A repeated Init brings a new remaining time. The old countdown would otherwise go on and
      // clear the dots at the wrong moment.
      waiting.Stop();
      waiting = Routines::Start(nullptr, AwaitEndOfFights(trial->ChallengeRemainTime));
    }));
  // A list can only put this dot out, so there is nothing to ask for while it is dark.
  if (IsLit(Union_Challenge_Reward_Union))
    Commands::GetUnionChallengeRewardData(
        ForThisPlayer<Ptr<UnionChallengeRewordData>>([](auto& trial) {
          if (trial) GuildTrial::CountGuildRewards(trial->Rewards);
        }));
  if (IsLit(Union_Challenge_Reward_Personal))
    Commands::GetUnionChallengeDamageRewardData(ForThisPlayer<Targets>(GuildTrial::CountTargets));
}

Routine GuildTrialLogic::AwaitEndOfFights(int64_t seconds) {
  // The end is a fixed Unix time that is compared in each frame, so time spent in the background
  // counts too. With 0 seconds or fewer the loop is skipped and the tries are counted at once.
  int64_t end = Time::UnixSeconds() + seconds;
  while (Time::UnixSeconds() < end) co_await NextFrame();
  GuildTrial::CountTries({});
}

void GuildTrialLogic::Reset() {
  RedPointLogicBase::Reset();
  // Keeps the countdown from changing the dots after they have been reset.
  waiting.Stop();
}

RED_POINTS(GuildTrialLogic)

}  // namespace

bool GuildTrial::HasJoinedToday() {
  auto& guild = Player().SelfUnionData;
  auto self = guild ? guild->FindMember(Player().RoleId) : nullptr;
  // Without a guild record, or without the player's own row in it, the answer is false.
  return self && Utils::GetTimeType(self->JoinTime) == TimeType::Today;
}

// With 3 inspirations and 2 fights left, the dots show 3 and 2. Both show 0 once the time is up or
// if the player joined today.
void GuildTrial::CountTries(const UnionChallengeData& trial) {
  auto& points = RedPointSystem::Instance();
  // Tries may be left also when it isn't time to fight.
  bool canFight = trial.ChallengeRemainTime > 0 && !HasJoinedToday();
  points.SetRedPointNum(RedPointConst::Union_Challenge_Inspiring,
                        canFight ? trial.InspireTimes : 0);
  points.SetRedPointNum(RedPointConst::Union_Challenge_FightBtn,
                        canFight ? trial.ChallengeTimes : 0);
}

void GuildTrial::CountGuildRewards(const List<Ptr<UnionRewards>>& listed) {
  if (listed.empty())
    RedPointSystem::Instance().SetRedPointNum(RedPointConst::Union_Challenge_Reward_Union, 0);
}

bool GuildTrial::IsClaimable(const Ptr<UnionChallengePersonlRewordData>& target) {
  // Damage that just equals the target is enough.
  return target->Damage >= target->TargetDamage && !target->IsGetReward;
}

// With a damage of 500 and unclaimed targets of 300, 500 and 800, the dot shows 2.
void GuildTrial::CountTargets(const Targets& targets) {
  RedPointSystem::Instance().SetRedPointNum(RedPointConst::Union_Challenge_Reward_Personal,
                                            int32_t(std::ranges::count_if(targets, IsClaimable)));
}
