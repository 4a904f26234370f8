#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

// A camera draws only the layers that are in its mask.
enum class RenderLayer : uint8_t {
  Default,
  UI,
  Foreground,
  Background,
  MainUI,
  Bigmap,
  Minimap,
  MapBackground,
};

// A named place in the scene, with components and children. Freed at the end of the frame in
// which it was destroyed.
//
// A node with a rectangle is placed by anchors: the corners `anchorMin` and `anchorMax` are parts
// of the parent's rectangle, `sizeDelta` adds to the distance between them, and
// `anchoredPosition` is where the pivot lies from its place between the anchors. y is up.
class Node final : public Object {
 public:
  // Without a parent it stands at the top of the current scene.
  static Node* Make(std::string name, Node* parent = nullptr);
  // Detached from any scene: never active, to be cloned.
  static std::unique_ptr<Node> MakeTemplate(std::string name);
  ~Node() override;

  // Copies the subtree with the declared fields of its components. References within it point
  // into the copy; handlers that code has added are left out.
  Node* Clone(Node* parent = nullptr) const { return Clone(parent, name + "(Clone)"); }
  Node* Clone(Node* parent, std::string copyName) const;

  // Leaves the tree at once, is freed at the end of the frame.
  void Destroy();
  // Lets every component of the subtree dispose of what it holds.
  void Dispose();
  void DisposeAndDestroy();
  void DestroyChildren();  // also cancels its pending loads

  const std::string& Name() const { return name; }
  void SetName(std::string value) { name = std::move(value); }
  RenderLayer Layer() const { return layer; }
  void SetLayer(RenderLayer value);  // of the whole subtree; without one it takes its parent's

  // Tree. Inactive children count; a new child comes last.
  Node* Parent() const { return parent; }
  void SetParent(Node* value, bool keepWorldPlace = false);
  int ChildCount() const { return int(children.size()); }
  Node* Child(int index) const;
  Node* Child(std::string_view childName) const;
  const std::vector<Node*>& Children() const { return children; }
  int Index() const;
  void SetIndex(int index);
  void SetFirst() { SetIndex(0); }
  void SetLast() { SetIndex(parent ? parent->ChildCount() - 1 : 0); }
  bool IsUnder(const Node* ancestor) const;
  // By its name or by a "/" path that may begin anywhere below this node.
  Node* Find(std::string_view path, bool onlyActive = false) const;

  bool ActiveSelf() const { return activeSelf; }
  bool Active() const { return activeInTree; }
  void SetActive(bool on);

  // Components.
  template <class T>
  T* Add() {
    return static_cast<T*>(Add(ComponentClass::Of<T>()));
  }
  Component* Add(const ComponentClass& type);
  template <class T>
  T* Get() const {
    for (Component* each : components)
      if (T* found = dynamic_cast<T*>(each)) return found;
    return nullptr;
  }
  template <class T>
  T* GetOrAdd() {
    T* found = Get<T>();
    return found ? found : Add<T>();
  }
  template <class T>
  T* GetInParents() const {  // itself first
    for (const Node* each = this; each; each = each->parent)
      if (T* found = each->Get<T>()) return found;
    return nullptr;
  }
  template <class T>
  T* GetInChildren() const {  // itself first, inactive ones too
    if (T* found = Get<T>()) return found;
    for (Node* child : children)
      if (T* found = child->GetInChildren<T>()) return found;
    return nullptr;
  }
  template <class T>
  void EachInChildren(const std::function<void(T*)>& use) const {
    for (size_t i = 0; i < components.size(); ++i)
      if (T* found = dynamic_cast<T*>(components[i])) use(found);
    for (size_t i = 0; i < children.size(); ++i) children[i]->EachInChildren<T>(use);
  }
  const std::vector<Component*>& Components() const { return components; }
  void Remove(Component* component);

  // Requests a redraw, for components whose picture has changed.
  void Touch() const;
  // The last revision of the scene in which something in the subtree has changed.
  uint32_t Revision() const { return revision; }

  // Place. Positions have a depth z, farther away when larger. Reading a position or a size first
  // finishes any pending layout.
  Vec3 LocalPosition() const;
  void SetLocalPosition(Vec3 value);
  Vec3 Position() const;
  void SetPosition(Vec3 value);
  float LocalRotation() const;             // degrees counter-clockwise, 0 to 360
  float Turn() const { return rotation; }  // as it was set: more than 360, or negative
  void SetLocalRotation(float degrees);
  Vec2 LocalScale() const { return scale; }
  void SetLocalScale(Vec2 value);
  void SetLocalScale(float value) { SetLocalScale({value, value}); }
  const Affine& World() const;
  Vec2 ToWorld(Vec2 local) const { return World() * local; }
  Vec2 ToLocal(Vec2 world) const { return World().Inverse() * world; }

  // Rectangle.
  bool HasRect() const { return hasRect; }
  void MakeRect() { hasRect = true; }
  Vec2 AnchorMin() const { return anchorMin; }
  Vec2 AnchorMax() const { return anchorMax; }
  void SetAnchors(Vec2 min, Vec2 max);
  Vec2 Pivot() const { return pivot; }
  void SetPivot(Vec2 value);
  Vec2 SizeDelta() const;
  void SetSizeDelta(Vec2 value);
  Vec2 AnchoredPosition() const;
  void SetAnchoredPosition(Vec2 value);
  Vec2 Size() const;
  void SetSize(Vec2 value);  // whatever the anchors are
  void SetSize(int axis, float value);
  Rect LocalRect() const;  // around the pivot
  // Fills the parent up to these distances from its left, bottom, right and top.
  void Stretch(float left = 0, float bottom = 0, float right = 0, float top = 0);

  // How a layout group above treats this node, and whether it measures itself by its content.
  struct LayoutHints {
    float grow = 0;        // share of the room that is left along the group's direction
    bool stretch = false;  // as large as the group across its direction
    bool fitWidth = false, fitHeight = false;
    bool ignored = false;  // placed by its anchors
  };
  // For layout groups: the current size without finishing layout, and the content's preferred size.
  float OwnSize(int axis) const;
  float ContentSize(int axis) const { return preferred[axis]; }
  const LayoutHints& Hints() const { return hints; }
  void SetHints(const LayoutHints& value);

 private:
  friend class Component;
  friend class Scene;
  friend class Layout;
  friend class Painter;
  friend class Pointer;
  friend class ViewReader;

  explicit Node(std::string name) : name(std::move(name)) {}
  Node* Copy() const;
  Node* FollowPath(std::string_view path, bool onlyActive);
  void Attach(Node* to, int index);
  void Detach();
  void TakeLayer(RenderLayer value);
  void UpdateActive();
  void AttachComponent(Component* component, const ComponentClass& type);
  void ActivateComponent(Component* component);
  void DeactivateComponent(Component* component);
  void BindTree();
  void RetireTree();
  void Moved() const;
  void Resized();
  void Place() const;

  std::string name;
  Node* parent = nullptr;
  std::vector<Node*> children;
  std::vector<Component*> components;
  Component* group = nullptr;  // the one that places the children
  uint32_t hooks = 0;          // of all components
  RenderLayer layer = RenderLayer::Default;
  bool activeSelf = true;
  bool activeInTree = false;
  bool hasRect = false;
  bool destroying = false;
  mutable bool unplaced = true;  // then everything below is unplaced too
  LayoutHints hints;

  mutable Vec3 position;
  float rotation = 0;
  Vec2 scale{1, 1};
  Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}, pivot{0.5f, 0.5f};
  Vec2 sizeDelta, anchoredPosition;
  mutable Vec2 size;
  mutable Affine world;
  mutable float worldZ = 0;
  int32_t layoutPass = 0;         // the last layout that this node took part in
  Vec2 preferred;                 // by its content
  Vec2 arranged{-1, -1};          // the size for which its children were placed
  mutable uint32_t revision = 0;  // never higher than the parent's
  std::shared_ptr<void> painted;  // what the painter remembers of the subtree
};
