#include <algorithm>

#include "foundation/config/Props.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/Sentence.h"
#include "sandbox/world/Mail.h"

namespace Sandbox {
namespace {

using Mails = List<Ptr<EmailData>>;

constexpr int32_t kTravellersParcel = 10401, kCaptainsChest = 10402;

struct Welcome {
  bool IsSent = false;
  FIELDS(IsSent)
};

Ptr<EmailData> FindMail(Player& player, const std::string& id) {
  auto mail = FirstWith(&EmailData::Id, id, MailsOf(player));
  if (!mail) throw Refusal("This mail has expired");
  return mail;
}

Ptr<EmailData> LocalizedMail(const EmailData& mail) {
  auto sent = New<EmailData>(mail);
  for (auto text : {&EmailData::Title, &EmailData::Content, &EmailData::FromManagerName})
    (*sent).*text = Localized(mail.*text);
  return sent;
}

Mails LocalizedMails(Player& player) {
  Mails sent = kEmpty;
  for (auto& mail : MailsOf(player)) sent.push_back(LocalizedMail(*mail));
  return sent;
}

// Items that several of the mails hold are shown as one reward.
void ClaimMails(Player& player, const Mails& mails) {
  Items items;
  for (auto& mail : mails) {
    mail->IsRead = mail->IsReceive = Mail::kYes;
    for (auto& attached : mail->Props) AddItems(items, {*attached});
  }
  GrantAndShow(player, items);
}

Arrival welcomePlayer([](Player& player) {
  if (!player.data.IsRoleInit) return;
  if (std::exchange(player.Own<Welcome>("WelcomeMail").IsSent, true)) return;
  SendMail(player,
           {.title = "Welcome to the vale!",
            .content = "The forge is lit, the meadow is full of monsters, and we are glad that you "
                       "have come.\n\nHere is a little something for the road. Whatever you carry "
                       "waits in your bag, and there you can open the parcels.",
            .items = {{Props::Gems, 100}, {kTravellersParcel, 3}, {Props::RenameCard, 1}}});
});

Veteran veteransMail([](Player& player) {
  SendMail(player, {.title = "The bridge is mended",
                    .content = "The old bridge by the mill carries carts again. Dragons are asked "
                               "to fly over it, as before.",
                    .sender = "The Miller"});
  SendMail(player, {.title = "Thanks for your help",
                    .content = "Not one sheep has gone missing since you cleared the cave. The "
                               "whole village has put something by for you.",
                    .items = {{Props::Gold, 50'000},
                              {Props::Gems, 200},
                              {Props::Stamina, 120},
                              {kCaptainsChest, 1}},
                    .sender = "The Shepherds"});
  SendMail(player, {.title = "Fresh from the oven",
                    .content = "Drumsticks for a hungry hero. Eat them while they are hot!",
                    .items = {{Props::Stamina, 60}},
                    .sender = "The Innkeeper"});
});

// The client's list is from its login or from when it last loaded the mailbox.
List<Ptr<EmailData>>& UpdateMailList(Player& player) {
  return player.data.EmailData = LocalizedMails(player);
}
StateRefresh listMails(UpdateMailList);
Command readMyMailBox("ReadMyMailBox", UpdateMailList);

Command readMail("ReadMail", [](Player& player, std::string id) {
  FindMail(player, id)->IsRead = Mail::kYes;
  return LocalizedMail(*FindMail(player, id));  // with the time that it has left now
});

Command receiveMail("ReceiveMail", [](Player& player, std::string id) {
  auto mail = FindMail(player, id);
  if (!Mail::CanClaim(*mail)) throw Refusal("There is nothing to claim");
  ClaimMails(player, {mail});
  return LocalizedMail(*FindMail(player, id));
});

Command receiveMailAll("ReceiveMailAll", [](Player& player) {
  Mails unclaimed = kEmpty;
  std::ranges::copy_if(MailsOf(player), std::back_inserter(unclaimed.Edit()),
                       [](auto& mail) { return Mail::CanClaim(*mail); });
  if (unclaimed.empty()) throw Refusal("There is nothing to claim");
  ClaimMails(player, unclaimed);
  return LocalizedMails(player);
});

Command delMail("DelMail", [](Player& player, std::string id) {
  auto mail = FindMail(player, id);
  if (Mail::CanClaim(*mail)) throw Refusal("Claim the attachments first");
  std::erase(MailsOf(player).Edit(), mail);
  return mail;
});

Command delReadMail("DelReadMail", [](Player& player) {
  std::erase_if(MailsOf(player).Edit(), [](auto& mail) { return Mail::IsDone(*mail); });
  return LocalizedMails(player);
});

}  // namespace
}  // namespace Sandbox
