#pragma once

#include "engine/anim/Tween.h"
#include "engine/base/Shared.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

struct TalentConfig;
struct TalentDetail;

// The cell of a talent that takes part in a fight. A tap explains the talent.
class BattleTalent : public Component {
  COMPONENT(BattleTalent, Component, qualityBox, icon, layerText, layerBadge, levelText, skillText,
            glow, ClickListener)
 public:
  // Each shows the talent's icon, frame and level.
  void SetData(const Ptr<TalentDetail>& detail);
  void SetData(Ptr<::TalentConfig> config, int32_t level);
  void SetData(int32_t configId, int32_t level);
  // The count is hidden below 1.
  void ShowLayers(int32_t count);
  // Swells the cell and lets the skill's name rise from it.
  void PlayTrigger(float speed);
  void OnClickBtnListener();
  void PlayChouKa(int32_t /*quality*/) {}
  void PlayActive() {}

  Ref<Image> qualityBox, icon;
  Ref<Text> layerText, skillText;
  Ref<Button> ClickListener;
  Ptr<::TalentConfig> TalentConfig;
  int32_t TalentLevel = 0;

 protected:
  void OnBind() override;

 private:
  void ShowSkillName(float speed);

  Ref<Node> layerBadge;
  Ref<Text> levelText;
  Ref<Graphic> glow;
  Tween swell, rise;
  // The pop-up describes the skill, whose level rises more slowly than an owned talent's.
  int32_t skillLevel = 0;
};
