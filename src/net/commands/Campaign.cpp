#define COMMANDS_DEFINED_HERE
#include "net/commands/Campaign.h"

#include "records/Battle.h"
#include "records/Common.h"
#include "records/Ranking.h"
#include "records/modes/Campaign.h"
#include "records/modes/DungeonTower.h"
#include "records/modes/LostCity.h"
