/*
 * Runs the screens of the rune codex. The main one lists the suits, and each suit shows its runes,
 * its bonus and a button that activates or upgrades it. The button only sends a command; the list
 * is redrawn when the event for changed collection data comes. A tap on a rune opens its details,
 * and the tips button opens the levels of the suit. Items keep the ids from their last fill, and
 * their click handlers read them at the time of the tap.
 */
#include "features/runes/RuneCodex.h"

#include <algorithm>

#include "features/runes/RuneDots.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "net/commands/Runes.h"
#include "records/Lookup.h"
#include "records/growth/RuneRules.h"
#include "ui/UIManager.h"

COMPONENT_SOURCE(RuneCodexEquip)
COMPONENT_SOURCE(RuneCodexAlertItem)
SCREEN_SOURCE(RuneCodexAlertUI)
COMPONENT_SOURCE(RuneCodexCombineDetailItem)
SCREEN_SOURCE(RuneCodexCombineDetailUI)
SCREEN_SOURCE(RuneCodexDetailUI)

namespace {

// The bonus is that of the whole suit at the given level, written as a percentage.
std::string SuitBonusText(const SymbolSuitConfig& suit, int32_t level) {
  return Utils::GainText(Texts::Get("CharacterAttributes", suit.PermanentBonusDesc),
                         FloatExtensions::ToPercentage(Symbol::BonusOfSuit(suit, level)));
}

}  // namespace

void RuneCodexEquip::OnStart() {
  btnOp->OnClick([this] { UIManager::Instance().Open<RuneCodexDetailUIContext>(index, symbolId); });
}

void RuneCodexEquip::SetData(int32_t slot, const SymbolConfig& row) {
  index = slot;
  symbolId = row.Id;
  cell->SetData(row);
}

void RuneCodexAlertItem::OnStart() {
  btnOperation->OnClick([this] { Commands::UpgradeSymbolCollection(suitId); });
  btnTips->OnClick(
      [this] { UIManager::Instance().Open<RuneCodexCombineDetailUIContext>(index, suitId); });
}

void RuneCodexAlertItem::Show(const Ptr<SymbolSuitConfig>& suit, int32_t place) {
  index = place;
  suitId = suit->Id;
  // The key depends on the suit, so it has to change whenever the item is filled with another one.
  redPoint->SetRedPointKey(RuneStoneLogic::GetCodexGroupUpKey(suitId));

  size_t size = suit->CollectionIds.size();
  // Takes no more runes than there are slots. A longer suit shows only its first ones, but the
  // counts below still cover all of them.
  std::span<const int32_t> shown(suit->CollectionIds.begin(), std::min(size, std::size(slots)));
  for (size_t i = 0; i < std::size(slots); ++i) {
    // A slot is hidden when the suit has no rune for it or the rune has no row.
    auto rune = i < shown.size() ? Lookup<SymbolConfig>(shown[i]) : nullptr;
    slots[i]->node->SetActive(bool(rune));
    if (rune) slots[i]->SetData(int32_t(i), *rune);
  }

  int32_t level = OwnRunes().LevelOfSuit(suitId);
  int32_t star = Symbol::StarForNextLevel(*suit, level);
  // How many of the suit's runes count at the star that the next level asks for.
  int32_t ready = OwnRunes().CountAtStar(suit->CollectionIds, star);
  bool isActive = level > 0;
  std::string name = Utils::TextOf("SymbolSuitConfig", suitId, "_symbol_suit_name");
  txtName->SetText(isActive ? Utils::LevelText(name, level) : name);
  // A suit that isn't active yet has level 0, so it previews the bonus of level 1, in a different
  // colour.
  txtAttribute->SetText(SuitBonusText(*suit, std::max(level, 1)));
  txtAttribute->SetColor(GetValue<Color>(isActive ? "color1" : "color3"));
  txtOperation->SetText(Localize(isActive ? "Common/upgrade" : "Common/active"));
  // With 5 entries in MinStageLevels, level 5 is the highest: the button goes away and the text
  // says so.
  bool isHighest = size_t(level) >= suit->MinStageLevels.size();
  btnOperation->node->SetActive(!isHighest);
  // Every rune of the suit must count, so 3 of 4 leaves the button disabled.
  btnOperation->SetInteractable(size_t(ready) == size);
  txtUnLock->SetText(isHighest  ? Localize("Common/full_level")
                     : isActive ? Localize("Runes/suit_level_needs", star, ready, size)
                                : Localize("Runes/suit_needs", ready, size));
}

void RuneCodexAlertUIView::OnStart() {
  loopScroll.Show(ConfigManager::Instance().GetList<SymbolSuitConfig>());
  // Levels, counts and buttons all derive from the player's runes, so the rows are filled again
  // after a change.
  AddGlobalEvent(GameEventDef::EVENT_COLLECTION_DATA_UPDATE, [this] { loopScroll.Refresh(); });
}

void RuneCodexCombineDetailItem::Show(const Level& level) {
  auto& runeIds = level.suit->CollectionIds;
  int32_t ready = OwnRunes().CountAtStar(runeIds, level.number);
  txtTitle->SetText(Utils::LevelText(level.number));
  txtAttribute->SetText(SuitBonusText(*level.suit, level.number));
  txtOpenState->SetText(
      level.isReached ? Localize("Runes/suit_level_reached")
                      : Localize("Runes/suit_level_needs", level.number, ready, runeIds.size()));
  reached->SetActive(level.isReached);
}

void RuneCodexCombineDetailUIView::OnShow(int32_t index, int32_t suitId) {
  // The row is found by its position, and suitId is used only to read the player's level, so both
  // must mean the same suit.
  auto suit = ConfigManager::Instance().GetConfigByIndex<SymbolSuitConfig>(index);
  if (!suit) return Close();
  std::vector<RuneCodexCombineDetailItem::Level> rows;
  for (int32_t level : suit->MinStageLevels)
    rows.push_back({suit, level, OwnRunes().LevelOfSuit(suitId) >= level});
  levels.Show(rows);
}

void RuneCodexDetailUIView::OnShow(int32_t /*slot*/, int32_t symbolId) {
  using Symbol::SymbolData;
  auto& row = Lookup<SymbolConfig>(symbolId);
  if (!row) return Close();
  auto rune = OwnRunes().GetSymbolDetail(symbolId);
  // A rune that the player doesn't own is described at star 1 and level 0.
  int32_t star = rune ? rune->Star : 1, level = rune ? rune->Level : 0;
  cell->SetData(*row);
  ShowQuality(imgGenie, *row);
  txtName->SetText(RuneNameWithLevel(symbolId));
  txtCurrentDetail->SetText(SymbolData::GetSymbolDesc(symbolId, star));
  txtMaxLevel->SetText(SymbolData::GetSymbolDesc(symbolId, row->MaxEffectLevel));
  txtPutonDetail->SetText(SymbolData::GetBattleDescByLevel(level));
  // The highest level is the one for the current star, not for the highest star.
  txtMaxPutonDetail->SetText(SymbolData::GetBattleDescByLevel(SymbolData::GetMaxLevel(star)));
}
