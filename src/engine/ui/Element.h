#pragma once

#include <concepts>
#include <string>
#include <utility>

#include "engine/scene/Component.h"
#include "engine/scene/Node.h"

class ElementBase;

// A component that has named parts below its node:
//
//   class TipsUIView : public UIView {
//     Element<Text> contentText{this, "ContentText"};
//
// They are there as soon as the node exists, also while it is inactive.
class ElementHost : public Component {
  COMPONENT_BASE(ElementHost, Component)
 public:
  // A callback that does nothing once this component has gone.
  template <class Call>
  auto WhileOpen(Call call) {
    return [self = Ref<ElementHost>(this), call = std::move(call)](auto&&... values) mutable
      requires std::invocable<Call&, decltype(values)...>
    {
      if (self) call(std::forward<decltype(values)>(values)...);
    };
  }

 protected:
  void OnBind() override;

 private:
  friend class ElementBase;
  ElementBase* elements = nullptr;
};

class ElementBase {
 public:
  ElementBase(const ElementBase&) = delete;
  const char* Name() const { return name; }

 protected:
  ElementBase(ElementHost* host, const char* name, bool optional)
      : name(name), optional(optional), next(std::exchange(host->elements, this)) {}
  virtual ~ElementBase() = default;
  // False when the node has no such component.
  virtual bool Bind(Node* node) = 0;

  // Throws a LoggedFault for a missing element, which the log has named when the host was bound.
  template <class T>
  T* Follow(const Ref<T>& part) const {
    if (isMissing) ThrowMissing();
    return part.operator->();
  }

 private:
  friend class ElementHost;
  [[noreturn]] void ThrowMissing() const;

  const char* name;
  bool optional, isMissing = false;
  ElementBase* next;
};

// A named part: a component of the first node of that name, or the node itself.
template <class T>
class Element final : public ElementBase {
 public:
  Element(ElementHost* host, const char* name, bool optional = false)
      : ElementBase(host, name, optional) {}

  explicit operator bool() const { return bool(part); }
  T* Get() const { return part.Get(); }
  T* operator->() const { return Follow(part); }
  operator T*() const { return part.Get(); }

 private:
  bool Bind(Node* node) override {
    if constexpr (std::is_same_v<T, Node>) {
      part = node;
    } else {
      part = node->Get<T>();
    }
    return bool(part);
  }
  Ref<T> part;
};
