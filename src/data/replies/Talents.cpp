#include "net/commands/Talents.h"

#include "data/DataManager.h"
#include "records/Common.h"
#include "records/Player.h"
#include "records/growth/GiftedTalents.h"
#include "records/growth/Talent.h"

namespace Commands {
namespace {

const OnSuccess getTalentData(GetTalentData, [](const Ptr<Talent>& talents) {
  if (auto& player = DataManager::Instance().ServerData) player->Talent = talents;
});

}  // namespace
}  // namespace Commands
