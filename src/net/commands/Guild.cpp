#define COMMANDS_DEFINED_HERE
#include "net/commands/Guild.h"

#include "data/records/Battle.h"
#include "data/records/Common.h"
#include "data/records/Guild.h"
#include "data/records/GuildBoss.h"
#include "data/records/GuildTrial.h"
