#include "features/equipment/DragonInfo.h"

#include "engine/base/Texts.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/TableTexts.h"
#include "records/Equipment.h"

COMPONENT_SOURCE(DragonSoulInfoAttributeLabel)
COMPONENT_SOURCE(DragonInfo)

namespace {

// Fills the row of a secondary or tertiary attribute, or hides it when the piece has none. `family`
// is the part of the text keys that tells the two kinds apart.
void ShowExtraAttribute(DragonSoulInfoAttributeLabel* row, int32_t index, float value,
                        const char* family) {
  row->node->SetActive(index >= 0);
  if (index < 0) return;
  std::string entry = std::to_string(index + 10001) + family;
  row->LabelText->SetText(Texts::Get("CharacterAttributes", entry + "_name"));
  row->ValueText->SetText(FloatExtensions::ToPercentage(value));
  if (row->DescText) row->DescText->SetText(Texts::Get("CharacterAttributes", entry + "_desc"));
}

}  // namespace

void DragonSoulInfoAttributeLabel::Compare(double value, double other) {
  UpDownImg->node->SetActive(value != other);
  UpDownImg->Show(value > other ? "up" : "down");
}

void DragonInfo::Show(const Ptr<EquipmentData>& piece) {
  dragonItem->Show(piece);
  EquipmentClassName->SetText(TranslateCell(piece->getConfig()->Name));
  dragonName->SetText(
      Localize("Common/tagged", piece->getQualityName(), piece->getEqiuoNameByQuality()));
  dragonName->SetColor(piece->getQualityColor());
  attack->ValueText->SetText(Utils::NumberToString(piece->Attack));
  hp->ValueText->SetText(Utils::NumberToString(piece->Hp));
  defense->ValueText->SetText(Utils::NumberToString(piece->Defense));
  speed->ValueText->SetText(Utils::NumberToString(piece->Speed));
  ShowExtraAttribute(other1, piece->SecondaryIndex, piece->SecondaryValue, "_2");
  ShowExtraAttribute(other2, piece->TertiaryIndex, piece->TertiaryValue, "_1");
}

void DragonInfo::Compare(const EquipmentData& piece, const EquipmentData& other) {
  attack->Compare(piece.Attack, other.Attack);
  hp->Compare(piece.Hp, other.Hp);
  defense->Compare(piece.Defense, other.Defense);
  speed->Compare(piece.Speed, other.Speed);
}
