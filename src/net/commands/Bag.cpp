#define COMMANDS_DEFINED_HERE
#include "net/commands/Bag.h"

#include "records/Common.h"
#include "records/Mail.h"
