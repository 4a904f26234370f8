#pragma once

#include <functional>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/ui/Text.h"
#include "ui/UIContext.h"

// An optional way to keep a screen's state in values that write themselves into its elements:
//
//   class ForgeUIData : public UIData {
//     COMPONENT(ForgeUIData, UIData)
//    public:
//     DataProperty<int64_t> level{this};
//   };
//   UIProperty<Text, int64_t>(node, "levelText").BindingData(data->level);

class PropertyBase {
 public:
  virtual ~PropertyBase() = default;
  // Reports the current value again.
  virtual void ValueChanged() = 0;
  void EnableValueChangedListener() { listening = true; }
  void DisableValueChangedListener() { listening = false; }

 protected:
  bool listening = true;
};

// The bindable values of a screen. The screen that uses one calls its hooks.
class UIData : public Component {
  COMPONENT_BASE(UIData, Component)
 public:
  Ref<UIView> View;

  // Makes the data of a screen, FooUIData for FooUIContext, which lives as long as the screen.
  // Returns nullptr when there is no such class.
  static UIData* GetUIDataInstance(UIContext* context);

  virtual void OnInit() {}
  virtual void OnInitCompleted() {}
  virtual void OnViewCompleted() {}
  virtual void OnShow(const Arguments&) {}
  virtual void OnHide(const Arguments&) {}
  virtual void OnClose() { DisableAllDataBinding(); }
  virtual void OnRemoveFromCache() {}

  void AddDataBinding(PropertyBase* property) { properties.push_back(property); }
  // Silences the property until all are enabled again.
  void RemoveDataBinding(PropertyBase* property);
  void EnableAllDataBinding();
  void DisableAllDataBinding();
  void RefreshAllDataBinding();

 private:
  std::vector<PropertyBase*> properties;
};

// A value that reports its changes to one callback or one element. It is a member of its UIData.
template <class T>
class DataProperty : public PropertyBase {
 public:
  using Handler = std::function<void(const T& before, const T& now)>;

  explicit DataProperty(UIData* data) { data->AddDataBinding(this); }
  template <class Property>
  DataProperty(UIData* data, Property element) : DataProperty(data) {
    BindingUI(std::move(element));
  }
  DataProperty(const DataProperty&) = delete;

  const T& Value() const { return value; }
  void SetValue(T wanted) {
    if (!(wanted == value)) Rewrite(std::move(wanted));
  }
  // Reports the value also when it is the same.
  void Rewrite(T wanted) {
    before = std::exchange(value, std::move(wanted));
    ValueChanged();
  }
  void ValueChanged() override {
    if (listening && handler) handler(before, value);
  }

  DataProperty& OnValueChaged(Handler callback) {
    listening = true;
    handler = std::move(callback);
    return *this;
  }
  template <class Property>
  void BindingUI(Property element) {
    handler = [element](const T&, const T& now) mutable { element.SetValue(now); };
  }

 private:
  T value{}, before{};
  Handler handler;
};

// A Text or an Image at a path below a node, showing values of type V.
template <class T, class V>
class UIProperty {
 public:
  Ref<Node> UISceneObject;
  Ref<T> UIComponent;

  UIProperty(Node* root, std::string_view path) : UISceneObject(root) {
    if (Node* found = root->Find(path)) UIComponent = found->Get<T>();
  }

  const V& Value() const { return *shown; }
  void SetValue(const V& value) {
    *shown = value;
    if (!UIComponent) return;
    if constexpr (std::is_base_of_v<Text, T>) {
      UIComponent->SetText(value);
    } else {
      UIComponent->SetSprite(value);
    }
  }
  // The data keeps a copy of this property, so this one need not stay.
  void BindingData(DataProperty<V>& data) const { data.BindingUI(*this); }

 private:
  std::shared_ptr<V> shown = std::make_shared<V>();  // shared with the copies
};
