/*
 * Keeps a tree of nodes in which activity, layer and place pass from parent to child. A node joins
 * through Attach, which hands it a layer, marks its place as stale and lets UpdateActive run the
 * component hooks. Moves only mark a subtree; Place works out the numbers when they are read, in
 * most getters after Layout has finished. Clone copies in passes that share the `twin` pointers.
 * Destroyed nodes leave the tree at once but are freed at the end of the frame, because hooks may
 * destroy nodes that callers still use.
 */
#include "engine/scene/Node.h"

#include <algorithm>
#include <cmath>

#include "engine/assets/Assets.h"
#include "engine/base/Guard.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Layout.h"

namespace {

// Returns whether a camera draws anything of a tree.
bool IsSeen(const Node* tree) {
  // Bit n of the mask stands for layer n, and the shift binds before the `&`: a mask of 0b0110
  // sees UI (1) and Foreground (2).
  return Scene::seenLayers >> int(tree->Layer()) & 1 ||
         std::ranges::any_of(tree->Children(), IsSeen);
}

// Makes the references in `value`, a copy of `original`, point into the copied subtree.
void Redirect(const TypeInfo& type, void* value, const void* original) {
  switch (type.kind) {
    case Kind::Reference:
      // Only objects inside the cloned subtree have a twin, so a reference to something outside it
      // stays as it was copied.
      if (Object* target = type.target(value))
        if (target->twin) type.bind(value, target->twin);
      break;
    case Kind::List:
      if (type.isNone(original)) break;
      // A copied List shares its items with the original, so the copy first gets its own.
      type.clear(value);
      for (size_t i = 0; i < type.size(original); ++i) {
        void* item = type.append(value);
        // The item is copied with its old references first, since Redirect looks up the twins of
        // the objects they point to.
        type.element().copy(item, type.at(original, i));
        Redirect(type.element(), item, type.at(original, i));
      }
      break;
    case Kind::Record:
      for (auto& field : type.fields())
        Redirect(*field.type, static_cast<char*>(value) + field.offset,
                 static_cast<const char*>(original) + field.offset);
      break;
    default: break;
  }
}

// Runs after the whole subtree is copied, because a reference may point to a node that Copy
// reaches later.
void RedirectTree(const Node* original) {
  for (Component* each : original->Components()) Redirect(*each->Class().type, each->twin, each);
  for (Node* child : original->Children()) RedirectTree(child);
}

// A twin left behind would make a later clone of another subtree redirect its references into this
// copy.
void ForgetTwins(const Node* original) {
  original->twin = nullptr;
  for (Component* each : original->Components()) each->twin = nullptr;
  for (Node* child : original->Children()) ForgetTwins(child);
}

}  // namespace

Node* Node::Make(std::string name, Node* parent) {
  Node* made = new Node(std::move(name));
  made->Attach(parent ? parent : Scene::Root(), -1);
  return made;
}

std::unique_ptr<Node> Node::MakeTemplate(std::string name) {
  return std::unique_ptr<Node>(new Node(std::move(name)));
}

Node::~Node() {
  for (Component* each : components) delete each;
  for (Node* child : children) delete child;
}

Node* Node::Clone(Node* to, std::string copyName) const {
  // The order matters. All twins must exist before references are redirected, and they are
  // forgotten before OnBind runs, as a hook may clone again. Attach comes last, so components are
  // bound before OnCreate and OnActivate.
  Node* made = Copy();
  made->name = std::move(copyName);
  RedirectTree(this);
  ForgetTwins(this);
  made->BindTree();
  made->Attach(to ? to : Scene::Root(), -1);
  return made;
}

Node* Node::Copy() const {
  Node* made = new Node(name);
  // Recorded on the original, which is why RedirectTree and ForgetTwins walk the original and not
  // the copy.
  twin = made;
  made->layer = layer;
  made->activeSelf = activeSelf;
  made->hasRect = hasRect;
  made->hints = hints;
  made->position = position;
  made->rotation = rotation;
  made->scale = scale;
  made->anchorMin = anchorMin;
  made->anchorMax = anchorMax;
  made->pivot = pivot;
  made->sizeDelta = sizeDelta;
  made->anchoredPosition = anchoredPosition;

  made->components.reserve(components.size());
  for (Component* each : components) {
    const ComponentClass& type = each->Class();
    Component* copy = type.make();
    each->twin = copy;
    copy->enabled = each->enabled;
    // Copies only the declared fields. References among them still point to the originals until
    // RedirectTree has run.
    for (auto& field : type.type->fields())
      field.type->copy(reinterpret_cast<char*>(copy) + field.offset,
                       reinterpret_cast<const char*>(each) + field.offset);
    made->AttachComponent(copy, type);
  }
  made->children.reserve(children.size());
  for (Node* child : children) {
    Node* copy = child->Copy();
    // Linked by hand instead of through Attach, so that no hook, layout or redraw sees a half-made
    // copy.
    copy->parent = made;
    made->children.push_back(copy);
  }
  return made;
}

// Children are bound first, so a component's OnBind finds those below it already bound. The counts
// are taken beforehand and checked against the current size, as a hook may also remove entries.
void Node::BindTree() {
  // Binding may add nodes and components; those are bound as they are added.
  for (size_t i = 0, count = children.size(); i < count && i < children.size(); ++i)
    children[i]->BindTree();
  if (!(hooks & ComponentClass::Bind)) return;
  for (size_t i = 0, count = components.size(); i < count && i < components.size(); ++i)
    if (components[i]->hooks & ComponentClass::Bind)
      Guarded("bind", [&] { components[i]->OnBind(); });
}

void Node::Destroy() {
  // Detach runs OnDeactivate hooks, which may destroy this node again.
  if (Retired() || std::exchange(destroying, true)) return;
  // Detach clears `parent`, and its hooks may destroy that parent too, so it is held by a Ref and
  // tested again below.
  Ref<Node> above = parent;
  // Comes before RetireTree so that OnDeactivate still runs on components that are not retired.
  Detach();
  RetireTree();
  Scene::FreeAtFrameEnd(this);
  if (above) Layout::Invalidate(above.Get());
}

void Node::DisposeAndDestroy() {
  if (Retired()) return;
  Dispose();
  Destroy();
}

void Node::DestroyChildren() {
  Assets::Forget(this);
  // A copy, because each Destroy erases the child from `children`. A hook may also have moved a
  // later child elsewhere; the parent check spares it.
  auto leaving = children;
  for (Node* child : leaving)
    if (child->parent == this) child->Destroy();
}

void Node::Dispose() {
  auto own = components;
  // The flag is set before the call, so a component is disposed once even if its Dispose leads
  // back here.
  for (Component* each : own)
    if (!std::exchange(each->disposed, true)) Guarded("dispose", [&] { each->Dispose(); });
  auto below = children;
  for (Node* child : below)
    if (!child->Retired()) child->Dispose();
}

void Node::RetireTree() {
  Retire();
  for (Component* each : components) {
    each->StopRoutines();
    each->Retire();
  }
  for (Node* child : children) child->RetireTree();
}

void Node::SetLayer(RenderLayer value) {
  layer = value;
  for (Node* child : children) child->SetLayer(value);
  Touch();
  Scene::Touch();  // the old layer may have been seen
}

void Node::Touch() const {
  if (IsSeen(this)) Scene::Touch();
  // Stops at the first ancestor that has the current revision, since those above it then have it
  // too. With the scene at 7, a node at 5 under a parent at 7 is the only one written.
  for (const Node* each = this; each && each->revision != Scene::revision; each = each->parent)
    each->revision = Scene::revision;
}

// Tree

void Node::Attach(Node* to, int index) {
  parent = to;
  auto place = index < 0 ? to->children.end() : to->children.begin() + index;
  to->children.insert(place, this);
  // Moved returns early on a node that is already unplaced, as a new one is. Clearing the flag
  // makes it run here.
  unplaced = false;
  // Comes before Touch, which asks whether the layers in the subtree are seen.
  TakeLayer(to->layer);
  to->Touch();
  Moved();
  Layout::Invalidate(to);
  // Last, so that the hooks find the node with its new parent, layer and stale place.
  UpdateActive();
}

void Node::TakeLayer(RenderLayer value) {
  // A node with a layer of its own ends the descent. Under a UI parent, a Default child becomes
  // UI, while its Foreground child stays as it is.
  if (layer != RenderLayer::Default || value == layer) return;
  layer = value;
  for (Node* child : children) child->TakeLayer(value);
}

void Node::Detach() {
  if (!parent) return;
  std::erase(parent->children, this);
  parent->Touch();
  parent = nullptr;
  UpdateActive();
}

void Node::SetParent(Node* to, bool keepWorldPlace) {
  if (!to) to = Scene::Root();
  // IsUnder counts the node itself, so this refuses both itself and its descendants as a parent,
  // which would close a loop.
  if (to == parent || Retired() || destroying || to->IsUnder(this)) return;
  // Position finishes the layout and places the node, so `size` can be read directly after it. All
  // three values must be taken before the parent changes.
  Vec3 at = Position();
  Vec2 extent = size;
  Affine before = World();
  Node* left = parent;
  // Detach is not used here, because a move within the active tree must not deactivate the node.
  if (left) std::erase(left->children, this);
  Attach(to, -1);
  if (left) left->Touch();
  if (left) Layout::Invalidate(left);
  if (!keepWorldPlace) return;
  // Splits the transform relative to the new parent into scale and rotation. With a = 0, b = 2 and
  // a determinant of 6, the scale is (2, 3) and the turn 90 degrees. A mirrored node has a
  // negative determinant and so gets a negative y scale.
  Affine local = to->World().Inverse() * before;
  float width = std::hypot(local.a, local.b);
  SetLocalScale({width, width == 0 ? 0 : local.Determinant() / width});
  SetLocalRotation(std::atan2(local.b, local.a) * 180 / kPi);
  if (hasRect) SetSize(extent);
  // After SetSize, because a new size delta leaves the place to be worked out again from the
  // anchors.
  SetPosition(at);
}

Node* Node::Child(int index) const {
  return index >= 0 && index < ChildCount() ? children[size_t(index)] : nullptr;
}

Node* Node::Child(std::string_view childName) const {
  for (Node* child : children)
    if (child->name == childName) return child;
  return nullptr;
}

int Node::Index() const {
  if (!parent) return 0;
  auto& all = parent->children;
  return int(std::find(all.begin(), all.end(), this) - all.begin());
}

void Node::SetIndex(int index) {
  if (!parent) return;
  auto& all = parent->children;
  std::erase(all, this);
  // The node is already erased, so the clamp allows the end: among four children, an index of 9
  // puts it at 3.
  all.insert(all.begin() + std::clamp(index, 0, int(all.size())), this);
  Layout::Invalidate(parent);
  Touch();
}

bool Node::IsUnder(const Node* ancestor) const {
  for (const Node* each = this; each; each = each->parent)
    if (each == ancestor) return true;
  return false;
}

// Searches depth first: a child and all below it are tried before the next sibling. This node's
// own name is not matched.
Node* Node::Find(std::string_view path, bool onlyActive) const {
  for (Node* child : children) {
    if (onlyActive && !child->activeInTree) continue;
    if (Node* found = child->FollowPath(path, onlyActive)) return found;
    if (Node* found = child->Find(path, onlyActive)) return found;
  }
  return nullptr;
}

// Returns the node at a path whose first name is this node's, or nullptr.
Node* Node::FollowPath(std::string_view path, bool onlyActive) {
  auto slash = path.find('/');
  // Without a slash, `substr` yields the whole path. For "Panel/Title" this node must be "Panel",
  // and the children are tried with "Title".
  if (name != path.substr(0, slash)) return nullptr;
  if (slash == path.npos) return this;
  for (Node* child : children) {
    if (onlyActive && !child->activeInTree) continue;
    if (Node* found = child->FollowPath(path.substr(slash + 1), onlyActive)) return found;
  }
  return nullptr;
}

// Activity

void Node::SetActive(bool on) {
  if (activeSelf == on) return;
  activeSelf = on;
  if (parent) Layout::Invalidate(parent);
  UpdateActive();
}

void Node::UpdateActive() {
  bool on = activeSelf && parent && parent->activeInTree;
  // Activity below depends on this flag, so if it stays the same the whole subtree does.
  if (on == activeInTree) return;
  activeInTree = on;
  Touch();
  // A hook may move or remove others, so look again from the start whenever one did.
  auto update = [&](auto& all, auto change) {
    // Ends early when a hook has switched the node back, as the nested UpdateActive has then dealt
    // with the rest. Starting over is harmless: entries already changed return at once.
    for (size_t i = 0; i < all.size() && activeInTree == on;) {
      auto* each = all[i];
      change(each);
      i = i < all.size() && all[i] == each ? i + 1 : 0;
    }
  };
  update(components,
         [&](Component* each) { on ? ActivateComponent(each) : DeactivateComponent(each); });
  update(children, [](Node* child) { child->UpdateActive(); });
}

void Node::ActivateComponent(Component* component) {
  // OnCreate runs once, when the node is first active, even if the component is disabled. It may
  // disable or remove the component or deactivate the node, so all of that is checked afterwards.
  if (!component->created) {
    component->created = true;
    Guarded("create", [&] { component->OnCreate(); });
  }
  if (component->active || !component->enabled || !activeInTree || component->Retired()) return;
  component->active = true;
  Touch();
  Scene::AddToFrameLists(component);
  Guarded("activate", [&] { component->OnActivate(); });
  if (component->hooks & (ComponentClass::Measure | ComponentClass::Arrange))
    Layout::Invalidate(this);
}

void Node::DeactivateComponent(Component* component) {
  // On a node that stays active the routines go on here; Remove stops them itself.
  if (!activeInTree) component->StopRoutines();
  if (!component->active) return;
  // Cleared before the hook, so that a nested call returns instead of running OnDeactivate twice.
  component->active = false;
  Scene::RemoveFromFrameLists(component);
  Guarded("deactivate", [&] { component->OnDeactivate(); });
  Touch();
}

// On an inactive node the component is only bound; OnCreate and OnActivate wait until UpdateActive
// reaches it.
Component* Node::Add(const ComponentClass& type) {
  Component* made = type.make();
  AttachComponent(made, type);
  if (made->hooks & ComponentClass::Bind) Guarded("bind", [&] { made->OnBind(); });
  if (activeInTree) ActivateComponent(made);
  return made;
}

void Node::AttachComponent(Component* component, const ComponentClass& type) {
  const_cast<Node*&>(component->node) = this;
  components.push_back(component);
  component->hooks = type.hooks;
  hooks |= type.hooks;
  if (type.Has(ComponentClass::Arrange) && !group) group = component;
}

void Node::Remove(Component* component) {
  if (!component || component->Retired() || component->node != this) return;
  DeactivateComponent(component);
  if (!std::erase(components, component)) return;  // its OnDeactivate has removed it
  if (group == component) group = nullptr;
  // Rebuilt from those that remain, because another component may need the same hook.
  hooks = 0;
  for (Component* each : components) hooks |= each->hooks;
  component->StopRoutines();
  component->Retire();
  Scene::FreeAtFrameEnd(component);
}

// Place

void Node::Moved() const {
  // An unplaced node has only unplaced nodes below it, so there is nothing left to mark. OnMoved
  // is therefore called once for several moves between two reads.
  if (unplaced) return;
  unplaced = true;
  Touch();
  if (hooks & ComponentClass::Moved)
    for (Component* each : components) each->OnMoved();
  for (Node* child : children) child->Moved();
}

void Node::Place() const {
  if (!unplaced) return;
  // The parent's size and world transform are used below, so it is placed first. This also keeps a
  // placed node from standing under an unplaced one.
  if (parent) parent->Place();
  if (hasRect) {
    Vec2 room, corner;
    if (parent && parent->hasRect) {
      room = parent->size;
      corner = -(parent->pivot * room);
    }
    Vec2 between = anchorMax - anchorMin;
    // In a parent 200 wide with pivot 0.5, `corner.x` is -100. Anchors 0 to 1 and a size delta of
    // -20 give a width of 180, and pivot 0.5 lands at -100 + 0.5 * 200 = 0. Without a parent
    // rectangle `room` is zero, so only the size delta and the anchored position count.
    size = between * room + sizeDelta;
    Vec2 at = corner + (anchorMin + between * pivot) * room + anchoredPosition;
    position = {at, position.z};
  }
  world = Affine::Make(position, rotation, scale);
  worldZ = position.z;
  if (parent) {
    world = parent->world * world;
    // Depth simply adds up; rotation and scale leave it alone.
    worldZ += parent->worldZ;
  }
  unplaced = false;
}

Vec3 Node::LocalPosition() const {
  if (hasRect) Layout::Finish();
  Place();
  return position;
}

void Node::SetLocalPosition(Vec3 value) {
  Vec3 before = LocalPosition();
  if (value == before) return;
  // Place derives a rectangle's x and y from its anchors and would overwrite `position`, so the
  // difference goes into the anchored position: moving from 10 to 15 turns 4 into 9.
  if (hasRect) anchoredPosition += Vec2(value) - Vec2(before);
  position = value;
  Moved();
}

Vec3 Node::Position() const {
  Layout::Finish();
  Place();
  return {world.tx, world.ty, worldZ};
}

void Node::SetPosition(Vec3 value) {
  if (!parent) return SetLocalPosition(value);
  // Called for its effect: it brings the parent's `worldZ` up to date for the next line.
  parent->Position();
  SetLocalPosition({parent->ToLocal(value), value.z - parent->worldZ});
}

float Node::LocalRotation() const {
  // `fmod` keeps the sign: 450 becomes 90, and -90 stays -90 until 360 is added, giving 270.
  float turn = std::fmod(rotation, 360.f);
  return turn < 0 ? turn + 360 : turn;
}

void Node::SetLocalRotation(float degrees) {
  if (rotation == degrees) return;
  rotation = degrees;
  Moved();
}

void Node::SetLocalScale(Vec2 value) {
  if (scale == value) return;
  scale = value;
  Moved();
}

const Affine& Node::World() const {
  Layout::Finish();
  Place();
  return world;
}

// Rectangle

void Node::SetAnchors(Vec2 min, Vec2 max) {
  if (anchorMin == min && anchorMax == max) return;
  anchorMin = min;
  anchorMax = max;
  Resized();
}

void Node::SetPivot(Vec2 value) {
  if (pivot == value) return;
  pivot = value;
  Resized();
}

Vec2 Node::SizeDelta() const {
  if (activeInTree) Layout::Finish();
  return sizeDelta;
}

void Node::SetSizeDelta(Vec2 value) {
  if (sizeDelta == value) return;
  sizeDelta = value;
  Resized();
}

Vec2 Node::AnchoredPosition() const {
  if (activeInTree) Layout::Finish();
  return anchoredPosition;
}

void Node::SetAnchoredPosition(Vec2 value) {
  if (anchoredPosition == value) return;
  anchoredPosition = value;
  // The size stays the same, so unlike Resized this requests no layout.
  Moved();
}

Vec2 Node::Size() const {
  Layout::Finish();
  Place();
  return size;
}

// Does not finish the layout, so that layout groups can call it while they work.
float Node::OwnSize(int axis) const {
  Place();
  return size[axis];
}

void Node::SetSize(Vec2 value) {
  // Solves Place's formula for the size delta: a width of 180 between anchors 0 and 1 of a 200
  // wide parent needs -20.
  Vec2 room = parent && parent->hasRect ? parent->Size() : Vec2();
  SetSizeDelta(value - (anchorMax - anchorMin) * room);
}

void Node::SetSize(int axis, float value) {
  Vec2 wanted = Size();
  wanted[axis] = value;
  SetSize(wanted);
}

Rect Node::LocalRect() const {
  Vec2 now = Size();
  return {-pivot.x * now.x, -pivot.y * now.y, now.x, now.y};
}

void Node::Stretch(float left, float bottom, float right, float top) {
  hasRect = true;
  anchorMin = {0, 0};
  anchorMax = {1, 1};
  sizeDelta = {-left - right, -bottom - top};
  // Moves the pivot from its place between the anchors to its place in the inset rectangle. With
  // left 10, right 30 and pivot 0.5 it shifts by 5 - 15 = -10; in a 200 wide parent the node spans
  // 10 to 170, with its centre at 90.
  anchoredPosition = {left * (1 - pivot.x) - right * pivot.x,
                      bottom * (1 - pivot.y) - top * pivot.y};
  Resized();
}

void Node::SetHints(const LayoutHints& value) {
  hints = value;
  Layout::Invalidate(this);
}

void Node::Resized() {
  Moved();
  Layout::Invalidate(this);
}
