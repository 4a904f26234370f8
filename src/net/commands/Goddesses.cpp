#define COMMANDS_DEFINED_HERE
#include "net/commands/Goddesses.h"

#include "data/records/Common.h"
#include "data/records/Goddess.h"
#include "data/records/MagicCircle.h"
