#pragma once

#include "engine/anim/Figures.h"
#include "features/avatars/RoleDetailManager.h"
#include "features/profile/RoleDetailBtn.h"
#include "ui/UIContext.h"

struct EquipmentData;
struct PvPBattleData;

// A player's equipment on the cells that are its node's children, one for each slot.
class RoleDatailDragonsPanel : public Component {
  COMPONENT(RoleDatailDragonsPanel, Component)
 public:
  void updateUI(const Map<int32_t, Ptr<EquipmentData>>& equipment);

 private:
  void updateItem(int32_t index, const Ptr<EquipmentData>& piece);
};

// A player's profile, as the server has described it. Another player can be reported, or
// challenged to a friendly fight.
class RoleDetailUIView : public UIView {
  COMPONENT(RoleDetailUIView, UIView)
 public:
  // Counts an attempt to report, and returns whether it is one of the first two of the day.
  static bool IsCanReportToday();

 protected:
  void OnShow(Ptr<RoleDetailInfoData> role);
  void OnStart() override;

 private:
  void ShowIdentity();
  void ShowGuild();
  void ShowAttributes();
  void ShowFigures();
  void ShowEntries();
  template <class Page>
  void LeadTo(RoleDetailBtn* entry);
  void ReportBtnClick();
  void BattleBtnClick();

  Ptr<RoleDetailInfoData> data;

  Element<RoleDetailManager> AvatarUI{this, "AvatarUI"};
  Element<Text> LevelText{this, "LevelText"}, PowerText{this, "PowerText"},
      PlaceText{this, "PlaceText"}, ServerText{this, "ServerText"}, RoleIdText{this, "RoleIdText"};
  Element<Text> UnionNameText{this, "UnionNameText"}, UnionLevelText{this, "UnionLevelText"},
      UnionMemberText{this, "UnionMemberText"};
  Element<Image> UnionIcon{this, "UnionIcon"}, CircleFloor{this, "CircleFloor"};
  Element<Node> UnionInfo{this, "UnionInfo"}, NoUnion{this, "NoUnion"};
  Element<SkeletonGraphic> RoleSkeleton{this, "RoleSkeleton"},
      MainDragonSkeleton{this, "MainDragonSkeleton"},
      CoopDragonSkeleton{this, "CoopDragonSkeleton"};
  Element<RoleDatailDragonsPanel> DragonGrid{this, "DragonGrid"};
  Element<RoleDetailBtn> DragonBtn{this, "DragonBtn"}, JingLingBtn{this, "JingLingBtn"},
      FaZhenBtn{this, "FaZhenBtn"}, LongHunBtn{this, "LongHunBtn"}, FashuBtn{this, "FashuBtn"};
  Element<Button> DetailBtn{this, "DetailBtn"}, ReportBtn{this, "ReportBtn"},
      BattleBtn{this, "BattleBtn"};
};
SCREEN(RoleDetailUI, .Layer = UILayer::Top, .IsSnapshot = true)
