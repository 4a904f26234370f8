#include "progress/redpoints/ClaimDots.h"

#include "progress/redpoints/RedPointSystem.h"

void ShowDot(RedPointConst point, bool isLit) {
  if (point != RedPointConst::None) RedPointSystem::Instance().SetRedPointNum(point, isLit);
}

std::function<void()> ClearingDot(RedPointConst point, std::function<void()> then) {
  return [point, then = std::move(then)] {
    ShowDot(point, false);
    then();
  };
}
