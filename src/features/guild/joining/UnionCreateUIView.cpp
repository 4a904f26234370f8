/*
 * Collects the flag, name, slogan and joining rules of a new guild and sends them to the server.
 * OnStart fills in a default slogan and default rules, so the name is the one text the player has
 * to enter. Create sends nothing until CheckTexts has passed.
 */
#include "features/guild/joining/UnionCreateUIView.h"

#include "engine/base/Utf8.h"
#include "features/guild/GuildWidgets.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Words.h"
#include "net/commands/Guild.h"
#include "records/guild/Guild.h"
#include "ui/common/Toast.h"

SCREEN_SOURCE(UnionCreateUI)

void UnionCreateUIView::OnStart() {
  constexpr int32_t kDefaultSlogan = 201;
  Guild::KeepToOneWord(UnionNameInputField);
  UnionSloganInputField->SetText(Utils::TextOf("TextConfig", kDefaultSlogan, "_text_content"));
  settings->Show({});
  ChangeFlagBtn->OnClick([this] { ShowNextFlag(); });
  CreateBtn->OnClick([this] { Create(); });
}

void UnionCreateUIView::ShowNextFlag() {
  // Wraps round to the first flag: with three flags, the clicks would give 1, 2, 0.
  unionFlag = (unionFlag + 1) % GuildLimits::kFlags;
  Guild::ShowFlag(UnionIcon, unionFlag);
}

// Stops at the first problem, so the player sees one toast at a time, the name's before the
// slogan's.
bool UnionCreateUIView::CheckTexts() {
  const std::string& name = UnionNameInputField->GetText();
  const std::string& slogan = UnionSloganInputField->GetText();
  if (name.empty()) {
    Toast::Show("Guild/enter_name");
  } else if (Utf8::Length16(name) > GuildLimits::kName) {
    Toast::Show("Common/characters_limit", GuildLimits::kName);
  } else if (Utils::SpaceDelete(slogan).empty()) {
    UnionSloganInputField->SetText("");
    Toast::Show("Guild/illegal_characters");
  } else if (Utf8::Length16(slogan) > GuildLimits::kSlogan) {
    Toast::Show("Guild/slogan_too_long");
  } else {
    return true;
  }
  return false;
}

void UnionCreateUIView::Create() {
  if (!CheckTexts()) return;
  auto [minLevel, isAutoJoin] = settings->Value();
  // Takes no reply handler. On success the guild list's WelcomePlayer closes this screen.
  Commands::CreateUnion(UnionNameInputField->GetText(), unionFlag, UnionSloganInputField->GetText(),
                        minLevel, isAutoJoin);
}
