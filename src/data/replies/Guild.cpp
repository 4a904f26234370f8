#include "net/commands/Guild.h"

#include "data/DataManager.h"
#include "records/Battle.h"
#include "records/Common.h"
#include "records/Player.h"
#include "records/guild/Guild.h"
#include "records/guild/GuildBoss.h"
#include "records/guild/GuildTrial.h"

namespace Commands {
namespace {

const OnSuccess requestUnionAssistance(RequestUnionAssistance, [](bool asked) {
  if (asked) Player().SetAssistanceTime(1);
});

const OnSuccess getSelfUnionData(GetSelfUnionData, [](const Ptr<UnionData>& guild) {
  if (guild->Id.empty()) return;
  Player().SelfUnionData = guild;
  Player().UnionId = guild->Id;
});

}  // namespace
}  // namespace Commands
