#include "ui/support/DataBinding.h"

#include <algorithm>

UIData* UIData::GetUIDataInstance(UIContext* context) {
  std::string name(context->Class().name);
  auto* type = ComponentClass::Find(name.substr(0, name.rfind("Context")) + "Data");
  auto* data = type ? dynamic_cast<UIData*>(context->node->Add(*type)) : nullptr;
  if (data) data->View = context->GetView();
  return data;
}

void UIData::RemoveDataBinding(PropertyBase* property) {
  if (std::find(properties.begin(), properties.end(), property) != properties.end())
    property->DisableValueChangedListener();
}

void UIData::EnableAllDataBinding() {
  for (auto* each : properties) each->EnableValueChangedListener();
}

void UIData::DisableAllDataBinding() {
  for (auto* each : properties) each->DisableValueChangedListener();
}

void UIData::RefreshAllDataBinding() {
  for (auto* each : properties) each->ValueChanged();
}
