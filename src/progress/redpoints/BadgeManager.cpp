#include "progress/redpoints/BadgeManager.h"

#include <algorithm>
#include <utility>

#include "engine/base/Log.h"

namespace {

std::string NameOfBadge(EBadgeIDEnum id) { return PrintEnumerator(EnumeratorsOf(id), int32_t(id)); }

void AnnounceBadges(const Map<int32_t, int32_t>& changes) {
  if (!changes.empty()) Events.Raise(GameEventDef::EVENT_BADGE_CHANGE, changes);
}

}  // namespace

int32_t BadgeManager::GetNumber(EBadgeIDEnum id) {
  auto& badges = Instance().badges;
  return badges.contains(id) ? badges.at(id).number : 0;
}

EBadgeIDEnum BadgeManager::GetParent(EBadgeIDEnum id) {
  auto& parents = Instance().parents;
  return parents.contains(id) ? parents.at(id) : EBadgeIDEnum::NONE;
}

void BadgeManager::SetConfig(EBadgeIDEnum id, EBadgeIDEnum parentID) {
  Instance().parents[id] = parentID;
}

bool BadgeManager::SetBadgeData(EBadgeIDEnum id, int32_t number, bool force) {
  auto& self = Instance();
  Changes changes;
  if (!self.badges.contains(id)) {
    self.AddBadgeData(id, std::max(0, number), changes);
  } else if (force || self.badges.at(id).Child.empty()) {
    self.RemoveChildren(id, changes);
    self.UpdateNumber(id, number, changes);
  } else {
    Log::Warning("badge {} try to change number which has children", NameOfBadge(id));
    return false;
  }
  AnnounceBadges(changes);
  return true;
}

bool BadgeManager::RemoveBadgeData(EBadgeIDEnum id) {
  auto& self = Instance();
  if (!self.badges.contains(id)) return false;
  Changes changes;
  self.RemoveChildren(id, changes);
  self.UpdateNumber(id, 0, changes);
  if (auto parent = self.badges.find(GetParent(id)); parent != self.badges.end())
    parent->second.Child.erase(id);
  self.badges.erase(id);
  AnnounceBadges(changes);
  return true;
}

void BadgeManager::Clear() { Instance().badges.clear(); }

void BadgeManager::AddBadgeData(EBadgeIDEnum id, int32_t number, Changes& changes) {
  badges[id].number = number;
  if (number > 0) changes[int32_t(id)] = number;
  EBadgeIDEnum parentId = GetParent(id);
  if (parentId == EBadgeIDEnum::NONE) return;
  if (badges.contains(parentId)) {
    auto& parent = badges.at(parentId);
    UpdateNumber(parentId, parent.Child.empty() ? number : parent.number + number, changes);
  } else {
    AddBadgeData(parentId, number, changes);
  }
  badges.at(parentId).Child.insert(id);
}

void BadgeManager::UpdateNumber(EBadgeIDEnum id, int32_t number, Changes& changes) {
  int32_t before = std::exchange(badges.at(id).number, number);
  if (number == before) return;
  changes[int32_t(id)] = number;
  EBadgeIDEnum parentId = GetParent(id);
  if (parentId == EBadgeIDEnum::NONE) return;
  if (!badges.contains(parentId))
    return Log::Error("badge {} should have existed", NameOfBadge(parentId));
  UpdateNumber(parentId, badges.at(parentId).number + number - before, changes);
}

void BadgeManager::RemoveChildren(EBadgeIDEnum id, Changes& changes) {
  auto children = std::exchange(badges.at(id).Child, {});
  for (EBadgeIDEnum child : children) {
    if (badges.at(child).number > 0) changes[int32_t(child)] = 0;
    RemoveChildren(child, changes);
    badges.erase(child);
  }
}
