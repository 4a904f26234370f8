/*
 * Draws the player's state on the main screen and keeps it current. OnStart fills the display once
 * and registers handlers, after which global events call the same update methods, and these read
 * the player record afresh. OnFrame polls what has no event here: the state of the automatic mode
 * and the touch that closes the skill explanation. The last shown level, power, background and
 * mode are remembered, so a repeated event doesn't repeat a toast, a reward screen or a loading of
 * figures. Level rewards and the campaign hint run as routines beside this.
 */
#include "field/hud/MainUI2.h"

#include "data/DataManager.h"
#include "engine/base/Acting.h"
#include "engine/base/Texts.h"
#include "engine/ui/Pointer.h"
#include "features/guild/joining/UnionJoinSuccessUIView.h"
#include "features/guilddaily/UnionAssitanceUIView.h"
#include "features/sidebar/DoingSidebarUIView.h"
#include "field/battlefield/BuildEquipment.h"
#include "field/hud/HudEntries.h"
#include "field/ranks/LevelRewardUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Ids.h"
#include "foundation/utils/Loading.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "ui/OpenScreen.h"
#include "ui/Turns.h"
#include "ui/UIManager.h"
#include "ui/common/PowerToast.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(MainUI2)

using namespace GameEventDef;

namespace {

constexpr float kAdventureHintPeriod = 3;

}  // namespace

void MainUI2::OnStart() {
  field = node->Get<BuildEquipment>();
  // Levels reached before this screen started count as celebrated, so only a later rise opens the
  // rewards.
  celebratedLevel = Player().GameData->Level;
  UIManager::Instance().MainUI = node;
  UIManager::Instance().DragonGridGroup = dragonGridGroup.Get();
  Hud::ConnectEntries(*node);
  AvatorUI->ChangeButtonOnClick(OpenScreen<DoingSidebarUIContext>);
  UnionAssitanceIcon->node->Get<Button>()->OnClick([this] { OnOpenUnionAssitanceDialog(); });
  SubscribeToEvents();
  updateGameTitle();
  updateAdventureLevel();
  updateAttr();
  initSkillDialog();
  ShowUnionAssitIcon();
}

void MainUI2::SubscribeToEvents() {
  AddGlobalEvent(EVENT_GAME_LEVEL, [this] { updateGameLevelUI(); });
  AddGlobalEvent(EVENT_TITLE_MEN_CHANGED, [this] { updateGameTitle(); });
  AddGlobalEvent(EVENT_ATTRIBUTE_INFO_UPDATE, [this] {
    // The campaign hint compares the player's power with what the level demands, so it has to
    // follow each change of attributes too.
    updateAttr();
    updateAdventureLevel();
  });
  AddGlobalEvent(EVENT_ADVANCED_LEVEL_CHANGE, [this] { updateAdventureLevel(); });
  AddGlobalEvent(EventOf(EVENT_SYSTEM_UNLOCK, Feature::Campaign),
                 [this] { updateAdventureLevel(); });
  AddGlobalEvent(EVENT_TASK_UPDATE, [this] { UpdateAppearence(); });
  AddGlobalEvent(EVENT_APPEARENCE_UPDATE, [this] {
    UpdateAppearence();
    initSkillDialog();
  });
  for (auto event : {EVENT_UNION_EXIST, EVENT_UNION_ASSITANCE_CHANGED, EVENT_UNION_JOIN_SUCCESS})
    AddGlobalEvent(event, [this] { ShowUnionAssitIcon(); });
  // This event has two handlers: the loop above refreshes the icon, and this one announces the
  // joining.
  AddGlobalEvent(EVENT_UNION_JOIN_SUCCESS, Guild::AnnounceJoining);
}

// The automatic mode also stops by itself, so the switch follows it and not the player's taps.
void MainUI2::OnFrame() {
  AutoState now = !field->isAutoOpen()         ? AutoState::Off
                  : field->IsAutoModeResting() ? AutoState::Resting
                                               : AutoState::AtWork;
  if (now != autoState) ShowAutoState(now);

  // The touch that hides the explanation also presses what it hits.
  Ref<Node> hit = Pointer::Hit();
  // The button's own click toggles the explanation. If the press on the button hid it first, the
  // click would open it again.
  bool isOnTrait = hit && hit->IsUnder(skillBtn->node);
  if (Pointer::WentDown() && !isOnTrait) skillBtnInDialog->SetActive(false);
}

void MainUI2::ShowAutoState(AutoState state) {
  // The old state is taken before it's overwritten, because listeners hear only of switching on or
  // off. A change from AtWork to Resting alters the effect and the text but raises no event.
  bool wasOn = std::exchange(autoState, state) != AutoState::Off, isOn = state != AutoState::Off;
  AutoOn->SetActive(isOn);
  AutoOFF->SetActive(!isOn);
  AutoEffect->SetActive(state == AutoState::AtWork);
  AutoText->SetText(Localize(state == AutoState::Resting ? "Field/auto_resting" : "Field/auto"));
  if (isOn != wasOn) Events.Raise(EVENT_AUTO_FIGHT_CHANGE, isOn);
}

void MainUI2::updateGameLevelUI() {
  updateGameTitle();
  levelUpFigure->node->SetActive(true);
  // SceneEffect hides the figure again when this animation completes.
  levelUpFigure->State().Play(0, "animation", false);
  // A tap may have earned the new level, but the player hasn't asked to see what it brings.
  Acting byItself{Cause()};
  Start(CelebrateLevel());
}

// The levels that come with a new rank are shown after it.
Routine MainUI2::CelebrateLevel() {
  co_await Until([this] { return !IsRankRising; });
  co_await AwaitTurn(this, Turn::Gain);
  // Each level event starts its own routine, and the first to get here takes the whole rise. From
  // 7 to 9 it opens the rewards with 7; a second routine then finds 9 on both sides and opens
  // nothing.
  int32_t before = std::exchange(celebratedLevel, Player().GameData->Level);
  if (before < celebratedLevel) UIManager::Instance().Open<LevelRewardUIContext>(before);
}

void MainUI2::updateGameTitle() {
  auto& player = Player();
  // Without an upgrade task the lookup is made with id 0. If it finds no row, the title is the
  // level alone.
  auto rank = Lookup<LevelTaskConfig>(player.UpgradeTask ? player.UpgradeTask->LevelTaskId : 0);
  std::string title = Utils::LevelText(player.GameData->Level);
  if (rank) title += "·" + Utils::TextOf("LevelTaskConfig", rank->Id, "_level_task_desc");
  gameStage->SetText(title);
  UpdateAppearence();

  bool isPromotion = player.UpgradeTask && player.UpgradeTask->EndsWithPromotion();
  ChiyaoTitle->SetText(Localize(isPromotion ? "Common/rank" : "Common/antidote"));
  TupoBtnIcon->SetSprite(isPromotion ? "JinSheng_6" : "new_icon_breakthrough");
}

void MainUI2::UpdateAppearence() {
  AvatorUI->UpdateUIWithMyData();
  wornTitle->Show(Player().Title);
}

void MainUI2::updateAttr() {
  NameText->SetText(Texts::Literal(Player().Name));
  int64_t power = Player().AttributeInfo->BattleValue;
  // The first call finds -1 and only stores the power. A later change from 1000 to 1200 is shown
  // as that pair. The new value is stored even while the toast is silent, so the same gain isn't
  // shown again afterwards.
  int64_t before = std::exchange(LocalBattleValue, power);
  if (before == -1 || before == power) return;
  if (IsPowerToastSilent) return Events.Raise(EVENT_POWER_COUNTS, before, power);
  Toast::ShowBattleValue(before, power);
}

void MainUI2::updateAdventureLevel() {
  auto level = Lookup<AdventureLevelConfig>(Player().GameData->AdventureLevelId);
  if (!level) return AdventureLevel->SetText(Localize("Hud/no_more_levels"));
  AdventureLevel->SetText(level->Title());

  // The power must exceed the demand: with a demand of 5000, 5000 isn't enough and 5001 is.
  bool isReady = Player().AttributeInfo->BattleValue > level->Power &&
                 DataManager::Instance().IsUnlock(Feature::Campaign);
  // The node is switched before the loop starts, because the loop ends at once if it finds the
  // node inactive. The check of the handle keeps repeated updates from running several loops side
  // by side.
  AdventureEffect->node->SetActive(isReady);
  if (isReady && !adventureEffectLoop.Running())
    adventureEffectLoop = Start(OnLoopAdventureEffect());
  ShowBackgroundFigures(level->MainBackground);
}

Routine MainUI2::OnLoopAdventureEffect() {
  // Nobody stops this loop from outside. It notices a hidden node only after its pause, so a hint
  // that goes and returns within those 3 seconds is carried on by the same loop.
  while (AdventureEffect->node->ActiveSelf()) {
    AdventureEffect->Play("adventure_effect");
    co_await Seconds(kAdventureHintPeriod);
  }
}

// The first two entries name the landscape, to which the hero walks after the current monster.
void MainUI2::ShowBackgroundFigures(const List<std::string>& background) {
  // The exchange stores the new key and returns the old one, so an unchanged landscape doesn't
  // load its figures again.
  if (std::exchange(CurrentBackground, TextAt(background, 1)) == TextAt(background, 1)) return;
  auto show = [](SkeletonGraphic* figure, const std::string& key) {
    figure->node->SetActive(!key.empty());
    if (!key.empty()) Utils::LoadSkeleton(figure, key, "idle");
  };
  show(farFigure, TextAt(background, 3));
  show(nearFigure, TextAt(background, 4));
}

void MainUI2::initSkillDialog() {
  skillBtnInDialog->SetActive(false);
  auto role = Lookup<CreateRoleConfig>(Player().RoleType);
  if (!role) return;
  skillTextInDialog->SetText(Utils::TextOf("CharacterAttributes", role->Id, "_talent_name"));
  skillDescTextInDialog->SetText(Utils::TextOf("CharacterAttributes", role->Id, "_talent"));
  skillImage->SetSprite(role->TalentIcon);
  // This method runs again on each appearance update. With two handlers left on the button, one
  // click would toggle the explanation twice and seem to do nothing.
  skillBtn->RemoveAllClicks();
  skillBtn->OnClick([this] { skillBtnInDialog->SetActive(!skillBtnInDialog->Active()); });
}

void MainUI2::ShowUnionAssitIcon() {
  UnionAssitanceIcon->node->SetActive(Player().UnionAssistance);
  if (Player().UnionAssistance) UnionAssitanceIcon->Play("run");
}

void MainUI2::OnOpenUnionAssitanceDialog() {
  // The player may have left the union while the icon was still showing. The tap then removes the
  // icon instead of opening the dialog.
  if (Player().UnionId.empty()) return UnionAssitanceIcon->node->SetActive(false);
  UIManager::Instance().Open<UnionAssitanceUIContext>();
}
