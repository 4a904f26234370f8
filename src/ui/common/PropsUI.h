#pragma once

#include "engine/anim/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/Element.h"
#include "engine/ui/Text.h"

struct BattleReward;
struct EquipmentData;
struct PropsConfig;

// The square that shows an item: its icon in a frame of its quality, how many there are, its name.
// Rare ones glow. View files write <ItemCell/>.
class PropsUI : public ElementHost {
  COMPONENT(PropsUI, ElementHost, fixedTime)
 public:
  float fixedTime = 0;  // seconds that the glow is ahead of others
  Element<Node> LockMask{this, "LockMask"};

  // With `canShowDetail` a tap tells more about the item. Below 1 there is no count.
  void Init(const Ptr<PropsConfig>& item, int64_t count = 0, bool canShowDetail = false);
  void Init(int32_t itemId, int64_t count = 0, bool canShowDetail = false);
  // Also shows that there are none.
  void Init2(const Ptr<PropsConfig>& item, int64_t count, bool canShowDetail = false);
  void Init(const Ptr<EquipmentData>& piece, bool canShowDetail = false);
  void Init(const BattleReward& reward);
  // Whatever is empty is left out. The name has the colour of the item's quality, unless there is
  // another one for it.
  void Init(const std::string& icon, const std::string& border, const std::string& count,
            const std::string& name, const std::string& extraIcon = "", int32_t itemId = 0,
            const std::string& nameColor = "");

  // A copy of this hidden cell, which pops up in the list after those before it.
  PropsUI* AddTo(Node* list) const;

  // What the player has of the item by now.
  void RefreshCount();
  void StarCount(int32_t count);

 protected:
  void OnActivate() override { ShowGlow(); }

 private:
  void Show(const Ptr<PropsConfig>& item, int64_t count, const std::string& countText,
            bool canShowDetail);
  void ShowCount(const std::string& count);
  void ShowName(const std::string& name);
  void ShowQuality(int32_t quality);
  void ShowGlow();
  void OnTap(std::function<void()> showDetail);

  Element<Image> border{this, "border"}, icon{this, "icon"};
  Element<Text> text{this, "text"};
  Element<Text> Name{this, "Name", true};
  Element<Image> TopRightIcon{this, "TopRightIcon"};
  Element<Node> FragmentIcon{this, "FragmentIcon"}, stars{this, "stars"};
  Element<Animator> AnimSkel{this, "AnimSkel"}, AnimSkel2{this, "AnimSkel2"};

  Ptr<PropsConfig> shown;
  bool rare = false;
  int detailTap = 0;
};
