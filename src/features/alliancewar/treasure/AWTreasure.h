#pragma once

#include "engine/ui/Element.h"
#include "engine/ui/Text.h"

struct TreasureInfor;

ENUM(TreasureType, item, buff)

// A chest or a buff on the treasure map, with the score of the two guilds. When the own guild has
// won it and the player stands there, it hands out its prize and removes itself.
class AWTreasure : public ElementHost {
  COMPONENT(AWTreasure, ElementHost, type, moveUpDistance, moveUpDuration, moveToTargetDuration)
 public:
  Ref<Node> target;  // where a won buff flies

  // The player has opened this chest, which the server may still list.
  static bool IsOpened(const TreasureInfor& treasure);

  void Init(const TreasureInfor& treasure);
  void UpdateUI(const TreasureInfor& treasure);
  // Until it removes itself; the server may forget the treasure sooner.
  bool IsHandingOut() const { return isReceive; }

 private:
  void ShowScore(const TreasureInfor& treasure);
  void ChangeFillAmount(bool isBlueGaining, int64_t countdown);
  void ShowEvenBars();
  void SetGrayCircle();
  void GetTreasureReward(const TreasureInfor& treasure);
  Routine OpenChest();
  Routine getBuff();

  TreasureType type = TreasureType::item;
  float moveUpDistance = 1;  // in the world
  float moveUpDuration = 0.5f, moveToTargetDuration = 0.5f;

  std::string id, mapId;
  bool isReceive = false;
  Ref<Node> buff;  // the icon that is shown

  Element<Node> circleGray{this, "circleGray"}, circleBlue{this, "circleBlue"},
      circleRed{this, "circleRed"};
  Element<Image> fillBlue{this, "fillBlue"}, fillRed{this, "fillRed"};
  Element<Text> ratioTxt{this, "ratioTxt"};
  Element<Node> buffAtk{this, "buffAtk", true}, buffDef{this, "buffDef", true},
      buffHp{this, "buffHp", true};
  Element<Node> chestShut{this, "chestShut", true}, chestOpen{this, "chestOpen", true};
};
