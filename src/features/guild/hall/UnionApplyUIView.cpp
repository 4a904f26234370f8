#include "features/guild/hall/UnionApplyUIView.h"

#include <utility>

#include "data/DataManager.h"
#include "foundation/GameEventDef.h"
#include "net/Asker.h"
#include "net/commands/Guild.h"
#include "progress/redpoints/RedPointSystem.h"
#include "records/Player.h"
#include "records/guild/Guild.h"
#include "ui/common/Toast.h"
#include "ui/support/ShowRefusalThen.h"

COMPONENT_SOURCE(UnionApplyListItem)
SCREEN_SOURCE(UnionApplyUI)

void UnionApplyListItem::Show(const Ptr<UnionApplyData>& applicant) {
  NameText->SetText(Texts::Literal(applicant->RoleName));
  fightBar->SetPowerCount(applicant->BattleValue);
  Guild::ShowFace(AvatarUI, *applicant);
}

void UnionApplyUIView::OnStart() {
  using Applicant = const Ptr<UnionApplyData>&;
  applications.OnTap("PassBtn", [](Applicant each) { Commands::PassUnionJoinApply(each->RoleId); });
  applications.OnTap("RejectBtn",
                     [](Applicant each) { Commands::RejectUnionJoinApply(each->RoleId); });
  AllPassBtn->OnClick([] { Commands::AllPassUnionJoinApply(); });
  AllRejectBtn->OnClick([] { Commands::AllRejectUnionJoinApply(); });
  settings->mayChange = [this] { return CheckMayChangeSettings(); };
  settings->onChange = [this] { ModifyUnionApplySetting(); };
  settings->Show(accepted);
  constexpr float kOthersApplySeconds = 5;
  Shows(GameEventDef::EVENT_UNION_UPDATE, [this] { updateUI(); });
  AsksEvery(kOthersApplySeconds, AsPoll([] { Commands::GetSelfUnionData(); }));
}

void UnionApplyUIView::updateUI() {
  if (!Player().SelfUnionData) return;
  data = Player().SelfUnionData;
  // What the player is typing stays, unless another officer has changed the settings.
  GuildJoinSettings::Settings current{data->MinLevel, data->IsAutoJoin};
  if (std::exchange(accepted, current) != current) settings->Show(current);
  MemberText->SetText(Localize("Guild/count", data->Members.size(), data->MaxMemberCount));
  applications.Show(data->Applies);
  AllPassBtn->SetInteractable(!data->Applies.empty());
  AllRejectBtn->SetInteractable(!data->Applies.empty());
}

bool UnionApplyUIView::CheckMayChangeSettings() const {
  if (data && data->SelfJob < GuildJob::Deputy) Toast::Show("Guild/no_permission");
  return data && data->SelfJob >= GuildJob::Deputy;
}

// Only the answer to the latest change moves the controls.
void UnionApplyUIView::ModifyUnionApplySetting() {
  GuildJoinSettings::Settings sent = settings->Value();
  int32_t change = ++latestChange;
  auto onAccepted = WhileOpen([this, sent, change] {
    accepted = sent;
    if (change == latestChange && settings->Value() != sent) settings->Show(sent);
  });
  auto restore = WhileOpen([this, change] {
    if (change == latestChange) settings->Show(accepted);
  });
  Commands::ModifyUnionApplySetting(sent.minLevel, sent.isAutoJoin, onAccepted,
                                    ShowRefusalThen(restore));
}
