#include "features/runes/RuneCells.h"

#include "data/DataManager.h"
#include "engine/base/Format.h"
#include "foundation/config/Dragons.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "records/Lookup.h"
#include "records/Player.h"

COMPONENT_SOURCE(RuneStoneEquip)
COMPONENT_SOURCE(RuneInscriptItem)

const Symbol::SymbolData& OwnRunes() {
  static const Symbol::SymbolData none;
  auto& runes = Player().SymbolData;
  return runes ? *runes : none;
}

std::string RuneName(int32_t id) { return Utils::TextOf("SymbolConfig", id, "_symbol_name"); }

std::string DescribeInscription(const InscriptConfig& row) {
  return Format("{0}\n{1}+{2:P}", Utils::TextOf("InscriptConfig", row.Id, "_inscript_name"),
                Utils::TextOf("InscriptConfig", row.GemType, "_inscript_common_name"),
                row.BaseAttribute);
}

void ShowQualityBadge(Image* image, int32_t quality) {
  image->SetSprite(Format("genie_lv_0{0}", quality - 1));
  image->SetNativeSize();
}

void RuneStoneEquip::SetData(const SymbolConfig& row, int32_t starAdded) {
  auto rune = OwnRunes().GetSymbolDetail(row.Id);
  imgIcon->SetSprite(row.Icon);
  imgIcon->SetColor(rune ? Color{1, 1, 1} : Color{0.5f, 0.5f, 0.5f});
  int32_t number = !rune ? 0 : showStar ? rune->Star + starAdded : rune->Level;
  txtLevel->SetText(Format(showStar ? "Lv {0}" : "{0}", number));

  for (int32_t socket = 0; socket < int32_t(std::size(imgSymbols)); ++socket) {
    auto inscription = OwnRunes().GetInscriptInSocket(row.Id, socket);
    auto kind = inscription ? Lookup<InscriptConfig>(inscription->ConfigId) : nullptr;
    imgSymbols[socket]->SetEnabled(bool(kind));
    if (kind) imgSymbols[socket]->SetSprite(kind->Icon);
  }
}

void RuneInscriptItem::OnBind() {
  LoopSelectableItem::OnBind();
  ShowSelected(false);
  if (btnMask) btnMask->OnClick([this] { Select(); });
}

void RuneInscriptItem::Show(const Ptr<Symbol::Inscript>& inscription) {
  if (!inscription) return node->SetActive(false);
  SetData(inscription->ConfigId, inscription->Count);
}

void RuneInscriptItem::SetData(int32_t id, int64_t count) {
  auto& row = Lookup<InscriptConfig>(id);
  node->SetActive(bool(row));
  if (!row) return;
  imgBorder->SetSprite(row->Border);
  imgIcon->SetSprite(row->Icon);
  txtNum->SetText(count);
  if (auto look = Utils::GetQualityConfig(row->QualityType))
    txtName->SetColor(Utils::ToColor(look->ColorStr));

  txtName->SetText(showAttribute ? DescribeInscription(*row)
                                 : Utils::TextOf("InscriptConfig", id, "_inscript_name"));
}
