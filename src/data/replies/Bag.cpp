#include "net/commands/Bag.h"

#include <algorithm>

#include "data/Editing.h"
#include "engine/base/EventBus.h"
#include "foundation/GameEventDef.h"
#include "records/Common.h"
#include "records/ItemUsage.h"
#include "records/Lookup.h"
#include "records/Mail.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"

namespace Commands {
namespace {

// Blank records take the slots of new dragons until "DragonDataUpdate" brings the real ones.
void ReserveDragonSlots(const List<Ptr<AssertUpdate>>& granted, int32_t packId, int64_t,
                        const List<int32_t>&) {
  auto& pack = Lookup<PropsConfig>(packId);
  auto& bag = EditPlayer().DragonData;
  if (!pack || !IsDragonPack(*pack)) return;
  for (auto& each : granted)
    for (int64_t left = std::min(each->Count, FreeDragonSlots(bag)); left > 0; --left)
      bag->Dragons.push_back(New<DragonDetail>());
}
const OnSuccess usePack(UseProps, ReserveDragonSlots);

const OnSuccess useRenameCard(UseNameProps, [](auto&, int32_t, const std::string& name) {
  EditPlayer().Name = name;
  --EditPlayer().ModifyNameTimes;
  Events.Raise(GameEventDef::EVENT_ATTRIBUTE_INFO_UPDATE);
});

const OnSuccess readMailbox(ReadMyMailBox, [](const List<Ptr<EmailData>>& mails) {
  EditPlayer().EmailData = mails;
  if (mails.IsNone()) EditPlayer().EmailData = kEmpty;
});

}  // namespace
}  // namespace Commands
