#define COMMANDS_DEFINED_HERE
#include "net/commands/Guild.h"

#include "records/Battle.h"
#include "records/Common.h"
#include "records/Player.h"
#include "records/guild/Guild.h"
#include "records/guild/GuildBoss.h"
#include "records/guild/GuildTrial.h"
