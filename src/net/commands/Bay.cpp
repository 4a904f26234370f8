#define COMMANDS_DEFINED_HERE
#include "net/commands/Bay.h"

#include "data/records/Bay.h"
