#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "ui/UIContext.h"

struct UnionData;

// Greets the player in a guild that was just joined or founded, and ends the search for one.
class UnionJoinSuccessUIView : public UIView {
  COMPONENT(UnionJoinSuccessUIView, UIView)
 public:
  bool OnCloseTap() override;

 protected:
  void OnShow(Ptr<UnionData> guild, std::string tip);
  void OnStart() override;

 private:
  void Finish(bool opensHub);

  Ptr<UnionData> data;
  std::string tipText;

  Element<Image> UnionIcon{this, "UnionIcon"};
  Element<Text> TipsText{this, "TipsText"};
  Element<Button> ConfirmBtn{this, "ConfirmBtn"};
};
SCREEN(UnionJoinSuccessUI, .IsSnapshot = true)

namespace Guild {

void ShowJoined(const Ptr<UnionData>& guild, std::string_view tipKey);
// Tells a player who has left the list of guilds, where a pop-up would say so.
void AnnounceJoining();

}  // namespace Guild
