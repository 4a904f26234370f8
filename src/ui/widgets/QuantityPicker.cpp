#include "ui/widgets/QuantityPicker.h"

#include <algorithm>
#include <cmath>

COMPONENT_SOURCE(QuantityPicker)

void QuantityPicker::OnBind() {
  // The slider's float can't hold every large count, so its end stands for the exact limit.
  slider->OnChange(
      [this](float value) { SetCount(value >= slider->Max() ? limit : std::llround(value)); });
  plus->OnClick([this] { SetCount(count < limit ? count + 1 : limit); });
  minus->OnClick([this] { SetCount(count - 1); });
}

void QuantityPicker::SetLimit(int64_t most) {
  limit = std::max<int64_t>(most, 1);
  count = std::min(count, limit);
  slider->SetValueSilently(1);  // lies within any range, so the slider tells no move
  // The range begins at 0, so that the bar is full when one is all there is.
  slider->SetRange(0, float(limit));
  ShowCount();
  changed(count);
}

void QuantityPicker::SetCount(int64_t wanted) {
  int64_t before = std::exchange(count, std::clamp<int64_t>(wanted, 1, limit));
  ShowCount();
  if (count != before) changed(count);
}

void QuantityPicker::ShowCount() {
  slider->SetValueSilently(float(count));
  minus->SetInteractable(count > 1);
  plus->SetInteractable(count < limit);
}
