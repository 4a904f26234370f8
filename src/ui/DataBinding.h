#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "engine/ui/Text.h"

class PropertyBase {
 public:
  virtual ~PropertyBase() = default;
  // Tells of the current value again.
  virtual void ValueChanged() = 0;
  void EnableValueChangedListener() { listening = true; }
  void DisableValueChangedListener() { listening = false; }

 protected:
  bool listening = true;
};

// What a screen shows, as values that tell of their changes.
class UIData {
 public:
  void AddDataBinding(PropertyBase* property) { properties.push_back(property); }
  void EnableAllDataBinding() {
    for (auto* each : properties) each->EnableValueChangedListener();
  }
  void DisableAllDataBinding() {
    for (auto* each : properties) each->DisableValueChangedListener();
  }
  void RefreshAllDataBinding() {
    for (auto* each : properties) each->ValueChanged();
  }

 private:
  std::vector<PropertyBase*> properties;
};

// Belongs to a UIData that lives as long:
//
//   struct ForgeUIData : UIData {
//     DataProperty<int64_t> level{this};
//   };
//   data.level.BindingUI(levelText.Get());
template <class T>
class DataProperty : public PropertyBase {
 public:
  using Handler = std::function<void(const T& before, const T& now)>;

  explicit DataProperty(UIData* data) { data->AddDataBinding(this); }
  DataProperty(const DataProperty&) = delete;

  const T& Value() const { return value; }
  void SetValue(T wanted) {
    if (!(wanted == value)) Rewrite(std::move(wanted));
  }
  // Tells of it also when it is the same.
  void Rewrite(T wanted) {
    before = std::exchange(value, std::move(wanted));
    ValueChanged();
  }
  void ValueChanged() override {
    if (listening && handler) handler(before, value);
  }

  void OnValueChanged(Handler call) { handler = std::move(call); }
  void BindingUI(Ref<Text> text) {
    handler = [text](const T&, const T& now) {
      if (text) text->SetText(now);
    };
  }
  void BindingUI(Ref<Image> image) {
    handler = [image](const T&, const T& now) {
      if (image) image->SetSprite(now);
    };
  }

 private:
  T value{}, before{};
  Handler handler;
};
