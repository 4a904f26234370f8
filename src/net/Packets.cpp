/*
 * Stamps packets before they are sent and masks secrets in packet text. The masking doesn't parse
 * the JSON: FindValue finds where a member's value starts, EndOfValue where it ends, and
 * MaskSecrets replaces what lies between.
 */
#include "net/Packets.h"

#include <algorithm>

#include "engine/base/Random.h"
#include "engine/base/Time.h"

void StampPacket(BasePacket& packet, const std::string& event) {
  packet.Event = event;
  packet.UniqueRandomId = Random::UniqueGuid();
  packet.Timestamp = Time::UnixMilliseconds();
}

namespace {

constexpr const char* kSpace = " \t\r\n";

// Returns the position of the value of the next JSON member with that name.
size_t FindValue(const std::string& text, std::string_view name, size_t from) {
  // Setting bit 32 makes the two cases of a letter equal.
  auto sameLetter = [](char a, char b) { return (a | 32) == (b | 32); };
  while (true) {
    auto found = std::search(text.begin() + from, text.end(), name.begin(), name.end(), sameLetter);
    if (found == text.end()) return text.npos;
    from = found - text.begin() + name.size();
    size_t colon = text.find_first_not_of(kSpace, from);
    if (colon == text.npos) return colon;
    // Without a colon this was a value that equals the name, so the search goes on.
    if (text[colon] == ':') return text.find_first_not_of(kSpace, colon + 1);
  }
}

size_t EndOfValue(const std::string& text, size_t at) {
  if (text[at] != '"') return std::min(text.find_first_of(",}]", at), text.size());
  // A backslash also skips the next character, so an escaped quote doesn't end the string.
  for (++at; at < text.size() && text[at] != '"'; ++at) at += text[at] == '\\';
  return std::min(at + 1, text.size());
}

}  // namespace

std::string MaskSecrets(std::string packet) {
  // The quotes are part of the names, so "Token" doesn't match inside "AccessToken".
  for (auto* name : {R"("AccessToken")", R"("Password")", R"("Token")", R"("SessionId")"}) {
    size_t at = 0;
    while ((at = FindValue(packet, name, at)) != packet.npos)
      packet.replace(at, EndOfValue(packet, at) - at, "***");
  }
  return packet;
}
