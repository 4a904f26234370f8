#include "features/shop/NoticePurchaseUIView.h"

#include "data/DataManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Props.h"
#include "foundation/config/Shop.h"
#include "foundation/utils/Localize.h"
#include "ui/UIManager.h"
#include "ui/widgets/OwnedText.h"

SCREEN_SOURCE(NoticePurchaseUI)

void NoticePurchaseUIView::OnShow(Ptr<RechargeConfig> config) {
  if (!config) return Close();
  Shows(EventOf(GameEventDef::EVNET_UPDATE_PROPS, Props::StarDiamonds), [this, config] {
    int64_t owned = DataManager::Instance().GetPropsCount(Props::StarDiamonds);
    int64_t missing = std::max<int64_t>(config->NowPrice - owned, 0);
    noticeText->SetText(Texts::Fill(Localize("Shop/short_by"), "star_diamond", missing));
  });
  ShowYouHave(count, Props::StarDiamonds);
}

void NoticePurchaseUIView::OnStart() {
  SourcesBtn->OnClick([this] {
    UIManager::Instance().OpenScreen("BackpackPropsGuideUIContext",
                                     Arguments::Of(Props::StarDiamonds, 0));
    Close();
  });
}
