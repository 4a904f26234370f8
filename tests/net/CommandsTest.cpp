/*
 * Sends commands through the real client to a test server and checks the packets that arrive, then
 * what the game does with the replies. A test logs in, calls commands, waits with Received until
 * their packets are there and answers them with Reply. The packets gather in one list in the order
 * of arrival, so tests find them by index and empty the list between rounds. The tests on
 * RefusalTest add a view for toasts, to see what a refusal tells the player.
 */
#include <map>

#include "data/Editing.h"
#include "data/replies/DragonValley.h"
#include "data/replies/Runes.h"
#include "driver/LogWatch.h"
#include "engine/base/Cell.h"
#include "engine/base/Texts.h"
#include "engine/base/Utf8.h"
#include "net/commands/Activities.h"
#include "net/commands/AllianceWar.h"
#include "net/commands/Arena.h"
#include "net/commands/Bag.h"
#include "net/commands/Bay.h"
#include "net/commands/Campaign.h"
#include "net/commands/Chat.h"
#include "net/commands/DragonValley.h"
#include "net/commands/Dragons.h"
#include "net/commands/Field.h"
#include "net/commands/Guild.h"
#include "net/commands/GuildWar.h"
#include "net/commands/Session.h"
#include "net/commands/Shop.h"
#include "records/growth/DragonValley.h"
#include "sandbox/Rows.h"
#include "tests/net/GameServer.h"
#include "tests/net/SparsePayloads.h"

using namespace Commands;

namespace {

// How the rows with options of their own travel, and each kind of argument. "quiet": the player
// doesn't see it wait.
const struct {
  // A plain function pointer, so the lambdas can't capture and each row carries its own arguments.
  void (*send)();
  // After the word quiet, if present, come the event unless it is GameMain, the command, and its
  // arguments joined by commas.
  const char* packet;
} kSent[] = {
    {[] { SellEquipment({"a", "b"}); }, "quiet SellEquipment a,b"},
    {[] { SaveUnlockId(1, 2); }, "quiet SaveUnlockId 1,2"},
    {[] { ChallengeDungeonTower(1); }, "ChallengeDungeonTowerBattleOnly 1"},
    {[] { GetShareReward("a"); }, "Sharing a"},
    {[] { RatingReward(); }, "Rating"},
    {[] { GetTalentRankDataList(); }, "GetRandDataList 3"},
    {[] { GetRankDataList(1); }, "GetRandDataList 1"},
    {[] { RefreshDragonBonus(1, JoinLocks({true, false, true})); }, "RefreshDragonBonus 1,1,0,1"},
    {[] { ArousalDragonSoul(1); }, "Arousal 1"},
    {[] { PostUnionAssist("a"); }, "UnionAssist a"},
    {[] { AddUnionBossChallengeTime(); }, "AddUnionBossChallengeTimes"},
    {[] { GetPlayerResCollection("a"); }, "quiet ResCollection GetPlayerResCollection a"},
    {[] { AdRefreshCollections(); }, "ResCollection AdRefreshCollections"},
    {[] { CollectResource("a", "b", 3); }, "ResCollection CollectResource a,b,3"},
    {[] { GetCollectRewards(); }, "ResCollection GetCollectRewards"},
    {[] { GetResourceSnatchList(); }, "ResCollection GetResourceSnatchList"},
    {[] { RefreshResourceSnatchList(); }, "ResCollection RefreshResourceSnatchList"},
    {[] { BuyStaff(); }, "ResCollection BuyStaff"},
    {[] { UseProps(1, 2, {3, 4}); }, "UseProps 1,2,3,4"},
    {[] { UseNameProps(1, "b"); }, "UseProps 1,b"},
    {[] { GetWarOrderCheckInData(); }, "GetWarLoginData"},
    {[] { GetDragonExploring(); }, "GetDragonExploring"},
    {[] { GetTreeRewards(1); }, "GetTreeRewards 1"},
    {[] { GetDragonExploringTaskReward(); }, "GetDragonExploringTaskReward"},
    {[] { UnlockDragonSlot(1, 2); }, "UnlockDragonSlot 1,2"},
    {[] { DispatchDragon(1, 2, 3); }, "DispatchDragon 1,2,3"},
    {[] { QuickReceiveIncome(); }, "QuickReceiveIncome"},
    {[] { ReceiveIncome(); }, "ReceiveIncome"},
    {[] { GetDragonRandDataList(1); }, "GetRandDataList 1"},
    {[] { GetDragonExploringStatus(); }, "GetDragonExploringStatus"},
    {[] { GetDragonExploringIncome(); }, "GetDragonExploringIncome"},
    {[] { UnsetupInscript(3, "a", 0); }, "UnsetupInscript a"},
    {[] { DKAuto({3, -2, -1}, false, true); }, "DKAuto (3;-2;-1),False,True"},
    {[] { GetDKHealingRoom("a"); }, "DKGetEnergy a"},
    {[] { DKUseEnergy(5000000000); }, "DKUpdateEnergy 5000000000"},
    {[] { DKChangeDragonEgg(); }, "DKExchangeEggShell"},
    {[] { GetDKBattleHistory(); }, "DKGetCombatHistory"},
    {[] { GetDKMiningResource(); }, "DKGetDragonScaleTile"},
    {[] { GetDezariDozerorInfoData(); }, "DKGetEventInfo"},
    {[] { GetDezariDozerorRankingRewardData(); }, "DKRankingReward"},
    {[] { GetAllDKUnionRank(); }, "DKGetUnionRanking all,50,1"},
    {[] { GetMeritDKUnionRank(); }, "DKGetUnionRanking day,50,1"},
    {[] { GetTeamDKUnionRank(); }, "DKGetUnionRanking group,50,1"},
    {[] { GetDKPlayerRank(); }, "DKGetPlayerRanking 50,1"},
    {[] { GetDKTreasureMapHistory(); }, "DKGetTreasureMap"},
    {[] { ServerWarGetUnionRanking("week"); }, "ServerWarGetUnionRanking week,100,1"},
    {[] { ServerWarGetUnionRanking("season"); }, "ServerWarGetUnionRanking season,100,1"},
    {[] { ServerWarGetPlayerRankingOfWeek(); }, "ServerWarGetPlayerRanking week,100,1,1"},
    {[] { ServerWarGetPlayerRankingOfSeason(); }, "ServerWarGetPlayerRanking season,100,1"},
};

// Calls a command known only by its description, with a ready value for each parameter according
// to its type.
void SendWithAnyValues(const CommandRow& command) {
  static const bool flag = true;
  static const int32_t number = 1;
  static const int64_t large = 5000000000;
  static const std::string text = "a";
  static const Cell cell{3, -2, -1};
  static const List<std::string> texts{"a", "b"};
  static const List<int32_t> numbers{4, 7};
  // The keys are addresses of type descriptions, so a type is found by identity and not by name.
  const std::map<const TypeInfo*, const void*> values{{&TypeOf<bool>(), &flag},
                                                      {&TypeOf<int32_t>(), &number},
                                                      {&TypeOf<int64_t>(), &large},
                                                      {&TypeOf<std::string>(), &text},
                                                      {&TypeOf<Cell>(), &cell},
                                                      {&TypeOf<List<std::string>>(), &texts},
                                                      {&TypeOf<List<int32_t>>(), &numbers}};
  std::vector<const void*> arguments;
  // Each enum has a description of its own, so all of them share the number 1. For another type
  // that isn't in the map, at throws, and a new kind of parameter needs an entry there.
  for (const TypeInfo* type : command.parameters)
    arguments.push_back(type->kind == Kind::Enum ? &number : values.at(type));
  command.SendValues(arguments.data());
}

// Compares a packet with what the sandbox knows of its command. An empty result means that it has
// no objection.
std::string Check(const GameMainPacket& packet) {
  auto texts = Utf8::Split(packet.Param, ',');
  return Sandbox::CheckCommand(packet.Cmd, {texts.begin(), texts.end()});
}

TEST_F(GameServerTest, OptionsDecideHowACommandTravels) {
  LogIn();
  for (auto& each : kSent) {
    each.send();
    // Long enough for the loading cover to appear over a command that isn't quiet.
    Pass(1.25);
    EXPECT_EQ(Covered(), !std::string_view(each.packet).starts_with("quiet")) << each.packet;
    // A cover left from this row would be counted for the next one.
    NetLoadingUI::Clear();
    Settle();
    TcpNetworkClient::ClearCallback();  // or the missing replies would end the connection
  }
  // The rows are sent one after another, so packet i belongs to row i.
  ASSERT_TRUE(Received(std::size(kSent)));
  for (size_t i = 0; i < std::size(kSent); ++i) {
    auto& packet = packets[i];
    std::string event = packet.Event == "GameMain" ? "" : packet.Event + " ";
    std::string param = packet.Param.empty() ? "" : " " + packet.Param;
    // Comparing only the end passes over the word quiet. For a row such as "quiet ResCollection
    // BuyStaff" the rest would have to match in full.
    EXPECT_THAT(kSent[i].packet, testing::EndsWith(event + packet.Cmd + param));
    EXPECT_EQ(Check(packet), "") << packet.Cmd;
  }
}

// Sends every registered command and answers all of them with the same sparse payload, once for
// each payload. A handler that relies on absent data would show up as an error in the log.
TEST_F(GameServerTest, NoReplyThrowsForAbsentData) {
  LogWatch log;
  for (const char* data : kSparsePayloads) {
    // What can't be read ends the connection, which goes on for the replies that are under way.
    RequestManager::Instance().DisConnectServer();
    // Packets of the round before must not count towards this one.
    packets.clear();
    LogIn();
    for (const CommandRow* each : CommandRow::All()) SendWithAnyValues(*each);
    Pass(1);  // for the queued ones
    // Set by the reply to a marker packet that is sent after the commands, to tell when the
    // replies have been worked through.
    bool isDone = false;
    TcpNetworkClient::SendData(NewPacket<BasePacket>("Last"),
                               {.reply = [&](auto&) { isDone = true; }});
    // The one more is the marker.
    ASSERT_TRUE(Received(CommandRow::All().size() + 1));
    // The loop runs over a copy, because a reply can make the game send again and so change the
    // list.
    for (auto& packet : std::vector(packets)) Reply(packet, packet.Event == "Last" ? "null" : data);
    EXPECT_TRUE(Wait([&] { return isDone; }));
    // Taking the errors also removes them, so each payload answers for its own.
    EXPECT_THAT(log.TakeErrors(), testing::IsEmpty()) << data;
  }
}

TEST_F(GameServerTest, ChatAndLoginHavePacketsOfTheirOwn) {
  LogIn();
  SendChatMessage("0", "hello, all");
  std::string user;
  Login("anna", "secret", "1", [&](const Ptr<AccountData>& account) { user = account->UserId; });
  ASSERT_TRUE(Received(2));
  // Chat text travels in a field of its own and not among joined arguments, so its comma stays as
  // it is.
  EXPECT_EQ(packets[0].Event + packets[0].RoomId + packets[0].Content, "Chat0hello, all");
  EXPECT_EQ(packets[1].Event + packets[1].Account + packets[1].Password, "Loginannasecret");
  Reply(packets[1], R"({"UserId": "7"})");
  EXPECT_TRUE(Wait([&] { return user == "7"; }));
}

// The activity that the player opened last decides which command goes out.
TEST_F(GameServerTest, TheDragonValleyHasTwoVariants) {
  LogIn();
  auto& activity = EditPlayer().GameData->IdActivityClick;
  activity = 0;
  // With no valley chosen this sends nothing: the first packet below already comes from the second
  // valley.
  DispatchDragon(2, 3, 7);
  activity = kSecondValley.entry;
  DispatchDragon(2, 3, 7);
  // This command keeps its name in the second valley as well.
  GetDragonRandDataList(1);
  ASSERT_TRUE(Received(2));
  EXPECT_EQ(packets[0].Cmd + " " + packets[0].Param, "DispatchDragonV2 2,3,7");
  EXPECT_EQ(packets[1].Cmd, "GetRandDataList");
}

// Arguments are joined by commas, so one inside a text would turn five arguments into six. It is
// sent as a full-width comma instead.
TEST_F(GameServerTest, ATextCannotShiftTheArgumentsAfterIt) {
  LogIn();
  CreateUnion("Owls", 3, "Hunt, together", 20, 1);
  ASSERT_TRUE(Received(1));
  EXPECT_EQ(packets[0].Param, "Owls,3,Hunt， together,20,1");
  Reply(packets[0], R"({"Id":"1"})");
  // Once the union exists, the slogan follows in a command where it is the only argument and can
  // keep its real comma.
  ASSERT_TRUE(Received(2));
  EXPECT_EQ(packets[1].Cmd + " " + packets[1].Param, "ModifyUnionSlogan Hunt, together");
}

struct RefusalTest : GameServerTest {
  // A minimal view with a single text, enough for TakeToast to read.
  RefusalTest() { Views::Define("ToastUIView", "<View><Text name='content'/></View>"); }
  // Removes the toast it reads, so that the next call sees only a newer one. Without a toast the
  // result is empty.
  static std::string TakeToast() {
    Node* toast = Scene::Find("ToastUIView");
    std::string text = toast ? toast->GetInChildren<Text>()->GetText() : "";
    if (toast) toast->Destroy();
    return text;
  }
};

TEST_F(RefusalTest, WhoAsksDecidesWhatThePlayerNotices) {
  // An unanswered request is sent a second time for the player or a page, but not for a poll,
  // whose refusal also stays silent.
  const struct {
    Asker asker;
    bool isCovered;
    const char* toast;
    size_t timesSent;
  } cases[] = {
      {Asker::Player, true, "why", 2}, {Asker::Page, false, "why", 2}, {Asker::Poll, false, "", 1}};
  LogIn();
  for (auto& each : cases) {
    SCOPED_TRACE(int(each.asker));
    packets.clear();
    {
      // The scope ends before the waiting begins, so the command has to note its asker at the
      // call.
      AskedBy scope(each.asker);
      GetPeak();
    }
    Pass(1.25);
    EXPECT_EQ(Covered(), each.isCovered);
    Pass(3);
    Settle();
    EXPECT_EQ(packets.size(), each.timesSent);
    // Where the request went out twice, both packets are refused, as the server would do.
    for (auto& packet : std::vector(packets)) Reply(packet, "null", 500);
    Settle();
    EXPECT_EQ(TakeToast(), each.toast);
  }
}

TEST_F(RefusalTest, OnlyTheTapIsCoveredNotTheReloadThatFollows) {
  LogIn();
  // The callback asks for fresh data once the reward has arrived. The first round of the loop sees
  // the reward, the second this reload.
  ReceiveRankingRewards([] { GetPeak(); });
  for (bool isCovered : {true, false}) {
    ASSERT_TRUE(Received(1));
    Pass(1.25);
    EXPECT_EQ(Covered(), isCovered);
    // The list is emptied before the reply, so that the next Received counts the reload alone.
    Reply(std::exchange(packets, {})[0], "null");
  }
}

TEST_F(RefusalTest, ThePlayerReadsWhyACommandWasRefused) {
  LogIn();
  std::string told;
  SellEquipment({"a"});
  // A caller with its own handler for failures gets the code, and no toast is shown.
  BuyStaff({}, [&](int32_t code, const std::string&) { told = std::to_string(code); });
  BuyStaff();
  ASSERT_TRUE(Received(3));
  Reply(packets[0], "null", 500);
  Reply(packets[1], "null", 501);
  ASSERT_TRUE(Wait([&] { return !told.empty(); }));
  EXPECT_EQ(told, "501");
  // This holds for the sale too: it is a quiet command, and its refusal had been sent before.
  EXPECT_EQ(TakeToast(), "");
  Reply(packets[2], "null", 500);
  // The condition takes the toast itself, so nothing is left for the check after it.
  ASSERT_TRUE(Wait([&] { return TakeToast() == "why"; }));
  Texts::AddTable(Texts::Selected(), "Common", R"({"failed": "Failed"})");
  GetDailyRechargeFreeReward();
  ASSERT_TRUE(Received(4));
  // A plain false carries no code and no reason, so the player reads the general text added above.
  Reply(packets[3], "false");
  EXPECT_TRUE(Wait([&] { return TakeToast() == "Failed"; }));
}

}  // namespace
