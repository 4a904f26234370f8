/*
 * Renames the player's guild for gems. OnStart shows the price and what the player owns; a click
 * checks the name locally, sends the command, and closes the dialog once the server reports the
 * change.
 */
#include "features/guild/hall/UnionNameConfirmUIView.h"

#include "data/DataManager.h"
#include "engine/base/Utf8.h"
#include "features/guild/GuildWidgets.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Props.h"
#include "net/commands/Guild.h"
#include "records/Player.h"
#include "records/guild/Guild.h"
#include "ui/common/LeadToMissing.h"
#include "ui/widgets/OwnedText.h"

SCREEN_SOURCE(UnionNameConfirmUI)

void UnionNameConfirmUIView::OnStart() {
  Guild::KeepToOneWord(NameInputField);
  CostText->ShowCost(Props::Gems, GuildLimits::kRenamePrice);
  ShowYouHave(txtOwned, Props::Gems);
  ConfirmBtn->OnClick([this] { ConfirmBtnClick(); });
  // An update redraws only the flag, so a name being typed is left alone.
  ShowsOne(
      GameEventDef::EVENT_UNION_UPDATE, [] { return Player().SelfUnionData; },
      [this](const Ptr<UnionData>& guild) { Guild::ShowFlag(UnionIcon, guild->Logo); });
}

void UnionNameConfirmUIView::ConfirmBtnClick() {
  const std::string& name = NameInputField->GetText();
  if (name.empty()) return Toast::Show("Common/enter_name_des");
  if (Utf8::Length16(name) > GuildLimits::kName)
    return Toast::Show("Common/characters_limit", GuildLimits::kName);
  // A refused name leaves the dialog open with the text still in it, ready for another try.
  auto onReply = WhileOpen([this](bool isChanged) {
    Toast::Show(isChanged ? "Common/name_change_success" : "Common/name_change_unsuccess");
    if (isChanged) Close();
  });
  // Uses the same constant as the cost label, so the price shown and the price checked for missing
  // gems can't drift apart.
  Commands::ModifyUnionName(name, onReply, LeadToMissing(Props::Gems, GuildLimits::kRenamePrice));
}
