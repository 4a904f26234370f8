#include "features/chat/ChatRows.h"

#include <algorithm>
#include <cctype>
#include <cmath>

#include "data/DataManager.h"
#include "engine/base/Log.h"
#include "engine/base/Preferences.h"
#include "engine/base/Texts.h"
#include "engine/base/Utf8.h"
#include "engine/net/Http.h"
#include "engine/ui/Views.h"
#include "features/backpack/BackpackPropsGuideUIView.h"
#include "foundation/BuildSettings.h"
#include "foundation/config/Hero.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Times.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/Privileges.h"
#include "records/services/Translation.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(ChatTimeView)
COMPONENT_SOURCE(BubbleText)
COMPONENT_SOURCE(ChatTextView)
COMPONENT_SOURCE(ChatEmojiItemView)
COMPONENT_SOURCE(ChatRightCardView)

namespace {

constexpr int32_t kFirstRank = 20001;
constexpr float kHiddenTimeHeight = 18;
constexpr double kTranslationTimeout = 10;  // seconds

struct PrivilegeCard {
  int32_t id;
  const char *sprite, *shopPage;
};
constexpr PrivilegeCard kPrivilegeCards[] = {{701, "shop_card_month_1", "Monthly Card"},
                                             {702, "shop_card_month_2", "Monthly Card"},
                                             {711, "shop_card_life_1", "Lifetime Card"},
                                             {712, "shop_card_life_2", "Lifetime Card"},
                                             {713, "shop_card_life_3", "Lifetime Card"}};

// The message stays as it is, and the player may try again.
void TellFailure(const std::string& error) {
  Log::Warning("Error: {}", error);
  Toast::Show("Chat/not_translated");
}

// Only the language screen stores it, and many players never open that.
std::string LanguageOfTranslations() {
  std::string chosen = Preferences::GetText("CurrentShortNameLanguage");
  return chosen.empty() ? Texts::Selected() : chosen;
}

// Tells by the letters whether a line can be translated into that language.
bool IsForeign(std::string_view text) {
  constexpr char32_t kFirstAfterLatin = 0x370, kSigns[][2] = {{0x2000, 0x2BFF},
                                                              {0x3000, 0x303F},
                                                              {0xFE00, 0xFE0F},
                                                              {0xFF00, 0xFF20},
                                                              {0x1F000, 0x1FFFF}};
  bool hasLatin = false, hasHan = false, hasOthers = false;
  for (size_t at = 0; at < text.size();) {
    char32_t letter = Utf8::Next(text, at);
    auto isAmong = [letter](auto& range) { return letter >= range[0] && letter <= range[1]; };
    if (letter < kFirstAfterLatin) {
      hasLatin |= letter >= 0xC0 || std::isalpha(int(letter));
    } else if ((letter >= 0x3400 && letter <= 0x9FFF) || (letter >= 0x20000 && letter <= 0x3FFFF)) {
      hasHan = true;
    } else {
      hasOthers |= std::ranges::none_of(kSigns, isAmong);
    }
  }
  return LanguageOfTranslations() == "zh" ? !hasHan && (hasLatin || hasOthers)
                                          : hasHan || hasOthers;
}

bool IsOwn(const ChatMessageItem& item) { return item.MsgSender == Player().RoleId; }

const char* RowViewOf(const ChatMessageItem& item) {
  bool isOwn = IsOwn(item);
  switch (Chat::LookOf(item)) {
    case Chat::Look::PrivilegeCard: return isOwn ? "ChatMyRightCardView" : "ChatOtherRightCardView";
    case Chat::Look::SystemText: return "ChatSystemTextView";
    case Chat::Look::Emoji: return isOwn ? "ChatOfMyEmojiView" : "ChatOfOthersEmojiView";
    default: return isOwn ? "ChatOfMyTextView" : "ChatOfOthersTextView";
  }
}

}  // namespace

void ChatTimeView::SetTimeText(int64_t preTimestamp, int64_t inputTimestamp) {
  if (!Chat::ShowsTime(preTimestamp, inputTimestamp)) return hideTime();
  TimeText->SetText(Utils::CompareTimestamps(inputTimestamp));
}

void ChatTimeView::hideTime() {
  node->SetSize(1, kHiddenTimeHeight);
  TimeText->node->SetActive(false);
}

void ChatRow::Add(const ChatMessageItem& item, Node* page) {
  auto* row = Views::Make(RowViewOf(item), page)->Get<ChatRow>();
  if (row->Avatar) row->ShowSender(item);
  row->setContent(item);
}

void ChatRow::ShowSender(const ChatMessageItem& item) {
  RoleNameText->SetText(Texts::Literal(item.SenderName));
  if (auto& rank = Lookup<LevelTaskConfig>(std::max(item.SenderLevelTaskId, kFirstRank)))
    TitleText->SetText(Utils::TextOf("LevelTaskConfig", rank->Id, "_level_task_desc"));
  wornTitle->Show(IsOwn(item) ? Player().Title : item.Title);
  Avatar->SetRoleId(item.MsgSender);
  if (IsOwn(item)) return Avatar->UpdateUIWithMyData();
  Avatar->ShowFace(item);
}

float BubbleText::OnMeasure(int axis) {
  return axis == 0 ? std::ceil(PreferredSize(widest).x) + 1 : Text::OnMeasure(axis);
}

void ChatTextView::setContent(const ChatMessageItem& item) {
  if (Chat::LookOf(item) == Chat::Look::SystemText)
    return ContentText->SetText(Chat::GetSystemString(item));
  written = item.MsgContent;
  ContentText->SetText(Texts::Literal(written));
  if (!translateBtn) return;
  translateBtn->node->SetActive(!BuildSettings.translateUrl.empty() && IsForeign(written));
  translateBtn->OnClick([this] { TranslateText(); });
  translateBtnBack->OnClick([this] { ShowTranslation(false); });
}

void ChatTextView::TranslateText() {
  TranslateChat chatData{written, "auto", LanguageOfTranslations()};
  translateBtn->BeginWait();
  Net::Fetch({.url = BuildSettings.translateUrl,
              .body = Json::Write(chatData),
              .contentType = "application/json",
              .timeout = kTranslationTimeout},
             this, [this](const HttpReply& reply) { ApplyTranslation(reply); });
}

// A row keeps its first translation.
void ChatTextView::ApplyTranslation(const HttpReply& reply) {
  translateBtn->EndWait();
  if (isTranslated) return ShowTranslation(true);
  if (!reply) return TellFailure(reply.error);
  TranslationResponse response;
  std::vector<std::string> ignored;
  if (!Json::Read(reply.text, response, {.problems = &ignored}) || response.translatedText.empty())
    return TellFailure("the translation has no text");
  isTranslated = true;
  ShowTranslation(true);
  translateText->SetText(Texts::Literal(response.translatedText));
}

void ChatTextView::ShowTranslation(bool shown) {
  ContentText->node->SetActive(!shown);
  translateBtn->node->SetActive(!shown);
  translateText->node->SetActive(shown);
  translateBtnBack->node->SetActive(shown);
}

void ChatRightCardView::setContent(const ChatMessageItem& item) {
  auto known = std::ranges::find(kPrivilegeCards, item.Privilege, &PrivilegeCard::id);
  bool isKnown = known != std::end(kPrivilegeCards);
  if (ChatMessageType(item.MsgType) == ChatMessageType::CardBought) {
    card->node->SetActive(isKnown);
    if (isKnown) {
      card->SetSprite(known->sprite);
      cardName->SetText(Cards::NameOf(known->id));
    }
  }
  if (!GoBtn || !isKnown) return;
  GoBtn->OnClick([page = known->shopPage] { BackpackPropsGuideUIView::OpenPrivileges(page); });
}
