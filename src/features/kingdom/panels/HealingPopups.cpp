#include "features/kingdom/panels/HealingPopups.h"

#include <cmath>

#include "data/DataManager.h"
#include "data/TileUtil.h"
#include "features/kingdom/WarEvents.h"
#include "features/kingdom/panels/EnergyRules.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "net/commands/GuildWar.h"
#include "records/Player.h"
#include "records/guild/GuildWarMap.h"

COMPONENT_SOURCE(DKPopupReplenishEnergy)
COMPONENT_SOURCE(PopupWeaknessDescription)

namespace {

constexpr float kReplenishStep = 200;

}  // namespace

bool HealingPopup::OnCloseTap() {
  node->SetActive(false);
  return true;
}

void HealingPopup::OnStart() {
  Asks(Commands::GetDKHealingRoom, Player().RoleId, [this](const Ptr<HealingRoomInfo>& room) {
    if (room && Active()) ShowRoom(*room);
  });
}

void DKPopupReplenishEnergy::OnBind() {
  HealingPopup::OnBind();
  slider->OnChange([this](float value) { Slide(value); });
  IncreaseBtn->OnClick([this] { Increase(); });
  DecreaseBtn->OnClick([this] { Decrease(); });
  UseBtn->OnClick([this] { UseBtnOnClick(); });
}

void DKPopupReplenishEnergy::Clear() {
  slider->SetRange(0, 0);
  Slide(0);
}

void DKPopupReplenishEnergy::ShowRoom(const HealingRoomInfo& room) {
  bool isAtMost = slider->Value() == slider->Max();  // as long as the player hasn't chosen less
  slider->SetRange(0, float(GuildWar::ReplenishLimitOf(room)));
  if (isAtMost) slider->SetValue(slider->Max());
}

void DKPopupReplenishEnergy::Slide(float value) {
  energyTxt->SetText(std::llround(value));
  UseBtn->SetInteractable(std::llround(value) > 0);
}

void DKPopupReplenishEnergy::Increase() { slider->SetValue(slider->Value() + kReplenishStep); }

void DKPopupReplenishEnergy::Decrease() { slider->SetValue(slider->Value() - kReplenishStep); }

void DKPopupReplenishEnergy::UseBtnOnClick() {
  Commands::DKUseEnergy(std::llround(slider->Value()), WhileOpen([this] {
                          node->SetActive(false);
                          Events.Raise(GameEventDef::EVENT_DRAGON_KINGDOM_ENERGY_ON_USE);
                        }));
}

void PopupWeaknessDescription::Clear() {
  status->SetText("");
  description->SetText("");
}

void PopupWeaknessDescription::ShowRoom(const HealingRoomInfo& room) {
  countdown.Stop();
  auto weakness = GuildWar::WeaknessOf(room, TileUtil::GetUnixSecond());
  if (!weakness) return ResetState();
  description->SetText(Localize("DezariDozeror/dk_healingroom_popupweak_des2", weakness->level,
                                Utils::ShareText(double(weakness->percent) / 100)));
  countdown = Start(CountDown(weakness->secondsLeft));
}

Routine PopupWeaknessDescription::CountDown(int64_t remaining) {
  for (; remaining >= 1; --remaining) {
    status->SetText(Localize("DezariDozeror/dk_healingroom_popupweak_status2", remaining));
    co_await Seconds(1);
  }
  ResetState();
}

void PopupWeaknessDescription::ResetState() {
  status->SetText(Localize("DezariDozeror/dk_healingroom_popupweak_status1"));
  description->SetText(Localize("DezariDozeror/dk_healingroom_popupweak_des1"));
}
