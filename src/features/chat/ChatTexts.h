#pragma once

#include <string>

#include "records/Chat.h"

// How messages read, on the chat screen and on the strip.
namespace Chat {

constexpr int kEmojiCount = 30;

enum class Look { Text, Emoji, PrivilegeCard, SystemText };

std::string EmojiName(int index);
Look LookOf(const ChatMessageItem& message);
// Returns whether the chat screen leaves the message out.
bool IsBlank(const ChatMessageItem& message);

// Empty for an unknown type, and when a row that the message names is missing.
std::string GetSystemString(const ChatMessageItem& message);

// Returns whether a message has its time above it. For the first one `previous` is 0.
bool ShowsTime(int64_t previous, int64_t time);

}  // namespace Chat
