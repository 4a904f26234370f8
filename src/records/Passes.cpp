#include "records/Passes.h"

#include "engine/base/Utf8.h"
#include "foundation/config/Progress.h"
#include "records/Lookup.h"

List<std::string> DailyGiftOf(int32_t globalRow) {
  auto& row = Lookup<GameGlobalConfig>(globalRow);
  if (!row || row->Value.empty()) return {};
  return {row->Value[0]};
}

// Each is written "item:count|packs".
std::vector<Passes::PackGift> Passes::PackGifts() {
  constexpr int32_t kPackGiftsRow = 26;
  std::vector<PackGift> gifts;
  auto& row = Lookup<GameGlobalConfig>(kPackGiftsRow);
  if (!row) return gifts;
  for (auto& text : row->Value) {
    auto parts = Utf8::Split(text, '|');
    int32_t packs = 0;
    if (parts.size() == 2 && Utf8::ParseNumber(parts[1], packs))
      gifts.push_back({packs, {std::string(parts[0])}});
  }
  return gifts;
}
