/*
 * Judges the nodes of a screen by sprite, text, name and toggle state, to tell which of them a
 * player would be drawn to and which lead on or out. The functions tap nothing and keep no state
 * between calls, so an answer holds only for the moment it is asked. The Find functions walk the
 * tree and return nodes, the Is functions classify a single node or screen, and FindPointToTap
 * turns a control into a point that can be touched.
 */
#include "driver/guided/Cues.h"

#include <fmt/format.h>

#include <algorithm>
#include <functional>

#include "data/DataManager.h"
#include "driver/Sight.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/Toggle.h"
#include "features/backpack/ItemCells.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Props.h"
#include "foundation/config/Shop.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "ui/UIManager.h"

namespace Cues {
namespace {

bool HasSprite(const Node& node, std::string_view name) {
  auto* image = node.Get<Image>();
  return image && image->Sprite() && image->Sprite()->name == name;
}

// Only a toggle directly under a ToggleGroup is a tab; other toggles are mere check boxes. The
// control must have a parent.
bool IsTab(const Node& control) {
  return control.Get<Toggle>() && control.Parent()->Get<ToggleGroup>();
}

// A dot belongs to the control around it, or else to an earlier one that it overlaps.
void CollectLitDots(const Node& node, Node* around, Node*& earlier, std::vector<LitDot>& dots) {
  // The walk goes depth first. `around` is passed by value and holds only within its own branch,
  // while `earlier` is shared by the whole walk, so a dot can find a control in a branch that was
  // visited before.
  for (Node* child : node.Children()) {
    if (!child->Active()) continue;
    if (HasSprite(*child, "badge_dot")) {
      // Without an earlier control the shared area stays empty. Areas that merely touch have no
      // width or height in common and don't count either.
      Rect shared = earlier ? ScreenRect(*child).Intersect(ScreenRect(*earlier)) : Rect();
      Node* control = around ? around : shared.width > 0 && shared.height > 0 ? earlier : nullptr;
      if (control) dots.push_back({child, control, PathOf(*control)});
    }
    bool isControl = child->Get<Pressable>();
    // This comes after the test for a dot, so that a dot which can be pressed itself isn't taken
    // for its own control.
    if (isControl) earlier = child;
    CollectLitDots(*child, isControl ? child : around, earlier, dots);
  }
}

// The count is the most that one row contributes. A screen may have several rows; all of them
// apply, and their choices are returned in the order of the rows.
constexpr struct Choice {
  std::string_view screenClass, target;
  size_t count = 1;
} kChoices[] = {
    {"ArrangeDragonUIContext", "btnSelect"},
    {"BackpackItemDetailDialogLongUIContext", "RandomSlider"},
    {"BackpackItemDetailDialogLongUIContext", "AddBtn"},
    {"BackpackItemDetailDialogUIContext", "MergeSlider"},
    {"BusinessRightUIContext", "geniusWeeklyCardItem/BuyBtn"},
    {"DKBlackMarketUIContext", "BuyBtn", 12},
    {"DezariDozerorQueueUIContext", "AutoAttackAny"},
    {"DragonEatUIContext", "/DragonDetailBelow/AddClickListener"},
    {"DragonEatUIContext", "SelectDragonItem1"},
    {"DragonEatUIContext", "SelectDragonContainerConfirmBtn"},
    {"DragonSoulUIContext", "AutoBtn"},
    {"FairyAddItemUIContext", "UseSlider"},
    {"FairyUIContext", "TenGiftSelect"},
    {"FairyUIContext", "TenGoSelect"},
    {"MinecavesMapUIContext", "imgOpen", 3},
    {"RuneInscriptUIContext", "item"},
    {"ShanGuUIContext", "/Middle/packItem", 3},
    {"SpecialboxUIContext", "tglSkip"},
    {"TalentActivityMainUIContext", "GoBtn"},
    {"TalentActivityTheateDetailUIContext", "TalentItem0"},
    {"TalentActivityTheatePickUIContext", "/ListContent/item", 3},
    {"TalentMainUIContext", "addObj"},
    {"TalentPickUIContext", "item", 5},
    {"TopBattleMainUIContext", "ChallengeBtn", 4},
    {"UnionAllListUIContext", "CreateBtn"},
    {"UnionAWTreasureCollectContext", "Chest"},
    {"UnionAWMapUIContext", "OwnLane0"},
};

// An entry of a chest is worth the quality of its dragon, or else what it costs for gems in the
// shop. Gems themselves come last, or who buys chests would only change them back.
double GetWorth(const Node* choice) {
  // Whatever isn't in such a cell is worth 0, so nodes of that kind keep the order in which they
  // were found.
  auto* cell = choice->GetInParents<DebrisListItem>();
  if (!cell) return 0;
  auto& entry = cell->Shown();
  if (auto* dragon = std::get_if<Ptr<DragonGenieConfig>>(&entry.row)) return (*dragon)->Quality;
  double price = 0;
  for (auto& goods : ConfigManager::Instance().GetList<ShopConfig>())
    if (goods->AssetId == entry.Id() && goods->BuyCostId == Props::Gems)
      price = std::max(price, double(goods->BuyCostCount) / goods->AssetCount);
  // The dearest offer sets the price of one piece. If 3 pieces cost 60 gems, one is worth 20 and
  // an entry of 5 is worth 100.
  return price * double(entry.count);
}

// Dragons are compared at one level, because a reset returns all that the levels took.
double BonusAtFirstLevel(const Ptr<DragonDetail>& dragon) {
  auto rules = dragon->Rules();
  // Each of the three bonuses summed below has grown by the same amount per level. At level 5 with
  // an addition of 2, 3 * 2 * 4 = 24 is taken off; at level 1 nothing is.
  float ofLevels = rules ? 3 * rules->AttributeBonusLevelAdd * float(dragon->Level - 1) : 0;
  return dragon->AttackBonus + dragon->HpBonus + dragon->DefenseBonus - ofLevels;
}

// Returns none while the dragon that gives most is deployed. The one before it is reset first.
Node* FindDragonChoice(const Node& bagPage) {
  auto bag = Player().DragonData;
  if (!bag || bag->Dragons.empty()) return nullptr;
  auto dragons = bag->InBagOrder();
  auto best = std::ranges::max_element(dragons, {}, BonusAtFirstLevel);
  auto deployed = bag->Deployed();
  if (*best == deployed) return nullptr;
  // Once the reset has brought the deployed dragon down to level 1, the next call gets past this
  // line and returns the slot of the best one.
  if (deployed && deployed->Level > 1) return bagPage.Find("ResetBtn", true);
  // Slots are numbered from 0 in bag order, so the third dragon is in DragonSlot(Clone)2.
  return bagPage.Find(
      fmt::format("DragonSlot(Clone){}/DragonContainer/PopupClick", best - dragons.begin()), true);
}

}  // namespace

// The root itself isn't examined, only what lies under it.
std::vector<LitDot> FindLitDots(const Node& root) {
  std::vector<LitDot> dots;
  Node* earlier = nullptr;
  CollectLitDots(root, nullptr, earlier, dots);
  return dots;
}

bool IsGoldButton(const Node& control) { return HasSprite(control, "button_primary"); }

bool IsPlainButton(const Node& control) { return HasSprite(control, "button_second"); }

// Reads the sprite that is drawn, whereas IsGoldButton reads the one that is set, so a control can
// be both gold and grey.
bool IsGreyButton(const Node& control) {
  auto* image = control.Get<Image>();
  return image && image->DrawnSprite() && image->DrawnSprite()->name.ends_with("_off");
}

bool IsInviting(const Node& control) {
  constexpr std::string_view kWords[] = {"Fight", "Assist", "Unlock", "Activate",
                                         "Wear",  "Deploy", "Skip"};
  if (IsGoldButton(control)) return true;
  // Where there is a ShineImage beside the control, it alone decides and the words are not
  // consulted.
  if (Node* shine = control.Parent()->Child("ShineImage")) return shine->Active();
  // The whole text has to match: "Fight" does, "Fight now" doesn't.
  return IsPlainButton(control) && std::ranges::count(kWords, TextOn(control)) > 0;
}

std::vector<Node*> FindChoices(const UIContext& screen) {
  std::vector<Node*> choices;
  for (auto [screenClass, target, count] : kChoices) {
    if (screenClass != screen.Class().name) continue;
    auto nodes = FindNodes(target);
    // FindNodes is given only the target, so nodes outside this screen are dropped here. A box
    // that is already on goes too, since another tap would switch it off.
    std::erase_if(nodes, [&](Node* each) {
      auto* box = each->Get<Toggle>();
      return !each->IsUnder(screen.node) || Sight(*each).hidden || (box && box->IsOn());
    });
    // The sort is stable, so that choices of equal worth stay in the order found. Of five nodes
    // with a count of 3, the three worth most are taken.
    std::ranges::stable_sort(nodes, std::greater(), GetWorth);
    choices.insert(choices.end(), nodes.begin(), nodes.begin() + std::min(count, nodes.size()));
  }
  if (screen.Class().name == std::string_view("DragonMainUIContext"))
    if (Node* choice = FindDragonChoice(*screen.node)) choices.push_back(choice);
  // A field drops out of the choices as soon as it has text.
  for (Node* control : FindControls(*screen.node))
    if (auto* field = control->Get<TextInput>(); field && field->GetText().empty())
      choices.push_back(control);
  return choices;
}

// The names are compared as prefixes, so "Top" also rules out a button called "TopBtn". Tabs are
// no doors, as a Button is required.
bool IsDoor(const Node& control) {
  constexpr std::string_view kLeftAlone[] = {"Avatar", "Avator", "Top", "No1Btn", "PopupClick"};
  return control.Get<Button>() && !IsWayOut(control) && !HasSprite(control, "button_danger") &&
         std::ranges::none_of(
             kLeftAlone, [&](std::string_view name) { return control.Name().starts_with(name); });
}

bool IsChosenTab(const Node& control) { return IsTab(control) && control.Get<Toggle>()->IsOn(); }
bool IsOtherTab(const Node& control) { return IsTab(control) && !control.Get<Toggle>()->IsOn(); }

// A backdrop that covers the screen counts as a way out, which also keeps it from being a door.
bool IsWayOut(const Node& control) { return LooksLikeWayOut(control) || CoversScreen(control); }

bool IsMenu(std::string_view screenClass) {
  constexpr std::string_view kMenus[] = {"DoingSidebarUIContext", "FuBenMenuUIContext",
                                         "TerritoryUIContext", "UnionMainUIContext",
                                         "ActivityMainUIContext"};
  return std::ranges::count(kMenus, screenClass) > 0;
}

bool IsPartOfPlay(const UIContext& screen) {
  return screen.Class().name != std::string_view("SettingUIContext");
}

bool IsFightIn(const UIContext& screen) {
  return screen.node->Find("BattleSpeedBtn", true) || screen.node->Find("Chest", true);
}

// A container that is missing or empty means that no fight is shown.
bool IsFightShown() {
  auto& fighters = UIManager::Instance().BattleContainer;
  return fighters && fighters->ChildCount() > 0;
}

std::optional<Vec2> FindPointToTap(const Node& control) {
  auto* switchable = control.Get<Selectable>();
  Sight sight(control);
  // A control that isn't Selectable is judged by sight alone.
  if (sight.hidden || (switchable && (!switchable->Interactable() || switchable->Waiting())))
    return std::nullopt;
  const Rect& area = sight.area;
  // The middle of a backdrop is likely to lie under its dialog, so only a point 8 units in from
  // the corner is tried.
  if (CoversScreen(control)) {
    Vec2 corner = area.Min() + Vec2(8, 8);
    return FindCover(control, corner) ? std::nullopt : std::optional(corner);
  }
  // A card may have a picture with a button of its own in the middle.
  for (Vec2 at : {area.Center(), Vec2(area.Center().x, area.y + area.height / 8)})
    if (!FindCover(control, at)) return at;
  // Both points are covered. For an area with y 100 and height 80 they were at y 140 and y 110.
  return std::nullopt;
}

}  // namespace Cues
