/*
 * Shows one guild with its members and lets a player without a guild apply. A record passed to
 * OnShow appears at once, and OnStart then asks the server for a current one unless the mode is
 * kForeign. Both go through Show, which stores the record that Apply relies on.
 */
#include "features/guild/joining/UnionDetailListUIView.h"

#include "data/DataManager.h"
#include "features/guild/joining/UnionJoinSuccessUIView.h"
#include "net/commands/Guild.h"
#include "records/Player.h"
#include "records/guild/Guild.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"

SCREEN_SOURCE(UnionDetailListUI)

void UnionDetailListUIView::OpenReadOnly(ElementHost* opener, const std::string& guildId) {
  auto open = [](const Ptr<UnionData>& guild) {
    if (!IsGuild(guild)) return Toast::Show("Guild/not_found");
    UIManager::Instance().Open<UnionDetailListUIContext>(guild->Id, kHideButtons, guild);
  };
  // No view exists yet in this static method, so the opener's lifetime guards the reply.
  Commands::GetUnionWithId(guildId, opener->WhileOpen(open));
}

void UnionDetailListUIView::OnShow(std::string guildId, std::string mode, Ptr<UnionData> known) {
  id = std::move(guildId);
  eventStr = std::move(mode);
  data = std::move(known);
}

void UnionDetailListUIView::OnStart() {
  ApplyBtn->OnClick([this] { Apply(); });
  if (data) Show(data);
  if (eventStr == kForeign) return;
  Asks(Commands::GetUnionWithId, id, [this](const Ptr<UnionData>& guild) {
    // Closes even when a known record is already on display, since the guild no longer exists.
    IsGuild(guild) ? Show(guild) : CloseAsGone("Guild/not_found");
  });
}

void UnionDetailListUIView::Show(const Ptr<UnionData>& guild) {
  data = guild;
  card->Show(*data);
  FightBar->SetPowerCount(data->BattleValue);
  AnnouncementText->SetText(Texts::Literal(data->Slogan));
  members.Show(data->Members);
  // Any mode hides the buttons, and so does belonging to a guild.
  buttons->node->SetActive(eventStr.empty() && Player().UnionId.empty());
  buttons->Show(data->IsApply, data->MinLevel);
}

void UnionDetailListUIView::Apply() {
  // Without a known record there is nothing to apply to until the server answers.
  if (!data) return;
  Commands::ApplyJoinUnion(data->Id, WhileOpen([this](const Ptr<UnionData>& guild) {
                             if (IsGuild(guild)) return Close();
                             // Marks the application at once instead of fetching the record again.
                             buttons->Show(true, data->MinLevel);
                             if (OnAppling) OnAppling();
                           }));
}
