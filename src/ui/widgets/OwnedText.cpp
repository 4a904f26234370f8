#include "ui/widgets/OwnedText.h"

#include "data/DataManager.h"
#include "engine/ui/Text.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"

namespace {

void ShowCount(Text* text, int32_t itemId, std::string (*print)(const std::string& count)) {
  auto show = [=] {
    text->SetText(print(Utils::NumberToString(DataManager::Instance().GetPropsCount(itemId))));
  };
  show();
  Events.Register(EventOf(GameEventDef::EVNET_UPDATE_PROPS, itemId), text, show);
}

}  // namespace

void ShowOwned(Text* text, int32_t itemId) {
  ShowCount(text, itemId, [](const std::string& count) {
    return Localize("Common/labelled", Localize("Common/owned"), count);
  });
}

void ShowYouHave(Text* text, int32_t itemId) {
  ShowCount(text, itemId,
            [](const std::string& count) { return Localize("Common/you_have", count); });
}
