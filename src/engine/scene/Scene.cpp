/*
 * Keeps the node tree, the lists of components to be called, and the order in which a frame calls
 * them. A component enters the lists by AddToFrameLists and leaves them by RemoveFromFrameLists,
 * which only blanks its slots, so the lists can change while a frame walks them. Destroyed objects
 * and blank slots stay until FreeDestroyed, the last step of a frame. Load likewise just notes a
 * name, and LoadNext swaps the scene at a fixed point between the polls and the first frames.
 */
#include "engine/scene/Scene.h"

#include <algorithm>
#include <map>
#include <memory>
#include <vector>

#include "engine/assets/Delivery.h"
#include "engine/base/Acting.h"
#include "engine/base/Guard.h"
#include "engine/base/Time.h"
#include "engine/scene/Node.h"
#include "engine/ui/Layout.h"

namespace {

struct World {
  std::unique_ptr<Node> root;
  Node* kept = nullptr;  // holds what outlives a scene
  std::string name, next;
  std::vector<Component*> frames, lateFrames;  // null where a component was deactivated
  std::vector<Ref<Component>> unstarted;
  std::vector<Object*> destroyed;
  bool holes = false;
};
World world;

// Made on the first call, so that a static initializer elsewhere can register a scene whatever the
// order of initialization.
std::map<std::string, std::function<void()>>& Builders() {
  static std::map<std::string, std::function<void()>> builders;
  return builders;
}
std::vector<std::function<void()>>& Calls(Scene::Step step) {
  // One list for each value of Step; a new step needs a larger array. Clear leaves these calls in
  // place.
  static std::vector<std::function<void()>> calls[3];
  return calls[size_t(step)];
}

void RunStep(Scene::Step step) {
  auto& calls = Calls(step);
  for (size_t i = 0; i < calls.size(); ++i) Guarded("frame", calls[i]);
}

// Components that are added during the loop are first called in the next frame.
template <class Call>
void EachOf(std::vector<Component*>& list, Call call) {
  // The count is fixed ahead and the list is read by index, since a call may append and so move
  // the list's memory. If the third of five components deactivates the fifth, slot 4 is null by
  // the time the loop gets there.
  size_t count = list.size();
  for (size_t i = 0; i < count; ++i)
    if (list[i]) call(list[i]);
}

}  // namespace

Node* Scene::Root() {
  if (!world.root) {
    world.root.reset(new Node("Scene"));
    world.root->activeInTree = true;
    world.root->unplaced = false;
  }
  return world.root.get();
}

Node* Scene::Find(std::string_view path) {
  // "/A/B" and "A/B" mean the same; "" and "/" find nothing.
  if (path.starts_with('/')) path.remove_prefix(1);
  return path.empty() ? nullptr : Root()->Find(path, true);
}

const std::string& Scene::Name() { return world.name; }
// Of several loads before the next LoadNext, the last one counts.
void Scene::Load(std::string name) { world.next = std::move(name); }

void Scene::Register(std::string name, std::function<void()> build) {
  Builders()[std::move(name)] = std::move(build);
}

void Scene::Keep(Node* node) {
  if (!world.kept) world.kept = Node::Make("Kept");
  node->SetParent(world.kept, true);
}

void Scene::LoadNext() {
  if (world.next.empty()) return;
  // Emptied before the builder runs, so that a Load from within the builder holds for the next
  // frame.
  world.name = std::exchange(world.next, {});
  auto children = Root()->Children();
  for (Node* child : children)
    if (child != world.kept) child->DisposeAndDestroy();
  auto build = Builders().find(world.name);
  // The old nodes are gone by now, so an unknown name leaves just what was kept.
  if (build == Builders().end()) return Log::Error("no scene {}", world.name);
  Guarded("scene", build->second);
  Assets::AwaitPictures();
}

void Scene::OnStep(Step step, std::function<void()> call) {
  Calls(step).push_back(std::move(call));
}

void Scene::Frame(double seconds) {
  Time::Advance(seconds);
  RunStep(Step::Poll);
  // After the polls, so that a scene they ask for is built in this same frame, and before the
  // first frames, so that its components start before their OnFrame.
  LoadNext();
  if (!world.unstarted.empty()) RunFirstFrames();
  EachOf(world.frames, [](Component* each) {
    Acting acting(each);
    Guarded("frame", [&] { each->OnFrame(); });
  });
  Routines::Step();
  RunStep(Step::Animate);
  if (!world.unstarted.empty()) RunFirstFrames();
  EachOf(world.lateFrames, [](Component* each) {
    Acting acting(each);
    Guarded("late frame", [&] { each->OnLateFrame(); });
  });
  if (!world.unstarted.empty()) RunFirstFrames();
  Layout::Finish();
  RunStep(Step::Draw);
  Routines::StepFrameEnd();
  FreeDestroyed();
}

void Scene::RunFirstFrames() {
  // Content that is built in a first frame has its own first frame at once. A component that
  // forever makes another would never end, so there is a limit.
  for (int round = 0; round < 100 && !world.unstarted.empty(); ++round) {
    // Taking the whole batch out lets OnStart add components to the emptied list without
    // disturbing this loop. They form the next round; what is left after 100 rounds waits for the
    // next call.
    auto now = std::exchange(world.unstarted, {});
    for (auto& each : now) {
      // The list may hold a component twice, or one that has since gone or been deactivated. An
      // inactive one is dropped unstarted, so AddToFrameLists can list it again.
      if (!each || each->started || !each->active) continue;
      // Set before the call, so that being added again during OnStart doesn't list it for another
      // start.
      each->started = true;
      Acting acting(each);
      Guarded("first frame", [&] { each->OnStart(); });
    }
  }
}

void Scene::AddToFrameLists(Component* component) {
  uint32_t hooks = component->hooks;
  if (hooks & ComponentClass::Start && !component->started) world.unstarted.push_back(component);
  if (hooks & ComponentClass::Frame) {
    component->frameSlot = int32_t(world.frames.size());
    world.frames.push_back(component);
  }
  if (hooks & ComponentClass::LateFrame) {
    component->lateSlot = int32_t(world.lateFrames.size());
    world.lateFrames.push_back(component);
  }
}

// Erasing here would shift the slots behind it in the middle of EachOf. A slot of -1 means not
// listed, so a second call changes nothing.
void Scene::RemoveFromFrameLists(Component* component) {
  if (component->frameSlot >= 0) world.frames[size_t(component->frameSlot)] = nullptr;
  if (component->lateSlot >= 0) world.lateFrames[size_t(component->lateSlot)] = nullptr;
  world.holes |= component->frameSlot >= 0 || component->lateSlot >= 0;
  component->frameSlot = component->lateSlot = -1;
}

void Scene::FreeAtFrameEnd(Object* object) { world.destroyed.push_back(object); }

void Scene::FreeDestroyed() {
  if (world.holes) {
    world.holes = false;
    // Closing the gaps moves later components, so their slots are numbered anew: of {A, null, C},
    // C goes from 2 to 1.
    std::erase(world.frames, nullptr);
    std::erase(world.lateFrames, nullptr);
    for (size_t i = 0; i < world.frames.size(); ++i) world.frames[i]->frameSlot = int32_t(i);
    for (size_t i = 0; i < world.lateFrames.size(); ++i) world.lateFrames[i]->lateSlot = int32_t(i);
  }
  // OnDestroy may destroy further objects; they gather in the emptied list and go in another
  // round.
  while (!world.destroyed.empty()) {
    auto now = std::exchange(world.destroyed, {});
    // Calls a node's own components before those of its children.
    auto callOnDestroy = [](auto& self, Node* node) -> void {
      for (Component* each : node->components)
        if (each->created) Guarded("destroy", [&] { each->OnDestroy(); });
      for (Node* child : node->children) self(self, child);
    };
    for (Object* each : now) {
      if (auto* node = dynamic_cast<Node*>(each)) callOnDestroy(callOnDestroy, node);
      if (auto* component = dynamic_cast<Component*>(each); component && component->created)
        Guarded("destroy", [&] { component->OnDestroy(); });
    }
    // Deleted after the whole batch has had its OnDestroy, so that these calls can still reach one
    // another's objects.
    for (Object* each : now) delete each;
  }
}

void Scene::Clear() {
  // OnDestroy may also hang new nodes under the root, so this repeats until none are left.
  // Registered scenes and step calls survive.
  do {
    if (world.root) world.root->DestroyChildren();
    FreeDestroyed();
  } while (world.root && world.root->ChildCount());
  world = {};
}
