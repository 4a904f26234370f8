#define COMMANDS_DEFINED_HERE
#include "net/commands/Bag.h"

#include "data/records/Common.h"
#include "data/records/Mail.h"
