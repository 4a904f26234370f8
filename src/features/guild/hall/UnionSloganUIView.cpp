/*
 * Edits either the guild's slogan or its announcement, as `isSlogan` decides for the title, the
 * source text, the limit and the command. Show fills the field from the guild record, and
 * ConfirmBtnClick checks the input, sends it and closes on success.
 */
#include "features/guild/hall/UnionSloganUIView.h"

#include "data/DataManager.h"
#include "engine/base/Utf8.h"
#include "features/guild/GuildWidgets.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Words.h"
#include "net/commands/Guild.h"
#include "records/Player.h"
#include "records/guild/Guild.h"
#include "ui/common/Toast.h"

SCREEN_SOURCE(UnionSloganUI)

void UnionSloganUIView::OnStart() {
  TitleTipText->SetText(
      Localize(isSlogan ? "Common/alliance_declaration" : "Common/alliance_notice"));
  ConfirmBtn->OnClick([this] { ConfirmBtnClick(); });
  ShowsOne(
      GameEventDef::EVENT_UNION_UPDATE, [] { return Player().SelfUnionData; },
      [this](const Ptr<UnionData>& guild) { Show(*guild); });
}

// Keeps what the player has typed.
void UnionSloganUIView::Show(const UnionData& guild) {
  Guild::ShowFlag(UnionIcon, guild.Logo);
  const std::string& text = isSlogan ? guild.Slogan : guild.Announcement;
  // The field is replaced only while it still equals the last guild text. If that was "A" and the
  // guild now has "B", an untouched "A" becomes "B", but "A!" stays. `written` must therefore
  // change after the comparison.
  if (ContentInputField->GetText() == written) ContentInputField->SetText(text);
  written = text;
}

void UnionSloganUIView::ConfirmBtnClick() {
  const std::string& text = ContentInputField->GetText();
  if (text.empty()) return;
  if (Utils::SpaceDelete(text).empty()) {
    ContentInputField->SetText("");
    return Toast::Show("Common/illegal_characters");
  }
  size_t longest = isSlogan ? GuildLimits::kSlogan : GuildLimits::kAnnouncement;
  if (Utf8::Length16(text) > longest) return Toast::Show("Common/character_limit", longest);
  // Both commands take the same arguments, so one call and one reply serve either text.
  auto& modify = isSlogan ? Commands::ModifyUnionSlogan : Commands::ModifyUnionAnnouncement;
  modify(text, WhileOpen([this](bool isChanged) {
           Toast::Show(isChanged ? "Common/successful" : "Common/failed");
           if (isChanged) Close();
         }));
}
