#include "progress/redpoints/RedPointSystem.h"

#include <algorithm>
#include <utility>

#include "data/DataManager.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "foundation/GameEventDef.h"
#include "net/Asker.h"

namespace {

constexpr int32_t kMostPoints = 99'999;  // of a leaf, so that no sum can overflow

}  // namespace

void RedPointNode::SetRedPointNum(int32_t count) {
  if (!IsLeafNode())
    return Log::Warning("RedPointNode 红点数量只能设置最后一个子节点: {}", nodeName);
  pointNum = std::clamp(count, 0, kMostPoints);
  onNumChangeAction(pointNum);
  for (auto* above = parentNode; above; above = above->parentNode) above->ChangeRedPointNum();
}

void RedPointNode::AddChild(RedPointNode& child) {
  child.parentNode = this;
  dicChilds[child.nodeName] = &child;
}

void RedPointNode::ChangeRedPointNum() {
  int32_t sum = 0;
  for (auto& [name, child] : dicChilds) sum += child->pointNum;
  if (std::exchange(pointNum, sum) != sum) onNumChangeAction(sum);
}

namespace {

// Without the purchase entrance the way to these rewards is shut.
bool IsShutWithoutPurchases(RedPointConst point) {
  return point == RedPointConst::OpenServer_Genie_Recharge ||
         RedPointSystem::NameOf(point).starts_with("OpenServer_RECHARGE");
}

}  // namespace

RedPointSystem::RedPointSystem() {
  // The members are listed as in the source: "None, Ring = 10001, ...".
  std::string_view members = EnumeratorsOf(RedPointConst());
  for (size_t start = 0; start != members.npos;) {
    size_t end = members.find_first_of(" =,", start);
    AddRedPointNode(std::string(members.substr(start, end - start)));
    start = members.find_first_not_of(", ", members.find(',', start));
  }

  AwaitNewDay();
  auto& store = DataManager::Instance();
  store.Loaded.Add([this] { BeginPeriod(); });
  store.Dropped.Add([this] { ChangeServer(); });
  store.Reminded.Add([this, &store](int32_t number) {
    auto point = RedPointConst(number);
    if (store.ShowPurchaseEntrance || !IsShutWithoutPurchases(point)) SetRedPointNum(point, 1);
  });
}

std::string RedPointSystem::NameOf(RedPointConst point) {
  return PrintEnumerator(EnumeratorsOf(point), int32_t(point));
}

std::string RedPointSystem::NameOf(RedPointConst parent, int32_t id) {
  return NameOf(parent) + SPLIT_KEY + std::to_string(id);
}

RedPointNode* RedPointSystem::GetNode(std::string_view name) {
  auto found = nodeDic.find(name);
  return found == nodeDic.end() ? nullptr : &found->second;
}

std::set<std::string_view> RedPointSystem::LitLeaves() const {
  std::set<std::string_view> lit;
  for (auto& [name, node] : nodeDic)
    if (node.IsLeafNode() && node.PointNum() > 0) lit.insert(name);
  return lit;
}

void RedPointSystem::AddRedPointNode(const std::string& name) {
  auto [place, isNew] = nodeDic.try_emplace(name, name);
  if (!isNew) return;
  RedPointNode& added = place->second;
  size_t split = name.rfind(SPLIT_KEY);
  if (split == name.npos) {
    rootNodeDic[added.nodeName] = &added;
  } else if (auto* parent = GetNode(name.substr(0, split))) {
    parent->AddChild(added);
  }

  // Children may have been added before their parent.
  std::string prefix = name + SPLIT_KEY;
  for (auto each = nodeDic.lower_bound(prefix);
       each != nodeDic.end() && each->first.starts_with(prefix); ++each)
    if (each->first.rfind(SPLIT_KEY) == name.size()) added.AddChild(each->second);
}

void RedPointSystem::SetRedPointNum(std::string_view name, int32_t count) {
  if (auto* node = GetNode(name)) return node->SetRedPointNum(count);
  Log::Warning("RedPointNode not find = {}, please add Node First", name);
}

void RedPointSystem::SetRedPointNum(RedPointConst point, int32_t count) {
  // The node is cached, because finding a member's name takes a search through all of them.
  auto*& node = fixedNodes[point];
  if (!node) node = GetNode(NameOf(point));
  if (node) return node->SetRedPointNum(count);
  SetRedPointNum(NameOf(point), count);
}

void RedPointSystem::ClearRedPoint() {
  for (auto& [name, node] : nodeDic)
    if (node.IsLeafNode()) node.SetRedPointNum(0);
}

int RedPointSystem::AddListener(std::string_view name, Signal<int32_t>::Handler listener) {
  auto* node = GetNode(name);
  return node ? node->onNumChangeAction.Add(std::move(listener)) : 0;
}

void RedPointSystem::RemoveLisnener(std::string_view name, int listener) {
  if (auto* node = GetNode(name)) node->onNumChangeAction.Remove(listener);
}

void RedPointSystem::AddLogics(std::vector<std::unique_ptr<IRedPointLogic>> logics) {
  for (auto& logic : logics) {
    if (!logic) continue;
    logic->InitEvents();
    logicList.push_back(std::move(logic));
  }
}

void RedPointSystem::InitLogic() {
  AskedBy poll(Asker::Poll);
  for (auto& logic : logicList) Guarded("red point", [&] { logic->Init(); });
}

void RedPointSystem::AwaitNewDay() {
  Events.Register(GameEventDef::EVENT_NEW_DAY,
                  [this] { countingAnew = Routines::Start(nullptr, CountAnewSoon()); });
}

// The server's day may begin a little later.
Routine RedPointSystem::CountAnewSoon() {
  constexpr double kServerDelay = 5;
  co_await Seconds(kServerDelay);
  if (DataManager::Instance().ServerData) BeginPeriod();
}

void RedPointSystem::BeginPeriod() {
  countedAt = Time::Game();
  InitLogic();
}

// Much comes with the hour, such as energy, and no push tells of it.
void RedPointSystem::CountAnewInTime() {
  constexpr double kPeriodSeconds = 600;
  if (Time::Game() - countedAt < kPeriodSeconds || !DataManager::Instance().ServerData) return;
  BeginPeriod();
}

void RedPointSystem::DoUpdate() {
  CountAnewInTime();
  AskedBy poll(Asker::Poll);
  for (auto& logic : logicList) logic->DoUpdate();
}

void RedPointSystem::ChangeServer() {
  countingAnew.Stop();
  ClearRedPoint();
  AwaitNewDay();
  for (auto& logic : logicList) {
    logic->Reset();
    logic->InitEvents();
  }
}
