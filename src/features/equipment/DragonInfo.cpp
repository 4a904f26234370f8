/*
 * Fills the card of a piece of equipment and marks how it differs from another piece. Show writes
 * the cell, the name and the values. Compare adds the arrows and fills the rows of lost
 * attributes, but doesn't write the piece's own values, so the card needs Show for the same piece
 * too. The two extra attributes are identified by an index that may differ between the pieces, so
 * helper functions hide their rows or compare them by index.
 */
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

// The parts of the text keys that tell the two kinds of extra attributes apart.
constexpr const char *kSecondary = "_2", *kTertiary = "_1";

struct ExtraAttribute {
  // A negative index means that the piece has no such attribute.
  int32_t index = -1;
  float value = 0;
};

// Fills the row of an extra attribute, or hides it when the piece has none.
void ShowExtraAttribute(DragonSoulInfoAttributeLabel* row, ExtraAttribute extra,
                        const char* family) {
  row->node->SetActive(extra.index >= 0);
  if (extra.index < 0) return;
  // An index of 3 with the family "_2" gives the keys "10004_2_name" and "10004_2_desc".
  std::string entry = std::to_string(extra.index + 10001) + family;
  row->LabelText->SetText(Texts::Get("CharacterAttributes", entry + "_name"));
  row->ValueText->SetText(FloatExtensions::ToPercentage(extra.value));
  if (row->DescText) row->DescText->SetText(Texts::Get("CharacterAttributes", entry + "_desc"));
}

// An attribute that only the other piece has would be lost, so it gets a row of its own.
void CompareExtraAttribute(DragonSoulInfoAttributeLabel* row, DragonSoulInfoAttributeLabel* lostRow,
                           ExtraAttribute extra, ExtraAttribute other, const char* family) {
  // Say the piece has index 2 with 0.05, and the other piece has 0.03. If that is also index 2,
  // 0.05 is compared with 0.03 and lostRow is hidden. If it is index 4, 0.05 is compared with 0
  // and gets an arrow up, while lostRow shows attribute 4 at zero with an arrow down.
  bool isSame = extra.index == other.index;
  row->Compare(extra.value, isSame ? other.value : 0);
  ShowExtraAttribute(lostRow, isSame ? ExtraAttribute() : ExtraAttribute{other.index}, family);
  lostRow->Compare(0, other.value);
}

}  // namespace

void DragonSoulInfoAttributeLabel::Compare(double value, double other) {
  // Equal values hide the arrow, so the state set next doesn't matter then.
  UpDownImg->node->SetActive(value != other);
  UpDownImg->Show(value > other ? "up" : "down");
}

// The piece must not be null here, although the cell alone could show an empty slot.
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
  ShowExtraAttribute(other1, {piece->SecondaryIndex, piece->SecondaryValue}, kSecondary);
  ShowExtraAttribute(other2, {piece->TertiaryIndex, piece->TertiaryValue}, kTertiary);
}

void DragonInfo::Compare(const EquipmentData& piece, const EquipmentData& other) {
  attack->Compare(piece.Attack, other.Attack);
  hp->Compare(piece.Hp, other.Hp);
  defense->Compare(piece.Defense, other.Defense);
  speed->Compare(piece.Speed, other.Speed);
  CompareExtraAttribute(other1, lost1, {piece.SecondaryIndex, piece.SecondaryValue},
                        {other.SecondaryIndex, other.SecondaryValue}, kSecondary);
  CompareExtraAttribute(other2, lost2, {piece.TertiaryIndex, piece.TertiaryValue},
                        {other.TertiaryIndex, other.TertiaryValue}, kTertiary);
}
