/*
 * Declares the screen that takes a server list and an optional callback when it is shown, and the
 * component for one row of the list. The screen keeps both along with the servers grouped under
 * text keys, so that a district can be shown later without being given the list again.
 */
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "records/services/Account.h"
#include "ui/UIContext.h"

// Lists the servers by district, and passes the tapped one to the opener's callback.
class SelectServerUIView : public UIView {
  COMPONENT(SelectServerUIView, UIView)
 public:
  using Callback = std::function<void(const Ptr<ServereData>&)>;

 protected:
  // Without onChosen the callback is an empty std::function. Calling an empty one throws
  // std::bad_function_call, so it has to be tested first.
  void OnShow(Ptr<ServerMessageData> servers, Callback onChosen = {});
  void OnStart() override;

 private:
  void ShowDistrict(const List<Ptr<ServereData>>& servers);
  void AddServer(const Ptr<ServereData>& server);

  Ptr<ServerMessageData> serverMessageData;
  Callback callback;
  Map<std::string, List<Ptr<ServereData>>> districts;

  Element<Node> tabs{this, "SelectServerContent"}, servers{this, "DistrictServerContent"},
      lastLoginNode{this, "LastLoginNode"};
  Element<Text> lastLoginName{this, "LastLoginName"};
  Element<Image> lastLoginIcon{this, "LastLoginIcon"};
};

SCREEN(SelectServerUI, .IsSnapshot = true)

// A server in the list.
class DistrictServerItem : public ElementHost {
  COMPONENT(DistrictServerItem, ElementHost)
 public:
  Element<Image> ServerStartsIcon{this, "ServerStartsIcon"};
  Element<Text> ServerStartsName{this, "ServerStartsName"}, ServerName{this, "ServerName"};
  Element<Button> ClickNextBtn{this, "ClickNextBtn"};
};
