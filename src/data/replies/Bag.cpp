/*
 * Puts two replies into the player's data: a new name and the content of the mailbox. The rename
 * also passes a change of -1 for ModifyNameTimes to CountOnce before it announces the name.
 */
#include "net/commands/Bag.h"

#include "data/Editing.h"
#include "data/StateChanges.h"
#include "data/replies/Counts.h"
#include "records/Common.h"
#include "records/Mail.h"
#include "records/Player.h"

namespace Commands {
namespace {

Ptr<GamePlayerData> State() { return EditState().ServerData; }

const OnSuccess useRenameCard(UseNameProps, State,
                              [](auto& sent, auto&, int32_t, const std::string& name) {
                                EditPlayer().Name = name;
                                CountOnce(sent, State(), &GamePlayerData::ModifyNameTimes, -1);
                                AnnounceChange(&GamePlayerData::Name);
                              });

const OnSuccess readMailbox(ReadMyMailBox, [](const List<Ptr<EmailData>>& mails) {
  EditPlayer().EmailData = mails;
  // An absent list is replaced by an empty one, so after a reply the mailbox is present even
  // without mails.
  if (mails.IsNone()) EditPlayer().EmailData = kEmpty;
});

}  // namespace
}  // namespace Commands
