#define COMMANDS_DEFINED_HERE
#include "net/commands/AllianceWar.h"

#include "records/Battle.h"
#include "records/Common.h"
#include "records/guild/AllianceWar.h"
#include "records/guild/Guild.h"
#include "records/modes/Arena.h"
