/*
 * Shows how many uses of the special buff are left, and explains the buff on a tap. The update
 * event and the tap both go through ActiveBuff, so the badge and its explanation follow the same
 * rule for when a buff counts as active.
 */
#include "data/DataManager.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Loading.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/TableTexts.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "ui/UIContext.h"
#include "ui/common/Toast.h"

namespace {

// The badge of the buff that strikes monsters down at once.
class SpecialMonsterBuff : public UIView {
  COMPONENT(SpecialMonsterBuff, UIView)
 protected:
  void OnStart() override {
    BuffBtn->OnClick([] {
      // The buff is looked up at the tap, because it may have changed or run out since the badge
      // was drawn.
      if (auto buff = ActiveBuff()) Toast::ShowToast(ItemDescriptionOf(buff->Id));
    });
    AddGlobalEvent(GameEventDef::EVENT_SPECIAL_BUFF_UPDATE, [this] { buffUpdate(); });
    buffUpdate();
  }

 private:
  static Ptr<PropsConfig> ActiveBuff() {
    // The count decides: a type that is still set with 0 uses left is no active buff.
    if (Player().SpecialBuffTimes < 1) return nullptr;
    return Lookup<PropsConfig>(Player().SpecialBuffType);
  }

  void buffUpdate() {
    auto buff = ActiveBuff();
    BuffCount->node->Parent()->SetActive(bool(buff));
    if (!buff) return;
    BuffCount->SetText("×" + std::to_string(Player().SpecialBuffTimes));
    Utils::LoadSpriteAsync(BuffIcon, buff->Icon);
  }

  Element<Button> BuffBtn{this, "BuffBtn"};
  Element<Text> BuffCount{this, "BuffCount"};
  Element<Image> BuffIcon{this, "BuffIcon"};
};
COMPONENT_SOURCE(SpecialMonsterBuff)

}  // namespace
