#define COMMANDS_DEFINED_HERE
#include "net/commands/Goddesses.h"

#include "records/Common.h"
#include "records/growth/Goddess.h"
#include "records/growth/MagicCircle.h"
