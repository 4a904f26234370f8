#include "features/kingdom/panels/UseItemConfirmDialogUIView.h"

#include "data/DataManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "ui/widgets/OwnedText.h"

SCREEN_SOURCE(UseItemConfirmDialogUI)

void UseItemConfirmDialogUIView::OnShow(Ptr<PropsConfig> item) { propsConfig = std::move(item); }

void UseItemConfirmDialogUIView::OnStart() {
  if (!propsConfig) return Close();
  int32_t id = propsConfig->Id;
  propsItem->ShowItem(propsConfig, 1, true);
  itemName->SetText(Utils::TextOf("ItemAttributes", id, "_items_attribute_name"));
  description->SetText(Utils::TextOf("ItemAttributes", id, "_items_attribute_desc"));
  ShowOwned(ownAmmont, id);

  quantity->OnChange(
      [this](int64_t count) { sliderAmmount->SetText(Localize("Common/quantity", count)); });
  Shows(EventOf(GameEventDef::EVNET_UPDATE_PROPS, id),
        [this, id] { quantity->SetLimit(DataManager::Instance().GetPropsCount(id)); });
  UseBtn->OnClick([this] { Use(); });
}

void UseItemConfirmDialogUIView::Use() {
  callBack(int32_t(quantity->Count()));
  Close();
}
