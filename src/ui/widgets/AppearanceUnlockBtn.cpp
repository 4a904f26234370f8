#include "ui/widgets/AppearanceUnlockBtn.h"

#include "data/DataManager.h"
#include "foundation/config/Items.h"
#include "records/Lookup.h"

COMPONENT_SOURCE(AppearanceUnlockBtn)

void AppearanceUnlockBtn::SetProps(int32_t propsId, int64_t needCount) {
  auto& item = Lookup<PropsConfig>(propsId);
  Tips->SetIcon(item ? item->Icon : "icon_question");
  int64_t owned = DataManager::Instance().GetPropsCount(propsId);
  Tips->Show(std::to_string(owned) + "/" + std::to_string(needCount), owned >= needCount);
}
