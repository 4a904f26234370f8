#include "ui/common/PropsUI.h"

#include <fmt/format.h>

#include <algorithm>

#include "data/DataManager.h"
#include "engine/anim/Tween.h"
#include "engine/base/Utf8.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/TableTexts.h"
#include "records/Battle.h"
#include "records/Equipment.h"
#include "records/Lookup.h"
#include "ui/UIManager.h"

COMPONENT_SOURCE(PropsUI)

namespace {

constexpr int32_t kRareQuality = 5;     // cells glow from this quality on
constexpr int32_t kUsageWithLevel = 8;  // such items show a level in place of a count

}  // namespace

CellContent CellContent::Of(const BattleReward& reward) {
  return {.icon = reward.itemIcon,
          .border = reward.itemBg,
          .count = std::to_string(reward.itemCount),
          .name = reward.name.empty() ? ItemNameOf(reward.itemId) : reward.name,
          .extraIcon = reward.extraIcon,
          .itemId = reward.itemId,
          .nameColor = reward.nameColor};
}

void PropsUI::ShowItem(const Ptr<PropsConfig>& item, int64_t count, bool canShowDetail) {
  ShowStock(item, count, canShowDetail);
  if (count < 1 || (item && ItemNameOf(item->Id).empty())) ShowCount("");
}

void PropsUI::ShowItem(int32_t itemId, int64_t count, bool canShowDetail) {
  ShowItem(Lookup<PropsConfig>(itemId), count, canShowDetail);
}

void PropsUI::ShowStock(const Ptr<PropsConfig>& item, int64_t count, bool canShowDetail) {
  shownItem = item;
  Show(CellContent{.icon = item ? item->Icon : kUnknownIcon,
                   .border = item ? item->Border : kUnknownBorder,
                   .count = std::to_string(count),
                   .name = item ? ItemNameOf(item->Id) : ""});
  ShowQuality(item ? item->RareType : 0);
  FragmentIcon->SetActive(item && item->IsFragment);
  if (!item || !canShowDetail) return;
  SetTapHandler([this, item, count] {
    UIManager::Instance().OpenScreen("BackpackItemDetailPopupUIContext",
                                     Arguments::Of(item, Ref<Node>(node), count));
  });
}

void PropsUI::ShowReward(const BattleReward& reward) {
  CellContent content = CellContent::Of(reward);
  auto item = reward.itemId > 0 ? Lookup<PropsConfig>(reward.itemId) : nullptr;
  if (item && item->UsageType == kUsageWithLevel) {
    std::string values = TextAt(item->Value, 3);
    int32_t level = 0;
    if (Utf8::ParseNumber(values.substr(values.find(':') + 1), level))
      content.count = Utils::LevelText(level);
  }
  Show(content);
}

void PropsUI::ShowPiece(const Ptr<EquipmentData>& piece, bool canShowDetail) {
  Show(CellContent{.icon = piece->getIconBgQuality(),
                   .border = piece->getQualityBgName(),
                   .count = piece->Level < 1 ? "" : Utils::LevelText(piece->Level),
                   .name = piece->getEqiuoNameByQuality()});
  ShowQuality(piece->Quality);
  if (!canShowDetail) return;
  SetTapHandler([this, piece] {
    UIManager::Instance().OpenScreen("EquipmentItemDetailPopupUIContext",
                                     Arguments::Of(piece, Ref<Node>(node)));
  });
}

void PropsUI::Show(const CellContent& content) {
  SetTapHandler(nullptr);
  bare = false;
  icon->SetSprite(content.icon);
  icon->node->SetLocalScale(1);
  border->SetSprite(content.border);
  border->node->SetActive(!content.border.empty());
  TopRightIcon->SetSprite(content.extraIcon);
  TopRightIcon->node->SetActive(!content.extraIcon.empty());
  int64_t number = 0;
  ShowCount(Utf8::ParseNumber(content.count, number) ? Utils::NumberToString(number)
                                                     : content.count);
  auto item = content.itemId > 0 ? Lookup<PropsConfig>(content.itemId) : nullptr;
  FragmentIcon->SetActive(item && item->IsFragment);
  if (Name) {
    Name->SetText(content.name);
    Name->node->SetActive(!content.name.empty());
  }
  // Without an item's quality to go by, the glow stays as it is.
  if (Name && !content.nameColor.empty()) {
    Name->SetColor(Utils::ToColor(content.nameColor));
  } else if (content.itemId > 0) {
    ShowQuality(item ? item->RareType : 0);
  }
}

void PropsUI::ShowAsBareIcon() {
  bare = true;
  icon->node->SetLocalScale(0.8f);
  ShowGlow();
}

PropsUI* PropsUI::AddTo(Node* list) const {
  constexpr int kSeenAtOnce = 12;  // cells further down wait no longer than the last of these
  Node* cell = node->Clone(list);
  cell->SetActive(true);
  cell->SetLocalScale(0);
  Tween::Scale(cell, 1, 0.22f)
      .Ease(Ease::OutBack)
      .Delay(0.06f * float(std::min(cell->Index() - 1, kSeenAtOnce)));
  return cell->Get<PropsUI>();
}

void PropsUI::ShowCount(const std::string& count) {
  text->SetText(count);
  text->node->SetActive(!count.empty());
}

void PropsUI::RefreshCount() {
  int64_t count = shownItem ? DataManager::Instance().GetPropsCount(shownItem->Id) : 0;
  ShowCount(Utils::NumberToString(count));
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
  glows = quality >= kRareQuality;
  ShowGlow();
}

void PropsUI::ShowGlow() {
  AnimSkel->node->SetActive(glows && !bare);
  AnimSkel2->node->SetActive(glows);
  if (!glows) return;
  AnimSkel->Play("paomadeng_4", fixedTime);
  AnimSkel2->Play("paomadeng_prop", fixedTime);
}

// Lists reuse their cells, so the handler for the item before has to go.
void PropsUI::SetTapHandler(std::function<void()> handler) {
  if (tapHandler) node->Get<Button>()->RemoveClick(std::exchange(tapHandler, 0));
  if (handler) tapHandler = node->GetOrAdd<Button>()->OnClick(std::move(handler));
}
