#include <algorithm>

#include "engine/base/Log.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Items.h"
#include "progress/redpoints/RedPointLogicBase.h"
#include "records/ItemUsage.h"
#include "records/Lookup.h"
#include "records/Player.h"

using namespace GameEventDef;

namespace {

bool IsPack(int32_t id) {
  auto& row = Lookup<PropsConfig>(id);
  return row && CanBeOpened(*row);
}

bool CanMergeItem(const Ptr<PropsConfig>& row) {
  auto recipe = RecipeOf(*row);
  return recipe.ProductsOf(Player().GetPropsCount(recipe.materialId)) > 0;
}

// Something in the backpack can be used or merged.
class BackpackLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override;
};

void BackpackLogic::Init() {
  auto& items = Player().GameData->Asserts;
  if (items.empty()) return Log::Debug("No Assets");
  auto canUse = [](auto& item) { return item.second != 0 && IsPack(item.first); };
  auto& rows = ConfigManager::Instance().GetList<PropsConfig>();
  SetRedPointNum(RedPointConst::Backpack_Item, std::ranges::any_of(items, canUse));
  SetRedPointNum(RedPointConst::Backpack_Systhesis, std::ranges::any_of(rows, CanMergeItem));
}

void BackpackLogic::InitEvents() { AddGlobalEvent(EVNET_UPDATE_ASSETS, Recount()); }

RED_POINTS(BackpackLogic)

}  // namespace
