#define COMMANDS_DEFINED_HERE
#include "net/commands/Talents.h"

#include "records/Common.h"
#include "records/Player.h"
#include "records/growth/GiftedTalents.h"
#include "records/growth/Talent.h"
