/*
 * Shows the guild's card, power and texts, and leads to the screens that change them. It sends no
 * command itself: OnStart gives each button a screen to open, and ShowsOne hands the guild record
 * to Show, tied to the guild update event.
 */
#include "features/guild/hall/UnionManageUIView.h"

#include "data/DataManager.h"
#include "features/guild/hall/LeavingViews.h"
#include "features/guild/hall/UnionFlagUIView.h"
#include "features/guild/hall/UnionNameConfirmUIView.h"
#include "features/guild/hall/UnionSloganUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Numbers.h"
#include "records/Player.h"
#include "records/guild/Guild.h"
#include "ui/OpenScreen.h"
#include "ui/UIManager.h"

SCREEN_SOURCE(UnionManageUI)

void UnionManageUIView::OnStart() {
  // Builds a click handler that holds its own copy of `text`, since the click comes after OnStart
  // has returned. One screen edits both texts and is told which.
  auto edit = [](int32_t text) {
    return [text] { UIManager::Instance().Open<UnionSloganUIContext>(text); };
  };
  NameEditBtn->OnClick(OpenScreen<UnionNameConfirmUIContext>);
  ChangeFlagBtn->OnClick(OpenScreen<UnionFlagUIContext>);
  SloganEditBtn->OnClick(edit(UnionSloganUIView::kSlogan));
  AnnouncementEditBtn->OnClick(edit(UnionSloganUIView::kAnnouncement));
  DismissBtn->OnClick(OpenScreen<UnionDisbandUIContext>);
  ShowsOne(
      GameEventDef::EVENT_UNION_UPDATE, [] { return Player().SelfUnionData; },
      [this](const Ptr<UnionData>& guild) { Show(*guild); });
}

void UnionManageUIView::Show(const UnionData& guild) {
  card->Show(guild);
  PowerText->SetText(Localize("Guild/power", Utils::NumberToString(guild.BattleValue)));
  SloganText->SetText(Guild::WrittenOr(guild.Slogan, "Guild/empty"));
  AnnouncementText->SetText(Guild::WrittenOr(guild.Announcement, "Guild/empty"));
  // Set in both directions, so a leader who loses the position loses these buttons at the next
  // call.
  for (Button* button : {NameEditBtn.Get(), ChangeFlagBtn.Get(), DismissBtn.Get()})
    button->node->SetActive(guild.SelfJob >= GuildJob::Leader);
}
