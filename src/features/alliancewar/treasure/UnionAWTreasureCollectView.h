#pragma once

#include <map>
#include <set>

#include "features/alliancewar/WarFrame.h"
#include "features/alliancewar/treasure/AWTreasure.h"
#include "features/alliancewar/treasure/MapAvatars.h"
#include "ui/UIContext.h"

// The buffs that the guild has won in this match.
class DetailBuff : public UIView {
  COMPONENT(DetailBuff, UIView)
 public:
  void Reload();

 protected:
  void OnStart() override;

 private:
  void Show(const Map<std::string, int32_t>& percents);

  Element<Text> atkBuff{this, "atkBuff"}, defBuff{this, "defBuff"}, hpBuff{this, "hpBuff"};
};

// The map on which the two guilds of a match race for chests and buffs. The server pushes nothing,
// so the screen polls it.
class UnionAWTreasureCollectView : public UIView {
  COMPONENT(UnionAWTreasureCollectView, UIView, smallChest, buffChest, otherPlayer, playerContent,
            TreasureContent, player)
 public:
  // An absent list changes nothing; an empty one removes every marker.
  void UpdateTreasure(const List<Ptr<TreasureInfor>>& treasures);

 protected:
  void OnStart() override;

 private:
  void InitUIPlayer();
  Routine Poll();
  void UpdateUI();
  void UpdatePlayers(const List<Ptr<TreasureCollectPlayerInfor>>& players);
  void UpdateScale(int64_t maxPower);
  void AddMarker(const TreasureInfor& treasure);

  std::map<std::string, Ref<OtherPlayerMovement>> dictOtherPlayerMovement;  // by role id
  // By id. A marker that has removed itself keeps its entry while the server lists the treasure.
  std::map<std::string, Ref<AWTreasure>> dictTreasures;
  std::set<std::string> wonBuffs;

  // These lie inside the frame, where elements are not looked for.
  Ref<Node> smallChest, buffChest, otherPlayer, playerContent, TreasureContent;
  Ref<PlayerMovement> player;

  Element<WarFrame> frame{this, "frame"};
  Element<DetailBuff> buffs{this, "DetailBuff"};
};

SCREEN(UnionAWTreasureCollect)

class UnionAWTreasureCollectHintUIView : public UIView {
  COMPONENT(UnionAWTreasureCollectHintUIView, UIView)
 protected:
  void OnStart() override;
};

SCREEN(UnionAWTreasureCollectHintUI, .Layer = UILayer::Top)
