#include "battle/stage/FightTurns.h"

#include <algorithm>

#include "engine/scene/Routine.h"
#include "ui/UICanvasBinder.h"
#include "ui/UIManager.h"

namespace {

bool IsFightShown() {
  return std::ranges::any_of(UIManager::Instance().Contexts(), [](auto& screen) {
    return screen && dynamic_cast<FightView*>(screen->GetView());
  });
}

Routine ShowInTurn(std::function<void()> show) {
  while (IsFightShown()) co_await NextFrame();
  show();
}

}  // namespace

void AfterOtherFights(std::function<void()> show) {
  Routines::Start(UIManager::Instance().UIBinder.Get(), ShowInTurn(std::move(show)));
}
