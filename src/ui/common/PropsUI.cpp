#include "ui/common/PropsUI.h"

#include <fmt/format.h>

#include "data/DataManager.h"
#include "engine/anim/Tween.h"
#include "engine/base/Utf8.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "records/Battle.h"
#include "records/Equipment.h"
#include "records/Lookup.h"
#include "ui/UIManager.h"

namespace {

constexpr int32_t kRareQuality = 5;     // from here on cells glow
constexpr int32_t kUsageWithLevel = 8;  // such items have a level in place of a count

std::string NameOf(int32_t itemId) {
  return Utils::TextOf("ItemAttributes", itemId, "_items_attribute_name");
}

}  // namespace

void PropsUI::Init(const Ptr<PropsConfig>& item, int64_t count, bool canShowDetail) {
  Show(item, count, count < 1 ? "" : Utils::NumberToString(count), canShowDetail);
}

void PropsUI::Init2(const Ptr<PropsConfig>& item, int64_t count, bool canShowDetail) {
  Show(item, count, Utils::NumberToString(count), canShowDetail);
}

void PropsUI::Init(int32_t itemId, int64_t count, bool canShowDetail) {
  Init(Lookup<PropsConfig>(itemId), count, canShowDetail);
}

void PropsUI::Show(const Ptr<PropsConfig>& item, int64_t count, const std::string& countText,
                   bool canShowDetail) {
  shown = item;
  // The server may know items that these tables don't.
  if (!item) return Init("icon_question", "cell_stone", countText, "");
  Init(item->Icon, item->Border, countText, NameOf(item->Id), "", item->Id);
  if (!canShowDetail) return;
  OnTap([this, item, count] {
    UIManager::Instance().OpenScreen("BackpackItemDetailPopupUIContext",
                                     Arguments::Of(item, Ref<Node>(node), count));
  });
}

void PropsUI::Init(const BattleReward& reward) {
  auto& item = Lookup<PropsConfig>(reward.itemId);
  std::string count = Utils::NumberToString(reward.itemCount);
  if (item && item->UsageType == kUsageWithLevel) {
    std::string values = TextAt(item->Value, 3);
    count = "Lv" + values.substr(values.find(':') + 1);
  }
  Init(reward.itemIcon, reward.itemBg, count,
       reward.name.empty() ? NameOf(reward.itemId) : reward.name, reward.extraIcon, reward.itemId,
       reward.nameColor);
}

void PropsUI::Init(const Ptr<EquipmentData>& piece, bool canShowDetail) {
  Init(piece->getIconBgQuality(), piece->getQualityBgName(),
       piece->Level < 1 ? "" : fmt::format("Lv{}", piece->Level), piece->getEqiuoNameByQuality());
  ShowQuality(piece->Quality);
  if (!canShowDetail) return;
  OnTap([this, piece] {
    UIManager::Instance().OpenScreen("EquipmentItemDetailPopupUIContext",
                                     Arguments::Of(piece, Ref<Node>(node)));
  });
}

void PropsUI::Init(const std::string& iconKey, const std::string& borderKey,
                   const std::string& count, const std::string& name, const std::string& extraIcon,
                   int32_t itemId, const std::string& nameColor) {
  icon->SetSprite(iconKey);
  border->SetSprite(borderKey);
  border->node->SetActive(!borderKey.empty());
  TopRightIcon->SetSprite(extraIcon);
  TopRightIcon->node->SetActive(!extraIcon.empty());
  int64_t number = 0;
  ShowCount(Utf8::ParseNumber(count, number) ? Utils::NumberToString(number) : count);
  ShowName(name);
  auto item = itemId > 0 ? Lookup<PropsConfig>(itemId) : nullptr;
  ShowQuality(item ? item->RareType : 0);
  FragmentIcon->SetActive(item && item->IsFragment);
  if (Name && !nameColor.empty()) Name->SetColor(Utils::ToColor(nameColor));
}

PropsUI* PropsUI::AddTo(Node* list) const {
  Node* cell = node->Clone(list);
  cell->SetActive(true);
  cell->SetLocalScale(0);
  Tween::Scale(cell, 1, 0.22f).Ease(Ease::OutBack).Delay(0.06f * float(cell->Index() - 1));
  return cell->Get<PropsUI>();
}

void PropsUI::ShowCount(const std::string& count) {
  text->SetText(count);
  text->node->SetActive(!count.empty());
}

void PropsUI::ShowName(const std::string& name) {
  if (!Name) return;
  Name->SetText(name);
  Name->node->SetActive(!name.empty());
}

void PropsUI::RefreshCount() {
  ShowCount(Utils::NumberToString(shown ? DataManager::Instance().GetPropsCount(shown->Id) : 0));
}

void PropsUI::StarCount(int32_t count) {
  for (int i = 0; i < stars->ChildCount(); ++i) stars->Child(i)->SetActive(i < count);
}

void PropsUI::ShowQuality(int32_t quality) {
  auto row = quality > 0 ? Utils::GetQualityConfig(quality) : nullptr;
  StarCount(row ? row->StarCount : 0);
  Color color = row ? Utils::ToColor(row->ColorStr) : Color();
  if (Name) Name->SetColor(color);
  AnimSkel->node->Get<Image>()->SetColor(color);
  rare = quality >= kRareQuality && border->node->ActiveSelf();
  ShowGlow();
}

void PropsUI::ShowGlow() {
  AnimSkel->node->SetActive(rare);
  AnimSkel2->node->SetActive(rare);
  if (!rare) return;
  AnimSkel->Play("paomadeng_4", fixedTime);
  AnimSkel2->Play("paomadeng_prop", fixedTime);
}

void PropsUI::OnTap(std::function<void()> showDetail) {
  auto* button = node->GetOrAdd<Button>();
  button->RemoveClick(detailTap);
  detailTap = button->OnClick(std::move(showDetail));
}
