#include "features/kingdom/panels/DKPopupHealingRoomUIView.h"

#include "data/DataManager.h"
#include "data/TileUtil.h"
#include "features/backpack/BackpackPropsGuideUIView.h"
#include "features/kingdom/WarEvents.h"
#include "features/kingdom/hub/HubState.h"
#include "features/kingdom/panels/EnergyRules.h"
#include "features/kingdom/panels/UseItemConfirmDialogUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Items.h"
#include "net/commands/GuildWar.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/guild/GuildWarEnergy.h"
#include "records/guild/GuildWarMap.h"
#include "ui/AudioManager.h"
#include "ui/UIManager.h"
#include "ui/common/CommonAlertUIView.h"
#include "ui/common/Toast.h"
#include "ui/widgets/ButtonLook.h"

SCREEN_SOURCE(DKPopupHealingRoomUI)

namespace {

constexpr int64_t kOnlyRefresh = -1;  // in place of an amount of energy

int64_t OwnBattleValue() {
  return Player().AttributeInfo ? Player().AttributeInfo->BattleValue : 0;
}

}  // namespace

void DKPopupHealingRoomUIView::OnStart() {
  hero->ShowCircle(0);
  HealingBtn->OnClick([this] { ReplenishOnClick(); });
  ResetEnergyBtn->OnClick([this] { ResetEnergyByPower(); });
  DragonFruitUseBtn->OnClick([this] { ClickUseDragonFruit(); });
  for (Node* state : weaknessState->node->Children())
    state->Get<Button>()->OnClick([this] { weaknessPopup->SetActive(true); });
  for (Button* button : {HealingBtn.Get(), ResetEnergyBtn.Get()}) button->SetInteractable(false);
  AddGlobalEvent(GameEventDef::EVENT_DRAGON_KINGDOM_ENERGY_ON_USE, [this] { ShowHealed(); });
  Commands::DKUseEnergy(kOnlyRefresh);
  constexpr float kHealingSeconds = 1;  // the base heals once a second
  AsksEvery(kHealingSeconds, [this] { UpdateText(); });
}

void DKPopupHealingRoomUIView::Dispose() {
  Events.Raise(GameEventDef::EVENT_DRAGON_KINGDOM_ON_POP_UP, false);
}

void DKPopupHealingRoomUIView::UpdateText() {
  Commands::GetDKHealingRoom(Player().RoleId, WhileOpen([this](const Ptr<HealingRoomInfo>& room) {
                               if (room) ShowRoom(*room);
                             }));
}

void DKPopupHealingRoomUIView::ShowRoom(const HealingRoomInfo& room) {
  Recovery->SetText(Localize("DezariDozeror/dk_healingroom_noti2", room.RecoveryRate));
  MaxEnergy->SetText(
      Localize("DezariDozeror/dk_convert_details3", WarEnergy::CapOfPower(OwnBattleValue())));
  Power->SetText(OwnBattleValue());
  CurrentEnergy->SetText(Format("{0}/{1}", room.CurrentEnergy, room.FightEnergy));
  Energyball reserve = room.Energyball ? *room.Energyball : Energyball();
  EnergyReserve->SetText(Format("{0}/{1}", reserve.CurrentEnergy, reserve.MaxStorage));
  ImageFill->SetFillAmount(GuildWar::EnergyShare(room.CurrentEnergy, room.FightEnergy));
  Requirement->SetText(
      Localize("DezariDozeror/dk_healingroom_noti1", GuildWar::RequiredEnergyOf(room)));
  weaknessState->node->SetActive(true);
  weaknessState->Show(room.WeakenedState && room.WeakenedState->Level >= 1 ? 0 : 1);
  isFull = room.CurrentEnergy >= room.FightEnergy;
  isReserveEmpty = reserve.CurrentEnergy <= 0;
  int64_t cap = WarEnergy::CapOfPower(OwnBattleValue());
  if (room.CurrentEnergy >= cap) cap = room.FightEnergy;  // a server may allow more
  missingToCap = cap - room.CurrentEnergy;
  for (Button* button : {HealingBtn.Get(), ResetEnergyBtn.Get()}) button->SetInteractable(true);
  int64_t battleStart =
      GuildWar::StageStartAt(TileUtil::scheduleDetails(), TileUtil::GetUnixSecond());
  bool wasReset = GuildWar::WasEnergyReset(room, battleStart);
  ResetEnergyBtn->node->Get<ButtonLook>()->Show(wasReset ? ButtonPaint::Grey : ButtonPaint::Own);
}

void DKPopupHealingRoomUIView::ShowHealed() {
  healEffect->State().Play(0, "animation", false);
  AudioManager::Instance().PlaySound(Sound::Heal);
  UpdateText();
}

void DKPopupHealingRoomUIView::ReplenishOnClick() {
  if (isFull) return Toast::Show("DezariDozeror/dk_energy_full");
  if (isReserveEmpty) return Toast::Show("DezariDozeror/dk_reserve_empty");
  replenishPopup->SetActive(true);
}

// Asks before most of the round's one reset would be wasted.
void DKPopupHealingRoomUIView::ResetEnergyByPower() {
  if (missingToCap <= 0) return Toast::Show("DezariDozeror/dk_energy_full");
  auto reset = WhileOpen([this] {
    Commands::DKResetEnergy(OwnBattleValue(), WhileOpen([this] {
                              Toast::Show("DezariDozeror/dk_reset_success");
                              ShowHealed();
                            }));
  });
  if (missingToCap > WarEnergy::CapOfPower(OwnBattleValue()) / 2) return reset();
  AskUnlessSilenced(
      {.content = Localize("DezariDozeror/dk_reset_early", missingToCap), .onConfirm = reset});
}

void DKPopupHealingRoomUIView::ClickUseDragonFruit() {
  if (Player().GetPropsCount(Props::DragonFruit) < 1) {
    UIManager::Instance().Open<BackpackPropsGuideUIContext>(Props::DragonFruit, 0);
    return;
  }
  auto* dialog = UIManager::Instance().Open<UseItemConfirmDialogUIContext>(
      Lookup<PropsConfig>(Props::DragonFruit));
  dialog->OnViewCreated(this, [this](UseItemConfirmDialogUIView* view) {
    view->callBack.Set(this, [this](int32_t count) { ClickUse(count); });
  });
}

void DKPopupHealingRoomUIView::ClickUse(int32_t count) {
  Commands::DKUseDragonFruit(count, WhileOpen([this] {
                               ShowHealed();
                               Toast::Show("DezariDozeror/dk_use_success");
                             }));
}
