#pragma once

#include "engine/ui/StateSwitcher.h"
#include "engine/ui/Text.h"
#include "records/guild/TreasureMaps.h"
#include "ui/UIContext.h"
#include "ui/lists/ListOf.h"
#include "ui/widgets/Tabs.h"

struct MiningResourceData;
struct UnionData;

// A treasure map that the player has received.
struct ReceivedMap {
  Ptr<TreasureNotification> map;
  int32_t itemIndex = 0;  // its position in the server's list
  bool isBeingUsed = false;

  int32_t RowId() const { return itemIndex; }
};

class DKTreasureMapItem : public ElementHost {
  COMPONENT(DKTreasureMapItem, ElementHost)
 public:
  void Show(const ReceivedMap& received);
  const ReceivedMap& Shown() const { return shown; }

 protected:
  void OnBind() override;

 private:
  void OnClickUse();

  Element<Text> descriptionTxt{this, "descriptionTxt"}, expTxt{this, "expTxt"};
  Element<Image> mapCell{this, "mapImage"};
  Element<Button> mapImage{this, "mapImage"}, useBtn{this, "UseBtn"};
  Element<Node> notiIcon{this, "notiIcon"}, usedMark{this, "usedMark"};
  ReceivedMap shown;
};

// A building that mines dragon scales for the guild.
class DKMiningItem : public ElementHost {
  COMPONENT(DKMiningItem, ElementHost)
 public:
  void Show(const Ptr<MiningResourceData>& tile);

 private:
  Element<Text> dragonNameTxt{this, "dragonNameTxt"}, miningSpeedTxt{this, "miningSpeedTxt"};
  Element<Text> resourceAmmountTxt{this, "resourceAmmountTxt"};
  Element<Image> dragonIcon{this, "dragonIcon"};
};

// What the guild shares during the war: treasure maps, mines, and the objectives that it holds.
class DezariDozerorGuildUIView : public UIView {
  COMPONENT(DezariDozerorGuildUIView, UIView)
 public:
  static constexpr int32_t kMiningGuide = 0;

  // With kMiningGuide the screen turns to its mining board.
  void OnShow(int32_t guide = -1);

 protected:
  void OnStart() override;
  void Dispose() override;

 private:
  void BindButtons();
  void ShowHeldObjectives();
  void ShowLeaders(const UnionData& guild);

  void RequestMaps();
  void SpawnNoti(const std::string& fragmentId);
  void UpdateMapItems(const Ptr<TreasureMapDataCollection>& reply);
  void ShowMaps(const std::vector<ReceivedMap>& rows);
  void UpdateMapProgress(int32_t exp);
  void OnUseMap(int32_t itemIndex);
  Routine SendUse(int32_t itemIndex);
  void ClaimBtnOnClick();

  void RequestMines();
  void ClaimMiningResource();

  Element<TabBarGroup> tabs{this, "tabs"};
  Element<Button> useAllBtn{this, "ClaimBtn"};
  Element<StateSwitcher> buttonState{this, "ClaimState"};
  Element<Image> mapProgress{this, "MapProgress"};
  Element<Text> mapLevel{this, "MapLevel"}, mapExp{this, "MapExp"};
  ListOf<DKTreasureMapItem> listMapItem{this, "MapItemHolder"};
  ListOf<DKMiningItem> listMiningItem{this, "MiningItemHolder"};

  bool startsOnMining = false;
  TreasureMaps::Levels treasureRewardData;
  Ptr<TreasureMapDataCollection> treasure;  // the last reply, with the uses confirmed since
  TreasureMaps::Progress progress;          // runs ahead of it while a use is on the way
};

SCREEN(DezariDozerorGuildUI, .Layer = UILayer::Top)
