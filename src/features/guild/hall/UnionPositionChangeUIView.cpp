/*
 * Two screens act on one member of the player's guild, found by role id. The first appoints to a
 * position or transfers the leadership, and opens the second, which confirms an expulsion. Both
 * look the member up again through FindMember when the guild is updated, instead of holding on to
 * the record they opened with. Clicks are checked against the last record shown and then sent as
 * commands; the local records aren't changed here.
 */
#include "features/guild/hall/UnionPositionChangeUIView.h"

#include "data/DataManager.h"
#include "foundation/GameEventDef.h"
#include "net/commands/Guild.h"
#include "records/Player.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"
#include "ui/widgets/ButtonLook.h"

SCREEN_SOURCE(UnionPositionChangeUI)
SCREEN_SOURCE(UnionMemberRemoveUI)

namespace {

// Gives null when the player has no guild, so the lookup can still run after the player has left
// it.
Ptr<UnionMembersData> FindMember(const std::string& roleId) {
  auto& guild = Player().SelfUnionData;
  return guild ? guild->FindMember(roleId) : nullptr;
}

}  // namespace

void UnionPositionChangeUIView::OnStart() {
  Item->ChangeJobBtn->OnClick(
      [this] { UIManager::Instance().Open<UnionMemberRemoveUIContext>(id); });
  No1Btn->OnClick([this] { ChooseLeader(); });
  No2Btn->OnClick([this] { ChooseDeputy(); });
  No3Btn->OnClick([this] { ChooseElder(); });
  No4Btn->OnClick([this] { AppointMemberJob(GuildJob::Member); });
  TransferCloseBtn->OnClick([this] { ShowTransfer(false); });
  TransferCancelBtn->OnClick([this] { ShowTransfer(false); });
  TransferConfirmBtn->OnClick([this] { Transfer(); });
  ShowsOne(
      GameEventDef::EVENT_UNION_UPDATE, [this] { return FindMember(id); },
      [this](const Ptr<UnionMembersData>& member) {
        // The guild is kept beside the member, because the counts and the player's own position
        // come from it. Both must be set before updateUI, which reads them unchecked.
        data = Player().SelfUnionData;
        memberData = member;
        updateUI();
      });
}

void UnionPositionChangeUIView::updateUI() {
  Item->SetDataInChangePositionView(*memberData);
  Guild::ShowFace(Item->AvatarUI, *memberData);
  No2CountText->SetText(Localize("Guild/count", data->CountWithJob(GuildJob::Deputy), MaxNo2Count));
  No3CountText->SetText(Localize("Guild/count", data->CountWithJob(GuildJob::Elder), MaxNo3Count));

  // For a deputy looking at an elder, the first three buttons turn grey and only No4Btn keeps its
  // look. The counts play no part: a full position is refused on the click.
  int32_t job = memberData->Job;
  bool isDeputy = data->SelfJob == GuildJob::Deputy;
  SetIsAble(No1Btn, !isDeputy);
  SetIsAble(No2Btn, !isDeputy && job != GuildJob::Deputy);
  SetIsAble(No3Btn, job != GuildJob::Elder);
  SetIsAble(No4Btn, job >= GuildJob::Elder && job <= GuildJob::Leader);
}

void UnionPositionChangeUIView::SetIsAble(Button* button, bool able) {
  button->node->Get<ButtonLook>()->Show(able ? ButtonPaint::Own : ButtonPaint::Grey);
}

// Only raises the question; the command goes out from Transfer, once the player confirms.
void UnionPositionChangeUIView::ChooseLeader() {
  if (data->SelfJob != GuildJob::Leader) return Toast::Show("Guild/no_permission");
  transferQuestion->SetText(
      Localize("Guild/transfer_question", Texts::Literal(memberData->RoleName)));
  ShowTransfer(true);
}

void UnionPositionChangeUIView::ChooseDeputy() {
  if (data->SelfJob < GuildJob::Leader) return Toast::Show("Guild/no_permission");
  // Comes before the count, so that a member who is one of a full set of deputies is reported as
  // holding the position, not as shut out by the limit.
  if (memberData->Job == GuildJob::Deputy) return Toast::Show("Guild/holds_position");
  if (data->CountWithJob(GuildJob::Deputy) >= MaxNo2Count)
    return Toast::Show("Guild/deputy_filled");
  AppointMemberJob(GuildJob::Deputy);
}

void UnionPositionChangeUIView::ChooseElder() {
  if (data->CountWithJob(GuildJob::Elder) >= MaxNo3Count) return Toast::Show("Guild/elders_filled");
  AppointMemberJob(GuildJob::Elder);
}

// The reply touches nothing of this screen, so it needs no WhileOpen and the toast appears even
// after the screen has closed.
void UnionPositionChangeUIView::AppointMemberJob(int32_t job) {
  Commands::AppointUnionJob(memberData->RoleId, job, [] { Toast::Show("Guild/appointed"); });
}

void UnionPositionChangeUIView::ShowTransfer(bool shown) {
  TransferView->SetActive(shown);
  // The way to the expulsion is hidden while the transfer question stands, and comes back when it
  // is cancelled.
  Item->ChangeJobBtn->node->SetActive(!shown);
}

// Sends the same command as any appointment, but closes the screen on success, which is why the
// reply is bound with WhileOpen.
void UnionPositionChangeUIView::Transfer() {
  auto onTransferred = WhileOpen([this] {
    Toast::Show("Guild/transferred");
    Close();
  });
  Commands::AppointUnionJob(memberData->RoleId, GuildJob::Leader, onTransferred);
}

void UnionMemberRemoveUIView::OnStart() {
  ConfirmBtn->OnClick([this] { ConfirmBtnClick(); });
  ShowsOne(
      GameEventDef::EVENT_UNION_UPDATE, [this] { return FindMember(id); },
      [this](const Ptr<UnionMembersData>& member) { Show(*member); });
}

void UnionMemberRemoveUIView::Show(const UnionMembersData& member) {
  NameText->SetText(Texts::Literal(member.RoleName));
  Guild::ShowFace(AvatarUI, member);
}

void UnionMemberRemoveUIView::ConfirmBtnClick() {
  Commands::KickUnionMember(id, WhileOpen([this] {
                              Toast::Show("Guild/expelled");
                              Close();
                              // The position screen underneath shows the member who has just been
                              // expelled, so it goes as well.
                              UIManager::Instance().Close<UnionPositionChangeUIContext>();
                            }));
}
