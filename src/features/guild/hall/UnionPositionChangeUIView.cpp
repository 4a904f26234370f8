#include "features/guild/hall/UnionPositionChangeUIView.h"

#include "data/DataManager.h"
#include "foundation/GameEventDef.h"
#include "net/commands/Guild.h"
#include "records/Player.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"

SCREEN_SOURCE(UnionPositionChangeUI)
SCREEN_SOURCE(UnionMemberRemoveUI)

void UnionPositionChangeUIView::OnShow(Ptr<UnionData> guild, Ptr<UnionMembersData> member) {
  data = std::move(guild);
  memberData = std::move(member);
}

void UnionPositionChangeUIView::OnStart() {
  if (!data || !memberData) return;
  Item->ChangeJobBtn->OnClick(
      [this] { UIManager::Instance().Open<UnionMemberRemoveUIContext>(memberData); });
  No1Btn->OnClick([this] { ChooseLeader(); });
  No2Btn->OnClick([this] { ChooseDeputy(); });
  No3Btn->OnClick([this] { ChooseElder(); });
  No4Btn->OnClick([this] { AppointMemberJob(GuildJob::Member); });
  TransferCloseBtn->OnClick([this] { ShowTransfer(false); });
  TransferCancelBtn->OnClick([this] { ShowTransfer(false); });
  TransferConfirmBtn->OnClick([this] { Transfer(); });
  updateUI();
  AddGlobalEvent(GameEventDef::EVENT_UNION_UPDATE, [this] {
    data = Player().SelfUnionData;
    updateUI();
  });
}

void UnionPositionChangeUIView::updateUI() {
  if (auto current = data->FindMember(memberData->RoleId)) memberData = current;
  Item->SetDataInChangePositionView(*memberData);
  Guild::ShowFace(Item->AvatarUI, *memberData);
  No2CountText->SetText(Localize("Guild/count", data->CountWithJob(GuildJob::Deputy), MaxNo2Count));
  No3CountText->SetText(Localize("Guild/count", data->CountWithJob(GuildJob::Elder), MaxNo3Count));

  int32_t job = memberData->Job;
  bool isDeputy = data->SelfJob == GuildJob::Deputy;
  SetIsAble(No1Btn, !isDeputy);
  SetIsAble(No2Btn, !isDeputy && job != GuildJob::Deputy);
  SetIsAble(No3Btn, job != GuildJob::Elder);
  SetIsAble(No4Btn, job >= GuildJob::Elder && job <= GuildJob::Leader);
}

void UnionPositionChangeUIView::SetIsAble(Button* button, bool able) {
  button->node->Get<Image>()->SetSprite(
      GetValue<SpriteRef>(able ? "alert_newbtn_00" : "alert_newbtn_03"));
  button->node->EachInChildren<Text>(
      [able](Text* text) { text->SetColor(Color::Hex(able ? 0xFCE999 : 0xEEEEEE)); });
}

void UnionPositionChangeUIView::ChooseLeader() {
  if (data->SelfJob != GuildJob::Leader) return Toast::Show("Guild/no_permission");
  transferQuestion->SetText(
      Localize("Guild/transfer_question", Texts::Literal(memberData->RoleName)));
  ShowTransfer(true);
}

void UnionPositionChangeUIView::ChooseDeputy() {
  if (data->SelfJob < GuildJob::Leader) return Toast::Show("Guild/no_permission");
  if (memberData->Job == GuildJob::Deputy) return Toast::Show("Guild/holds_position");
  if (data->CountWithJob(GuildJob::Deputy) >= MaxNo2Count)
    return Toast::Show("Guild/deputy_filled");
  AppointMemberJob(GuildJob::Deputy);
}

void UnionPositionChangeUIView::ChooseElder() {
  if (data->CountWithJob(GuildJob::Elder) >= MaxNo3Count) return Toast::Show("Guild/elders_filled");
  AppointMemberJob(GuildJob::Elder);
}

void UnionPositionChangeUIView::AppointMemberJob(int32_t job) {
  Commands::AppointUnionJob(memberData->RoleId, job, [] { Toast::Show("Guild/appointed"); });
}

void UnionPositionChangeUIView::ShowTransfer(bool shown) {
  TransferView->SetActive(shown);
  Item->ChangeJobBtn->node->SetActive(!shown);
}

void UnionPositionChangeUIView::Transfer() {
  auto onTransferred = WhileOpen([this] {
    Toast::Show("Guild/transferred");
    Close();
  });
  Commands::AppointUnionJob(memberData->RoleId, GuildJob::Leader, onTransferred);
}

void UnionMemberRemoveUIView::OnStart() {
  if (!data) return;
  NameText->SetText(Texts::Literal(data->RoleName));
  Guild::ShowFace(AvatarUI, *data);
  ConfirmBtn->OnClick([this] { ConfirmBtnClick(); });
}

void UnionMemberRemoveUIView::ConfirmBtnClick() {
  Commands::KickUnionMember(data->RoleId, WhileOpen([this] {
                              Toast::Show("Guild/expelled");
                              Close();
                              UIManager::Instance().Close<UnionPositionChangeUIContext>();
                            }));
}
