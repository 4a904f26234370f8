/*
 * Draws the cells for runes and inscriptions, and makes the texts that other rune screens share.
 * Both cells combine a config row, which gives the icon and name, with the player's own state,
 * such as level, star or count. Each call to SetData redraws a cell completely, so cells can be
 * reused for other data.
 */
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
  // The function returns a reference, so the fallback must outlive the call.
  static const Symbol::SymbolData none;
  auto& runes = Player().SymbolData;
  return runes ? *runes : none;
}

std::string RuneName(int32_t id) { return Utils::TextOf("SymbolConfig", id, "_symbol_name"); }

std::string RuneNameWithLevel(int32_t id) {
  auto rune = OwnRunes().GetSymbolDetail(id);
  return rune ? Utils::LevelText(RuneName(id), rune->Level) : RuneName(id);
}

std::string InscriptionBonus(const InscriptConfig& row) {
  // The name is looked up by GemType and not by Id, so all rows of one gem type share it.
  return Utils::GainText(Utils::TextOf("InscriptConfig", row.GemType, "_inscript_common_name"),
                         FloatExtensions::ToPercentage(row.BaseAttribute));
}

std::string DescribeInscription(const InscriptConfig& row) {
  return Utils::TextOf("InscriptConfig", row.Id, "_inscript_name") + "\n" + InscriptionBonus(row);
}

void ShowQuality(Image* badge, const SymbolConfig& rune) {
  badge->SetSprite(Format("rune_quality_{0}", rune.Quality));
  badge->node->GetInChildren<Text>()->SetText(rune.QualityName);
}

void RuneStoneEquip::SetData(const SymbolConfig& row, int32_t starAdded) {
  // Null while the player doesn't own the rune, which turns the icon grey and leaves the level
  // text empty.
  auto rune = OwnRunes().GetSymbolDetail(row.Id);
  imgIcon->SetSprite(row.Icon);
  imgIcon->SetColor(rune ? Color{1, 1, 1} : Color{0.5f, 0.5f, 0.5f});
  // With showStar, a rune at star 3 and a starAdded of 1 reads 4. Without it the level is shown
  // and starAdded changes nothing.
  txtLevel->SetText(!rune      ? ""
                    : showStar ? Format("<sprite=0>{0}", rune->Star + starAdded)
                               : Utils::LevelText(rune->Level));

  for (int32_t socket = 0; socket < int32_t(std::size(imgSymbols)); ++socket) {
    auto inscription = OwnRunes().GetInscriptInSocket(row.Id, socket);
    auto kind = inscription ? Lookup<InscriptConfig>(inscription->ConfigId) : nullptr;
    // The picture is off both for an empty socket and for an inscription whose kind has no row.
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
  // Set both ways, since a cell hidden earlier for a missing row may now get a valid one.
  node->SetActive(bool(row));
  if (!row) return;
  imgBorder->SetSprite(row->Border);
  imgIcon->SetSprite(row->Icon);
  txtNum->SetText(count);
  // When the quality has no row, the name keeps the colour it had.
  if (auto look = Utils::GetQualityConfig(row->QualityType))
    txtName->SetColor(Utils::ToColor(look->ColorStr));

  txtName->SetText(showAttribute ? DescribeInscription(*row)
                                 : Utils::TextOf("InscriptConfig", id, "_inscript_name"));
}
