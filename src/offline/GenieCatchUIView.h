#pragma once

#include <functional>
#include <variant>

#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "offline/GenieWidgets.h"
#include "ui/UIContext.h"

// Offers three genies that are drawn on the device. The one in the middle is selected.
class GenieCatchUIView : public UIView {
  COMPONENT(GenieCatchUIView, UIView)
 public:
  std::function<void()> GenieBuyAction;  // runs after each purchase

 protected:
  void OnStart() override;

 private:
  void ShowOffers();
  void Turn(bool toTheLeft);
  void Refresh();
  void RefreshForFree();
  void Redraw();
  void Buy();

  Element<Button> CloseBtn{this, "CloseBtn"}, BuyBtn{this, "BuyBtn"};
  Element<Button> RefreshBtn{this, "RefreshBtn"}, AdRefreshBtn{this, "AdRefreshBtn"};
  Element<Button> LeftBtn{this, "LeftBtn"}, RightBtn{this, "RightBtn"};
  Element<Node> ReadyBtn{this, "ReadyBtn"};
  Element<Text> SkillName{this, "SkillName"}, SkillDesc{this, "SkillDesc"};
  Element<Text> BuyCostText{this, "BuyCostText"}, RefreshCostText{this, "RefreshCostText"};
};

SCREEN(GenieCatchUI)

// Presents a genie that has just been bought.
class GenieGetUIView : public UIView {
  COMPONENT(GenieGetUIView, UIView)
 protected:
  void OnShow(Ptr<DragonDetail> genie);

 private:
  Element<GeniePreviewUI> preview{this, "GeniePreviewUI"};
};

SCREEN(GenieGetUI, .Kind = ScreenKind::Gain)

// Asks before the offers are drawn anew.
class GenieRefreshUIView : public UIView {
  COMPONENT(GenieRefreshUIView, UIView)
 protected:
  // With any argument the prompt stays closed once the player has silenced it for today.
  void OnShow(std::variant<std::string, AnyPtr, std::monostate> argument = std::monostate());
  void OnStart() override;

 private:
  static constexpr auto kQuestion = "GenieRefresh";  // see SettingDataManager::IsSilenced

  Element<Toggle> CheckBoxBtn{this, "CheckBoxBtn"};
  Element<Button> RefreshBtn{this, "RefreshBtn"};
  Element<Text> txtOwned{this, "txtOwned"};
};

SCREEN(GenieRefreshUI)
