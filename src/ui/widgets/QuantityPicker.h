#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"

// A slider between a minus and a plus that chooses how many, from 1 up to a limit. Handlers of
// `OnChange` get each new count.
class QuantityPicker : public Component, public ValueControl<int64_t> {
  COMPONENT(QuantityPicker, Component, slider, plus, minus)
 public:
  // Keeps the count if it can and tells the handlers, so add them first. A limit below 1 counts
  // as 1.
  void SetLimit(int64_t most);
  int64_t Count() const { return count; }
  void SetCount(int64_t wanted);

 protected:
  void OnBind() override;

 private:
  void ShowCount();

  Ref<Slider> slider;
  Ref<Button> plus, minus;
  int64_t count = 1, limit = 1;
};
