#include "battle/BattleManager.h"

#include "data/Hooks.h"
#include "data/TalentData.h"
#include "ui/UIManager.h"

namespace {

template <class Base, class Handler>
Ptr<Base> MakeHandler() {
  return New<Handler>();
}

template <class Base, class... Handlers>
std::map<int32_t, Ptr<Base> (*)()> RegistryOf([[maybe_unused]] int32_t (Base::*servedId)() const) {
  return {{((*MakeHandler<Base, Handlers>()).*servedId)(), MakeHandler<Base, Handlers>}...};
}

void AttachHandlers(BattleEntity& fighter, const List<int32_t>& talentIds) {
  auto& manager = BattleManager::Instance();
  for (int32_t id : talentIds) {
    if (auto handler = manager.GetPlayerTalentBattleHandler(id))
      fighter.talentHandlers.push_back(handler);
  }
  fighter.genieBattleHandler = manager.GetGenieBattleHandler(fighter.genie);
}

const OnHook attachHandlers(DataHooks::AttachBattleHandlers, AttachHandlers);

}  // namespace

void BattleManager::Init() {
  // Only dragons have hook classes; the registry of talents is empty.
  talentHandlerTypeList =
      RegistryOf<TalentBattleEffectBaseHandler>(&TalentBattleEffectBaseHandler::HandleTalentId);
  genieHandlerTypeList =
      RegistryOf<GenieBattleHandler, BattleGenie10001, BattleGenie10002, BattleGenie10003,
                 BattleGenie10004, BattleGenie10005>(&GenieBattleHandler::HandleGenieId);
}

void BattleManager::StartAdventureBattle() { Events.Raise(EVENT_CAMPAIGN_GOES_ON); }

Ptr<GenieBattleHandler> BattleManager::GetGenieBattleHandler(
    const Ptr<DragonDetail>& detail) const {
  if (!detail || !genieHandlerTypeList.contains(detail->ConfigId)) return nullptr;
  auto handler = genieHandlerTypeList.at(detail->ConfigId)();
  handler->genieData = detail;
  return handler;
}

Ptr<TalentBattleEffectBaseHandler> BattleManager::GetPlayerTalentBattleHandler(
    int32_t talentId) const {
  auto found = talentHandlerTypeList.find(talentId);
  return found == talentHandlerTypeList.end() ? nullptr : found->second();
}

Ptr<TalentBattleEffectBaseHandler> BattleManager::GetTalentBattleHandler(int32_t talentId,
                                                                         int32_t level) const {
  auto handler = GetPlayerTalentBattleHandler(talentId);
  if (handler) handler->talentData = New<TalentData>(talentId, level);
  return handler;
}
