#define COMMANDS_DEFINED_HERE
#include "net/commands/Field.h"

#include "records/Common.h"
#include "records/Equipment.h"
#include "records/Player.h"
