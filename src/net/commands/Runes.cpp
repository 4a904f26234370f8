#define COMMANDS_DEFINED_HERE
#include "net/commands/Runes.h"

#include "records/Common.h"
#include "records/Player.h"
#include "records/growth/Runes.h"
