/*
 * Lets the rivals talk in the world room and in the guild rooms. Each turn number alone decides
 * the speaker, the phrase and the pause, so the saved turn is all that is needed to carry on.
 * StartChatter first makes up some past turns on a new server, then sets a timer that speaks,
 * raises the turn and sets itself again. The translation service works from the same phrase
 * tables, matching a text against each phrase with each guild's name filled in.
 */
#include "sandbox/handlers/chat/Chatter.h"

#include <algorithm>
#include <span>

#include "engine/base/Format.h"
#include "engine/base/Time.h"
#include "foundation/config/Ids.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/Levels.h"
#include "records/services/Translation.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Chat.h"
#include "sandbox/world/Guilds.h"
#include "sandbox/world/Rivals.h"
#include "sandbox/world/Unlocks.h"

namespace Sandbox {
namespace {

// What a rival may say. {0} is his guild, which must have a free place.
struct Phrase {
  const char *english, *chinese;
  Feature topic = Feature::FirstSteps;  // must be open to him
};

// The same name serves for both languages, so an emoticon is sent whichever one the rival writes.
constexpr Phrase Emoji(const char* name) { return {name, name}; }

constexpr Phrase kWorldPhrases[] = {
    {"{0} has free places. Daily players welcome!", "{0}还有空位，欢迎活跃玩家！", Feature::Guild},
    {"Good morning, vale!", "山谷的朋友们，早上好！"},
    Emoji("chat_emoticons10"),
    {"Raise the forge first. Everything else follows.", "先升级熔炉，其他的自然会跟上。"},
    {"My dragon ate all the honey again.", "我的龙又把龙蜜全吃光了。", Feature::Dragons},
    {"Is crit better than combo?", "暴击和连击哪个更好？"},
    {"Take whatever gives more power, and never look back.", "哪个战力高就穿哪个，别犹豫。"},
    {"Out of drumsticks. See you tomorrow!", "鸡腿用完了，明天见！"},
    Emoji("chat_emoticons3"),
    {"That yeti hits harder than he looks.", "那个雪怪比看上去厉害多了。", Feature::Campaign},
    {"At last, a helmet that matches my boots.", "终于打到和靴子配套的头盔了。"},
    {"Don't forget your salary today.", "今天的俸禄别忘了领。", Feature::Ranks},
    {"Who keeps beating me in the arena?", "到底是谁老在竞技场打我？", Feature::Arena},
    Emoji("chat_emoticons26"),
    {"One more strike, then I really go to bed.", "再打一下，我就真的去睡了。"},
    {"Just sold my best sword by mistake...", "手滑把最好的剑卖了……"},
    {"The sunset over the bay is lovely tonight.", "今晚海湾的日落真美。", Feature::Bay}};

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
// The sample card belongs to an odd turn below kPastTurns. On an even turn it would take the place
// of that turn's promotion.
constexpr int32_t kSampleCard = 701, kSampleCardTurn = 3;
constexpr int32_t kPauses[] = {70, 140, 95, 420, 60, 180};  // seconds before each turn

// The turn is saved, but isRunning is left out of FIELDS: a restarted server begins with false and
// so sets its timer again.
struct Chatter {
  int32_t Turn = 0;
  FIELDS(Turn)

  bool isRunning = false;
};

// The pauses repeat after six turns: turn 7 takes index 1, which is 140 seconds.
int32_t PauseBefore(int32_t turn) { return kPauses[size_t(turn) % std::size(kPauses)]; }

// In UTF-8 a first byte of 0x80 or more means a character outside ASCII, which here counts as
// Chinese. An empty name yields the terminating zero and so English.
bool WritesChinese(const Player& rival) { return uint8_t(rival.data.Name[0]) >= 0x80; }

// Only the start of the English text is looked at, so a phrase that names the guild must begin
// with {0} there to get the check for a free place.
bool Recruits(const Phrase& phrase) { return std::string_view(phrase.english).starts_with("{0}"); }

// Null if the rival is in no saved guild.
Ptr<UnionData> FindGuildOf(const Player& rival) {
  return FirstWith(&UnionData::Id, rival.data.UnionId, SavedGuilds(rival.server));
}

bool CanSay(const Player& rival, const Phrase& phrase) {
  if (!HasLevelFor(rival, phrase.topic)) return false;
  if (!Recruits(phrase)) return true;
  auto guild = FindGuildOf(rival);
  return guild && int32_t(guild->Members.size()) < guild->MaxMemberCount;
}

// Without a guild the name is empty, which makes no difference to phrases without {0}.
std::string Say(const char* text, const Ptr<UnionData>& guild) {
  return Format(text, guild ? guild->Name : "");
}

// The first of the rivals says the next phrase that fits him.
void AddPhrase(std::vector<Ptr<ChatMessageItem>>& messages, const std::vector<Player*>& rivals,
               const std::string& roomId, std::span<const Phrase> phrases, int32_t turn) {
  if (rivals.empty()) return;
  Player& rival = *rivals.front();
  std::vector<Phrase> fitting(phrases.begin(), phrases.end());
  // The turn picks the starting phrase in the full list, and phrases that don't fit are dropped
  // only afterwards, so the next fitting one moves up. With the 17 world phrases, turn 20 starts
  // at index 3, the advice about the forge.
  std::ranges::rotate(fitting, fitting.begin() + turn % std::ssize(fitting));
  std::erase_if(fitting, [&](const Phrase& each) { return !CanSay(rival, each); });
  if (fitting.empty()) return;
  const char* text = WritesChinese(rival) ? fitting[0].chinese : fitting[0].english;
  messages.push_back(NewChatMessage(rival, roomId, Say(text, FindGuildOf(rival))));
}

// On each turn somebody speaks to the world, and on every second one somebody in each guild.
std::vector<Ptr<ChatMessageItem>> MessagesOfTurn(Server& server, int32_t turn) {
  auto rivals = Rivals(server);
  // The rotation brings the speaker to the front: turn 0 starts at index 30, turn 1 at 53, each
  // modulo the number of rivals. The product is 64 bits wide so that a high turn can't overflow
  // it.
  std::ranges::rotate(
      rivals, rivals.begin() + (int64_t(turn) * kRivalStride + kFirstSpeaker) % kRivalCount);
  std::vector<Ptr<ChatMessageItem>> messages;
  AddPhrase(messages, rivals, kWorldRoomId, kWorldPhrases, turn);
  if (turn % 2 != 0) return messages;
  for (auto& guild : SavedGuilds(server)) {
    auto members = rivals;
    // Members keep the rotated order, so the speaker within a guild changes with the turns too.
    std::erase_if(members, [&](Player* rival) { return rival->data.UnionId != guild->Id; });
    // Guilds speak on even turns only, and halving makes their phrases advance one at a time:
    // turns 0, 2 and 4 give 0, 1 and 2.
    AddPhrase(messages, members, guild->Id, kGuildPhrases, turn / 2);
  }
  return messages;
}

void MakeUpPast(Server& server, Chatter& chatter) {
  int64_t time = Time::UnixSeconds();
  // Goes back by the pauses of turns 1 to 7, 1105 seconds in all. Turn 0 is dated there, turn 6
  // falls 140 seconds ago, and the loop below ends at the present.
  for (int32_t turn = 1; turn <= kPastTurns; ++turn) time -= PauseBefore(turn);
  auto post = [&](const Ptr<ChatMessageItem>& message) {
    // Replaces the message's own time with that of the turn being made up.
    message->MsgTime = time;
    KeepChatMessage(server, message);
  };
  while (chatter.Turn < kPastTurns) {
    for (auto& message : MessagesOfTurn(server, chatter.Turn)) post(message);
    // Takes every fourth rival from the end of the list. Turn 6 reaches the 25th from the end, so
    // raising kPastTurns or the step needs enough rivals.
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
    // The turn rises first, since the pause to add is the one before the next turn.
    time += PauseBefore(++chatter.Turn);
  }
}

// Each timer sets the next one, so a single call keeps the talk going. The turn must rise before
// the new call, which reads it for the pause. The lambda holds references, so the server and its
// Chatter have to outlive the timer.
void AwaitNextTurn(Server& server, Chatter& chatter) {
  server.After(PauseBefore(chatter.Turn), [&server, &chatter] {
    for (auto& message : MessagesOfTurn(server, chatter.Turn)) PostChatMessage(server, message);
    ++chatter.Turn;
    AwaitNextTurn(server, chatter);
  });
}

// The service knows the rivals' phrases, and gives any other text back as it is.
TranslationResponse Translate(Server& server, const Visit& visit) {
  TranslateChat request;
  Json::Read(visit.body, request);
  // Works on a copy, so that the null added next stays out of the saved guilds. The null lets
  // phrases match even when there are no guilds.
  auto guilds = SavedGuilds(server).Copy();
  guilds.push_back(nullptr);
  for (std::span<const Phrase> phrases :
       {std::span<const Phrase>(kWorldPhrases), {kGuildPhrases}}) {
    for (const Phrase& phrase : phrases) {
      for (auto& guild : guilds) {
        std::string english = Say(phrase.english, guild), chinese = Say(phrase.chinese, guild);
        if (request.q != english && request.q != chinese) continue;
        // An emoticon reads the same in both languages and is reported as English.
        auto language = New<DetectedLanguage>(100.f, request.q == english ? "en" : "zh");
        return {language, request.target.starts_with("zh") ? chinese : english};
      }
    }
  }
  // No phrase matched: the text goes back unchanged, with a score of zero and the target given as
  // its language.
  return {New<DetectedLanguage>(0.f, request.target), request.q};
}
Service translate("translate", Translate, Service::Form::Bare);

}  // namespace

void StartChatter(Server& server) {
  Chatter& chatter = server.Held<Chatter>("Chatter");
  // Called for each player who gets a history, but only the first call goes on. A second timer
  // would make the turns run twice as fast.
  if (std::exchange(chatter.isRunning, true)) return;
  if (chatter.Turn == 0) MakeUpPast(server, chatter);
  AwaitNextTurn(server, chatter);
}

}  // namespace Sandbox
