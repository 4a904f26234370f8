#pragma once

#include <vector>

#include "engine/anim/Figures.h"
#include "engine/base/EventBus.h"
#include "progress/redpoints/RedPointDisplay.h"
#include "ui/UIContext.h"
#include "ui/common/PropsUI.h"

struct WorldBossTargetConfig;
class WorldBossRewardBox;

namespace GameEventDef {

EVENT(EVENT_WORLD_BOSS_SHOW_REWARD_TIPS, WorldBossRewardBox*)

}  // namespace GameEventDef

namespace WorldBoss {

struct WorldBossRankData;

// Copies a figure to where `place` is, outside the screen, so that another screen can borrow it.
// The caller destroys the copy.
Node* SpawnFigure(const Node* original, const Node* place);
void MoveTo(Node* figure, const Node* place);

}  // namespace WorldBoss

// One of the three best players.
class WorldBossSimpleRankItem : public ElementHost {
  COMPONENT(WorldBossSimpleRankItem, ElementHost)
 public:
  void SetData(int32_t index, const Ptr<WorldBoss::WorldBossRankData>& row);

 private:
  Element<Text> txtRank{this, "txtRank"}, txtName{this, "txtName"}, txtDamage{this, "txtDamage"};
};

// The reward of a damage target.
class WorldBossRewardBox : public UIView {
  COMPONENT(WorldBossRewardBox, UIView)
 public:
  void SetData(int32_t index, const Ptr<WorldBossTargetConfig>& target);
  int32_t TargetId() const { return _targetId; }

 protected:
  void OnStart() override;

 private:
  void OnBtnOpenHandler();
  void PlayOpening();

  Element<Button> btnOpen{this, "btnOpen"};
  Element<SkeletonGraphic> boxSkeletonGraphic{this, "boxSkeletonGraphic"};
  Element<RedPointDisplay> redPoint{this, "redPoint"};
  Element<Text> txtDamage{this, "txtDamage"};
  Element<Node> imgEffect{this, "imgEffect"};
  int32_t _targetId = 0;
  bool _isPicked = false, _isCanPick = false;
};

// Shows what a box holds, until the next touch.
class WorldBossRewardPopPanel : public ElementHost {
  COMPONENT(WorldBossRewardPopPanel, ElementHost)
 public:
  void SetData(const WorldBossRewardBox& newBox);

 protected:
  void OnFrame() override;

 private:
  void Place();

  Element<Node> itemTemplate{this, "itemTemplate"};
  Ref<Node> box;
  std::vector<Ref<PropsUI>> _itemList;
  int64_t shownInFrame = 0;
};
