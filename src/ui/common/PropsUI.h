#pragma once

#include "engine/anim/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/Element.h"
#include "engine/ui/Text.h"

struct BattleReward;
struct EquipmentData;
struct PropsConfig;

// What an item cell shows. Whatever is empty is left out.
struct CellContent {
  std::string icon, border;
  std::string count;  // a number is shortened, any other text shown as it is
  std::string name, extraIcon;
  int32_t itemId = 0;     // its quality colours the name and makes the cell glow
  std::string nameColor;  // in place of the item's quality

  static CellContent Of(const BattleReward& reward);
};

// The square that shows an item: its icon in a frame of its quality, how many there are, its name.
// Rare ones glow. View files write <ItemCell/>.
class PropsUI : public ElementHost {
  COMPONENT(PropsUI, ElementHost, fixedTime)
 public:
  // The server may know items that these tables don't.
  static constexpr const char* kUnknownIcon = "icon_question";
  static constexpr const char* kUnknownBorder = "cell_stone";

  float fixedTime = 0;  // the second at which the glow's animation starts
  // Overlays that only the screen shows and hides: not yet unlocked, and already received.
  Element<Node> LockMask{this, "LockMask"}, reviceMask{this, "reviceMask"};

  // With `canShowDetail` a tap tells more about the item. A count below 1 isn't shown.
  void ShowItem(const Ptr<PropsConfig>& item, int64_t count = 0, bool canShowDetail = false);
  void ShowItem(int32_t itemId, int64_t count = 0, bool canShowDetail = false);
  // The same for a stock, where a count of 0 is shown.
  void ShowStock(const Ptr<PropsConfig>& item, int64_t count, bool canShowDetail = false);
  void ShowPiece(const Ptr<EquipmentData>& piece, bool canShowDetail = false);
  void ShowReward(const BattleReward& reward);
  void Show(const CellContent& content);

  // Adds a copy of this hidden cell to a list, where it pops up after those before it.
  PropsUI* AddTo(Node* list) const;

  // Shows how many of the item the player has now.
  void RefreshCount();
  void StarCount(int32_t count);
  // Sets the stars, the glow and the colour of the name. Quality 0 has none of them.
  void ShowQuality(int32_t quality);
  // For a reward without a frame: a smaller icon, and no glow where the frame would be.
  void ShowAsBareIcon();

 protected:
  void OnActivate() override { ShowGlow(); }

 private:
  void ShowCount(const std::string& count);
  void ShowGlow();
  void SetTapHandler(std::function<void()> handler);

  Element<Image> border{this, "border"}, icon{this, "icon"};
  Element<Text> text{this, "text"};
  Element<Text> Name{this, "Name", true};
  Element<Image> TopRightIcon{this, "TopRightIcon"};
  Element<Node> FragmentIcon{this, "FragmentIcon"}, stars{this, "stars"};
  Element<Animator> AnimSkel{this, "AnimSkel"}, AnimSkel2{this, "AnimSkel2"};

  Ptr<PropsConfig> shownItem;
  bool glows = false, bare = false;
  int tapHandler = 0;
};
