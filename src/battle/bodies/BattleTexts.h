#pragma once

#include "engine/anim/Tween.h"
#include "engine/map/WorldGraphics.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Text.h"

// How far the texts over a fighter rise. Bodies are measured in canvas units.
constexpr float kTextRise = 1.2f * Screen::kWorldUnit;

// The speed for texts and dodges in a fight that runs at `battleSpeed`. It grows far more slowly
// than the fight's, so that a number stays for two thirds of a second even at the highest step.
inline float ReadingSpeed(float battleSpeed) { return 0.6f + 0.06f * battleSpeed; }

// Texts that pop and rise. The speed divides every duration.
namespace TransformExtension {

// Shows a copy, and leaves the text itself hidden.
void BattleTextShow(Node* text, float speed, float delay = 0);
// `moveY` is in the units of the text's parent.
void BattleTextShowAndDestory(Node* text, float speed, float moveY);

}  // namespace TransformExtension

namespace UITransformExtension {

// Rises to a fixed height, then returns to its place, hidden.
void BattleUITextShow(Node* text, float speed);

}  // namespace UITransformExtension

// Keeps its visible children from covering each other: a new one pushes the older ones up.
class TextStack : public Component {
  COMPONENT(TextStack, Component)
 protected:
  void OnLateFrame() override;
};

// The label of a talent over a fighter in the world.
class TalentBattleText : public Component {
  COMPONENT(TalentBattleText, Component, talentIcon, talentName)
 public:
  Ref<SpriteRenderer> talentIcon;
  Ref<Text> talentName;
};

// The label of a talent over a fighter on a screen.
class TalentBattleUI : public Component {
  COMPONENT(TalentBattleUI, Component, talentIcon, talentName)
 public:
  Ref<Image> talentIcon;
  Ref<Text> talentName;
};
