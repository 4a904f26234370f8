/*
 * Runs the button that starts the flight: a gauge that fills with the strike count, a lock that
 * depends on a talent, and the request to the server. Two groups of events feed it, one for the
 * count and one for the talent, and both end in ShowReady, since readiness needs the two together.
 * OnStart reads the size of the gauge before the first refresh, which divides by it. A tap checks
 * the same two conditions before it sends anything.
 */
#include <algorithm>
#include <cstdlib>

#include "data/DataManager.h"
#include "data/SettingDataManager.h"
#include "engine/anim/Tween.h"
#include "engine/ui/Button.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/GlobalNumber.h"
#include "foundation/utils/Lookups.h"
#include "net/commands/Field.h"
#include "records/Player.h"
#include "records/Settings.h"
#include "records/growth/GiftedTalents.h"
#include "ui/UIContext.h"
#include "ui/common/Toast.h"

using namespace GameEventDef;

namespace {

constexpr float kGaugeSeconds = 0.2f;

// Starts the flight into space, once kills have filled its gauge.
class MainUIFlyBtn : public UIView {
  COMPONENT(MainUIFlyBtn, UIView, _skillId)
 protected:
  void OnStart() override {
    // A configured value of 0 is passed over, which keeps the default of 60.
    if (int32_t most = GlobalNumber(GlobalSetting::FlightGauge, 1)) _maxStrike = most;
    btnFly->OnClick([this] { OnBtnFlyHandler(); });
    AddGlobalEvent(EVNET_UPDATE_STRIKE_UPDATE, [this] { OnStrkeUpdateHandler(); });
    auto refreshSkill = [this] { OnRoleGiftedUpdate(); };
    AddGlobalEvent(EVENT_ROLE_TALENT_RESET, refreshSkill);
    AddGlobalEvent(EventOf(EVENT_ROLE_TALENT_ACTIVE, _skillId), refreshSkill);
    AddGlobalEvent(EventOf(EVENT_ROLE_TALENT_UPGRADE, _skillId), refreshSkill);
    AddGlobalEvent(EVENT_TOTAL_RECHARGE, refreshSkill);
    OnStrkeUpdateHandler();
    OnRoleGiftedUpdate();
  }

 private:
  void OnStrkeUpdateHandler() {
    _strike = Player().OneStrikeProgress;
    // With 45 of 60 the gauge is at 0.75. A count of 75 is clamped to 1, and a size of 0 or less
    // counts as full instead of dividing by it.
    float fill = _maxStrike > 0 ? std::clamp(float(_strike) / float(_maxStrike), 0.f, 1.f) : 1;
    ShowReady();
    // While a sweep runs, the drawn amount may match the new one just in passing, so equality
    // alone doesn't allow leaving early.
    if (fill == imgFill->FillAmount() && !sweep.Running()) return;

    sweep.Stop();
    // The marker starts at the edge of the drawn fill and turns with it: a fill of 0.5 is -180
    // degrees.
    imgEffect->SetLocalRotation(imgFill->FillAmount() * -360);
    imgEffect->SetActive(true);
    Tween::Fill(imgFill.Get(), fill, kGaugeSeconds);
    sweep = Tween::Spin(imgEffect.Get(), fill * -360, kGaugeSeconds).OnComplete([this] {
      OnEffectComplete();
    });
  }

  void OnEffectComplete() { imgEffect->SetActive(false); }

  void OnRoleGiftedUpdate() {
    auto& gifted = Player().GiftedData;
    _isSkillOpen = gifted && gifted->GetGiftedLevel(_skillId) > 0;
    imgLock->SetActive(!_isSkillOpen);
    imgIcon->SetGrey(!_isSkillOpen);
    ShowReady();
  }

  // This compares the count itself and not the drawn fill, so the glow doesn't wait for the sweep.
  void ShowReady() { fX_ui_icon_skill->SetActive(_isSkillOpen && _strike >= _maxStrike); }

  void OnBtnFlyHandler() {
    if (!_isSkillOpen)
      return Toast::Show("Hud/activate_talents",
                         Utils::TextOf("GiftedConfig", _skillId, "_gifted_name"));
    if (_strike < _maxStrike) return Toast::Show("Hud/not_ready_to_fly");
    // If the game ends before the spoils are drawn, the next start asks for them.
    auto awaitSpoils = [](bool value) {
      SettingDataManager::Change(
          [value](GameSettingData& settings) { settings.AwaitsFlightSpoils = value; });
    };
    // The server may have emptied the gauge although its reply was lost. There is no flight then,
    // but its pieces are won.
    auto onFailure = [this, awaitSpoils](int32_t code, const std::string& message) {
      bool isRefused = TcpNetworkClient::IsRefusal(code);
      if (!isRefused && Player().OneStrikeProgress < _maxStrike)
        return Events.Raise(EVNET_USE_STRIKE_FLY);
      // Only a refusal shows that there's nothing to collect. After a lost reply the mark stays
      // set.
      if (isRefused) awaitSpoils(false);
      Toast::ShowToast(message);
    };
    awaitSpoils(true);
    Commands::GetOneStrikeNum({}, WhileOpen(onFailure));
  }

  int32_t _skillId = 10001;  // the gifted talent that opens the flight
  bool _isSkillOpen = false;
  int32_t _strike = 0, _maxStrike = 60;
  Tween sweep;
  Element<Button> btnFly{this, "btnFly"};
  Element<Image> imgFill{this, "imgFill"}, imgIcon{this, "imgIcon"};
  Element<Node> imgEffect{this, "imgEffect"}, imgLock{this, "imgLock"},
      fX_ui_icon_skill{this, "fX_ui_icon_skill"};
};
COMPONENT_SOURCE(MainUIFlyBtn)

}  // namespace
