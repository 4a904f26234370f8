/*
 * Runs the detail screen of one rune and the breakout screen it opens. SetId picks the rune, and
 * UpdateUI redraws all its parts from row and the player's data. Click handlers send commands
 * without drawing the outcome; the symbol update event does that. Changes of gold, dust or
 * fragments redraw only the parts that show them. SetId has to find row before any Show method
 * runs, since they all read it.
 */
#include "features/runes/RuneStoneDetailUIView.h"

#include <fmt/format.h>

#include <algorithm>

#include "data/DataManager.h"
#include "features/runes/RuneDots.h"
#include "features/runes/RuneResetUIView.h"
#include "features/runes/RuneStonesContent.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Delays.h"
#include "foundation/utils/Numbers.h"
#include "net/commands/Runes.h"
#include "records/Lookup.h"
#include "records/growth/RuneRules.h"
#include "ui/AudioManager.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"
#include "ui/support/SettingSwitch.h"
#include "ui/widgets/ButtonLook.h"

SCREEN_SOURCE(RuneStoneDetailUI)
SCREEN_SOURCE(RuneBreakoutUI)

using namespace GameEventDef;

namespace {

// Keeps the breakout screen open after the last star, so that the flash can still be seen.
constexpr float kStarFlashSeconds = 0.8f;

// Plays a flash in the colour of the rune's quality.
void Celebrate(SkeletonGraphic& flash, const SymbolConfig& rune, Sound sound) {
  // Quality picks the animation by name: quality 3 plays "Lv_3".
  flash.State().Play(0, Format("Lv_{0}", rune.Quality), false);
  AudioManager::Instance().PlaySound(sound);
}

std::string HexOf(Color color) {
  // Rounds instead of cutting off, so 0.5 becomes 128, printed as 80. Parts have to lie between 0
  // and 1 to give two digits each.
  auto byte = [](float part) { return int(std::lround(part * 255)); };
  return fmt::format("{:02X}{:02X}{:02X}{:02X}", byte(color.r), byte(color.g), byte(color.b),
                     byte(color.a));
}

}  // namespace

void RuneStoneDetailUIView::OnStart() {
  btnReset->OnClick([this] { OfferReset(); });
  btnBreak->OnClick([this] { UnlockOrBreakThrough(); });
  btnUp->OnClick([this] {
    // Worked out at the tap by the method that ShowLevelCost draws from, so the price checked here
    // belongs to the number of levels sent below.
    auto cost = CostOfTap();
    if (!GetPropsCountIsMeet(Props::Gold, cost.gold, true) ||
        !GetPropsCountIsMeet(Props::RuneDust, cost.dust, true))
      return;
    Commands::UpgradeSymbol(row->Id, LevelsPerTap(), CelebrationOfThisRune(Sound::Wear));
  });
  btnDress->OnClick([this] { Commands::SetupSymbol(row->Id); });
  btnPrev->OnClick([this] { Step(-1); });
  btnNext->OnClick([this] { Step(1); });
  KeepTick(*tglTen, "RuneTenLevels");
  tglTen->OnChange([this](bool) { ShowLevelCost(); });

  // A change to the runes can alter their order, so the list is sorted again before UpdateUI looks
  // up this rune's place in it.
  AddGlobalEvent(EVENT_SYMBOL_DATA_UPDATE, [this] {
    list = SortedRunes(listType);
    UpdateUI();
  });
  // Gold and dust decide more than the colours: LevelsPerTap falls back to one level when ten
  // can't be paid, so the price itself may change.
  for (int32_t item : {Props::Gold, Props::RuneDust})
    AddGlobalEvent(EventOf(EVNET_UPDATE_PROPS, item), [this] { ShowLevelCost(); });
}

void RuneStoneDetailUIView::OnShow(int32_t id, int32_t type) {
  listType = type;
  // Filled before SetId, whose redraw searches it for the rune's place.
  list = SortedRunes(type);
  SetId(id);
}

void RuneStoneDetailUIView::SetId(int32_t id) {
  row = Lookup<SymbolConfig>(id);
  if (!row) return Close();
  // Drops the handler for the previous rune's fragments; otherwise each step through the list
  // would leave one more behind.
  fragmentsChanged.Unregister();
  fragmentsChanged =
      AddGlobalEvent(EventOf(EVNET_UPDATE_PROPS, row->FragmentId), [this] { ShowFragments(); });
  UpdateUI();
}

void RuneStoneDetailUIView::UpdateUI() {
  imgChip->SetSprite(row->Icon);
  runeEquip->SetData(*row);
  ShowQuality(imgGenie, *row);
  ShowPlaceInList();
  ShowState();
  ShowValues();
  ShowFragments();
  ShowLevelCost();

  auto rune = OwnRunes().GetSymbolDetail(row->Id);
  // A rune with InscriptNum 1 shows just the first hole.
  holes[1]->node->SetActive(row->InscriptNum > 1);
  for (int32_t socket : {0, 1}) holes[socket]->SetData(row->Id, socket, row->Type, rune);
  starRedPoint->SetRedPointKey(RuneStoneLogic::GetRuneStoneEquipStarKey(row->Id));
  levelupRedPoint->SetRedPointKey(RuneStoneLogic::GetRuneStoneEquipLevelUpKey(row->Id));
}

// There are three cases. A locked rune gets a grey backing and the "not unlocked" text, a worn one
// the same backing in colour with "worn", and an owned one that isn't worn gets neither, but the
// button to wear it.
void RuneStoneDetailUIView::ShowState() {
  bool isOwned = OwnRunes().IsSymbolUnlocked(row->Id);
  bool canWear = isOwned && !OwnRunes().IsInBattle(row->Id, row->Type);
  imgStateBack->SetEnabled(!canWear);
  imgStateBack->SetGrey(!isOwned);
  txtState->SetText(canWear ? "" : Localize(isOwned ? "Runes/worn" : "Common/notunlock"));
  txtBreak->SetText(Localize(isOwned ? "Common/breakthrough" : "Common/unlock"));
  btnDress->node->SetActive(canWear);
  btnReset->node->SetActive(isOwned);
  // With a cap of 20, a rune at level 20 swaps the level-up group for the note, and the break
  // button turns gold. A locked rune shows neither group nor note, but its button is gold too, as
  // unlocking comes next.
  bool isAtCap = isOwned && Level() >= LevelCap();
  bool canRise = isOwned && !isAtCap;
  upGroup->SetActive(canRise);
  btnBreak->node->Get<ButtonLook>()->Show(canRise ? ButtonPaint::Own : ButtonPaint::Gold);
  capNote->node->SetActive(isAtCap);
  bool hasNextStar = OwnRunes().StarOf(row->Id) < Symbol::SymbolData::GetMaxStar();
  nextStar->SetActive(hasNextStar);
  capNote->SetText(Localize(hasNextStar ? "Runes/cap_note" : "Common/full_level"));
  lockedNote->SetActive(!isOwned);
}

void RuneStoneDetailUIView::ShowValues() {
  txtName->SetText(RuneNameWithLevel(row->Id));
  // Star 0 is described as star 1, so that a locked rune shows what it would do once unlocked.
  txtDesc->SetText(
      Symbol::SymbolData::GetSymbolDesc(row->Id, std::max(OwnRunes().StarOf(row->Id), 1)));
  txtAttributes->SetText(Symbol::SymbolData::GetBattleDescByLevel(Level()));
}

void RuneStoneDetailUIView::ShowFragments() {
  // At star 0 this is the price of unlocking. Holding 7 of 20 prints 7/20, with the colour on the
  // 7 alone.
  int32_t needed = Symbol::FragmentsForNextStar(OwnRunes().StarOf(row->Id));
  int64_t owned = DataManager::Instance().GetPropsCount(row->FragmentId);
  txtChipCount->SetText(Format("<color=#{0}>{1}</color>/{2}",
                               HexOf(ColorOfCost(row->FragmentId, needed)),
                               Utils::NumberToString(owned), needed));
  breakPrice->ShowCost(row->FragmentId, needed);
}

void RuneStoneDetailUIView::ShowLevelCost() {
  auto cost = CostOfTap();
  txtAsseet1->SetText(Utils::PriceToString(cost.gold));
  txtAsseet1->SetColor(ColorOfCost(Props::Gold, cost.gold));
  txtAsseet2->SetText(Utils::PriceToString(cost.dust));
  txtAsseet2->SetColor(ColorOfCost(Props::RuneDust, cost.dust));
  btnUp->node->Get<ButtonLook>()->ShowPayable(CanPay(cost));
}

void RuneStoneDetailUIView::ShowPlaceInList() {
  auto found = std::ranges::find(list, row->Id, &SymbolConfig::Id);
  // A rune that isn't in the list leaves the index as it was.
  if (found != list.end()) dataIndex = int32_t(found - list.begin());
  btnPrev->SetInteractable(dataIndex > 0 && !list.empty());
  // The cast comes before the subtraction: an empty list gives -1, where an unsigned size would
  // wrap round to a huge number.
  btnNext->SetInteractable(dataIndex < int32_t(list.size()) - 1);
}

void RuneStoneDetailUIView::Step(int32_t by) {
  // A step past either end is ignored. Otherwise SetId redraws the screen, and ShowPlaceInList
  // sets dataIndex to match.
  int32_t index = dataIndex + by;
  if (index >= 0 && size_t(index) < list.size()) SetId(list[size_t(index)]->Id);
}

void RuneStoneDetailUIView::UnlockOrBreakThrough() {
  // An owned rune goes on to the breakout screen, which checks the fragments itself; a locked one
  // is paid for here at the price of star 0.
  if (OwnRunes().IsSymbolUnlocked(row->Id)) {
    UIManager::Instance().Open<RuneBreakoutUIContext>(row->Id, row->FragmentId);
  } else if (GetPropsCountIsMeet(row->FragmentId, Symbol::FragmentsForNextStar(0), true)) {
    Commands::UnlockSymbol(row->Id, CelebrationOfThisRune(Sound::LevelUp));
  }
}

// Before the reply comes the player may have gone on to another rune.
std::function<void()> RuneStoneDetailUIView::CelebrationOfThisRune(Sound sound) {
  // Keeps the rune of the tap beside the member row, which may have moved on by the time the reply
  // comes.
  return WhileOpen([this, rune = row, sound] {
    if (rune == row) Celebrate(*flash, *rune, sound);
  });
}

void RuneStoneDetailUIView::OfferReset() {
  // Level 1 has cost nothing yet, and a locked rune counts as level 1, so neither has anything to
  // refund.
  if (Level() <= 1) return Toast::Show("Common/lowwest_level_des");
  UIManager::Instance().Open<RuneResetUIContext>(row->Id);
}

int32_t RuneStoneDetailUIView::Level() const {
  auto rune = OwnRunes().GetSymbolDetail(row->Id);
  return rune ? rune->Level : 1;
}

Symbol::LevelCost RuneStoneDetailUIView::CostOfLevels(int32_t levels) const {
  return Symbol::CostOfLevels(Level(), Level() + levels);
}

bool RuneStoneDetailUIView::CanPay(const Symbol::LevelCost& cost) {
  return GetPropsCountIsMeet(Props::Gold, cost.gold, false) &&
         GetPropsCountIsMeet(Props::RuneDust, cost.dust, false);
}

// Ten levels end at the star's cap, and while they can't be paid, a tap raises one.
int32_t RuneStoneDetailUIView::LevelsPerTap() const {
  // At level 43 with a cap of 50 this gives 7; at the cap, 0 is raised to 1. If those 7 can't be
  // paid, a tap raises 1, not the most that could be afforded.
  int32_t levels = std::clamp(LevelCap() - Level(), 1, 10);
  return tglTen->IsOn() && CanPay(CostOfLevels(levels)) ? levels : 1;
}

int32_t RuneStoneDetailUIView::LevelCap() const {
  return Symbol::SymbolData::GetMaxLevel(OwnRunes().StarOf(row->Id));
}

Color RuneStoneDetailUIView::ColorOfCost(int32_t itemId, int64_t cost) const {
  return GetValue<Color>(GetPropsCountIsMeet(itemId, cost, false) ? "color2" : "color1");
}

void RuneBreakoutUIView::OnShow(int32_t symbolId, int32_t fragment) {
  row = Lookup<SymbolConfig>(symbolId);
  fragmentId = fragment;
  if (!row) Close();
}

// OnShow has to come first, as UpdateUI reads the row and fragment it stores.
void RuneBreakoutUIView::OnStart() {
  btnBreakout->OnClick([this] {
    // Read again at each tap, because the screen stays open from one star to the next and the
    // price goes with the star.
    int32_t needed = Symbol::FragmentsForNextStar(OwnRunes().StarOf(row->Id));
    if (!GetPropsCountIsMeet(fragmentId, needed, true)) return;
    Commands::BreakThroughSymbol(row->Id,
                                 WhileOpen([this] { Celebrate(*flash, *row, Sound::LevelUp); }));
  });
  AddGlobalEvent(EVENT_SYMBOL_DATA_UPDATE, [this] { UpdateUI(); });
  UpdateUI();
}

void RuneBreakoutUIView::UpdateUI() {
  int32_t star = OwnRunes().StarOf(row->Id);
  txtName->SetText(RuneName(row->Id));
  txtCost->ShowCost(fragmentId, Symbol::FragmentsForNextStar(star));
  runeNow->SetData(*row);
  runeNext->SetData(*row, 1);
  txtDesc->SetText(Symbol::SymbolData::GetSymbolSkillDesc(row->Id, star, true));
  // The drawing below still goes on, so the last star's values are on screen until it closes.
  if (star >= Symbol::SymbolData::GetMaxStar()) CloseAfterFlash();

  auto& tables = ConfigManager::Instance();
  auto now = tables.GetConfigByIndex<SymbolStarConfig>(star);
  auto next = tables.GetConfigByIndex<SymbolStarConfig>(star + 1);
  if (!now) return;
  // Without a further star, or from MaxEffectLevel on, the next level cap repeats the present one.
  if (!next || star >= row->MaxEffectLevel) next = now;
  txtLevelNow->SetText(Utils::LevelText(now->MaxLevel));
  txtLevelNext->SetText(Utils::LevelText(next->MaxLevel));
  txtSkillNow->SetText(Utils::StarText(now->MaxSkillLevel));
  txtSkillNext->SetText(Utils::StarText(now->MaxSkillLevel + 1));
}

void RuneBreakoutUIView::CloseAfterFlash() {
  // Bars another breakthrough while the screen waits to close.
  btnBreakout->SetInteractable(false);
  Utils::DelayInvoke(this, kStarFlashSeconds, [this] { Close(); });
}
