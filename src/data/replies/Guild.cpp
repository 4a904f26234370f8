#include "net/commands/Guild.h"

#include "data/Editing.h"
#include "data/OwnGuild.h"
#include "data/StateChanges.h"
#include "engine/base/EventBus.h"
#include "engine/base/Time.h"
#include "foundation/GameEventDef.h"
#include "records/Battle.h"
#include "records/Common.h"
#include "records/Player.h"
#include "records/guild/Guild.h"
#include "records/guild/GuildBoss.h"
#include "records/guild/GuildTrial.h"

namespace Commands {
namespace {

const OnSuccess requestUnionAssistance(RequestUnionAssistance, [](bool asked) {
  if (!asked) return;
  EditPlayer().SetAssistanceTime(1);
  AnnounceChange(&GamePlayerData::AssistanceTime);
});

// Any of these replies may be the first to name a guild that has admitted the player.
constexpr auto storeGuild = [](const Ptr<UnionData>& guild, const auto&...) {
  if (!IsGuild(guild)) return;
  bool isAdmitted = EditPlayer().UnionId.empty();
  EditPlayer().SelfUnionData = guild;
  EditPlayer().UnionId = guild->Id;
  AnnounceChange(&GamePlayerData::SelfUnionData);
  if (isAdmitted) Events.Raise(GameEventDef::EVENT_UNION_JOIN_SUCCESS);
};

void StoreOwnGuild(const Ptr<UnionData>& guild) {
  if (!IsGuild(guild) && !EditPlayer().UnionId.empty()) return ForgetGuild();
  storeGuild(guild);
}
const OnSuccess getSelfUnionData(GetSelfUnionData, StoreOwnGuild, OnSuccess::Stored);

const OnSuccess applyJoinUnion(ApplyJoinUnion, storeGuild);
const OnSuccess quickJoinUnion(QuickJoinUnion, storeGuild);

// For commands after which the player is in a guild for certain. If the server has left its record
// out, it is asked for it.
constexpr auto storeChangedGuild = [](const Ptr<UnionData>& guild, const auto&...) {
  IsGuild(guild) ? storeGuild(guild) : GetSelfUnionData();
};
// Only the last text of a packet keeps its commas.
void StoreFoundedGuild(const Ptr<UnionData>& guild, const std::string&, int32_t,
                       const std::string& slogan, int32_t, int32_t) {
  storeChangedGuild(guild);
  if (slogan.find(',') != slogan.npos) ModifyUnionSlogan(slogan);
}
const OnSuccess createUnion(CreateUnion, StoreFoundedGuild, OnSuccess::Stored);
const OnSuccess appointUnionJob(AppointUnionJob, storeChangedGuild, OnSuccess::Stored);
const OnSuccess kickUnionMember(KickUnionMember, storeChangedGuild, OnSuccess::Stored);
const OnSuccess passUnionJoinApply(PassUnionJoinApply, storeChangedGuild, OnSuccess::Stored);
const OnSuccess rejectUnionJoinApply(RejectUnionJoinApply, storeChangedGuild, OnSuccess::Stored);
const OnSuccess allPassUnionJoinApply(AllPassUnionJoinApply, storeChangedGuild, OnSuccess::Stored);
const OnSuccess allRejectUnionJoinApply(AllRejectUnionJoinApply, storeChangedGuild,
                                        OnSuccess::Stored);

template <class Value>
auto StoreGuildField(Value UnionData::* field) {
  return [field](bool isChanged, const Value& sent) {
    auto& guild = EditPlayer().SelfUnionData;
    if (!isChanged || !guild) return;
    *guild.*field = sent;
    AnnounceChange(&GamePlayerData::SelfUnionData);
  };
}

const OnSuccess modifyUnionName(ModifyUnionName, StoreGuildField(&UnionData::Name));
const OnSuccess modifyUnionLogo(ModifyUnionLogo, StoreGuildField(&UnionData::Logo));
const OnSuccess modifyUnionSlogan(ModifyUnionSlogan, StoreGuildField(&UnionData::Slogan));
const OnSuccess modifyUnionAnnouncement(ModifyUnionAnnouncement,
                                        StoreGuildField(&UnionData::Announcement));

// Raises no event, because the screen may already show a later setting.
const OnSuccess modifyUnionApplySetting(ModifyUnionApplySetting,
                                        [](auto&, int32_t minLevel, int32_t isAutoJoin) {
                                          auto& guild = EditPlayer().SelfUnionData;
                                          if (!guild) return;
                                          guild->MinLevel = minLevel;
                                          guild->IsAutoJoin = isAutoJoin != 0;
                                        });

const OnSuccess getUnionShopData(GetUnionShopData, [](const Ptr<UnionData>& store) {
  auto& guild = EditPlayer().SelfUnionData;
  if (!store || !guild) return;
  guild->DailyShop = store->DailyShop;
  guild->WeeklyShop = store->WeeklyShop;
});

void ForgetGuildIf(bool hasLeft) {
  if (hasLeft) ForgetGuild();
}
const OnSuccess leaveUnion(LeaveUnion, ForgetGuildIf);
const OnSuccess dismissUnion(DismissUnion, ForgetGuildIf);

// The server's own stamps may be those of the next period.
void StoreNewBossRecord(const Ptr<UnionBossData>& boss) {
  if (boss) {
    int64_t now = Time::UnixSeconds();
    boss->BossEndTime = boss->RemainTime > 0 ? now + boss->RemainTime : 0;
    boss->BossNextTime = boss->RemainTime > 0 ? 0 : now + boss->NextOpenTime;
  }
  StoreGuildBoss(boss);
}
const OnSuccess getUnionBossData(GetUnionBossData, StoreNewBossRecord, OnSuccess::Stored);

const OnSuccess addBossTries(AddUnionBossChallengeTimes, [](int32_t tries, int32_t) {
  Ptr<UnionBossData> boss = EditState().unionBossData;
  if (!boss) return;
  boss->ChallengeTimes = tries;
  StoreGuildBoss(boss);
});

}  // namespace
}  // namespace Commands
