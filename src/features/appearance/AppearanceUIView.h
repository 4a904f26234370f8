#pragma once

#include <map>

#include "engine/ui/ScrollView.h"
#include "features/appearance/LookCells.h"
#include "features/appearance/LookPane.h"
#include "ui/widgets/Tabs.h"

// The player's outfits, weapons, avatars, frames and titles. Its four pages share the pane and the
// lists; each remembers its own sub-tab and pick.
class AppearanceUIView : public UIView {
  COMPONENT(AppearanceUIView, UIView)
 public:
  void SwitchTab(int32_t index) { TabBtns->SetSelectedIndex(index); }

 protected:
  void OnStart() override;
  void OnHide() override;

 private:
  Looks::Page& PageOf(const Looks::PageDescription& description);
  void ShowTopTab(int32_t index);
  void ShowSubTab(const Looks::PageDescription& description, int32_t index);
  void ScrollToDotOrPick();
  void Pick(const Looks::Row& row);
  void UpdataUI();

  std::map<const Looks::PageDescription*, Looks::Page> pages;  // each is made when first shown
  bool hasLooks = false;
  Looks::Page* page = nullptr;

  Element<TabBarGroup> TabBtns{this, "TabBtns"}, skinTabs{this, "skinTabs"},
      avatarTabs{this, "avatarTabs"}, titleTabs{this, "titleTabs"};
  Element<Node> body{this, "body"}, emptyState{this, "noLooks"};
  Element<LookPane> pane{this, "pane"};
  Element<ScrollView> scroll{this, "looks"};
  ListOf<SkinItem> skins{this, "skins"};
  ListOf<AvatarGroup> avatarGroups{this, "avatarGroups"};
  ListOf<TitleIconItem> titles{this, "titles"};
};

SCREEN(AppearanceUI)
