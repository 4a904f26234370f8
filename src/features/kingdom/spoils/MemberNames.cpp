#include "features/kingdom/spoils/MemberNames.h"

#include "engine/base/Texts.h"
#include "engine/scene/Node.h"
#include "net/Asker.h"
#include "net/commands/Profile.h"
#include "records/Profile.h"

COMPONENT_SOURCE(MemberNames)

void MemberNames::Request(Component* row, const std::string& roleId, OnName onName) {
  Ref<MemberNames> self = row->node->GetInParents<MemberNames>();
  std::erase_if(self->waiters, [row](auto& each) { return !each.row || each.row.Get() == row; });
  auto [entry, isNew] = self->names.try_emplace(roleId);
  if (entry->second) return onName(*entry->second);
  self->waiters.push_back({row, roleId, std::move(onName)});
  if (!isNew) return;
  auto store = [self, roleId](const Ptr<RoleDetailInfoData>& profile) {
    if (self && profile) self->Store(roleId, Texts::Literal(profile->Name));
  };
  auto forget = [self, roleId](int32_t, const std::string&) {
    if (self) self->names.erase(roleId);
  };
  AskedBy poll(Asker::Poll);
  Commands::GetPlayerInfo(roleId, store, forget);
}

void MemberNames::Store(const std::string& roleId, const std::string& name) {
  names[roleId] = name;
  for (auto& waiter : waiters)
    if (waiter.row && waiter.roleId == roleId) waiter.onName(name);
}
