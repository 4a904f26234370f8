#pragma once

#include "features/eventwidgets/BusinessRechargeItem.h"
#include "ui/UIContext.h"
#include "ui/lists/ListOf.h"
#include "ui/widgets/Countdown.h"

struct GuildTopupData;
struct GuildTopupDataCollection;

struct TopupTier {
  Ptr<GuildTopupData> data;
  int64_t guildPoints = 0;
  size_t index = 0;  // its position in the reply

  size_t RowId() const { return index; }
};

// A tier of the guild's top-up points. It stands on a <TaskRow/>.
class DKGuildTopupItem : public ElementHost {
  COMPONENT(DKGuildTopupItem, ElementHost)
 public:
  size_t claimedIndex = 0;  // of the tier that was last claimed here

  void Show(const TopupTier& tier);

 protected:
  void OnBind() override;

 private:
  void ClaimReward();

  Element<Slider> fillImage{this, "BarProAmount"};
  Element<Button> claimBtn{this, "BtnReceive"};
  TopupTier shown;
};

// A line with the name of a guild member. `pattern` is the key of a sentence around it.
class MemberNameLine : public ElementHost {
  COMPONENT(MemberNameLine, ElementHost, pattern)
 public:
  void Show(const std::string& roleId);

 private:
  Element<Text> line{this, "line"};
  std::string pattern;
};

// The rewards for what the whole guild spends.
class PopupGuildTopupUIView : public UIView {
  COMPONENT(PopupGuildTopupUIView, UIView)
 public:
  void RequestTiers();

 protected:
  void OnStart() override;

 private:
  void SpawnTopupItem(const Ptr<GuildTopupDataCollection>& reply);
  void UpdateUI();
  void UpdateListUserClaim(size_t index);
  void InfoBtnOnClick(const TopupTier& tier);
  void GoTopupOnClick();

  ListOf<DKGuildTopupItem> topupItemHolder{this, "TopupItemHolder"};
  ListOf<MemberNameLine> purchaseHistory{this, "PurchaseHistoryHolder"};
  Element<Countdown> timeRemain{this, "TimeRemain"};
  Element<Button> goTopup{this, "GoTopup"};
  std::vector<TopupTier> listTopupItem;
  std::vector<List<std::string>> userTopups;  // who has claimed each tier of the reply
  int32_t totalUser = 0;
};

SCREEN(PopupGuildTopupUI, .Layer = UILayer::Top)

// The members who have claimed a tier.
class PopupGuildTopupClaimUIView : public UIView {
  COMPONENT(PopupGuildTopupClaimUIView, UIView)
 public:
  void OnShow(List<std::string> claimers, int32_t memberCount);

 protected:
  void OnStart() override;

 private:
  Element<Text> claimDetail{this, "ClaimDetail"};
  ListOf<MemberNameLine> textItemHolder{this, "TextItemHolder"};
  List<std::string> userTopups;
  int32_t totalUser = 0;
};

SCREEN(PopupGuildTopupClaimUI, .Layer = UILayer::Top)
