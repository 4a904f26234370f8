#include "sandbox/world/Mail.h"

#include "engine/base/Calendar.h"
#include "engine/base/Time.h"
#include "foundation/config/Enums.h"
#include "sandbox/Player.h"
#include "sandbox/world/Reminders.h"
#include "sandbox/world/Rewards.h"
#include "sandbox/world/Rivals.h"

namespace Sandbox {
namespace {

struct Mailbox {
  List<Ptr<EmailData>> Mails = kEmpty;
  int32_t Delivered = 0;
  FIELDS(Mails, Delivered)
};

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
  mail->ExpirationTime = mail->CreatedTime + int64_t(letter.days) * kSecondsOfDay;
  mail->IsRead = mail->IsReceive = Mail::kNo;
  mail->Props = AsRecords(letter.items);

  auto& mails = MailsOf(player).Edit();
  mails.insert(mails.begin(), mail);
  LightDot(player, EBadgeIDEnum::EMAIL);
}

void MailPrize(Player& player, const Letter& letter) {
  if (!letter.items.empty()) SendMail(player, letter);
}

List<Ptr<EmailData>>& MailsOf(Player& player) {
  auto& mails = player.Own<Mailbox>("Mailbox").Mails;
  std::erase_if(mails.Edit(),
                [](auto& mail) { return mail->ExpirationTime <= Time::UnixSeconds(); });
  return mails;
}

}  // namespace Sandbox
