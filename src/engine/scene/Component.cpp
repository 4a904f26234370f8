#include "engine/scene/Component.h"

#include <cstdio>
#include <cstdlib>

#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"

namespace {

auto& Registry() {
  static std::map<std::string_view, const ComponentClass*> all;
  return all;
}

}  // namespace

ComponentClass::ComponentClass(std::string_view name, Component* (*make)(), const TypeInfo* type,
                               uint32_t hooks)
    : name(name), make(make), type(type), hooks(hooks) {
  if (Registry().emplace(name, this).second) return;
  // This runs before main, where the log isn't ready.
  std::fprintf(stderr, "Two components are named %s\n", std::string(name).c_str());
  std::_Exit(EXIT_FAILURE);
}

const std::map<std::string_view, const ComponentClass*>& ComponentClass::All() {
  return Registry();
}

const ComponentClass* ComponentClass::Find(std::string_view name) {
  auto found = Registry().find(name);
  return found == Registry().end() ? nullptr : found->second;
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
