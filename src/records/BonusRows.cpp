#include "records/BonusRows.h"

#include "foundation/ConfigManager.h"
#include "foundation/config/Activities.h"

std::vector<Ptr<GiveBrawnConfig>> BonusRowsAt(int32_t level) {
  std::vector<Ptr<GiveBrawnConfig>> rows;
  for (auto& row : ConfigManager::Instance().GetList<GiveBrawnConfig>())
    if (row->Levels.size() >= 2 && level >= row->Levels[0] && level <= row->Levels[1])
      rows.push_back(row);
  return rows;
}
