#define COMMANDS_DEFINED_HERE
#include "net/commands/Guild.h"

#include "data/DataManager.h"
#include "data/records/Battle.h"
#include "data/records/Common.h"
#include "data/records/Guild.h"
#include "data/records/GuildBoss.h"
#include "data/records/GuildTrial.h"
#include "data/records/Player.h"

namespace Commands {
namespace {

const OnSuccess requestUnionAssistance(RequestUnionAssistance, [](bool asked) {
  if (asked) Player().SetAssistanceTime(1);
});

}  // namespace
}  // namespace Commands
