/*
 * Launches the game, orders a fault from the server and sends commands, then compares what the
 * client holds, shows or reports with what should remain. Time moves only as far as a test passes
 * it, so each wait has to outlast the fault it follows. Faults are ordered before the command they
 * are meant for. Where a table lists several, each row launches the game anew or ends by checking
 * that both sides agree.
 */
#include <algorithm>
#include <optional>

#include "data/DataManager.h"
#include "engine/base/Texts.h"
#include "engine/base/Time.h"
#include "engine/scene/Scene.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Numbers.h"
#include "net/RequestManager.h"
#include "net/TcpNetworkClient.h"
#include "net/commands/Dragons.h"
#include "net/commands/Field.h"
#include "net/commands/Goddesses.h"
#include "net/commands/Session.h"
#include "net/commands/Talents.h"
#include "net/commands/TreasureMine.h"
#include "records/Common.h"
#include "records/Equipment.h"
#include "records/Player.h"
#include "sandbox/Player.h"
#include "sandbox/Server.h"
#include "tests/Fixture.h"
#include "ui/UIManager.h"
#include "ui/common/NetLoadingUI.h"
#include "ui/common/TipsUIView.h"

// The whole game against a local server that misbehaves.

namespace {

struct FaultyServerTest : GameTest {
  // An order names the fault and, where needed, a command and a number, as in "delay
  // SetupEquipment 12".
  void Fault(const std::string& order) { App().Server()->Fault(order); }

  // Returns a piece that waits for the player's decision.
  Ptr<EquipmentData> DrawPiece() {
    Commands::BuildEquipment(1, 0, 0, 0, 0, 0, 0, 0, 0, 0);
    EXPECT_TRUE(PassUntil([] { return !Client().GameData->TempEquipments.empty(); }));
    return Client().GameData->TempEquipments[0];
  }
};

TEST_F(FaultyServerTest, TheEndOfASessionLeavesANoticeThatLeadsToTheLogin) {
  const struct {
    const char *order, *text;
    bool atLogin;
  } cases[] = {
      {"kick", "player_kick", false},
      {"duplicate", "player_multi_log", false},
      {"ban Login 1", "player_ban", true},
      {"ban GameInit 1", "player_ban", true},
  };
  for (auto& [order, text, atLogin] : cases) {
    SCOPED_TRACE(order);
    Launch();
    Play("start new");
    if (atLogin) {
      // A ban strikes during the login, so these rows go back to the login screen first.
      DataManager::Instance().ChangeServer();
      Pass(1);
    }
    Fault(order);
    // The fault is already waiting when this tap sends the login.
    if (atLogin) Play("tap ServerMessageBtn");
    Pass(2);
    auto* notice = UIManager::Instance().Get<TipsUIContext>();
    ASSERT_TRUE(notice);
    EXPECT_EQ(notice->View()->Content, Texts::Get("Common", text));

    // Even a request to show the loading cover must not make the client connect again behind the
    // notice.
    NetLoadingUI::ShowLoading("Connect");
    Pass(3);
    EXPECT_FALSE(TcpNetworkClient::IsOpen() || TcpNetworkClient::IsConnecting());
    Play("tap OKBtn\nuntil AccountInput");
    EXPECT_FALSE(UIManager::Instance().Has<TipsUIContext>());
  }
}

TEST_F(FaultyServerTest, APieceIsPutOnOnceAndOnlyItsOwnRefusalTakesItOff) {
  const struct {
    const char* fault;
    // Worn tells whether the slot holds the piece in the end, confirmed whether the callback ran,
    // and pending whether the piece still waits for a decision. When the command is lost, the
    // piece goes back to waiting. When it is refused, the piece is neither worn nor waiting.
    bool worn, confirmed, pending = false;
  } cases[] = {
      {"delay SetupEquipment 12", true, true}, {"drop SetupEquipment", false, false, true},
      {"zero SetupEquipment", true, true},     {"null SetupEquipment", true, true},
      {"garble SetupEquipment", true, true},   {"reorder SetupEquipment", true, true},
      {"reinit SetupEquipment", true, true},   {"refuse SetupEquipment", false, false},
  };
  for (auto& [fault, worn, confirmed, pending] : cases) {
    SCOPED_TRACE(fault);
    Launch();
    Play("start new");
    auto piece = DrawPiece();
    Fault(fault);
    // Shared ownership keeps the flag alive for a callback that comes after this round.
    auto calledBack = std::make_shared<bool>(false);
    DataManager::Instance().SetupEquipment(piece, [calledBack] { *calledBack = true; });
    // Outlasts the delay of 12 in the first row.
    Pass(14);
    auto inSlot = Client().GetEquipment(piece->Index);
    EXPECT_EQ(inSlot && inSlot->Id == piece->Id, worn);
    // Not equal, because a pending piece means that the list isn't empty.
    EXPECT_NE(Client().GameData->TempEquipments.empty(), pending);
    EXPECT_EQ(*calledBack, confirmed);
    // A late or lost answer must not make the client send the command again.
    EXPECT_EQ(Sent("SetupEquipment").size(), 1u);
  }
}

TEST_F(FaultyServerTest, ANullDoesNotStandForZeroOrNothing) {
  Play("start veteran");
  const std::pair<const char*, void (*)()> cases[] = {
      {"SetupBattleDragon", [] { Commands::SetupBattleDragon(1); }},
      {"AddFairyTravelCount", [] { Commands::AddFairyTravelCount(1); }},
      {"TakeoffTalent", [] { Commands::TakeoffTalent(10013); }},
  };
  for (auto& [command, send] : cases) {
    // For the first row this gives "null SetupBattleDragon 1".
    Fault(fmt::format("null {} 1", command));
    send();
    Pass(3);
    // Had the client stored the null as zero or as nothing, its state would differ from the
    // server's here.
    Play("expect synced");
  }
}

TEST_F(FaultyServerTest, TheMainScreenOutlivesAStateWithoutAnyRecord) {
  Play("server holes GameInit 1\nstart veteran\nwait 1\nexpect powerText \"0\"");
  // Brings the attributes that the first state lacked. The power has to change from 0 without a
  // new login.
  PlayerOnServer().Push("AttributeInfoUpdate", Server().AttributeInfo);
  Play("wait 1\nuntil \"" + Utils::NumberToString(Server().AttributeInfo->BattleValue) +
       "\"\nserver reinit\nexpect synced");
}

TEST_F(FaultyServerTest, ASaleThatWaitedForTheConnectionTakesItsPieceAway) {
  Play("start new");
  auto piece = DrawPiece();
  Fault("disconnect 1");
  // Gives the server something to answer with the ordered disconnect.
  Commands::HeartBeat();
  ASSERT_TRUE(PassUntil([] { return RequestManager::Instance().IsResuming(); }));
  // Sold while the connection is being resumed, so the command has to wait and then go out exactly
  // once.
  DataManager::Instance().SellEquipment({piece});
  Pass(3);
  EXPECT_EQ(Sent("SellEquipment").size(), 1u);
  EXPECT_TRUE(Client().GameData->TempEquipments.empty());
}

TEST_F(FaultyServerTest, NoNumberIsTooLargeToAddTo) {
  Play("start veteran");
  auto push = [&](const char* name, const char* data) { PlayerOnServer().PushText(name, data); };
  // The pushes carry the limits of 32 and 64 bits, where adding or subtracting one more would
  // overflow.
  push("BuildingDeviceLevelUp", "2147483647");
  push("ExpUpdate", R"({"Level": -2147483648, "Exp": 9223372036854775807})");
  push("AssertsUpdate", R"([{"Id": 10001, "Count": 9223372036854775807}])");
  Pass(1);
  // Up to 2 to the power of 53 a double holds every whole number exactly. Larger counts are cut to
  // this.
  constexpr int64_t kMost = int64_t(1) << 53;
  // Levels stop at least ten million short of the limits, which leaves room for later sums.
  EXPECT_LT(Client().GameData->BuildingDeviceLevel, INT32_MAX - 10'000'000);
  EXPECT_GT(Client().GameData->Level, INT32_MIN + 10'000'000);
  EXPECT_EQ(Client().GetPropsCount(Props::Gold), kMost);
}

TEST_F(FaultyServerTest, ADrawIsAnsweredAsItsFaultSays) {
  const std::pair<const char*, const char*> cases[] = {
      {"zero BuildEquipment", "1 pieces"},
      {"holes BuildEquipment", "1 pieces"},
      {"null BuildEquipment", "0 pieces"},
      {"garble BuildEquipment", "code -2"},
  };
  for (auto& [fault, expected] : cases) {
    Launch();
    Play("start new");
    Fault(fault);
    // The answers are appended, so a second one would show as "1 pieces1 pieces" and fail the
    // comparison.
    auto heard = std::make_shared<std::string>();
    Commands::BuildEquipment(
        1, 0, 0, 0, 0, 0, 0, 0, 0, 0,
        [heard](const List<Ptr<EquipmentData>>& pieces) {
          *heard += fmt::format("{} pieces", pieces.size());
        },
        [heard](int32_t code, const std::string&) { *heard += fmt::format("code {}", code); });
    Pass(1);
    EXPECT_EQ(*heard, expected) << fault;
  }
}

TEST_F(FaultyServerTest, ADrawAddsToThePendingPieces) {
  Play("start veteran");
  // Both kinds of draw are tried: the first argument is 1 when the last is 0, and the other way
  // round.
  for (int32_t type : {0, 1}) {
    auto older = New<EquipmentData>(*Client().GameData->Equipments.begin()->second);
    older->Id = "older";
    Client().GameData->TempEquipments = {older};
    // Stays empty if the callback doesn't run, which the comparison with true also catches.
    auto kept = std::make_shared<std::optional<bool>>();
    // The list is examined inside the callback, at the moment when a page would read it.
    Commands::BuildEquipment(1 - type, 0, 0, 0, 0, 0, 0, 0, 0, type, [kept, older] {
      *kept = std::ranges::count(Client().GameData->TempEquipments, older) > 0;
    });
    Pass(1);
    EXPECT_EQ(*kept, true);
  }
}

TEST_F(FaultyServerTest, ARequestThatComesWithoutEndIsAnError) {
  Play("start new");
  auto repeat = [this](double pause) {
    // Four seconds at a pause of 0.25 make about sixteen requests, at 0.1 about forty.
    for (double end = Time::Real() + 4; Time::Real() < end; Pass(pause)) Commands::GetTreasure();
  };
  repeat(0.25);
  // Stands after the slower round, because only the faster one is to be reported.
  ExpectError("GetTreasure comes without end");
  repeat(0.1);
}

TEST_F(FaultyServerTest, ReorderedPushesComeAfterTheReply) {
  Play("start new");
  for (bool reorder : {false, true}) {
    if (reorder) Fault("reorder");
    // The -1 remains if the callback doesn't run, and fits neither expectation.
    int64_t before = Client().GetPropsCount(Props::Stamina), atReply = -1;
    Commands::BuildEquipment(1, 0, 0, 0, 0, 0, 0, 0, 0, 0,
                             [&] { atReply = Client().GetPropsCount(Props::Stamina); });
    Pass(1);
    EXPECT_EQ(Client().GetPropsCount(Props::Stamina), before - 1);
    // Usually the push with the new stamina arrives before the reply, so the callback sees the
    // draw paid. Reordered, it still sees the old count.
    EXPECT_EQ(atReply, reorder ? before : before - 1);
  }
}

TEST_F(FaultyServerTest, TheSessionSurvivesRandomFaults) {
  Play("start veteran");
  Fault("random 100%");
  auto answers = std::make_shared<int>(0);
  constexpr int kRequests = 100;
  for (int i = 0; i < kRequests; ++i) {
    Commands::GetTalentData([answers] { ++*answers; });
    // A change on the server in each round makes it push while faults are striking.
    PlayerOnServer().Add(Props::Gold, 1);
    Pass(0.2);
  }
  // With none answered the session would be dead, and with all answered no fault would have
  // swallowed a reply.
  EXPECT_THAT(*answers, testing::AllOf(testing::Gt(0), testing::Lt(kRequests)));
  Fault("clear");
  // Gives delayed replies and a resumed connection time to finish before the state is sent anew.
  Pass(13);
  Fault("reinit");
  Play("expect synced");
  EXPECT_TRUE(RequestManager::Instance().IsReconnected());
}

}  // namespace
