#define COMMANDS_DEFINED_HERE
#include "net/commands/GuildWar.h"

#include "engine/base/Cell.h"
#include "records/Activities.h"
#include "records/Common.h"
#include "records/guild/AllianceWar.h"
#include "records/guild/Guild.h"
#include "records/guild/GuildWarEvent.h"
#include "records/guild/GuildWarMap.h"
#include "records/guild/GuildWarTreasure.h"
