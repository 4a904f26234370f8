#include "features/dragons/DragonSkillLists.h"

#include "features/dragons/DragonDetailPopups.h"
#include "features/dragons/DragonTexts.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Dragons.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "records/Lookup.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(DragonSkillItem)
SCREEN_SOURCE(DragonSkillDetailUI)
SCREEN_SOURCE(DragonSkillLevelDetailUI)

namespace {

constexpr int32_t kEntryQualities = 3, kSkillLevels = 5;

// `pattern` names a column by the entry's quality.
template <class Value>
const Value& ColumnOf(const DragonSkillItem::Entry& entry, std::string_view pattern) {
  return Utils::GetPropertyValueByReflection<Value>(*entry.row, Format(pattern, entry.quality));
}

}  // namespace

void DragonSkillItem::OnCreate() {
  ClickListener->OnClick([this] { OpenBubble(); });
}

void DragonSkillItem::Show(const Entry& entry) {
  shown = entry;
  LvText->SetText(Utils::LevelText(entry.row->MaxLevel));
  SkillName->SetText(Dragons::EntryName(*entry.row));
  Background->SetSprite(ColumnOf<std::string>(entry, "Quality{0}Background"));
  icon->SetSprite(ColumnOf<std::string>(entry, "Quality{0}BonusIcon"));
}

void DragonSkillItem::OpenBubble() {
  auto& row = *shown.row;
  float value = ColumnOf<float>(shown, "Quality{0}") * float(row.MaxLevel);
  UIManager::Instance().Open<DargonSkillDetailPopupUIContext>(
      Ref<Node>(node), Dragons::EntryName(row), Dragons::EntryText(row, value), row.MaxLevel);
}

void DragonSkillDetailUIView::ShowDetailPopup(const std::string& text) { Toast::ShowToast(text); }

void DragonSkillDetailUIView::OnStart() {
  std::vector<DragonSkillItem::Entry> all;
  for (int32_t quality = 1; quality <= kEntryQualities; ++quality)
    for (auto& row : ConfigManager::Instance().GetList<DragonAttributeEntryConfig>())
      all.push_back({row, quality});
  entries.Show(all);
}

// A level that the kind lacks has no row.
void DragonSkillLevelDetailUIView::OnShow(int32_t kindId) {
  auto& kind = Lookup<DragonGenieConfig>(kindId);
  if (!kind) return Close();
  for (int32_t step = 0; step < kSkillLevels; ++step) {
    Node* unlockText = node->Find(Format("level{0}UnlockText", step + 1));
    bool exists = size_t(step) < kind->SkillLevels.size();
    unlockText->Parent()->SetActive(exists);
    if (!exists) continue;
    node->Find(Format("level{0}Text", step + 1))->Get<Text>()->SetText(Utils::LevelText(step + 1));
    int32_t needed = kind->SkillLevels[size_t(step)];
    unlockText->Get<Text>()->SetText(needed == 1
                                         ? Localize("Dragon/dragon_unlock_des")
                                         : Localize("Dragon/dragon_level_unlock_des", needed));
    node->Find(Format("level{0}SkilldescText", step + 1))
        ->Get<Text>()
        ->SetText(Dragons::SkillText(kind->Id,
                                     kind->SkillAttackInit + kind->SkillAttackAdd * float(step),
                                     kind->SkillAttackInit2 + kind->SkillAttackAdd2 * float(step)));
  }
}
