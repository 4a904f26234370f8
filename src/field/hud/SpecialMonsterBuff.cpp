#include "data/DataManager.h"
#include "engine/ui/Text.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Loading.h"
#include "foundation/utils/TableTexts.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "ui/UIContext.h"
#include "ui/common/Toast.h"

namespace {

// The badge of the buff that strikes monsters down at once.
class SpecialMonsterBuff : public UIView {
  COMPONENT(SpecialMonsterBuff, UIView)
 public:
  bool Invoke(std::string_view operation, std::string_view argument) override {
    if (operation != "BuffBtnClick") return UIView::Invoke(operation, argument);
    if (auto buff = ActiveBuff()) Toast::ShowToast(ItemDescriptionOf(buff->Id));
    return true;
  }

 protected:
  void OnStart() override {
    AddGlobalEvent(GameEventDef::EVENT_SPECIAL_BUFF_UPDATE, [this] { buffUpdate(); });
    buffUpdate();
  }

 private:
  static Ptr<PropsConfig> ActiveBuff() {
    if (Player().SpecialBuffTimes < 1) return nullptr;
    return Lookup<PropsConfig>(Player().SpecialBuffType);
  }

  void buffUpdate() {
    auto buff = ActiveBuff();
    BuffCount->node->Parent()->SetActive(bool(buff));
    if (!buff) return;
    BuffCount->SetText("x" + std::to_string(Player().SpecialBuffTimes));
    Utils::LoadSpriteAsync(BuffIcon, buff->Icon);
  }

  Element<Text> BuffCount{this, "BuffCount"};
  Element<Image> BuffIcon{this, "BuffIcon"};
};
COMPONENT_SOURCE(SpecialMonsterBuff)

}  // namespace
