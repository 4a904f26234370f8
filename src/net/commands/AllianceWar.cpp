#define COMMANDS_DEFINED_HERE
#include "net/commands/AllianceWar.h"

#include "data/records/AllianceWar.h"
#include "data/records/Arena.h"
#include "data/records/Battle.h"
#include "data/records/Common.h"
#include "data/records/Guild.h"
