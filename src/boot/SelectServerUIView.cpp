/*
 * Lets the player pick a server from tabs of districts. OnShow stores the servers and the callback
 * and has to run before OnStart, which groups them by name and makes a tab for each group.
 * Switching a tab on rebuilds the list below it, and a click on a server closes the screen and
 * passes that server to the callback.
 */
#include "boot/SelectServerUIView.h"

#include "boot/LoginUI.h"
#include "engine/base/Format.h"
#include "engine/base/Texts.h"
#include "foundation/utils/Loading.h"

SCREEN_SOURCE(SelectServerUI)
COMPONENT_SOURCE(DistrictServerItem)

void SelectServerUIView::OnShow(Ptr<ServerMessageData> servers, Callback onChosen) {
  serverMessageData = servers;
  callback = std::move(onChosen);
}

void SelectServerUIView::OnStart() {
  tabs->DestroyChildren();
  servers->DestroyChildren();
  lastLoginNode->SetActive(serverMessageData && serverMessageData->last_login_server);
  // Without data the screen stays empty: the lists are cleared and the last login is hidden by
  // now.
  if (!serverMessageData) return;
  if (auto& last = serverMessageData->last_login_server) {
    lastLoginName->SetText(last->server_name);
    lastLoginIcon->SetSprite(ServerStateIcon(last->server_status));
  }

  // The player's own servers form a district of their own. It holds a copy, so a group that
  // happens to have the same name can add to it below without changing the account's list.
  if (!serverMessageData->my_server_list.empty())
    districts[Texts::Get("Login", "my_servers")] = serverMessageData->my_server_list.Copy();
  for (auto& each : serverMessageData->server_list) districts[each->group_name].push_back(each);
  for (auto& [name, content] : districts) {
    Utils::LoadChildPrefab(tabs, "SelectServerItem", [=, this](Node* made) {
      bool isFirst = made->Index() == 0;
      made->EachInChildren<Text>([&](Text* text) { text->SetText(name); });
      auto* toggle = made->GetInChildren<Toggle>();
      toggle->OnChange([=, this](bool on) {
        if (on) ShowDistrict(content);
      });
      // Only after the handler is attached, so that switching on the first tab can fill the server
      // list at once.
      if (isFirst) toggle->SetOn(true);
    });
  }
}

void SelectServerUIView::ShowDistrict(const List<Ptr<ServereData>>& district) {
  servers->DestroyChildren();
  for (auto& each : district) AddServer(each);
}

void SelectServerUIView::AddServer(const Ptr<ServereData>& server) {
  Utils::LoadChildPrefab(servers, "DistrictServerItem", [=, this](Node* made) {
    auto& item = *made->Get<DistrictServerItem>();
    item.ServerName->SetText(server->server_name);
    // The code completes the key of the text: a state that isn't a number counts as 1 and gives
    // "server_status1". A state without a text shows a blank.
    auto state = Format("server_status{0}", ServerStateCode(server->server_status));
    item.ServerStartsName->SetText(Texts::Find("Login", state).value_or(""));
    item.ServerStartsIcon->SetSprite(ServerStateIcon(server->server_status));
    item.ClickNextBtn->OnClick([=, this] {
      // Copied to a local first, because the member belongs to the view that Close is about to
      // end.
      auto choose = callback;
      Close();
      if (choose) choose(server);
    });
  });
}
