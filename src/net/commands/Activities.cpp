#define COMMANDS_DEFINED_HERE
#include "net/commands/Activities.h"

#include "records/Activities.h"
#include "records/Common.h"
#include "records/Player.h"
#include "records/Ranking.h"
#include "records/Shop.h"
#include "records/growth/DragonValley.h"
#include "records/growth/TalentTheater.h"
