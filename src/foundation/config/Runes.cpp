#include "foundation/config/Runes.h"

#include "foundation/ConfigTables.h"

static const ConfigTables<SymbolConfig, SymbolStarConfig, SymbolSuitConfig, SymbolUpgradeConfig,
                          InscriptConfig>
    runesTables;
