/*
 * Keeps a player's mailbox in a saved record and files letters into it. Prizes and payouts are
 * turned into letters, which either join a matching one or go to SendMail. The list is reached
 * through MailsOf, which first drops what has expired. It can therefore change on each call, and a
 * loop over it must not call MailsOf or SendMail.
 */
#include "sandbox/world/Mail.h"

#include <algorithm>
#include <functional>
#include <iterator>

#include "engine/base/Calendar.h"
#include "engine/base/Time.h"
#include "foundation/config/Enums.h"
#include "sandbox/Player.h"
#include "sandbox/Sentence.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/Limits.h"
#include "sandbox/world/Reminders.h"
#include "sandbox/world/Rewards.h"
#include "sandbox/world/Rivals.h"

namespace Sandbox {
namespace {

constexpr int64_t kDaysWithItems = 60, kDaysWithoutItems = 14, kDaysWhenDone = 3;

struct Mailbox {
  List<Ptr<EmailData>> Mails = kEmpty;
  // Only grows, so a new mail never takes the id of one that was removed.
  int32_t Delivered = 0;
  // The gifts that expired on one day, which may have been a wrong date.
  int64_t LapseDay = 0;
  std::vector<Ptr<EmailData>> Lapsed;
  FIELDS(Mails, Delivered, LapseDay, Lapsed)
};

void RemoveExpired(Mailbox& box) {
  int64_t now = Time::UnixSeconds(), endWhenDone = now + kDaysWhenDone * kSecondsOfDay;
  auto& mails = box.Mails.Edit();
  // The minimum keeps the first deadline: a mail found done on day 10 goes by day 13, although
  // later calls compute a later end.
  for (auto& mail : mails)
    if (Mail::IsDone(*mail)) mail->ExpirationTime = std::min(mail->ExpirationTime, endWhenDone);

  int64_t today = Today().number;
  auto isExpired = [now](auto& mail) { return Mail::IsExpired(*mail, now); };
  // Gifts that can still be claimed are set aside before the erasure below. The first to expire on
  // another day drops those set aside earlier.
  for (auto& mail : mails) {
    if (!isExpired(mail) || !Mail::CanClaim(*mail)) continue;
    if (box.LapseDay != today) box.Lapsed.clear();
    box.LapseDay = today;
    box.Lapsed.push_back(mail);
  }
  std::erase_if(mails, isExpired);
  // If the clock has gone back, some gifts set aside are no longer expired. They return to the box
  // and then leave Lapsed, so that none stays in both.
  std::ranges::copy_if(box.Lapsed, std::back_inserter(mails), std::not_fn(isExpired));
  std::erase_if(box.Lapsed, std::not_fn(isExpired));
}

}  // namespace

void SendMail(Player& player, const Letter& letter) {
  if (IsRivalId(player.id)) return;
  auto mail = New<EmailData>();
  mail->Id = std::to_string(++player.Own<Mailbox>("Mailbox").Delivered);
  mail->RoleId = player.id;
  mail->Title = letter.title;
  mail->Content = letter.content;
  mail->FromManagerName = letter.sender;
  mail->CreatedTime = Time::UnixSeconds();
  int64_t days = letter.items.empty() ? kDaysWithoutItems : kDaysWithItems;
  mail->ExpirationTime = mail->CreatedTime + days * kSecondsOfDay;
  mail->IsRead = mail->IsReceive = Mail::kNo;
  mail->Props = AsRecords(letter.items);

  auto& mails = MailsOf(player).Edit();
  mails.insert(mails.begin(), mail);
  LightDot(player, EBadgeIDEnum::EMAIL);
}

void MailPrize(Player& player, const Letter& letter) {
  if (letter.items.empty() || IsRivalId(player.id)) return;
  for (auto& mail : MailsOf(player)) {
    if (mail->Title != letter.title || mail->Content != letter.content || Mail::IsRead(*mail) ||
        mail->CreatedTime < Today().start)
      continue;
    // The old letter gets the sum of both and keeps its id, its place in the list and its expiry.
    Items items = letter.items;
    for (auto& attached : mail->Props) AddItems(items, {*attached});
    mail->Props = AsRecords(items);
    return;
  }
  SendMail(player, letter);
}

Items MailPrizeOfDay(Player& player, int64_t day, int64_t& paidDay, Items& paid, Letter letter) {
  if (MarkPaid(paidDay, day)) {
    paid = letter.items;
    SendMail(player, letter);
    return paid;
  }
  // Saves of earlier releases don't tell what was paid. Nothing more follows on that day.
  if (paidDay > day || paid.empty()) return {};
  // Each item is compared by itself. If 100 were paid and the new prize has 150, then 50 are sent
  // and `paid` becomes 150; a later 120 leaves nothing to send.
  for (auto& item : letter.items)
    for (auto& earlier : paid)
      if (earlier.Id == item.Id) item.Count = std::max<int64_t>(item.Count - earlier.Count, 0);
  std::erase_if(letter.items, [](auto& item) { return item.Count == 0; });
  AddItems(paid, letter.items);
  // The added sentence also keeps this letter from joining the day's first one, whose content
  // lacks it.
  letter.content = Join(Join(letter.content, "\n\n"),
                        "You already had a prize that day, so the difference is attached.");
  MailPrize(player, letter);
  return letter.items;
}

void MailPayout(Player& player, const std::string& feature, const Payout& payout) {
  constexpr const char* kAttached = "Everything you earned but hadn't claimed is attached.";
  Letter letter{Join(feature, ": your rewards"), payout.news, payout.prizes};
  AddItems(letter.items, payout.unclaimed);
  if (!payout.unclaimed.empty()) letter.content = Join(Join(payout.news, "\n\n"), kAttached);
  MailPrize(player, letter);
}

List<Ptr<EmailData>>& MailsOf(Player& player) {
  auto& box = player.Own<Mailbox>("Mailbox");
  RemoveExpired(box);
  return box.Mails;
}

}  // namespace Sandbox
