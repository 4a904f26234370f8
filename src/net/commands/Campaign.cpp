#define COMMANDS_DEFINED_HERE
#include "net/commands/Campaign.h"

#include "data/records/Battle.h"
#include "data/records/Campaign.h"
#include "data/records/Common.h"
#include "data/records/DungeonTower.h"
#include "data/records/LostCity.h"
#include "data/records/Ranking.h"
