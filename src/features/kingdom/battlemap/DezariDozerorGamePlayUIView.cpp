/*
 * Runs the battle map's screen: it creates the world, routes buttons, taps and global events to
 * it, and shows the status of the watched group. Selection passes through OnSelected, which keeps
 * the building's panel, the highlighted tiles and the camera in step. UpdateMapStatus passes a
 * received status to the world and to the player's plate, then raises an event for the queue
 * panel. Taps on buildings work while the own group is shown and nothing covers the map. isMiniMap
 * marks the overview, which starts in OnClickMiniMap and ends in NotifyVisible.
 */
#include "features/kingdom/battlemap/DezariDozerorGamePlayUIView.h"

#include "data/DataManager.h"
#include "data/TileUtil.h"
#include "engine/base/Utf8.h"
#include "engine/ui/Screen.h"
#include "features/kingdom/WarEvents.h"
#include "features/kingdom/battlemap/BattleMapRules.h"
#include "features/kingdom/battlemap/DezariDozerorBuffPopupUIView.h"
#include "features/kingdom/battlemap/DezariDozerorMapOverviewUIView.h"
#include "features/kingdom/battlemap/DezariDozerorSwitchTeamUIView.h"
#include "features/kingdom/hub/DezariDozerorScheduleUIView.h"
#include "features/kingdom/map/GuildWarWorld.h"
#include "features/kingdom/map/MapController.h"
#include "features/kingdom/map/MovingController.h"
#include "features/kingdom/map/TileView.h"
#include "features/kingdom/panels/DKPopupHealingRoomUIView.h"
#include "features/kingdom/panels/DezariDozerorBattleUIView.h"
#include "features/kingdom/panels/DezariDozerorQueueUIView.h"
#include "features/kingdom/panels/EnergyRules.h"
#include "features/kingdom/panels/HandOrders.h"
#include "features/kingdom/spoils/DezariDozerorBattleHistoryUIView.h"
#include "features/kingdom/spoils/DezariDozerorGuildUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "records/Player.h"
#include "ui/AudioManager.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"

SCREEN_SOURCE(DezariDozerorGamePlayUI)

namespace {

constexpr float kHeadHeight = 380;   // of the player's plate and the minimap
constexpr float kPanelHeight = 880;  // of a building's panel with its ribbon

// Returns nothing when the server counts down to another time.
std::string DescribeCountdown(const DezariDozeror::DTO::MapStatus& status, int64_t end) {
  if (end == status.EndProtectTimestamp) return Localize("DezariDozeror/dk_battlemap_opens");
  if (end == status.StartProtectTimestamp) return Localize("DezariDozeror/dk_battlemap_closes");
  if (end == status.EndTimestamp) return Localize("DezariDozeror/dk_battlemap_ends");
  return "";
}

}  // namespace

void DezariDozerorGamePlayUIView::OnInitCompleted() {
  // The world has to exist before the rest: the minimap takes its texture, and the buttons and
  // events call into it.
  world = GuildWarWorld::Create(node);
  world->OnTap = WhileOpen([this](Cell cell) { OnTap(cell); });
  miniMapImg->SetTexture(world->MinimapTexture());
  BindButtons();
  ListenToEvents();
  resized = Screen::Resized.Add([this] { FitIntoScreen(); });
  RememberLastResult();
  ChangeGroupId(TileUtil::MyGroupId());
}

void DezariDozerorGamePlayUIView::BindButtons() {
  backBtn->OnClick([this] { ReturnToHub(); });
  findMeBtn->OnClick([this] { FocusOnPlayer(); });
  miniMapBtn->OnClick([this] { OnClickMiniMap(); });
  autoAttackBtn->OnClick([this] { OnSelected(TileUtil::MapStatus()->AutoMoveTile); });
  showEnemiesCheckBox->OnChange([this](bool isOn) { world->marches->OnToggle(isOn); });
  BindSideScreen<DezariDozerorGuildUIContext>("GuildBtn");
  BindSideScreen<DezariDozerorScheduleUIContext>("ScheduleBtn");
  BindSideScreen<DezariDozerorBattleHistoryUIContext>("HistoryBtn");
  BindSideScreen<DezariDozerorBuffPopupUIContext>("BuffBtn");
  BindSideScreen<DezariDozerorSwitchTeamUIContext>("TeamBtn");
  BindSideScreen<DKPopupHealingRoomUIContext>("HealingBtn");
  // The children's names are numbers, which SpawnPopupBuffInfo parses as the kind of buff.
  for (Node* each : node->Find("BuffButtons")->Children())
    each->Get<Button>()->OnClick([this, each] { SpawnPopupBuffInfo(each); });
}

template <class Screen>
void DezariDozerorGamePlayUIView::BindSideScreen(std::string_view button) {
  node->Find(button)->Get<Button>()->OnClick([this] {
    // The indicator returns when the opened screen raises EVENT_DRAGON_KINGDOM_ON_POP_UP with
    // false, as the buff popup and the team dialog do in OnHide.
    world->ShowIndicator(false);
    UIManager::Instance().Open<Screen>();
  });
}

void DezariDozerorGamePlayUIView::ListenToEvents() {
  using namespace GameEventDef;
  AddGlobalEvent(EVENT_DRAGON_KINGDOM_ON_MOVE, [this](bool isMoving) {
    if (isMoving) AudioManager::Instance().PlaySound(Sound::March);
    world->OnMove(isMoving);
  });
  AddGlobalEvent(EVENT_DRAGON_KINGDOM_ON_POP_UP, [this](bool isShown) {
    // The event can come from a closing popup while there is no world.
    if (world) world->ShowIndicator(!isShown);
  });
  AddGlobalEvent(EVENT_DRAGON_KINGDOM_ON_CLICK_OBJECTIVE,
                 [this](Cell cell) { OnClickObjective(cell); });
  AddGlobalEvent(EVENT_DRAGON_KINGDOM_ON_CLICK_TEAM_ITEM,
                 [this](const std::string& groupId) { ChangeGroupId(groupId); });
  AddGlobalEvent(EVENT_DRAGON_KINGDOM_ON_NAVIGATE_BUFF,
                 [this](Cell cell) { OnNavigateBuff(cell); });
}

// The map lies below all screens, so it closes the hub and whatever else has led here. They are
// hidden first, or one that the hub covers would be seen fading over the map.
void DezariDozerorGamePlayUIView::OnShow() {
  for (auto& each : UIManager::Instance().ClosableScreens()) {
    // The loop ends at the map's own entry, so whatever follows it in the list stays open.
    if (each == Context) break;
    // Screens on layers above Top stay open as well.
    if (!each || each->Row().Layer > UILayer::Top) continue;
    each->node->SetActive(false);
    UIManager::Instance().Close(each.Get());
  }
  Events.Raise(GameEventDef::EVENT_DRAGON_KINGDOM_ON_ENTER, true);
}

// These screens mean nothing without the battle.
void DezariDozerorGamePlayUIView::ClosePanels() {
  auto& screens = UIManager::Instance();
  screens.Close<DezariDozerorBattleUIContext>();
  screens.Close<DezariDozerorQueueUIContext>();
  screens.Close<DKPopupHealingRoomUIContext>();
  screens.Close<DezariDozerorBuffPopupUIContext>();
  screens.Close<DezariDozerorSwitchTeamUIContext>();
  screens.Close<DezariDozerorMapOverviewUIContext>();
}

// The handler captures this view, so it must not stay registered after the view is gone.
void DezariDozerorGamePlayUIView::OnDestroy() { Screen::Resized.Remove(resized); }

void DezariDozerorGamePlayUIView::Dispose() {
  if (world) world->node->DisposeAndDestroy();
  TileUtil::Reset();
  Events.Raise(GameEventDef::EVENT_DRAGON_KINGDOM_ON_ENTER, false);
}

void DezariDozerorGamePlayUIView::NotifyVisible(bool visible) {
  // While the map is covered, OnTap ignores taps. When it is uncovered, the overview ends and the
  // camera returns to the player, which is also how closing the overview screen restores the
  // normal view.
  isBigMap = visible;
  if (!visible) return;
  isMiniMap = false;
  world->SetOverview(false);
  FocusOnPlayer();
}

bool DezariDozerorGamePlayUIView::ShowsOwnGroup() const {
  return currentGroupId == TileUtil::MyGroupId();
}

// The player's state

void DezariDozerorGamePlayUIView::UpdateMapStatus(const Ptr<MapStatus>& status) {
  world->ShowStatus(*status);
  healingBtn->SetActive(TileUtil::IsOnBase());
  UpdateEnergyBar(status->CurrentEnergy, status->MaxEnergy);
  ShowAutoAttack(*status);
  characterInfo->ActiveBuff(status->BuffIds);
  characterInfo->ShowGuildColour();
  int64_t now = TileUtil::GetUnixSecond();
  // Both bounds are excluded: with protection ending at 100 and starting again at 200, this holds
  // from 101 to 199.
  bool isUnprotected = status->EndProtectTimestamp < now && now < status->StartProtectTimestamp;
  dominateIcon->Show(status->You && status->You->ShowUser && isUnprotected ? 1 : 0);
  // State 1 stands for level 0, and state 0 for any other level.
  weaknessState->Show(status->WeakenedLevel == 0 ? 1 : 0);
  Events.Raise(GameEventDef::EVENT_DRAGON_KINGDOM_UPDATE_QUEUE);
}

void DezariDozerorGamePlayUIView::ShowAutoAttack(const MapStatus& status) {
  // While another group is watched, the plate and the remembered target stay as they were, so
  // switching groups doesn't look like the end of an automatic attack.
  if (!ShowsOwnGroup()) return;
  auto target = status.AutoMove ? std::optional(status.AutoMoveTile) : std::nullopt;
  // The old target is needed below to notice the step from some target to none. The toast appears
  // on that step alone, unless the player's side has just taken the building.
  auto before = std::exchange(autoTarget, target);
  auto isOwn = [](Cell site) {
    return TileUtil::GetTileDynamicData(site)->UnionId == Player().UnionId;
  };
  // It ends by itself when its building has fallen or is out of reach.
  if (before && !target && !(status.LastTake && isOwn(*before)))
    Toast::Show("DezariDozeror/dk_auto_over", GuildWar::BuildingName(*before));
  autoAttackBtn->node->SetActive(status.AutoMove);
  if (!status.AutoMove) return;
  // An automatic order on a building of the player's own guild is described as defence, whatever
  // OnlyNpc says.
  bool defends = isOwn(status.AutoMoveTile);
  autoKindText->SetText(Localize(defends          ? "DezariDozeror/dk_battlemap_dragon_auto3"
                                 : status.OnlyNpc ? "DezariDozeror/dk_battlemap_auto_guards"
                                                  : "DezariDozeror/dk_battlemap_auto_target"));
  autoTargetText->SetText(Localize("Common/as_tag", GuildWar::BuildingName(status.AutoMoveTile)));
}

void DezariDozerorGamePlayUIView::UpdateEnergyBar(int64_t energy, int64_t maxEnergy) {
  // Unchanged values return early, so repeated statuses don't restart the animation. Both fields
  // begin at -1, which lets the first status through even with an energy of 0.
  if (energy == lastTimeCurrentEnergy && maxEnergy == lastTimeMaxEnergy) return;
  lastTimeCurrentEnergy = energy;
  lastTimeMaxEnergy = maxEnergy;
  energyText->SetText(Utils::NumberToString(energy) + "/" + Utils::NumberToString(maxEnergy));
  // With 30 of 120 the bar fills to 0.25. A maximum of 0 gives an empty bar instead of a division
  // by zero.
  float fill = maxEnergy > 0 ? float(energy) / float(maxEnergy) : 0;
  // The running animation is stopped first, or two of them would drive the same bar.
  energyFill.Stop();
  energyFill = Tween::Fill(energyBar.Get(), fill, 2).Ease(Ease::InOutSine);
}

void DezariDozerorGamePlayUIView::UpdateRemainingProtectionTime(const MapStatus& status) {
  int64_t now = TileUtil::GetUnixSecond();
  // The shields, the label and the clock come from one result for one moment, so they can't
  // disagree about which time is counted down.
  auto protection = GuildWar::ProtectionAt(status, now);
  world->ShowShields(protection.ofBases, protection.ofCentre);
  countdownLabel->SetText(DescribeCountdown(status, protection.countdownEnd));
  countdownTime->SetText(GuildWar::SpanToClock(protection.countdownEnd - now));
}

void DezariDozerorGamePlayUIView::SpawnPopupBuffInfo(Node* parent) {
  int32_t kind = 0;
  // A node whose name isn't a number opens nothing.
  if (Utf8::ParseNumber(parent->Name(), kind)) buffInfoBox->Spawn(parent, kind);
}

// Camera and selection

void DezariDozerorGamePlayUIView::InitCamera() {
  cameraFocused = true;
  // The avatar's button gets the same action as findMeBtn.
  avatarUI->ChangeButtonOnClick([this] { FocusOnPlayer(); });
  FocusOnPlayer();
}

void DezariDozerorGamePlayUIView::FocusCamera(Vec2 target, std::function<void()> onStart,
                                              std::function<void()> onComplete) {
  world->FocusCamera(target, std::move(onStart), std::move(onComplete));
}

void DezariDozerorGamePlayUIView::FocusOnPlayer(std::function<void()> onStart,
                                                std::function<void()> onComplete) {
  FocusCamera(TileUtil::PlayerWorldPosition(), std::move(onStart), std::move(onComplete));
}

void DezariDozerorGamePlayUIView::OnTap(Cell cell) {
  if (!isBigMap || !ShowsOwnGroup()) return;
  auto& selected = world->map->SelectedTiles();
  // A tap on a path, or on a tile that is already selected, clears the selection. A second tap on
  // a building therefore closes its panel.
  if (TileUtil::GetDragonType(cell) == TileUtil::TYPE_PATH_VALUE ||
      std::ranges::find(selected, cell) != selected.end())
    return OnDeselected();
  AudioManager::Instance().PlaySound(Sound::Tap);
  OnSelected(cell);
}

void DezariDozerorGamePlayUIView::OnSelected(Cell cell) {
  // A building may cover several cells. Its top position stands for it, so a tap on any of them
  // leads to the same panel and selection.
  Cell top = TileUtil::GetTopPosition(cell);
  auto& screens = UIManager::Instance();
  auto* panel = screens.Get<DezariDozerorQueueUIContext>();
  // A panel that has loaded its view is reused and only shown the new building.
  if (panel && panel->View()) {
    panel->View()->OnShow(top);
  } else {
    // A panel that is still loading would keep its first building.
    screens.Close(panel);
    // However the panel is closed, this action removes the highlight from the map. OnDeselected
    // relies on it and merely closes the panel.
    screens.Open<DezariDozerorQueueUIContext>(top)->CloseAction.Set(
        this, [this] { world->map->Deselect(); });
  }
  // The selection comes after the panel's closing and opening, because the CloseAction of a
  // replaced panel would clear it.
  world->map->Select(top);
  // The building is brought into the strip that the plate above and the panel below leave free.
  world->ShowBetween(kHeadHeight, kPanelHeight, top);
}

// Keeps in sight what the window, as it was, has shown.
void DezariDozerorGamePlayUIView::FitIntoScreen() {
  if (!world) return;
  auto& selected = world->map->SelectedTiles();
  if (isMiniMap) {
    // The overview is already on; setting it again fits it to the new window size.
    world->SetOverview(true);
  } else if (!selected.empty()) {
    world->ShowBetween(kHeadHeight, kPanelHeight, TileUtil::GetTopPosition(selected.front()));
  }
}

void DezariDozerorGamePlayUIView::OnDeselected() {
  UIManager::Instance().Close<DezariDozerorQueueUIContext>();
}

// The buffs are those of the own group.
void DezariDozerorGamePlayUIView::OnNavigateBuff(Cell cell) {
  if (!ShowsOwnGroup()) {
    // Closing the bar this way doesn't run its back button, so the own group is restored by the
    // next call.
    UIManager::Instance().Close<DezariDozerorSwitchTeamUIContext>();
    ChangeGroupId(TileUtil::MyGroupId());
  }
  FocusCamera(TileUtil::CellToWorld(cell));
  // In the overview the camera moves but no panel opens.
  if (!isMiniMap) OnSelected(cell);
}

// Closing the overview starts a glide to the player, which the one to the objective replaces.
void DezariDozerorGamePlayUIView::OnClickObjective(Cell cell) {
  // Objectives react only in the overview; on the normal map this event is ignored.
  if (!isMiniMap) return;
  UIManager::Instance().Close<DezariDozerorMapOverviewUIContext>();
  FocusCamera(TileUtil::CellToWorld(cell));
}

void DezariDozerorGamePlayUIView::OnClickMiniMap() {
  if (!ShowsOwnGroup()) return;
  auto& screens = UIManager::Instance();
  screens.Open<DezariDozerorMapOverviewUIContext>();
  screens.Close<DezariDozerorQueueUIContext>();
  screens.Close<DezariDozerorBattleUIContext>();
  // NotifyVisible clears this flag when the map becomes visible, so it is set after the screens
  // have been opened and closed.
  isMiniMap = true;
  world->SetOverview(true);
}
