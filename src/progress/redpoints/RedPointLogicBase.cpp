#include "progress/redpoints/RedPointLogicBase.h"

#include <map>
#include <utility>

#include "foundation/GameEventDef.h"

namespace {

auto& Rows() {
  static std::multimap<std::string_view, RedPointRow::Maker> rows;
  return rows;
}

}  // namespace

RedPointRow::RedPointRow(std::string_view name, Maker make) { Rows().emplace(name, make); }

void StartRedPointLogics() {
  if (RedPointSystem::Instance().HasLogics()) return;
  std::vector<std::unique_ptr<IRedPointLogic>> logics;
  for (auto& [name, make] : Rows()) logics.push_back(make());
  RedPointSystem::Instance().AddLogics(std::move(logics));
}

void RedPointLogicBase::Reset() {
  ++resets;
  for (auto& logic : subLogicList) logic->Reset();
}

void RedPointLogicBase::SetRedPointNum(RedPointConst point, int32_t count) {
  RedPointSystem::Instance().SetRedPointNum(point, count);
}

void RedPointLogicBase::SetRedPointNum(std::string_view nodeName, int32_t count) {
  RedPointSystem::Instance().SetRedPointNum(nodeName, count);
}

bool RedPointLogicBase::IsLit(RedPointConst point) {
  auto* node = RedPointSystem::Instance().GetNode(RedPointSystem::NameOf(point));
  return node && node->PointNum() > 0;
}

int64_t RedPointLogicBase::GetPropsCount(int32_t itemId) {
  return DataManager::Instance().GetPropsCount(itemId);
}

bool RedPointLogicBase::IsUnlock(Feature feature) {
  return DataManager::Instance().IsUnlock(feature);
}

EventBus::Handle RedPointLogicBase::AddPropsEvent(int32_t itemId, Handler handler) {
  return AddGlobalEvent(EventOf(GameEventDef::EVNET_UPDATE_PROPS, itemId), std::move(handler));
}

EventBus::Handle RedPointLogicBase::AddUnlockEvent(Feature feature, Handler handler) {
  return AddGlobalEvent(EventOf(GameEventDef::EVENT_SYSTEM_UNLOCK, feature), std::move(handler));
}

void RedPointLogicBase::AddUnlockEvent() {
  if (gate != Feature::None) unlockEvent = AddUnlockEvent(gate, [this] { OnUnlockHandler(); });
}

void RedPointLogicBase::OnUnlockHandler() {
  if (IsUnlock()) unlockEvent.Unregister();
  Init();
}

RedPointLogicBase::Handler RedPointLogicBase::Recount() {
  return [this] { Init(); };
}

void RedPointLogicBase::AddSubLogic(const std::string& nodeName,
                                    std::unique_ptr<RedPointLogicBase> subLogic) {
  subLogicList.push_back(std::move(subLogic));
  RedPointSystem::Instance().AddRedPointNode(nodeName);
}

void RedPointLogicBase::InitSubLogic() {
  for (auto& logic : subLogicList) logic->Init();
}

void RedPointLogicBase::IntSubLogicEvents() {
  for (auto& logic : subLogicList) logic->InitEvents();
}

void RedPointLogicBase::UpdateSubLogic() {
  for (auto& logic : subLogicList) logic->DoUpdate();
}
