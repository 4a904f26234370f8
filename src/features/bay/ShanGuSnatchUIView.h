#pragma once

#include "features/avatars/RoleDetailManager.h"
#include "ui/common/PropsUI.h"
#include "ui/lists/ListOf.h"

struct CollectionData;
struct ResCollectionData;
struct ResourceSnatchList;

// What one slot of a bay holds; an empty socket once it has been collected.
class ShanGuSnatchPackItem : public ElementHost {
  COMPONENT(ShanGuSnatchPackItem, ElementHost)
 public:
  void Show(const Ptr<CollectionData>& slot);

 private:
  Element<PropsUI> cell{this, "cell"};
};

// A bay in the snatch list.
class ShanGuSnatchListItem : public ElementHost {
  COMPONENT(ShanGuSnatchListItem, ElementHost, guideName)
 public:
  void Show(const Ptr<ResCollectionData>& bay, int32_t index);

 private:
  void OnCreate() override;

  std::string guideName;  // if set, the button is named this, followed by the row's index
  Element<Text> RoleName{this, "RoleName"};
  ListOf<ShanGuSnatchPackItem> PackContent{this, "PackContent"};
  Element<Button> GoBtn{this, "GoBtn"};
  Element<Node> CollectingTipss{this, "CollectingTipss"};
  Element<RoleDetailManager> AvatarUI{this, "AvatarUI"};
  std::string ownerId;
};

// The bays that the server offers for a raid: those nearby, and those of enemies.
class ShanGuSnatchUIView : public UIView {
  COMPONENT(ShanGuSnatchUIView, UIView)
  void OnStart() override;
  void OnFrame() override { ShowCooldown(); }
  void Reload();
  void Refresh();
  void ShowOffer(const Ptr<ResourceSnatchList>& offer, int32_t request);
  void ShowCooldown();

  Element<Button> RefreshBtn{this, "RefreshBtn"};
  Element<Text> RefreshTimeText{this, "RefreshTimeText"};
  Element<Node> nearbyTitle{this, "NearbyTitle"}, enemiesTitle{this, "EnemiesTitle"},
      emptyTips{this, "EmptyTipsView"};
  ListOf<ShanGuSnatchListItem> nearby{this, "Nearby"}, enemies{this, "Enemies"};
  // Requests are numbered, so that a late reply can't replace a newer offer.
  int32_t lastRequest = 0, shownRequest = 0;
  int64_t shownCooldown = -1;
};
SCREEN(ShanGuSnatchUI)
