#include "foundation/utils/Base64.h"

#include <fmt/format.h>
#include <openssl/evp.h>

#include <algorithm>

#include "engine/base/Utf8.h"

namespace {

auto* Bytes(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }
auto* Bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

}  // namespace

std::string Base64::Encode(std::string_view text) {
  std::string encoded((text.size() + 2) / 3 * 4 + 1, 0);  // a zero comes last
  encoded.resize(size_t(EVP_EncodeBlock(Bytes(encoded), Bytes(text), int(text.size()))));
  return encoded;
}

std::string Base64::Decode(std::string_view text) {
  std::string decoded(text.size() / 4 * 3, 0);
  int size = EVP_DecodeBlock(Bytes(decoded), Bytes(text), int(text.size()));
  auto filling = std::count(text.end() - std::min<size_t>(text.size(), 2), text.end(), '=');
  decoded.resize(size_t(std::max<ptrdiff_t>(size - filling, 0)));
  return decoded;
}

std::string Base64::GetMd5Str(std::string_view text) {
  unsigned char digest[16];
  EVP_Digest(text.data(), text.size(), digest, nullptr, EVP_md5(), nullptr);
  return fmt::format("{:02x}", fmt::join(digest, ""));
}

std::string Base64::ToUTF8string(std::string_view text) {
  std::string repaired;
  for (size_t at = 0; at < text.size();) Utf8::Append(repaired, Utf8::Next(text, at));
  return repaired;
}
