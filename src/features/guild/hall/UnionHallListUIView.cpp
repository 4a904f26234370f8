#include "features/guild/hall/UnionHallListUIView.h"

#include "data/DataManager.h"
#include "features/guild/hall/LeavingViews.h"
#include "features/guild/hall/UnionFlagUIView.h"
#include "features/guild/hall/UnionLogUIView.h"
#include "features/guild/hall/UnionManageUIView.h"
#include "features/guild/hall/UnionNameConfirmUIView.h"
#include "features/guild/hall/UnionPositionChangeUIView.h"
#include "features/guild/hall/UnionSloganUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/Times.h"
#include "net/Asker.h"
#include "net/commands/Guild.h"
#include "records/Player.h"
#include "records/guild/Guild.h"
#include "ui/OpenScreen.h"
#include "ui/UIManager.h"

COMPONENT_SOURCE(UnionHallListItem)
SCREEN_SOURCE(UnionHallListUI)

void UnionHallListItem::SetData(const UnionMembersData& member) {
  UnionDetailListItem::SetData(member);
  ShowActivity(member);
}

void UnionHallListItem::SetDataInChangePositionView(const UnionMembersData& member) {
  ShowNameAndPosition(member);
  ShowActivity(member);
  AllContributeText->SetText(Localize("Guild/in_all", Utils::NumberToString(member.Donate)));
}

void UnionHallListItem::ShowActivity(const UnionMembersData& member) {
  OnlineText->SetText(Utils::GetTimeDifference(member.LastOnlineTime));
  OnlineText->SetColor(Color::Hex(member.LastOnlineTime < 1 ? 0x9FE539 : 0xFDF68D));
  TodayContributeText->SetText(Localize("Guild/today", Utils::NumberToString(member.TodayDonate)));
}

void UnionHallListUIView::OnStart() {
  NameEditBtn->OnClick(OpenScreen<UnionNameConfirmUIContext>);
  ChangeFlagBtn->OnClick(OpenScreen<UnionFlagUIContext>);
  AnnouncementEditBtn->OnClick([this] { AnnouncementEditBtnClick(); });
  ManagerBtn->OnClick(OpenScreen<UnionManageUIContext>);
  LogBtn->OnClick(OpenScreen<UnionLogUIContext>);
  ExitBtn->OnClick(OpenScreen<UnionExitUIContext>);
  members.OnFill(
      [this](UnionHallListItem& row, const Ptr<UnionMembersData>& each) { FillRow(row, *each); });
  members.OnTap("ChangeJobBtn", [](const Ptr<UnionMembersData>& member) {
    UIManager::Instance().Open<UnionPositionChangeUIContext>(member->RoleId);
  });
  constexpr float kOthersActSeconds = 5;
  Shows(GameEventDef::EVENT_UNION_UPDATE, [this] { updateUI(); });
  AsksEvery(kOthersActSeconds, AsPoll([] { Commands::GetSelfUnionData(); }));
}

void UnionHallListUIView::updateUI() {
  if (!Player().SelfUnionData) return members.Show({});
  data = Player().SelfUnionData;
  card->Show(*data);
  AnnouncementText->SetText(Guild::WrittenOr(data->Announcement, "Guild/no_notice"));
  ProgressText->SetText(Localize("Guild/count", data->CurExp, data->MaxExp));
  ProgressIcon->SetFillAmount(data->MaxExp > 0 ? float(data->CurExp) / float(data->MaxExp) : 1);
  data->SortMembers();
  members.Show(data->Members);
  ShowButtons();
}

void UnionHallListUIView::ShowButtons() {
  bool leads = data->SelfJob == GuildJob::Leader, manages = data->SelfJob >= GuildJob::Deputy;
  ExitBtn->node->SetActive(!leads);
  NameEditBtn->node->SetActive(leads);
  ChangeFlagBtn->node->SetActive(leads);
  ManagerBtn->node->SetActive(manages);
  AnnouncementEditBtn->node->SetActive(manages);
}

void UnionHallListUIView::FillRow(UnionHallListItem& row, const UnionMembersData& member) const {
  row.node->Get<Image>()->SetSprite(member.RoleId == Player().RoleId ? "row_own" : "row");
  row.ChangeJobBtn->node->SetActive(data->SelfJob >= GuildJob::Deputy &&
                                    member.Job < data->SelfJob);
}

void UnionHallListUIView::AnnouncementEditBtnClick() {
  UIManager::Instance().Open<UnionSloganUIContext>(UnionSloganUIView::kAnnouncement);
}
