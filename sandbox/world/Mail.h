#pragma once

#include <string>

#include "records/Mail.h"
#include "sandbox/world/Items.h"

namespace Sandbox {

struct Letter {
  std::string title;  // a sentence, or a feature's name, a colon and a sentence
  std::string content;
  Items items = {};
  std::string sender = "Vale Post";
};

// Puts a letter into the mailbox of a player, who may be offline. Rivals get none. It is kept for
// 60 days if it has items, and otherwise for 14, but no longer than 3 once nothing is left to do.
void SendMail(Player& player, const Letter& letter);
// The same for a prize. Without items nothing is sent, and they join an unread letter of today that
// says the same.
void MailPrize(Player& player, const Letter& letter);
// Of several such prizes on one day only the best counts, so a better one brings the difference.
// `paidDay` and `paid` are fields of a saved record: the last day with such a prize, and what that
// day has brought so far. Returns what was sent.
Items MailPrizeOfDay(Player& player, int64_t day, int64_t& paidDay, Items& paid, Letter letter);

// What a player gets when a period ends.
struct Payout {
  Items unclaimed = {};                   // earned during the period and not taken
  Items prizes = {};                      // for a place, say
  std::string news = "The day is over.";  // begins the letter
};

// Payouts of one day with the same feature and news share a letter. Without items none is sent.
void MailPayout(Player& player, const std::string& feature, const Payout& payout);

// The mails that haven't expired, the newest first. They are saved, so changes to them last.
List<Ptr<EmailData>>& MailsOf(Player& player);

}  // namespace Sandbox
