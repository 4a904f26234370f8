#include "ui/widgets/OwnedText.h"

#include "data/DataManager.h"
#include "engine/ui/Text.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"

void ShowOwned(Text* text, int32_t itemId) {
  auto show = [text, itemId] {
    int64_t owned = DataManager::Instance().GetPropsCount(itemId);
    text->SetText(
        Localize("Common/labelled", Localize("Common/owned"), Utils::NumberToString(owned)));
  };
  show();
  Events.Register(EventOf(GameEventDef::EVNET_UPDATE_PROPS, itemId), text, show);
}
