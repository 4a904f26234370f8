#define COMMANDS_DEFINED_HERE
#include "net/commands/Bay.h"

#include "records/modes/Bay.h"
