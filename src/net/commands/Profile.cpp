#define COMMANDS_DEFINED_HERE
#include "net/commands/Profile.h"

#include "data/records/Common.h"
#include "data/records/Dragon.h"
#include "data/records/DragonSoul.h"
#include "data/records/Equipment.h"
#include "data/records/MonsterCards.h"
#include "data/records/Player.h"
#include "data/records/Profile.h"
#include "data/records/Talent.h"
