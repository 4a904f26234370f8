#include "features/guild/hall/UnionSloganUIView.h"

#include "engine/base/Utf8.h"
#include "features/guild/GuildWidgets.h"
#include "foundation/utils/Words.h"
#include "net/commands/Guild.h"
#include "records/guild/Guild.h"
#include "ui/common/Toast.h"

SCREEN_SOURCE(UnionSloganUI)

void UnionSloganUIView::OnShow(Ptr<UnionData> guild, int32_t mode) {
  data = std::move(guild);
  isSlogan = mode == kSlogan;
}

void UnionSloganUIView::OnStart() {
  if (!data) return;
  Guild::ShowFlag(UnionIcon, data->Logo);
  TitleTipText->SetText(
      Localize(isSlogan ? "Common/alliance_declaration" : "Common/alliance_notice"));
  ContentInputField->SetText(isSlogan ? data->Slogan : data->Announcement);
  ConfirmBtn->OnClick([this] { ConfirmBtnClick(); });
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
  auto& modify = isSlogan ? Commands::ModifyUnionSlogan : Commands::ModifyUnionAnnouncement;
  modify(text, WhileOpen([this](bool isChanged) {
           Toast::Show(isChanged ? "Common/successful" : "Common/failed");
           if (isChanged) Close();
         }));
}
