#include "ui/common/PropsCells.h"

#include "engine/base/Format.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Numbers.h"
#include "records/Equipment.h"
#include "records/Lookup.h"

COMPONENT_SOURCE(PropsWithAnim)
COMPONENT_SOURCE(PropsWithAnimNoName)
COMPONENT_SOURCE(EquipmentPropsItem)

void PropsCell::OnBind() {
  ElementHost::OnBind();
  AddBtn = node->GetOrAdd<Button>();
}

void PropsCell::ShowEmpty() {
  auto* cell = node->Get<PropsUI>();
  cell->Show(CellContent{});
  cell->ShowQuality(0);
  EmptyContainer->SetActive(true);
}

PropsUI& PropsCell::ShowFilled() {
  EmptyContainer->SetActive(false);
  return *node->Get<PropsUI>();
}

void PropsWithAnim::SetData(int32_t id, int64_t count) {
  SelectedId = id;
  auto& item = Lookup<PropsConfig>(id);
  ShowFilled().ShowItem(item, count, true);
  if (item) NameText->SetColor(Utils::ToColor(item->TxtColor));
}

void PropsWithAnim::SetPlain(int32_t id, int64_t count) {
  SetData(id, count);
  node->Get<PropsUI>()->ShowQuality(0);
  node->Find("border")->Get<Image>()->SetSprite("firstrecharge_bg_01");
  NameText->node->SetActive(false);
}

void PropsWithAnim::SetAdd(List<std::string> choices) {
  props = std::move(choices);
  ShowEmpty();
}

void PropsWithAnimNoName::SetData(int32_t id, int64_t count) {
  SelectedId = id;
  SelectedIdCount = count;
  ShowFilled().ShowItem(id, count);
}

void PropsWithAnimNoName::SetAdd(std::function<void()> action) {
  ShowEmpty();
  PropClickListener->RemoveAllClicks();
  PropClickListener->OnClick(std::move(action));
}

std::string PropsWithAnimNoName::GetSelectedId() const {
  return SelectedId ? Format("{0},{1}", SelectedId, SelectedIdCount) : "";
}

void EquipmentPropsItem::SetData(const Ptr<EquipmentData>& piece) {
  AnimName(piece ? piece->getAnimBgName() : "");
  if (!piece) return ShowEmpty();
  ShowFilled().ShowPiece(piece, true);
}

void EquipmentPropsItem::AnimName(const std::string& name) {
  light->node->SetActive(!name.empty());
  if (!name.empty()) light->State().Play(0, name, true);
}
