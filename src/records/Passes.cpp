#include "records/Passes.h"

#include "engine/base/Utf8.h"
#include "foundation/utils/GlobalNumber.h"

List<std::string> DailyGiftOf(GlobalSetting setting) {
  auto& texts = GlobalTexts(setting);
  if (texts.empty()) return {};
  return {texts[0]};
}

// Each is written "item:count|packs".
std::vector<Passes::PackGift> Passes::PackGifts() {
  std::vector<PackGift> gifts;
  for (auto& text : GlobalTexts(GlobalSetting::SeasonPackGifts)) {
    auto parts = Utf8::Split(text, '|');
    int32_t packs = 0;
    if (parts.size() == 2 && Utf8::ParseNumber(parts[1], packs))
      gifts.push_back({packs, {std::string(parts[0])}});
  }
  return gifts;
}
