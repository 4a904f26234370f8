#include "sandbox/handlers/chat/Chatter.h"

#include <algorithm>
#include <span>

#include "engine/base/Time.h"
#include "records/Player.h"
#include "records/growth/Levels.h"
#include "records/services/Translation.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Chat.h"
#include "sandbox/world/Rivals.h"

namespace Sandbox {
namespace {

struct Phrase {
  const char *english, *chinese;
};

constexpr Phrase Emoji(const char* name) { return {name, name}; }

constexpr Phrase kWorldPhrases[] = {
    {"Dawn Wardens have two free places. Daily players welcome!",
     "黎明守望还有两个空位，欢迎活跃玩家！"},
    {"Good morning, vale!", "山谷的朋友们，早上好！"},
    Emoji("chat_emoticons10"),
    {"Raise the forge first. Everything else follows.", "先升级熔炉，其他的自然会跟上。"},
    {"My dragon ate all the honey again.", "我的龙又把龙蜜全吃光了。"},
    {"Is crit better than combo?", "暴击和连击哪个更好？"},
    {"Take whatever gives more power, and never look back.", "哪个战力高就穿哪个，别犹豫。"},
    {"Out of drumsticks. See you tomorrow!", "鸡腿用完了，明天见！"},
    Emoji("chat_emoticons3"),
    {"That yeti hits harder than he looks.", "那个雪怪比看上去厉害多了。"},
    {"At last, a helmet that matches my boots.", "终于打到和靴子配套的头盔了。"},
    {"Don't forget your salary today.", "今天的俸禄别忘了领。"},
    {"Who keeps beating me in the arena?", "到底是谁老在竞技场打我？"},
    Emoji("chat_emoticons26"),
    {"One more strike, then I really go to bed.", "再打一下，我就真的去睡了。"},
    {"Just sold my best sword by mistake...", "手滑把最好的剑卖了……"},
    {"The sunset over the bay is lovely tonight.", "今晚海湾的日落真美。"}};

constexpr Phrase kGuildPhrases[] = {
    {"Who joins the boss?", "谁来一起打首领？"},
    {"Count me in!", "算我一个！"},
    {"Thanks for the help with my forge.", "谢谢大家帮我加速熔炉。"},
    Emoji("chat_emoticons0"),
    {"Remember the Alliance tasks, everyone.", "大家别忘了做公会任务。"},
    {"We are climbing the ranking. Keep it up!", "我们的名次在上升，继续加油！"},
    {"Welcome to all our new members.", "欢迎各位新成员。"}};

// Chatter follows a fixed round, so that it draws none of the game's random numbers. The stride has
// no divisor in common with the number of rivals.
constexpr int32_t kFirstSpeaker = 30, kRivalStride = 23, kPastTurns = 7;
constexpr int32_t kSampleCard = 701, kSampleCardTurn = 3;
constexpr int32_t kPauses[] = {70, 140, 95, 420, 60, 180};  // seconds before each turn

struct Chatter {
  int32_t Turn = 0;
  FIELDS(Turn)

  bool isRunning = false;
};

int32_t PauseBefore(int32_t turn) { return kPauses[size_t(turn) % std::size(kPauses)]; }

bool WritesChinese(const Player& rival) { return uint8_t(rival.data.Name[0]) >= 0x80; }

Ptr<ChatMessageItem> NewPhrase(Player& rival, const std::string& roomId,
                               std::span<const Phrase> phrases, int32_t turn) {
  const Phrase& phrase = phrases[size_t(turn) % phrases.size()];
  return NewChatMessage(rival, roomId, WritesChinese(rival) ? phrase.chinese : phrase.english);
}

// On each turn somebody speaks to the world, and on every second one somebody in each guild.
std::vector<Ptr<ChatMessageItem>> MessagesOfTurn(Server& server, int32_t turn) {
  auto rivals = Rivals(server);
  std::ranges::rotate(
      rivals, rivals.begin() + (int64_t(turn) * kRivalStride + kFirstSpeaker) % kRivalCount);
  std::vector messages{NewPhrase(*rivals[0], kWorldRoomId, kWorldPhrases, turn)};
  if (turn % 2 != 0) return messages;
  for (Player* rival : rivals) {
    const std::string& guild = rival->data.UnionId;
    auto isInGuild = [&](auto& message) { return message->RoomId == guild; };
    if (!guild.empty() && std::ranges::none_of(messages, isInGuild))
      messages.push_back(NewPhrase(*rival, guild, kGuildPhrases, turn / 2));
  }
  return messages;
}

void MakeUpPast(Server& server, Chatter& chatter) {
  int64_t time = Time::UnixSeconds();
  for (int32_t turn = 1; turn <= kPastTurns; ++turn) time -= PauseBefore(turn);
  auto post = [&](const Ptr<ChatMessageItem>& message) {
    message->MsgTime = time;
    KeepChatMessage(server, message);
  };
  while (chatter.Turn < kPastTurns) {
    for (auto& message : MessagesOfTurn(server, chatter.Turn)) post(message);
    Player& hero = *Rivals(server)[size_t(kRivalCount - 1 - 4 * chatter.Turn)];
    if (chatter.Turn == kSampleCardTurn) {
      auto card = NewChatMessage(hero, kWorldRoomId, "");
      card->MsgType = int32_t(ChatMessageType::CardBought);
      card->Privilege = kSampleCard;
      post(card);
    } else if (chatter.Turn % 2 == 0) {
      auto rank = std::to_string(kRankOfStageZero + hero.data.GameData->Stage);
      auto promotion = NewChatMessage(hero, kSystemRoomId, rank);
      promotion->MsgType = int32_t(ChatMessageType::Promotion);
      post(promotion);
    }
    time += PauseBefore(++chatter.Turn);
  }
}

void AwaitNextTurn(Server& server, Chatter& chatter) {
  server.After(PauseBefore(chatter.Turn), [&server, &chatter] {
    for (auto& message : MessagesOfTurn(server, chatter.Turn)) PostChatMessage(server, message);
    ++chatter.Turn;
    AwaitNextTurn(server, chatter);
  });
}

// The service knows the rivals' phrases, and gives any other text back as it is.
TranslationResponse Translate(Server&, const Visit& visit) {
  TranslateChat request;
  Json::Read(visit.body, request);
  for (std::span<const Phrase> phrases :
       {std::span<const Phrase>(kWorldPhrases), {kGuildPhrases}}) {
    for (const Phrase& phrase : phrases) {
      if (request.q != phrase.english && request.q != phrase.chinese) continue;
      auto language = New<DetectedLanguage>(100.f, request.q == phrase.english ? "en" : "zh");
      return {language, request.target.starts_with("zh") ? phrase.chinese : phrase.english};
    }
  }
  return {New<DetectedLanguage>(0.f, request.target), request.q};
}
Service translate("translate", Translate, Service::Form::Bare);

}  // namespace

void StartChatter(Server& server) {
  Chatter& chatter = server.Held<Chatter>("Chatter");
  if (std::exchange(chatter.isRunning, true)) return;
  if (chatter.Turn == 0) MakeUpPast(server, chatter);
  AwaitNextTurn(server, chatter);
}

}  // namespace Sandbox
