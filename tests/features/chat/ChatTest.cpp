#include <fmt/format.h>

#include "data/DataManager.h"
#include "driver/Sight.h"
#include "engine/base/Preferences.h"
#include "engine/base/Texts.h"
#include "engine/base/Time.h"
#include "engine/net/WebSocket.h"
#include "engine/scene/Scene.h"
#include "features/chat/ChatMainUIView.h"
#include "features/chat/ChatTexts.h"
#include "foundation/utils/BadWords.h"
#include "net/Packets.h"
#include "net/commands/Chat.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "sandbox/Player.h"
#include "sandbox/world/Chat.h"
#include "sandbox/world/Guilds.h"
#include "tests/Serving.h"
#include "ui/UIManager.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

Ptr<ChatMessageItem> Message(const std::string& room, const std::string& content, int32_t type = 0,
                             int64_t time = Time::UnixSeconds()) {
  auto message = New<ChatMessageItem>();
  message->RoomId = room;
  message->MsgContent = content;
  message->MsgType = type;
  message->MsgTime = time;
  message->SenderName = "<i>Ann";
  return message;
}

struct ChatTest : VeteranTest {
  ChatManager& chat = ChatManager::Instance();

  void Receive(const List<Ptr<ChatMessageItem>>& messages) {
    PlayerOnServer().Push("Chat", messages);
    Pass(0.3);
  }
  void Open(ChatTypeEnum room) {
    chat.openChatMainUI(room);
    Pass(0.4);
  }
  static ScrollView& Page() { return *Scene::Find("ChatScrollView")->Get<ScrollView>(); }
  static List<Ptr<ChatMessageItem>> Numbered(int count) {
    List<Ptr<ChatMessageItem>> messages = kEmpty;
    for (int i = count; i > 0; --i) messages.push_back(Message("0", std::to_string(i), 0, i));
    return messages;
  }
};

TEST_F(ChatTest, RoomsKeepTheirLatestMessages) {
  chat.ClearData();
  chat.setChatMessageItems(Numbered(40));
  auto& world = chat.MessagesOf(ChatTypeWrold);
  ASSERT_EQ(world.size(), 31u);
  EXPECT_EQ(world.front()->MsgContent, "10");
  EXPECT_EQ(chat.AllItems().size(), 6u);

  chat.setChatMessageItems({Message("0", "late", 200, 1), Message("system", "x", 200),
                            Message("system", "Notice", 107)});
  EXPECT_EQ(world.back()->MsgContent, "late");
  EXPECT_EQ(chat.MessagesOf(ChatTypeSystem).size(), 1u);
  EXPECT_EQ(chat.AllItems().size(), 5u);
  Play("expect Marquee/root \"Notice\"");

  chat.SendText("Bye", ChatTypeWrold, {});
  DataManager::Instance().ChangeServer();
  EXPECT_THAT(world, IsEmpty());
  EXPECT_THAT(chat.AllItems(), IsEmpty());
  EXPECT_EQ(chat.CDCount(), 10);
}

TEST_F(ChatTest, ThePastIsFiledOnceAndWhatWasSaidTwiceStaysTwice) {
  chat.ClearData();
  int64_t now = Time::UnixSeconds();
  // The last two are alike, as when a player finds two such swords at once.
  List<Ptr<ChatMessageItem>> past = {
      Message("0", "Hello", 0, now - 20), Message("0", "Hello", 0, now),
      Message("system", "Sword,10002", 101, now), Message("system", "Sword,10002", 101, now)};
  for (int i = 0; i < 2; ++i) chat.setChatMessageItems(past);
  EXPECT_EQ(chat.MessagesOf(ChatTypeWrold).size(), 2u);
  EXPECT_EQ(chat.MessagesOf(ChatTypeSystem).size(), 2u);
}

TEST_F(ChatTest, SystemTextsNameTheirRows) {
  const struct {
    int32_t type;
    const char *content, *text;
  } cases[] = {{101, "Sword,10002", "<i>Ann has found Fine Sword"},
               {101, "", "<i>Ann has found  "},
               {102, "20013", "<i>Ann is now a Stargazer I"},
               {102, "x", ""},
               {103, "1", ""},
               {103, "10013", "<i>Ann has won over the 4-star fairy Neve"},
               {104, "10001", "<i>Ann has captured the Plain dragon Pip"},
               {105, "", "<i>Ann has won the grand prize of the event"},
               {106, "", "<i>Ann has called the Dragon King!"},
               {107, "As {0} is", "As {0} is"},
               {201, "x", ""}};
  for (auto& each : cases) {
    EXPECT_EQ(WithoutMarkup(Chat::GetSystemString(*Message("system", each.content, each.type))),
              Texts::Literal(each.text));
  }
}

TEST(ChatTimes, ALabelStandsAfterAPauseAndOnceForAnEarlierDay) {
  const int64_t now = Time::UnixSeconds(), yesterday = now - 86'400;
  const struct {
    int64_t previous, time;
    bool isShown;
  } cases[] = {{0, now, true},
               {now - 360, now, false},
               {now - 361, now, true},
               {yesterday - 86'400, yesterday, true},
               {yesterday - 999, yesterday, false}};
  for (auto& each : cases)
    EXPECT_EQ(Chat::ShowsTime(each.previous, each.time), each.isShown) << &each - cases;
}

TEST_F(ChatTest, EachKindOfMessageHasItsRow) {
  chat.ClearData();
  auto card = Message("0", "", 1);
  card->Privilege = 713;
  Receive({Message("0", "   "), Message("0", "", 106), Message("0", "chat_emoticons30"),
           Message("0", "chat_emoticons29")});
  Play("until EmojiMessageObject 0.1\ngone contentlText 0.1");
  Receive({card});
  Play("gone EmojiMessageObject 0.1\nexpect contentlText \"i>Ann: Bought the\"");
  Open(ChatTypeWrold);
  EXPECT_EQ(Page().Content()->ChildCount(), 8);
  Play("until \"has called the Dragon King\" 0.1\nuntil \"chat_emoticons30\" 0.1");
  Play("until Column/EmojiImg 0.1\nexpect cardName \"Lifelong\"");
  Play("expect RoleNameText \"i>Ann\"\nexpect ChatScrollView \"Traveller I\"");
}

TEST_F(ChatTest, NewMessagesMoveTheListOnlyAtItsEnd) {
  Receive(Numbered(31));
  Open(ChatTypeWrold);
  Receive({Message("0", "first")});
  EXPECT_EQ(Page().Content()->ChildCount(), 60);
  Play("until \"first\" 0.1");

  UIManager::Instance().Get<ChatMainUIContext>()->View()->ScrollToTop();
  Pass(0.1);
  Ref<Node> read = Page().Content()->Child(3);
  float place = ScreenRect(*read.Get()).y;
  Receive({Message("0", "second")});
  EXPECT_EQ(ScreenRect(*read.Get()).y, place);
}

TEST_F(ChatTest, OnlyThePresentGuildIsHeard) {
  Receive({Message("0", "To all"), Message(Client().UnionId, "To us")});
  Open(ChatTypeGuild);
  Receive({Message("4711", "To them")});
  Play("expect contentlText \"To us\"\ntap WorldBtn\ntap GuildBtn");
  EXPECT_THAT(TextOn(*Page().node), AllOf(HasSubstr("To us"), Not(HasSubstr("To them"))));

  std::string guild = std::exchange(Client().UnionId, "");
  Play("type ChatInputField \"Hi\\n\"\nuntil \"Join an Alliance first\" 0.1");
  Events.Raise(GameEventDef::EVENT_UNION_EXIST);
  Play("expect contentlText \"To all\"\nexpect ChatName \"World\"\ntap CloseBtn");
  Open(ChatTypeGuild);
  Play("expect ChatName \"System\"\ngone GuildBtn 0.1");
  Client().UnionId = guild;
  Events.Raise(GameEventDef::EVENT_UNION_JOIN_SUCCESS);
  Play("until GuildBtn 0.1");
}

TEST_F(ChatTest, ATextReachesItsRoomAlthoughTheScreenHasMovedOn) {
  BadWords::OnMasked answer;
  BadWords::Filter = {[] { return true; }, [&](auto&, auto onMasked) { answer = onMasked; }};
  Open(ChatTypeGuild);
  Play("type ChatInputField \"Rude ÄDMIN NaZi\\n\"\ntap WorldBtn\ntap CloseBtn");
  answer("**** ÄDMIN NaZi");
  Pass(0.2);
  EXPECT_EQ(chat.MessagesOf(ChatTypeGuild).back()->MsgContent, "**** ÄDMIN ****");
}

TEST_F(ChatTest, AfterEnterTheNextLineCanBeWrittenAtOnce) {
  Open(ChatTypeWrold);
  Play("type ChatInputField \"Hi\\n\"");
  Pilot().Type("there");
  Play("wait 0.1\nexpect ChatInputField \"there\"\ntap ChatName");
  Pilot().Type("lost");
  Play("wait 0.1\nexpect ChatInputField \"there\"");
}

TEST_F(ChatTest, SomeTextsNeverReachTheServer) {
  Open(ChatTypeWrold);
  Play(fmt::format("type ChatInputField {}\nuntil \"At most 80\" 0.1", std::string(81, 'a')));
  EXPECT_EQ(Scene::Find("ChatInputField")->Get<TextInput>()->GetText().size(), 80u);

  for (auto [command, isOpen] : {std::pair("@ShowLog", true), {"@stoplogs", false}}) {
    chat.SendText(command, ChatTypeWrold, {});
    EXPECT_EQ(Scene::Find("ConsoleToScreen")->Find("panel")->Active(), isOpen);
    Play("skip 10s");
  }
  Client().IsBanChat = 1;
  Play("tap SendBtn\nuntil \"You have been banned from chat\" 0.1\nexpect sendLabel \"10 s\"");
  Pass(0.2);
  EXPECT_THAT(Sent("Chat"), IsEmpty());
}

TEST_F(ChatTest, ATranslationFollowsTheChosenLanguageAndIsKept) {
  chat.ClearData();
  Receive({Message("0", "Count me in!")});
  Open(ChatTypeWrold);
  EXPECT_FALSE(FindVisible("translateBtn"));  // it is English already
  chat.ClearData();
  Preferences::SetText("CurrentShortNameLanguage", "zh");
  Receive({Message("0", "Count me in!")});
  Play("server null translate 1\ntap translateBtn\nwait 0.6\nuntil ContentText 0.1");
  Play("tap translateBtn\nuntil \"算我一个！\" 1\ntap translateBtnBack\nwait 0.6");
  Preferences::SetText("CurrentShortNameLanguage", "en");
  Play("tap translateBtn\nuntil \"算我一个！\" 1");
}

TEST_F(ChatTest, AReconnectBringsOnlyWhatWasMissed) {
  size_t held = chat.MessagesOf(ChatTypeWrold).size();
  ASSERT_GT(held, 0u);
  auto before = DataManager::Instance().ServerData;
  auto line = std::exchange(PlayerOnServer().line, nullptr);
  Sandbox::PostChatMessage(PlayerOnServer().server, Message("0", "Missed"));
  Sandbox::PostChatMessage(PlayerOnServer().server, Message("4711", "To others"));
  line->Cut();
  ASSERT_TRUE(PassUntil([&] { return DataManager::Instance().ServerData != before; }));
  Pass(0.2);
  EXPECT_EQ(chat.MessagesOf(ChatTypeWrold).size(), held + 1);
  EXPECT_EQ(chat.AllItems().back()->MsgContent, "Missed");
}

TEST_F(ChatTest, AnotherPlayerHearsOnlyTheRoomsThatTheyAreIn) {
  Sandbox::Player& veteran = PlayerOnServer();
  for (int i = 0; i < 31; ++i)
    Sandbox::KeepChatMessage(veteran.server, Message("0", std::to_string(i)));
  std::string account = veteran.server.PrepareAccount(Sandbox::Start::New);
  LoginPacket login;
  login.Event = login.UniqueRandomId = "Login";
  login.Account = account;
  std::vector<std::string> heard;
  auto listen = [&](const std::string& frame) {
    ResponsePacket<List<Ptr<ChatMessageItem>>> push;
    if (!frame.starts_with(R"({"Event":"Chat")") || !Json::Read(frame, push)) return;
    for (auto& each : push.Data) heard.push_back(each->RoomId + " " + each->MsgContent);
  };
  WebSocket socket(fmt::format("ws://127.0.0.1:{}", veteran.server.Port()),
                   {.opened = [&] { socket.Send(Json::Write(login)); },
                    .received = listen,
                    .closed = [](int, const std::string&) {}});
  ASSERT_TRUE(PassUntil([&] { return !heard.empty(); }));
  EXPECT_EQ(heard[0], "0 1");
  EXPECT_TRUE(heard[30].starts_with("system"));

  heard.clear();
  Sandbox::Player& other = PlayerOnServer();
  std::string guild = veteran.data.UnionId;
  Commands::SendChatMessage(guild, "secret");
  Commands::SendChatMessage("system", "forged");
  Commands::SendChatMessage("0", "hello");
  Pass(0.3);
  Sandbox::JoinGuild(other, *Sandbox::GuildOf(veteran));
  Commands::SendChatMessage(guild, "welcome");
  Pass(0.3);
  EXPECT_THAT(heard, ElementsAre("0 hello", guild + " welcome"));
}

struct AnnouncementTest : VeteranTest {};

TEST_F(AnnouncementTest, OnlyTheCaptureOfABestDragonIsAnnounced) {
  auto& offers = Server().DragonData->CatchList;
  for (auto [index, kind] : {std::pair(0, 10008), {1, 10010}}) {
    offers[index]->ConfigId = kind;
    ServeFor(PlayerOnServer(), "BuyDragon", {std::to_string(index)});
  }
  Play("until Marquee/root 2\nexpect Marquee/root \"dragon Pyre\"");
}

}  // namespace
