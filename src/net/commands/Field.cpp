#define COMMANDS_DEFINED_HERE
#include "net/commands/Field.h"

#include "data/DataManager.h"
#include "data/records/Common.h"
#include "data/records/Equipment.h"
#include "data/records/Player.h"
#include "ui/UIManager.h"

namespace Commands {
namespace {

const OnSuccess getOneStrikeNum(GetOneStrikeNum, [](int32_t monsters) {
  auto& store = DataManager::Instance();
  store.flyMonsterCount = monsters;
  if (std::exchange(store.IsFlyIntoSpace, true)) return;
  UIManager::Instance().Open("FlyIntoSpaceBattleUIContext");
});

const OnSuccess saveUnlockId(SaveUnlockId, [](int32_t unlockId, int32_t status) {
  DataManager::Instance().ServerData->SetUnlockStatus(unlockId, status);
});

}  // namespace
}  // namespace Commands
