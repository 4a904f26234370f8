#include "features/guild/hall/UnionManageUIView.h"

#include "data/DataManager.h"
#include "features/guild/hall/LeavingViews.h"
#include "features/guild/hall/UnionFlagUIView.h"
#include "features/guild/hall/UnionNameConfirmUIView.h"
#include "features/guild/hall/UnionSloganUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Numbers.h"
#include "records/Player.h"
#include "records/guild/Guild.h"
#include "ui/OpenScreen.h"
#include "ui/UIManager.h"

SCREEN_SOURCE(UnionManageUI)

void UnionManageUIView::OnStart() {
  NameEditBtn->OnClick([this] { UIManager::Instance().Open<UnionNameConfirmUIContext>(data); });
  ChangeFlagBtn->OnClick([this] { UIManager::Instance().Open<UnionFlagUIContext>(data); });
  SloganEditBtn->OnClick([this] { EditText(UnionSloganUIView::kSlogan); });
  AnnouncementEditBtn->OnClick([this] { EditText(UnionSloganUIView::kAnnouncement); });
  DismissBtn->OnClick(OpenScreen<UnionDisbandUIContext>);
  AddGlobalEvent(GameEventDef::EVENT_UNION_UPDATE, [this] {
    if (Player().SelfUnionData) data = Player().SelfUnionData;
    updateUI();
  });
  updateUI();
}

void UnionManageUIView::updateUI() {
  if (!data) return;
  card->Show(*data);
  PowerText->SetText(Localize("Guild/power", Utils::NumberToString(data->BattleValue)));
  SloganText->SetText(Guild::WrittenOr(data->Slogan, "Guild/empty"));
  AnnouncementText->SetText(Guild::WrittenOr(data->Announcement, "Guild/empty"));
  for (Button* button : {NameEditBtn.Get(), ChangeFlagBtn.Get(), DismissBtn.Get()})
    button->node->SetActive(data->SelfJob >= GuildJob::Leader);
}

void UnionManageUIView::EditText(int32_t mode) {
  UIManager::Instance().Open<UnionSloganUIContext>(data, mode);
}
