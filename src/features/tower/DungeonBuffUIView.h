#pragma once

#include "features/tower/BuffCells.h"
#include "ui/UIContext.h"

// The buffs that the run holds. It follows the run, because automatic picks arrive while it is
// open.
class DungeonBuffUIView : public UIView {
  COMPONENT(DungeonBuffUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void ShowBuffs(const List<DungeonData::Buff>& buffs);
  void Select(const DungeonBonusAttributeData& buff);

  Element<Node> Content{this, "Content"}, noBuffs{this, "noBuffs"};
  Element<Text> BonesText{this, "BonesText"};
  std::vector<Ref<DungeonAttributeItem>> dungeonAttributeItems;
  int32_t selectedId = 0;
};

SCREEN(DungeonBuffUI, .Layer = UILayer::Top)
