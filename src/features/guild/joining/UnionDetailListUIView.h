#pragma once

#include "features/guild/GuildWidgets.h"
#include "ui/UIContext.h"
#include "ui/lists/ListOf.h"

// Any guild's card and members. A player without a guild can apply here, unless it is opened with
// `kHideButtons`. The record of another server's guild, about which this server can't be asked,
// comes with `kForeign`.
class UnionDetailListUIView : public UIView {
  COMPONENT(UnionDetailListUIView, UIView)
 public:
  static constexpr const char *kHideButtons = "hideBtn", *kForeign = "foreign";

  std::function<void()> OnAppling;  // an application has been filed

  // Asks for a guild's record, and shows it without buttons unless the opener has closed by then.
  static void OpenReadOnly(ElementHost* opener, const std::string& guildId);

 protected:
  // `known` is shown until the server has answered.
  void OnShow(std::string guildId, std::string mode = "", Ptr<UnionData> known = {});
  void OnStart() override;

 private:
  void Show(const Ptr<UnionData>& guild);
  void Apply();

  std::string id;
  Ptr<UnionData> data;
  std::string eventStr;

  Element<GuildCardUI> card{this, "card"};
  Element<PowerBar> FightBar{this, "FightBar"};
  Element<Text> AnnouncementText{this, "AnnouncementText"};
  ListOf<UnionDetailListItem> members{this, "ScrollView"};
  Element<GuildApplyUI> buttons{this, "buttons"};
  Element<Button> ApplyBtn{this, "ApplyBtn"};
};
SCREEN(UnionDetailListUI, .Layer = UILayer::Top)
