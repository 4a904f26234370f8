#include "engine/ui/Button.h"
#include "foundation/config/Items.h"
#include "net/commands/Arena.h"
#include "records/guild/Guild.h"
#include "records/modes/PeakArena.h"
#include "tests/net/GameServer.h"
#include "ui/common/BuyConfirmView.h"

namespace {

class TicketDialogView : public BuyConfirmView {
  COMPONENT(TicketDialogView, BuyConfirmView)
 public:
  Ptr<UnionDailyShop> offer;
  void OnShow(Ptr<UnionDailyShop> given, Ptr<PropsConfig>, std::string) { offer = given; }
};
SCREEN(TicketDialog, .Layer = UILayer::Top, .AssetKey = "TestScreen", .IsSnapshot = true)
SCREEN_SOURCE(TicketDialog)

// Widgets that talk to the server.
struct RequestsTest : GameServerTest {};

TEST_F(RequestsTest, AButtonWaitsForItsRequestHoweverThatEnds) {
  LogIn();
  auto* button = Node::Make("button")->Add<Button>();
  size_t taps = 0;
  button->OnClick([&] {
    ++taps;
    Commands::ReceiveRankingRewards();
  });
  const std::function<void()> endings[] = {
      [&] { Reply(packets.back(), "null"); },
      [&] { Reply(packets.back(), "null", 500); },
      [&] { line->Close(); },
  };
  size_t sent = 0;
  for (auto& end : endings) {
    button->Click();
    Pass(0.75);
    button->Click();
    EXPECT_EQ(taps, ++sent);
    ASSERT_TRUE(Received(sent));
    end();
    EXPECT_TRUE(Wait([&] { return !button->Waiting(); }));
  }
}

Routine SendLater(std::function<void()> send) {
  co_await Seconds(0.25);
  send();
}

TEST_F(RequestsTest, AButtonWaitsForItsOwnRequestsAndNotForThoseOfWhatItHasBegunOrOpened) {
  LogIn();
  Views::Define("TestScreen", "<View><Node/></View>");
  auto* button = Node::Make("button")->Add<Button>();
  auto send = [] { Commands::ReceiveRankingRewards(); };
  auto open = [](std::function<void(TicketDialogView*)> onOpen) {
    UIManager::Instance()
        .Open<TicketDialogContext>(nullptr, nullptr, "")
        ->OnViewCreated(nullptr, onOpen);
  };
  const struct {
    const char* sender;
    std::function<void()> tap;
    bool waits;
  } cases[] = {
      {"its handler", send, true},
      {"a routine that goes on", [&] { button->Start(SendLater(send)); }, false},
      {"a routine that goes on with the tap",
       [&] {
         button->Start(SendLater([&] {
           Acting acting(Acting::Now().HoldingButton(button));
           send();
         }));
       },
       true},
      {"a page that loads", [&] { open([&](auto*) { send(); }); }, false},
      {"the answer in a dialog", [&] { open([&](auto* dialog) { dialog->CloseThen(send); }); },
       true},
      {"a dialog's own button",
       [&] {
         open([&](auto* dialog) {
           auto* answer = dialog->node->template Add<Button>();
           answer->OnClick(send);
           answer->Click();
         });
       },
       false},
  };
  size_t sent = 0;
  for (auto& each : cases) {
    button->RemoveAllClicks();
    button->OnClick(each.tap);
    button->Click();
    Pass(0.5);
    ASSERT_TRUE(Received(++sent)) << each.sender;
    EXPECT_EQ(button->Waiting(), each.waits) << each.sender;
    Reply(packets.back(), "null");
    Settle();
    EXPECT_FALSE(button->Waiting()) << each.sender;
    UIManager::Instance().RemoveAll();
  }
}

TEST_F(RequestsTest, PeakTicketsCountAsBoughtOnceTheServerAgrees) {
  LogIn();
  auto peak = New<TopBattlePeakData>();
  peak->PeakTicketTimes = 1;
  EditPlayer().topBattleData = New<TopBattleData>();
  EditPlayer().topBattleData->topBattlePeakData = peak;
  Views::Define("TestScreen", "<View><Node/></View>");
  Views::Define("Bar", R"(<View><ResourcePlate>
    <_TopBattleTicketBar dialog="TicketDialogContext"/></ResourcePlate></View>)");
  auto* bar = Views::Make("Bar")->Get<Button>();
  Pass(0.05);
  bar->Click();
  Pass(0.25);
  auto* dialog = UIManager::Instance().Get<TicketDialogContext>()->View();
  EXPECT_EQ(dialog->offer->AssetId, 10074);
  EXPECT_EQ(dialog->offer->LimitCount, 4);
  EXPECT_EQ(dialog->offer->BuyCostId, 10002);

  dialog->BuyConfirmCallback(0, 3);
  dialog->BuyConfirmCallback(0, 2);
  ASSERT_TRUE(Received(2));
  EXPECT_EQ(packets[1].Cmd + " " + packets[1].Param, "BuyPeakTicket 2");
  Reply(packets[0], "null", 500);
  Reply(packets[1], "null");
  ASSERT_TRUE(Wait([&] { return peak->PeakTicketTimes != 1; }));
  EXPECT_EQ(peak->PeakTicketTimes, 3);
}

}  // namespace
