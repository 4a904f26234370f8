#include "net/commands/Bag.h"

#include "data/Editing.h"
#include "engine/base/EventBus.h"
#include "foundation/GameEventDef.h"
#include "records/Common.h"
#include "records/Mail.h"
#include "records/Player.h"

namespace Commands {
namespace {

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
