/*
 * Shows the circle, dragon and talents that go into battle, and leads to the screens that change
 * them. OnStart fills the three groups once from the player's record and the unlock state. They
 * need no refresh while open, because ChangeUI closes this screen before a change is made, and
 * ReturnToLineup opens it afresh. The campaign's curtain closes along with it and comes back once
 * its level data has arrived.
 */
#include "features/tower/DungeonLineUpUIView.h"

#include "data/DataManager.h"
#include "data/TalentData.h"
#include "features/campaign/AdventureCurtainUIView.h"
#include "features/circles/Circles.h"
#include "features/dragons/DragonMainUIView.h"
#include "features/hero/DragonMasterMainUIView.h"
#include "features/talents/TalentMainUIView.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Ids.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "net/commands/Campaign.h"
#include "progress/UnlockManager.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "records/growth/MagicCircle.h"
#include "records/growth/Talent.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"

SCREEN_SOURCE(DungeonLineUpUI)

namespace {

constexpr int32_t kCircleTab = 1;
constexpr const char* kEmptySlot = "bg_border_empty";

// With a slow reply the player may have gone on to the next change, which the curtain would cover.
void ReopenCurtain(const Ptr<AdventureLevelInfo>& level) {
  UIManager& screens = UIManager::Instance();
  if (screens.Has<DragonMasterMainUIContext>() || screens.Has<DragonMainUIContext>() ||
      screens.Has<TalentMainUIContext>())
    return;
  screens.Open<AdventureCurtainUIContext>(level);
}

// The lineup opens at once, whereas the curtain waits for the reply to the request, since it needs
// the level's data.
void ReturnToLineup(UIView& changeScreen) {
  Commands::GetAdventureLevelInfo(ReopenCurtain);
  UIManager::Instance().Open<DungeonLineUpUIContext>();
  changeScreen.Close();
}

}  // namespace

// Opens the other screen and, once its view exists, redirects its close button to ReturnToLineup,
// lets prepare adjust it and closes the lineup. Until then the lineup stays open; the curtain is
// closed without waiting for the view.
template <class Screen>
void DungeonLineUpUIView::ChangeUI(std::function<void(typename Screen::ViewType&)> prepare) {
  UIManager& screens = UIManager::Instance();
  // A screen that is open already, beneath the curtain, would not announce its view again.
  if (screens.Has<Screen>()) screens.Close<Screen>();
  screens.Open<Screen>()->OnViewCreated(this, [this, prepare](typename Screen::ViewType* view) {
    view->CloseBtnClickOverride = [view] { ReturnToLineup(*view); };
    if (prepare) prepare(*view);
    Close();
  });
  screens.Close<AdventureCurtainUIContext>();
}

void DungeonLineUpUIView::OnStart() {
  OnAnyClick({"ChangeMagicStoneBtn", "MagicCircleBtn"}, [this] {
    // Magic circles have no screen of their own here: they are a tab of this one, so the tab is
    // chosen before the lineup closes.
    ChangeUI<DragonMasterMainUIContext>([](auto& view) { view.SelectTabByIndex(kCircleTab); });
  });
  OnAnyClick({"ChangeDragonBtn", "DragonBtn"}, [this] { ChangeUI<DragonMainUIContext>(); });
  OnAnyClick({"ChangeTalentBtn", "TalentBtn", "Talent1Btn", "Talent2Btn"},
             [this] { ChangeUI<TalentMainUIContext>(); });
  ShowMagicCircle();
  ShowDragon();
  ShowTalents();
}

void DungeonLineUpUIView::OnAnyClick(std::initializer_list<const char*> buttons,
                                     const std::function<void()>& handler) {
  // Each name has to exist in the layout as a button, because the results are used unchecked.
  for (const char* name : buttons) node->Find(name)->Get<Button>()->OnClick(handler);
}

bool DungeonLineUpUIView::ShowLock(const std::string& group, Feature feature) {
  UnlockManager& unlocks = UnlockManager::Instance();
  // Node names are built from the group: "Dragon" looks for "DragonMaskLocked" and, inside it,
  // "DragonLimit".
  Node* lock = node->Find(group + "MaskLocked");
  lock->SetActive(!unlocks.IsUnlock(feature));
  lock->Get<Button>()->OnClick([feature] { Toast::ShowUnlockToast(feature); });
  lock->Find(group + "Limit")->Get<Text>()->SetText(unlocks.GetUnlockLimitText(feature));
  return unlocks.IsUnlock(feature);
}

void DungeonLineUpUIView::ShowMagicCircle() {
  ShowLock("MagicCircle", Feature::Circles);
  auto& owned = Player().MagicCircle;
  // Without a record or a matching row, the group shows the empty slot and no name.
  auto row = owned ? Lookup<MagicCircleConfig>(owned->BattleCircleId) : nullptr;
  magicCircleIcon->SetSprite(row ? row->IconName : kEmptySlot);
  magicCircleName->SetText(row ? Circles::NameOf(row->Id) : "");
}

void DungeonLineUpUIView::ShowDragon() {
  ShowLock("Dragon", Feature::Dragons);
  auto dragon = Player().DragonData ? Player().DragonData->Deployed() : nullptr;
  auto row = dragon ? Lookup<DragonGenieConfig>(dragon->ConfigId) : nullptr;
  // With no dragon deployed, the background keeps its present sprite.
  if (row) dragonBackground->SetSprite(row->QualityIconBackground);
  dragonIcon->SetSprite(row ? row->Icon : kEmptySlot);
  dragonName->SetText(row ? Utils::TextOf("DragonGenie", row->Id, "_dragon_genie_name") : "");
}

void DungeonLineUpUIView::ShowTalents() {
  bool isUnlocked = ShowLock("Talent", Feature::Fairies);
  List<int32_t> fielded = Player().Talent ? Player().Talent->InBattleTalents : List<int32_t>();
  // The first slot comes with the feature itself, the others with the player's level. If the
  // feature is open and the level suffices for the second seat but not the third, this goes from 1
  // to 2, and one fielded talent reads "1/2".
  int32_t slotsOpen = isUnlocked ? 1 : 0;
  // The widget arrays have three entries, so kTalentSeatLevels must not have more.
  for (int32_t slot = 0; slot < int32_t(std::size(kTalentSeatLevels)); ++slot) {
    int32_t level = kTalentSeatLevels[slot];
    bool hasLevel = Player().GameData->Level >= level;
    if (hasLevel && slot > 0) slotsOpen = slot + 1;
    talentLocks[slot]->node->SetActive(!isUnlocked || !hasLevel);
    talentLocks[slot]->OnClick([level] { Toast::Show("Common/level_unlock", level); });

    int32_t id = Utils::TryGetValue(fielded, slot);
    auto row = TalentData::GetTalentDetail(id) ? Lookup<TalentConfig>(id) : nullptr;
    // The lock has been set by now; a slot without a known talent just keeps its present pictures.
    if (!row) continue;
    talentIcons[slot]->SetSprite(row->Icon);
    talentBackgrounds[slot]->SetSprite(row->BattleBorder);
  }
  talentCount->SetText(fielded.IsNone() ? "" : Format("{0}/{1}", fielded.size(), slotsOpen));
}
