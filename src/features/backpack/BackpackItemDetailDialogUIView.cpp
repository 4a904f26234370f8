#include "features/backpack/BackpackItemDetailDialogUIView.h"

#include "data/DataManager.h"
#include "features/backpack/SlotLine.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Localize.h"
#include "net/commands/Bag.h"
#include "records/Common.h"
#include "records/ItemUsage.h"
#include "records/Player.h"
#include "ui/common/ShowRewardsThen.h"
#include "ui/widgets/ButtonLook.h"

SCREEN_SOURCE(BackpackItemDetailDialogUI)

void BackpackItemDetailDialogUIView::OnShow(Ptr<PropsConfig> item, int64_t owned,
                                            int64_t ownedMaterial) {
  config = item;
  targetCount = owned;
  materialCount = ownedMaterial;
  if (!config) Close();
}

void BackpackItemDetailDialogUIView::OnStart() {
  header->Show(config, targetCount);
  bool isMerge = UsageOf(*config) == ItemUsage::Merge;
  MergeContainer->SetActive(isMerge);
  UseContainer->SetActive(!isMerge);
  UseButton->OnClick([this] { Use(); });
  if (isMerge) BuildMergeView();
}

void BackpackItemDetailDialogUIView::BuildMergeView() {
  auto recipe = RecipeOf(*config);
  MergeIcon->ShowItem(recipe.materialId, 0, true);
  productIcon->ShowItem(config);
  MergeButton->OnClick([this] { Merge(); });
  quantity->OnChange([this](int64_t count) { ShowMergeCount(count); });
  quantity->SetLimit(recipe.ProductsOf(materialCount));
  // The merge may be done although its reply got lost, and a second tap would merge more.
  AddGlobalEvent(EventOf(GameEventDef::EVNET_UPDATE_PROPS, recipe.materialId), [this, recipe] {
    if (Player().GetPropsCount(recipe.materialId) < materialCount) Close();
  });
}

void BackpackItemDetailDialogUIView::ShowMergeCount(int64_t count) {
  int64_t needed = count * RecipeOf(*config).perProduct;
  MergeOwnText->SetText(Localize("Common/already_has", materialCount, needed));
  MergeGetText->SetText(Localize("Common/rewards_amount", count));
  bool isShort = materialCount < needed;
  MergeButton->node->Get<ButtonLook>()->ShowPayable(!isShort);
  auto color = GetValue<Color>(isShort ? "colorShort" : "colorEnough");
  ColorSlotLine(*MergeOwnText.Get(), color, isShort);
  ColorSlotLine(*MergeGetText.Get(), color, isShort);
}

void BackpackItemDetailDialogUIView::Merge() {
  auto recipe = RecipeOf(*config);
  int64_t needed = quantity->Count() * recipe.perProduct;
  if (!GetPropsCountIsMeet(recipe.materialId, needed, true)) return;
  auto close = WhileOpen([this] { Close(); });
  auto showMade = [close](const Ptr<AssertUpdate>& made) mutable {
    close();
    if (made) ShowRewards(List<Ptr<AssertUpdate>>{made});
  };
  Commands::MergeProps(config->Id, quantity->Count(), showMade);
}

void BackpackItemDetailDialogUIView::Use() {
  Commands::UseProps(config->Id, 1, kEmpty, ShowRewardsThen(WhileOpen([this] { Close(); })));
}
