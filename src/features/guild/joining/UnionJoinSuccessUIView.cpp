/*
 * Welcomes the player to a guild with a pop-up, then clears away the screens used to find it.
 * ShowJoined opens the pop-up with a finished text, and both ways out of it meet in Finish; only
 * the confirm button goes on to the guild's main screen.
 */
#include "features/guild/joining/UnionJoinSuccessUIView.h"

#include "data/DataManager.h"
#include "features/guild/GuildWidgets.h"
#include "features/guild/UnionMainUIView.h"
#include "features/guild/joining/UnionAllListUIView.h"
#include "features/guild/joining/UnionDetailListUIView.h"
#include "records/Player.h"
#include "records/guild/Guild.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"

SCREEN_SOURCE(UnionJoinSuccessUI)

void Guild::ShowJoined(const Ptr<UnionData>& guild, std::string_view tipKey) {
  UIManager::Instance().Open<UnionJoinSuccessUIContext>(
      guild, Localize(tipKey, Texts::Literal(guild->Name)));
}

void Guild::AnnounceJoining() {
  // While the guild list is open, its WelcomePlayer shows the pop-up, and a toast would announce
  // the same thing twice. Past this check the player's guild record must exist.
  if (UIManager::Instance().Has<UnionAllListUIContext>()) return;
  Toast::ShowToast(Localize("Guild/joined", Texts::Literal(Player().SelfUnionData->Name)));
}

void UnionJoinSuccessUIView::OnShow(Ptr<UnionData> guild, std::string tip) {
  data = std::move(guild);
  tipText = std::move(tip);
}

void UnionJoinSuccessUIView::OnStart() {
  ConfirmBtn->OnClick([this] { Finish(true); });
  // The button is wired before this, so the pop-up can be left even without a record.
  if (!data) return;
  Guild::ShowFlag(UnionIcon, data->Logo);
  TipsText->SetText(tipText);
}

bool UnionJoinSuccessUIView::OnCloseTap() {
  // Closing goes through Finish too, so that the guild list doesn't stay behind for a player who
  // now has a guild.
  Finish(false);
  return true;
}

void UnionJoinSuccessUIView::Finish(bool opensHub) {
  UIManager& screens = UIManager::Instance();
  screens.Close<UnionAllListUIContext>();
  screens.Close<UnionDetailListUIContext>();
  Close();
  // The player may have been expelled while the pop-up was open.
  if (Player().UnionId.empty()) return;
  if (opensHub) screens.Open<UnionMainUIContext>();
}
