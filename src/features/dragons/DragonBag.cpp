#include "features/dragons/DragonBag.h"

#include "data/DataManager.h"
#include "data/EventManager.h"
#include "foundation/config/Dragons.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"

const DragonGenieData& Dragons::Bag() {
  static const DragonGenieData empty;
  auto& bag = Player().DragonData;
  return bag ? *bag : empty;
}

void Dragons::LogDragonInfo(DragonDetail& dragon) {
  auto& kind = dragon.GetConfig();
  if (!kind) return;
  EventManager::PushEventWithCommon("dragon_info", {{"rarity", kind->QualityName},
                                                    {"level_dragon", dragon.Level},
                                                    {"star", dragon.Star},
                                                    {"id", dragon.ConfigId},
                                                    {"status", dragon.Level > 0}});
}
