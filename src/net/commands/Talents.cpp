#define COMMANDS_DEFINED_HERE
#include "net/commands/Talents.h"

#include "data/DataManager.h"
#include "data/records/Common.h"
#include "data/records/GiftedTalents.h"
#include "data/records/Player.h"
#include "data/records/Talent.h"

namespace Commands {
namespace {

const OnSuccess getTalentData(GetTalentData, [](const Ptr<Talent>& talents) {
  if (auto& player = DataManager::Instance().ServerData) player->Talent = talents;
});

}  // namespace
}  // namespace Commands
