#define COMMANDS_DEFINED_HERE
#include "net/commands/Arena.h"

#include "records/Battle.h"
#include "records/Common.h"
#include "records/Ranking.h"
#include "records/growth/DragonValley.h"
#include "records/guild/Guild.h"
#include "records/modes/Arena.h"
#include "records/modes/PeakArena.h"
#include "records/modes/WorldBoss.h"
