#define COMMANDS_DEFINED_HERE
#include "net/commands/DragonValley.h"

#include "foundation/config/Dragons.h"
#include "records/Common.h"
#include "records/Player.h"
#include "records/Ranking.h"
#include "records/growth/DragonValley.h"
