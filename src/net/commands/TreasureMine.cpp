#define COMMANDS_DEFINED_HERE
#include "net/commands/TreasureMine.h"

#include "records/Common.h"
#include "records/Player.h"
#include "records/growth/DragonSoul.h"
#include "records/modes/TreasureMine.h"
