/*
 * Lets the player choose how many of an owned item to use. The slider holds the chosen amount: the
 * buttons move it, the text follows it, and Use hands its value to the caller's callback before
 * closing.
 */
#include "features/guildwar/panels/UseItemConfirmDialogUIView.h"

#include <algorithm>

#include "data/DataManager.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"

SCREEN_SOURCE(UseItemConfirmDialogUI)

namespace {

// Above this a slider's float would skip whole numbers.
constexpr int64_t kMostAtOnce = 1 << 24;

}  // namespace

void UseItemConfirmDialogUIView::OnShow(Ptr<PropsConfig> item) { propsConfig = std::move(item); }

void UseItemConfirmDialogUIView::OnStart() {
  if (!propsConfig) return Close();
  int32_t id = propsConfig->Id;
  int64_t owned = DataManager::Instance().GetPropsCount(id);
  propsItem->ShowItem(propsConfig, 1, true);
  itemName->SetText(Utils::TextOf("ItemAttributes", id, "_items_attribute_name"));
  description->SetText(Utils::TextOf("ItemAttributes", id, "_items_attribute_desc"));
  ownAmmont->SetText(Format("{0} {1}", Localize("Common/owned"), owned));

  // Someone who owns 20,000,000 can choose up to 16,777,216 at once. The cap also keeps the casts
  // to int32_t below within range.
  slider->SetRange(0, float(std::min(owned, kMostAtOnce)));
  slider->OnChange([this](float) { ShowAmount(); });
  // Writes the first text without waiting for the slider to change.
  ShowAmount();
  IncreaseBtn->OnClick([this] { slider->SetValue(slider->Value() + 1); });
  DecreaseBtn->OnClick([this] { slider->SetValue(slider->Value() - 1); });
  UseBtn->OnClick([this] { Use(); });
}

void UseItemConfirmDialogUIView::ShowAmount() {
  sliderAmmount->SetText(Localize("Common/quantity", int32_t(slider->Value())));
}

void UseItemConfirmDialogUIView::Use() {
  callBack(int32_t(slider->Value()));
  Close();
}
