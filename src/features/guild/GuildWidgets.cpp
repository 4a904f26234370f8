#include "features/guild/GuildWidgets.h"

#include "data/DataManager.h"
#include "engine/assets/Assets.h"
#include "engine/platform/Platform.h"
#include "engine/ui/TextInput.h"
#include "foundation/utils/Numbers.h"
#include "records/Player.h"
#include "records/guild/Guild.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(GuildPositionMark)
COMPONENT_SOURCE(UnionDetailListItem)
COMPONENT_SOURCE(GuildApplyUI)
COMPONENT_SOURCE(GuildCardUI)

void Guild::ShowFlag(Image* image, int32_t logo) {
  std::string key = Format("club_flag_0{0}", logo);
  bool exists = Assets::Current().Find(key);
  image->SetEnabled(exists);
  if (exists) image->SetSprite(key);
}

std::string Guild::WrittenOr(const std::string& written, std::string_view emptyKey) {
  return written.empty() ? Localize(emptyKey) : Texts::Literal(written);
}

void Guild::KeepToOneWord(TextInput* input) {
  auto clean = [](std::string text) {
    std::erase_if(text, [](char c) { return c == ' ' || c == ','; });
    return text;
  };
  input->OnChange([=](const std::string& typed) {
    std::string word = clean(typed);
    if (word == typed) return;
    size_t caret = clean(typed.substr(0, input->Caret())).size();
    input->SetText(word);
    input->SetCaret(caret);
  });
}

void GuildPositionMark::Show(int32_t job) {
  bool isOfficer = job >= GuildJob::Elder && job <= GuildJob::Leader;
  node->SetActive(isOfficer);
  if (!isOfficer) return;
  int32_t index = GuildJob::Leader - job;
  JobIcon->SetSprite(Format("club_titlemark_0{0}", index));
  JobName->SetText(Localize(Format("Guild/position_{0}", index)));
}

void UnionDetailListItem::SetData(const UnionMembersData& member) {
  ShowNameAndPosition(member);
  if (fightBar) fightBar->SetPowerCount(member.BattleValue);
  Guild::ShowFace(AvatarUI, member);
}

void UnionDetailListItem::ShowNameAndPosition(const UnionMembersData& member) {
  NameText->SetText(Texts::Literal(member.RoleName));
  position->Show(member.Job);
}

void GuildApplyUI::Show(bool hasApplied, int32_t minLevel) {
  bool isTooLow = !hasApplied && Player().GameData->Level < minLevel;
  ApplingBtn->SetActive(hasApplied);
  levelLock->SetActive(isTooLow);
  ApplyBtn->SetActive(!hasApplied && !isTooLow);
  neededLevel->SetText(Localize("Common/level_unlock", minLevel));
}

void GuildCardUI::OnBind() {
  CopyBtn->OnClick([this] { CopyNumber(); });
}

void GuildCardUI::Show(const UnionData& guild) {
  guildId = guild.Id;
  Guild::ShowFlag(flag.Get(), guild.Logo);
  LevelText->SetText(Utils::LevelText(guild.Level));
  NameText->SetText(Texts::Literal(guild.Name));
  UnionIdText->SetText(Localize(idPattern, Texts::Literal(guild.Id)));
  MemberText->SetText(Localize(membersPattern, guild.Members.size(), guild.MaxMemberCount));
}

void GuildCardUI::CopyNumber() {
  if (guildId.empty()) return;
  Platform::SetClipboard(guildId);
  Toast::Show("Guild/number_copied");
}
