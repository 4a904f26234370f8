#define COMMANDS_DEFINED_HERE
#include "net/commands/Talents.h"

#include "data/records/Common.h"
#include "data/records/GiftedTalents.h"
#include "data/records/Talent.h"
