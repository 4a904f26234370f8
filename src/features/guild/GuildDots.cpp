#include "foundation/GameEventDef.h"
#include "net/commands/Guild.h"
#include "progress/redpoints/RedPointLogicBase.h"
#include "records/Player.h"
#include "records/guild/Guild.h"

namespace {

// Officers have applications to answer. At first the server's reminders tell, because the client's
// record of the guild may be old.
class GuildApplicationsLogic : public RedPointLogicBase {
  // A server may leave the guild's record out of the player's state.
  void Init() override {
    if (!Player().UnionId.empty() && !Player().SelfUnionData) Commands::GetSelfUnionData();
  }
  void InitEvents() override {
    AddGlobalEvent(GameEventDef::EVENT_UNION_UPDATE, CountApplications);
  }

  static void CountApplications() {
    auto& guild = Player().SelfUnionData;
    bool isOfficer = guild && guild->SelfJob > GuildJob::Member;
    SetRedPointNum(RedPointConst::Union_Applies, isOfficer ? int32_t(guild->Applies.size()) : 0);
  }
};

RED_POINTS(GuildApplicationsLogic)

}  // namespace
