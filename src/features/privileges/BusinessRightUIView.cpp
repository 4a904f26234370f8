#include "features/privileges/BusinessRightUIView.h"

SCREEN_SOURCE(BusinessRightUI)

void BusinessRightUIView::OnShow(std::string page) {
  constexpr int32_t kWeeklyTab = 1, kMonthlyTab = 2;
  if (page == "Weekly Card") curIndex = kWeeklyTab;
  if (page == "Monthly Card") curIndex = kMonthlyTab;
}
