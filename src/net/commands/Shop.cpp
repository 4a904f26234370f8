#define COMMANDS_DEFINED_HERE
#include "net/commands/Shop.h"

#include "records/Common.h"
#include "records/Player.h"
#include "records/Shop.h"
#include "records/guild/Guild.h"
