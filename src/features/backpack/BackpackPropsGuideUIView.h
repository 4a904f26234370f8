#pragma once

#include "features/backpack/ItemCells.h"
#include "features/backpack/ItemHeader.h"
#include "foundation/config/Items.h"
#include "ui/UIContext.h"
#include "ui/lists/ListOf.h"

// Lists where an item is found, and leads there. Opened with the item's id and how many were
// needed, or 0 when the player merely asked.
class BackpackPropsGuideUIView : public UIView {
  COMPONENT(BackpackPropsGuideUIView, UIView)
 public:
  // Opens the screen of a source. The guide needn't be open.
  static void OnOpenUIView(const PropsGuideConfig& config, bool clearUI);
  // The cards that unlock parts of other features.
  static void OpenPrivileges(const std::string& page = "");
  // The sources of an item, in the order in which they are shown: locked features come last.
  static std::vector<Ptr<PropsGuideConfig>> GetGuideConfigs(int32_t propsId);

 protected:
  void OnShow(int32_t propsId, int64_t needed);
  void OnStart() override;

 private:
  void InitGuide();
  void OnClickItem(const PropsGuideConfig& config);
  void OfferFromShop();

  int32_t PropsId = 0;
  int64_t TargetNum = 0;

  Element<ItemHeader> header{this, "header"};
  ListOf<PropsGuideItem> sources{this, "sources"};
};
SCREEN(BackpackPropsGuideUI, .Layer = UILayer::Top, .HideDragonGrid = false)
