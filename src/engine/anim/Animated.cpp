#include "engine/anim/Animated.h"

#include <vector>

#include "engine/anim/Tween.h"
#include "engine/base/Guard.h"
#include "engine/base/Time.h"
#include "engine/scene/Scene.h"

struct AnimatedSteps {
  static inline std::vector<Animated*> lists[3];  // null where one has been deactivated

  static void Run() {
    float seconds = Time::Delta();
    Tweens::Update(seconds);
    for (auto& list : lists) {
      for (size_t i = 0, count = list.size(); i < count; ++i)
        if (list[i]) Guarded("animation", [&] { list[i]->Advance(seconds); });
      std::erase(list, nullptr);
      for (size_t i = 0; i < list.size(); ++i) list[i]->place = i + 1;
    }
  }
  static inline const bool registered = (Scene::OnStep(Scene::Step::Animate, Run), true);
};

void Animated::StartStepping() {
  if (place) return;
  auto& list = AnimatedSteps::lists[size_t(kind)];
  list.push_back(this);
  place = list.size();
}

void Animated::StopStepping() {
  if (place) AnimatedSteps::lists[size_t(kind)][place - 1] = nullptr;
  place = 0;
}
