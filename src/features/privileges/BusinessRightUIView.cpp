#include "features/privileges/BusinessRightUIView.h"

SCREEN_SOURCE(BusinessRightUI)

void BusinessRightUIView::OnShow(std::string page) {
  constexpr int32_t kMonthlyTab = 2;
  if (page == "Monthly Card") curIndex = kMonthlyTab;
}
