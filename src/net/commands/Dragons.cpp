#define COMMANDS_DEFINED_HERE
#include "net/commands/Dragons.h"

#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "records/growth/DragonSoul.h"
