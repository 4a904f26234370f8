#include "engine/scene/Component.h"

#include <cstdio>
#include <cstdlib>
#include <map>

#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"

namespace {

auto& Registry() {
  static std::vector<const ComponentClass*> all;
  return all;
}

}  // namespace

bool ComponentClass::Add(const ComponentClass& added, const char* file) {
  static std::map<std::string_view, const char*> files;
  auto [known, isNew] = files.emplace(added.name, file);
  if (!isNew) {
    // This runs before main, where the log isn't ready.
    std::fprintf(stderr, "Two components are named %s: in %s and in %s\n",
                 std::string(added.name).c_str(), known->second, file);
    std::_Exit(EXIT_FAILURE);
  }
  Registry().push_back(&added);
  return true;
}

const std::vector<const ComponentClass*>& ComponentClass::All() { return Registry(); }

const ComponentClass* ComponentClass::Find(std::string_view name) {
  static std::map<std::string_view, const ComponentClass*> byName;
  if (byName.size() != Registry().size())
    for (auto* each : Registry()) byName[each->name] = each;
  auto found = byName.find(name);
  return found == byName.end() ? nullptr : found->second;
}

void Component::SetEnabled(bool on) {
  if (enabled == on) return;
  enabled = on;
  if (node && node->Active()) on ? node->ActivateComponent(this) : node->DeactivateComponent(this);
}

void Component::SetFrames(bool on) {
  if (on == ((hooks & ComponentClass::Frame) != 0)) return;
  if (active) Scene::RemoveFromFrameLists(this);
  hooks ^= ComponentClass::Frame;
  if (active) Scene::AddToFrameLists(this);
}

RoutineHandle Component::Start(Routine routine) {
  hasRoutines = true;
  return Routines::Start(this, std::move(routine));
}

void Component::StopRoutines() {
  if (hasRoutines) Routines::StopAll(this);
  hasRoutines = false;
}
