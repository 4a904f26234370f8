#include "battle/bodies/BattleTalent.h"

#include <utility>

#include "battle/bodies/BattleTexts.h"
#include "engine/base/Log.h"
#include "foundation/config/Companions.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "records/Lookup.h"
#include "records/growth/Talent.h"
#include "ui/UIManager.h"

COMPONENT_SOURCE(BattleTalent)

void BattleTalent::OnBind() {
  if (ClickListener) ClickListener->OnClick([this] { OnClickBtnListener(); });
}

void BattleTalent::SetData(const Ptr<TalentDetail>& detail) {
  if (detail) {
    SetData(detail->ConfigId, detail->Level);
    skillLevel = detail->BattleEffectLevel;
  } else {
    SetData(nullptr, 0);
  }
}

void BattleTalent::SetData(int32_t configId, int32_t level) {
  SetData(Lookup<::TalentConfig>(configId), level);
}

void BattleTalent::SetData(Ptr<::TalentConfig> config, int32_t level) {
  TalentConfig = std::move(config);
  TalentLevel = skillLevel = level;
  if (!TalentConfig) return;
  icon->SetSprite(TalentConfig->BattleIcon);
  qualityBox->SetSprite(TalentConfig->BattleBorder);
  levelText->SetText(level > 0 ? Utils::LevelText(level) : "");
}

void BattleTalent::ShowLayers(int32_t count) {
  layerBadge->SetActive(count >= 1);
  layerText->SetText(count >= 1 ? std::to_string(count) : "");
}

void BattleTalent::PlayTrigger(float speed) {
  node->SetLast();
  swell.Stop();
  swell = Tween::Scale(node, 1.4f, 0.2f / speed).OnComplete([this, speed] {
    ShowSkillName(ReadingSpeed(speed));
    swell = Tween::Scale(node, 1.f, 0.2f / speed);
  });
}

void BattleTalent::ShowSkillName(float speed) {
  constexpr float kRise = 24;  // less than neighbouring names are apart
  if (!TalentConfig) return;
  rise.Finish();
  skillText->SetText(Localize(fmt::format("TalentConfig/{}_talent_skill_name", TalentConfig->Id)));
  Node* label = skillText->node;
  label->SetLast();
  label->SetActive(true);
  glow->SetAlpha(1);
  Tween::Alpha(glow, 0, 0.5f / speed).Ease(Ease::InQuad);
  Vec3 home = label->LocalPosition();
  rise = Tween::LocalY(label, home.y + kRise, 0.5f / speed).OnComplete([label, home] {
    label->SetLocalPosition(home);
    label->SetActive(false);
  });
}

void BattleTalent::OnClickBtnListener() {
  if (!TalentConfig) return;
  UIManager::Instance().OpenScreen("BackpackGenieItemUIContext",
                                   Arguments::Of(TalentConfig, Ref<Node>(node), skillLevel));
}
