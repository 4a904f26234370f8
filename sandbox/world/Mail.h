#pragma once

#include <string>

#include "records/Mail.h"
#include "sandbox/world/Items.h"

namespace Sandbox {

struct Letter {
  std::string title, content;
  Items items = {};
  std::string sender = "Vale Post";
  int32_t days = 14;  // until it expires
};

// Puts a letter into the mailbox of a player, who may be offline. Rivals get none.
void SendMail(Player& player, const Letter& letter);
// The same for a prize; a letter without items isn't sent.
void MailPrize(Player& player, const Letter& letter);

// The mails that haven't expired, the newest first. They are saved, so changes to them last.
List<Ptr<EmailData>>& MailsOf(Player& player);

}  // namespace Sandbox
