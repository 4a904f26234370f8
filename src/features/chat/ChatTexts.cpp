#include "features/chat/ChatTexts.h"

#include "engine/base/Utf8.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Progress.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Markup.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/Times.h"
#include "foundation/utils/Words.h"
#include "records/Lookup.h"

namespace Chat {
namespace {

using Utils::TextOf;

constexpr int64_t kSecondsBetweenTimes = 360;

template <class Row>
Ptr<Row> RowNamedBy(std::string_view numeral) {
  int32_t id = 0;
  return Utf8::ParseNumber(numeral, id) ? Lookup<Row>(id) : nullptr;
}

// What a system text says after the sender's name.
struct Details {
  std::string first = {}, second = {};
};

Details DetailsOfDraw(const std::string& content) {
  auto values = Utf8::Split(content, ',');
  Details details;
  if (!values.empty()) details.first = values[0];
  if (auto row = values.size() > 1 ? RowNamedBy<DragonQualityConfig>(values[1]) : nullptr)
    details.second =
        Colored(row->ColorStr, TextOf("DragonQuality", row->Id, "_dragon_quality_name"));
  return details;
}

std::string QualityName(int32_t quality) {
  return TextOf("DragonQuality", Utils::GetQualityConfig(quality)->Id, "_dragon_quality_name");
}

template <class Row>
std::optional<Details> DetailsOfCompanion(const std::string& id,
                                          std::string (*describeQuality)(int32_t quality),
                                          const char* table, const char* ending) {
  auto row = RowNamedBy<Row>(id);
  if (!row) return {};
  return Details{describeQuality(row->Quality),
                 Colored(row->TextColor, TextOf(table, row->Id, ending))};
}

std::optional<Details> DetailsOf(const ChatMessageItem& message) {
  auto& content = message.MsgContent;
  switch (ChatMessageType(message.MsgType)) {
    case ChatMessageType::EquipmentDrawn: return DetailsOfDraw(content);
    case ChatMessageType::Promotion:
      if (auto rank = RowNamedBy<LevelTaskConfig>(content))
        return Details{TextOf("LevelTaskConfig", rank->Id, "_level_task_desc")};
      return {};
    case ChatMessageType::FairyWon:
      return DetailsOfCompanion<TalentConfig>(content, Utils::StarText, "TalentConfig",
                                              "_talent_name");
    case ChatMessageType::DragonCaptured:
      return DetailsOfCompanion<DragonGenieConfig>(content, QualityName, "DragonGenie",
                                                   "_dragon_genie_name");
    case ChatMessageType::GrandPrize: return Details{Localize("Chat/activity")};
    case ChatMessageType::DragonKingCalled: return Details{};
    default: return {};
  }
}

}  // namespace

std::string EmojiName(int index) { return Format("chat_emoticons{0}", index); }

Look LookOf(const ChatMessageItem& message) {
  auto type = ChatMessageType(message.MsgType);
  if (type == ChatMessageType::CardBought || type == ChatMessageType::CardShown)
    return Look::PrivilegeCard;
  if (type != ChatMessageType::Written) return Look::SystemText;
  for (int i = 0; i < kEmojiCount; ++i)
    if (message.MsgContent == EmojiName(i)) return Look::Emoji;
  return Look::Text;
}

bool IsBlank(const ChatMessageItem& message) {
  return Utils::SpaceDelete(message.MsgContent).empty() && LookOf(message) != Look::PrivilegeCard &&
         ChatMessageType(message.MsgType) != ChatMessageType::DragonKingCalled;
}

std::string GetSystemString(const ChatMessageItem& message) {
  auto& row = Lookup<TextConfig>(message.MsgType);
  if (!row) return "";
  if (ChatMessageType(message.MsgType) == ChatMessageType::Notice) return message.MsgContent;
  auto details = DetailsOf(message);
  if (!details) return "";
  return Format(TextOf("TextConfig", row->Id, "_text_content"), TextAt(row->TextColour, 1),
                TextAt(row->TextColour, 2), Texts::Literal(message.SenderName), details->first,
                details->second);
}

bool ShowsTime(int64_t previous, int64_t time) {
  if (previous == 0) return true;
  TimeType day = Utils::GetTimeType(time);
  if (day == TimeType::Today) return std::abs(time - previous) > kSecondsBetweenTimes;
  return day != Utils::GetTimeType(previous);
}

}  // namespace Chat
