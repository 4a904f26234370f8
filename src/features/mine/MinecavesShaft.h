#pragma once

#include <deque>
#include <functional>
#include <vector>

#include "engine/anim/Tween.h"
#include "engine/scene/Pool.h"
#include "engine/ui/Button.h"
#include "features/mine/MinecavesEffects.h"

// A block of the shaft.
class MinecavesGrid : public ElementHost {
  COMPONENT(MinecavesGrid, ElementHost)
 public:
  // Gets the column and the row in the window of a block that may be dug.
  using ClickAction = std::function<void(int32_t x, int32_t y)>;

  // Without data the block can't be dug, and keeps its type.
  void SetData(int32_t x, int32_t y, const Ptr<TreasureData::TreasureGridData>& data,
               ClickAction onClick);
  // A rock that changes its type stays in sight for `burstDelay` seconds.
  void SetGridType(int32_t type, float burstDelay = 0);
  // The block has left the window. It keeps its look until it is bound again.
  void Unbind();
  int32_t CostHammer() const { return _costHammer; }
  bool CanBeDug() const;
  // Like a tap on the block, if it may still be dug.
  void Dig();

 protected:
  void OnBind() override;

 private:
  void Burst(float delay);
  void ShowState();
  void OnBtnEmptyHandler();

  int32_t _x = 0, _y = 0, _costHammer = 0;
  int32_t _gridType = 0;  // 0 while unbound
  bool _status = false;   // it may be dug
  ClickAction _clickAction;
  Tween burst;

  Element<Button> btnGrid{this, "btnGrid"}, btnEmpty{this, "btnEmpty"};
  Element<Image> imgGrid{this, "imgGrid"}, imgBroken{this, "imgBroken"};
  Element<Node> imgOpen{this, "imgOpen"}, imgCover{this, "imgCover"};
};

// The window of six by seven blocks, with the wheels, chains and vines that move as it scrolls.
class MinecavesShaft : public ElementHost {
  COMPONENT(MinecavesShaft, ElementHost)
 public:
  MinecavesGrid::ClickAction OnGridClick;
  // They scroll with the blocks.
  Element<MinecavesHammer> hammer{this, "minecavesHammer"};
  Element<MinecavesGridEffect> gridEffect{this, "minecavesGridEffect"};

  // Shows the player's window in place of whatever was there.
  void Rebuild();
  void QueueLines(int32_t count);
  bool HasQueuedLines() const { return queuedLines > 0; }
  // Scrolls the queued rows in, and binds the blocks to the player's window at once.
  void DoAddLine();
  bool IsScrolling() const { return scroll.Running(); }
  // The hammer swings, or an answer is on its way.
  bool IsDigUnderWay() const;

  // Returns the block at a place of the window, or nullptr.
  MinecavesGrid* GridAt(int32_t x, int32_t y) const;
  void ShowVines(std::string_view sprite);

 private:
  void AddLine();
  void RemoveLine();
  void RecycleRemoved();
  void OnUpdateGridsHandler();
  void ShowDepth(float rows);

  std::deque<MinecavesGrid*> _gridQueue;    // those of the window, row by row
  std::vector<MinecavesGrid*> _removeList;  // those that are scrolling out
  Pool spareGrids{[this] { return gridTemplate->Clone(gridContent); }, 24};
  int32_t nextLine = 0, queuedLines = 0;
  float depth = 0;  // in rows
  Tween scroll;

  Element<Node> gridContent{this, "gridContent"}, effectContent{this, "effectContent"},
      gridTemplate{this, "gridTemplate"}, wheel_1{this, "wheel_1"}, wheel_2{this, "wheel_2"};
  Element<Image> rawPetal_0{this, "rawPetal_0"}, rawPetal_1{this, "rawPetal_1"},
      line1_0{this, "line1_0"}, line1_1{this, "line1_1"}, line2_0{this, "line2_0"},
      line2_1{this, "line2_1"};
};
