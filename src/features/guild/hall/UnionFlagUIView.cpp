#include "features/guild/hall/UnionFlagUIView.h"

#include "data/DataManager.h"
#include "features/guild/GuildWidgets.h"
#include "foundation/GameEventDef.h"
#include "net/commands/Guild.h"
#include "records/Player.h"
#include "records/guild/Guild.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(UnionFlagItem)
SCREEN_SOURCE(UnionFlagUI)

void UnionFlagItem::ShowMarks(bool isUsing, bool isChosen) {
  UsingTips->SetActive(isUsing);
  SelecttingTips->SetActive(isChosen && !isUsing);
  ClickBtn->SetInteractable(isUsing || !isChosen);
}

void UnionFlagUIView::OnStart() {
  for (int32_t flag = 0; flag < GuildLimits::kFlags; ++flag) {
    FlagItems.push_back(node->Find(Format("UnionFlagItem{0}", flag))->Get<UnionFlagItem>());
    FlagItems.back()->ClickBtn->OnClick([this, flag] { Choose(flag); });
  }
  ConfirmBtn->OnClick([this] { Confirm(); });
  ShowsOne(
      GameEventDef::EVENT_UNION_UPDATE, [] { return Player().SelfUnionData; },
      [this](const Ptr<UnionData>& guild) { Show(guild); });
}

void UnionFlagUIView::Show(const Ptr<UnionData>& guild) {
  if (!data || data->Logo != guild->Logo) selectingflag = guild->Logo;
  data = guild;
  Guild::ShowFlag(UnionIcon, data->Logo);
  ShowMarks();
}

void UnionFlagUIView::Choose(int32_t flag) {
  if (flag == data->Logo) return Toast::Show("Common/used");
  selectingflag = flag;
  ShowMarks();
}

void UnionFlagUIView::ShowMarks() {
  for (int32_t flag = 0; flag < GuildLimits::kFlags; ++flag)
    FlagItems[size_t(flag)]->ShowMarks(flag == data->Logo, flag == selectingflag);
}

void UnionFlagUIView::Confirm() {
  if (selectingflag == data->Logo) return Toast::Show("Common/click_to_select");
  Commands::ModifyUnionLogo(selectingflag, WhileOpen([this](bool isChanged) {
                              Toast::Show(isChanged ? "Common/active_success" : "Common/failed");
                              if (isChanged) Close();
                            }));
}
