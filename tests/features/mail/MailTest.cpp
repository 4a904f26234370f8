#include <fmt/format.h>

#include "driver/Sight.h"
#include "engine/base/Time.h"
#include "features/mail/EmailListUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Props.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/world/Mail.h"
#include "tests/Dots.h"
#include "tests/Serving.h"
#include "ui/UIManager.h"

namespace {

struct MailTest : Serving<NewPlayerTest> {
  static int32_t RedPoints() { return DotsAt("EMAIL"); }
  void OpenMailbox() { Play("tap MailBtn\nuntil CurEmailText\nwait 0.3"); }
  void EmptyMailbox() {
    Sandbox::MailsOf(PlayerOnServer()).Edit().clear();
    OpenMailbox();
  }
  void Reload() {
    Events.Raise(GameEventDef::EVENT_EMAIL_RECEIVE_CHANGE);
    Pass(0.1);
  }
};

TEST_F(MailTest, TheRedPointCountsWhatIsUnreadOrUnclaimed) {
  EXPECT_EQ(RedPoints(), 1) << "the welcome mail";
  EmptyMailbox();
  EXPECT_EQ(RedPoints(), 0);

  Sandbox::SendMail(PlayerOnServer(), {"Gift", "", {{Props::Gold, 5}}});
  Sandbox::SendMail(PlayerOnServer(), {"Note", ""});
  Play("until \"Note\" 0.2");
  EXPECT_EQ(RedPoints(), 2);
  for (const char* title : {"Gift", "Note", "Gift"})
    Play(fmt::format("tap \"{}\"\nwait 0.4\ntap CloseBtn", title));
  EXPECT_EQ(Sent("ReadMail").size(), 2u);
  EXPECT_EQ(RedPoints(), 1);

  Play("server null ReadMyMailBox");
  Reload();
  Play("until NoEmail\nserver clear");
  EXPECT_EQ(RedPoints(), 1);

  Reload();
  Play("server delay ReceiveMailAll 0.5 1\ntap ReceiveAllBtn\ntap CloseBtn\nwait 1");
  EXPECT_EQ(RedPoints(), 0);
}

TEST_F(MailTest, ATapOpensItsLetterAlsoWhenAnotherHasJustCome) {
  OpenMailbox();
  Vec2 place = TouchPoint("\"Welcome to the vale!\"");
  Sandbox::SendMail(PlayerOnServer(), {"Note", ""});
  ASSERT_TRUE(PassUntil([] { return FindVisible("\"Note\""); }, 2));
  TapNow(place);
  Pass(0.5);
  Play("expect EmailDetailUIView \"Welcome to the vale!\"");
}

TEST_F(MailTest, AttachmentsArePaidOnce) {
  EmptyMailbox();
  for (int64_t count : {5, 7})
    Sandbox::SendMail(PlayerOnServer(), {"Gift", "", {{Props::Feather, count}}});
  Play("until \"Gift\"\ntap ReceiveAllBtn\nuntil RewardUIView\nwait 0.3");
  Play("expect RewardUIView \"12\"");

  EXPECT_THROW(Serve("ReceiveMailAll", {}), Sandbox::Refusal);
  EXPECT_THROW(Serve("ReceiveMail", {Client().EmailData[0]->Id}), Sandbox::Refusal);
  EXPECT_EQ(Client().GetPropsCount(Props::Feather), 12);

  Sandbox::SendMail(PlayerOnServer(), {"Gift", "", {{Props::Feather, 1}}});
  EXPECT_THROW(Serve("DelMail", {Sandbox::MailsOf(PlayerOnServer())[0]->Id}), Sandbox::Refusal);
}

TEST_F(MailTest, ALetterIsKeptForSomeDaysByWhatIsLeftToDo) {
  EmptyMailbox();
  auto& player = PlayerOnServer();
  for (const char* title : {"Claimed", "Gift"})
    Sandbox::SendMail(player, {title, "", {{Props::Gold, 5}}});
  for (const char* title : {"Read", "Note"}) Sandbox::SendMail(player, {title, ""});
  auto find = [&](const char* title) {
    return FirstWith(&EmailData::Title, std::string(title), Sandbox::MailsOf(player));
  };
  Serve("ReceiveMail", {find("Claimed")->Id});
  for (const char* title : {"Gift", "Read"}) Serve("ReadMail", {find(title)->Id});

  const std::pair<int, std::vector<const char*>> cases[] = {
      {2, {"Claimed", "Read", "Note", "Gift"}},
      {2, {"Note", "Gift"}},
      {9, {"Note", "Gift"}},
      {2, {"Gift"}},
      {44, {"Gift"}},
      {2, {}}};
  for (auto& [days, kept] : cases) {
    Play(fmt::format("skip {}d", days));
    for (const char* title : {"Claimed", "Read", "Note", "Gift"})
      EXPECT_EQ(bool(find(title)), std::ranges::count(kept, title) > 0) << title << days;
  }
}

TEST_F(MailTest, ALetterThatIsDoneWithSaysHowLongItStays) {
  EmptyMailbox();
  Sandbox::SendMail(PlayerOnServer(), {"Gift", "", {{Props::Gold, 5}}});
  Play(R"(until "Gift"
          until "59d 23h left"
          tap "Gift"
          until ReceiveBtn
          wait 0.4
          tap ReceiveBtn
          until RewardUIView
          wait 0.5
          tap CloseBtn
          gone RewardUIView
          tap CloseBtn
          gone EmailDetailUIView
          until "2d 23h left")");
}

TEST_F(MailTest, UnclaimedGiftsOutlastAWrongDate) {
  EmptyMailbox();
  Sandbox::SendMail(PlayerOnServer(), {"Gift", "", {{Props::Feather, 5}}});
  for (int64_t days : {400, -400}) {
    App().SkipTime(days * 86'400);
    Pass(1.5);
    auto& mails = Sandbox::MailsOf(PlayerOnServer());
    EXPECT_EQ(std::ranges::count(mails, "Gift", &EmailData::Title), days < 0);
  }
}

TEST_F(MailTest, TheMorningsLetterPaysByTheLevel) {
  for (int32_t level : {10, 30}) {
    Play(fmt::format("gain {} levels\nskip 1d", level - Server().GameData->Level));
    auto& letter = *Sandbox::MailsOf(PlayerOnServer())[0];
    EXPECT_EQ(letter.Title, "Yesterday's earnings");
    EXPECT_EQ(letter.Props[0]->Count, 6000 * level);
  }
}

TEST_F(MailTest, RowsShowTheTimeLeftAndTitlesAsWritten) {
  OpenMailbox();
  auto* view = UIManager::Instance().Get<EmailListUIContext>()->View();
  auto mail = New<EmailData>(*Client().EmailData[0]);
  mail->Title = "<b>{0}";
  for (auto [left, shown] : {std::pair(90061, "1d 1h left"), {3599, "59:59 left"}}) {
    mail->ExpirationTime = Time::UnixSeconds() + left;
    view->refreshUI(mail);
    Play(fmt::format("until \"{}\" 0.1\nuntil \"b>{{0}}\" 0.1", shown));
  }
  view->DeleteUI(mail);
  Play("gone \"b>{0}\" 0.1");
}

TEST_F(MailTest, OnlyTheServerSaysThatAMailHasGone) {
  EmptyMailbox();
  Sandbox::SendMail(PlayerOnServer(), {"Gift", "", {{Props::Feather, 5}}});
  Play("until \"Gift\"\nwait 2");
  auto* view = UIManager::Instance().Get<EmailListUIContext>()->View();
  auto show = [&](int64_t end) {
    auto mail = New<EmailData>(*Client().EmailData[0]);
    mail->ExpirationTime = end;
    view->refreshUI(mail);
    Play("wait 2.5\nuntil \"Gift\" 0.1");
  };
  // A mail may have no end, or have expired by the device's clock alone.
  for (int64_t end : {int64_t(0), Time::UnixSeconds() - 60}) {
    show(end);
    Play("gone timeLeft 0.1");
  }
  show(Time::UnixSeconds() + 1);

  Sandbox::MailsOf(PlayerOnServer())[0]->ExpirationTime = Time::UnixSeconds() + 2;
  Reload();
  Play("until \"Gift\" 0.1\ngone \"Gift\" 4");
}

TEST_F(MailTest, AMailWaitsForAPlayerWhoIsOffline) {
  EmptyMailbox();
  auto line = std::exchange(PlayerOnServer().line, nullptr);
  Sandbox::SendMail(PlayerOnServer(), {"While you were away", ""});
  Pass(0.1);
  EXPECT_EQ(RedPoints(), 0);
  line->Cut();
  EXPECT_TRUE(PassUntil([] { return RedPoints() == 1; }));
}

}  // namespace
