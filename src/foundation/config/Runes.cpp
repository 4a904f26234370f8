#include "foundation/config/Runes.h"

#include "foundation/ConfigDataList.h"

static const ConfigTables<SymbolConfig, SymbolStarConfig, SymbolSuitConfig, SymbolUpgradeConfig,
                          InscriptConfig>
    runesTables;
