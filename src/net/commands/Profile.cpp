#define COMMANDS_DEFINED_HERE
#include "net/commands/Profile.h"

#include "records/Common.h"
#include "records/Equipment.h"
#include "records/Player.h"
#include "records/Profile.h"
#include "records/growth/Dragon.h"
#include "records/growth/DragonSoul.h"
#include "records/growth/MonsterCards.h"
#include "records/growth/Talent.h"
