#include "features/talents/TalentMainUIView.h"

#include <algorithm>
#include <tuple>

#include "data/DataManager.h"
#include "data/EventManager.h"
#include "data/TalentData.h"
#include "features/talents/TalentCallUIView.h"
#include "features/talents/TalentCollectionUIView.h"
#include "features/talents/TalentDetailUIView.h"
#include "features/talents/TalentDots.h"
#include "features/talents/TalentPickUIView.h"
#include "features/talents/Talents.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Companions.h"
#include "foundation/utils/Loading.h"
#include "foundation/utils/Numbers.h"
#include "progress/redpoints/RedPointSystem.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "ui/OpenScreen.h"
#include "ui/UIManager.h"
#include "ui/attributes/AttributeDetailUIView.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(TalentSetupBtn)
SCREEN_SOURCE(TalentMainUI)

using namespace GameEventDef;

bool TalentSetupBtn::IsLocked() const { return Player().GameData->Level < unlockLevel; }

void TalentSetupBtn::Show(const Ptr<TalentConfig>& talent) {
  lockObj->SetActive(!talent && IsLocked());
  addObj->SetActive(!talent && !IsLocked());
  lockText->SetText(Localize("Talents/unlock_at", Utils::LevelText(unlockLevel)));
  floor->SetSprite(talent ? "circle_floor_5" : "circle_floor_0");
  talentSkeletonAnim->node->SetActive(bool(talent));
  if (!talent || talent->SkeletonName == shownFigure) return;
  shownFigure = talent->SkeletonName;
  talentSkeletonAnim->SetFigure(shownFigure);
}

void TalentMainUIView::OnStart() {
  CollectionBtn->OnClick(OpenScreen<TalentCollectionUIContext>);
  TipBtn->OnClick([] { UIManager::Instance().Open<AttributeDetailUIContext>(1); });
  auto refresh = [this] { updateUI(); };
  AddGlobalEvent(EVENT_TALENT_GET, refresh);
  AddGlobalEvent(EVENT_TALENT_UPGRADE, refresh);
  AddGlobalEvent(EVENT_COLLECTION_UPDATE, refresh);
  AddGlobalEvent(EVENT_GAME_LEVEL, [this] { UpdateSlots(); });
  // Fragments may be pushed after the reply that changed them.
  AddGlobalEvent(EVNET_UPDATE_ASSETS, refresh);

  for (size_t place = 0; place < std::size(slots); ++place)
    slots[place]->node->Get<Button>()->OnClick([this, place] { OnSlotClick(place); });
  ListContent.OnTap([](const Ptr<TalentConfig>& row) {
    UIManager::Instance().Open<TalentDetailUIContext>(row->Id);
  });
  ListContent.OnFill([this](TalentItem& cell, auto&) {
    cell.node->SetName(fmt::format("GenieItem{}", ListContent->IndexOf(cell.node)));
  });

  SwitchTab(isHome);
  tabs->OnChange([](int32_t index) {
    EventManager::PushEventWithCommon(index == 0 ? "click_tab_fairy" : "click_tab_call");
  });
  updateUI();
}

void TalentMainUIView::CallBtnClick() { UIManager::Instance().Open<TalentCallUIContext>(); }

void TalentMainUIView::updateUI() {
  UpdateSlots();
  UpdateList();
  UpdateTotals();
  GenieIslandLogic::checkCollectionUpdate();
}

void TalentMainUIView::UpdateSlots() {
  auto& inBattle = GetTalents().InBattleTalents;
  for (size_t place = 0; place < std::size(slots); ++place) {
    bool isFilled = place < inBattle.size();
    slots[place]->Show(isFilled ? Lookup<TalentConfig>(inBattle[place]) : nullptr);
  }
  RedPointSystem::Instance().SetRedPointNum(RedPointConst::Territory_Genie_HOME_EMPTY,
                                            GetTalents().CanFillSeat(Player().GameData->Level));
}

void TalentMainUIView::UpdateList() {
  const Talent& talents = GetTalents();
  auto rankOf = [&](const Ptr<TalentConfig>& row) {
    bool countsAsObtained = !talents.InBattleTalents.IsNone() && talents.GetLevel(row->Id) != 0;
    return std::tuple(IsTalentReady(row->Id), talents.IsInBattle(row->Id), countsAsObtained,
                      row->Quality, row->Id);
  };
  auto rows = Talents::ListRows();
  std::ranges::sort(rows, std::greater(), rankOf);
  ListContent.Show(rows);
}

void TalentMainUIView::UpdateTotals() {
  Map<BonusTypeEnum, float> sums;
  for (auto& row : ListContent.Records())
    for (auto& bonus : TalentData::GetTalentDetail(row->Id)->GetBonus())
      sums[bonus.type] += bonus.value;
  for (size_t place = 0; place < std::size(totals); ++place) {
    auto type = BonusTypeEnum(place);
    float total = sums.Get(type) + TalentData::GetCollectionBonus(type);
    totals[place]->SetText("+" + FloatExtensions::ToPercentage(total));
  }
}

void TalentMainUIView::OnSlotClick(size_t place) {
  auto& inBattle = GetTalents().InBattleTalents;
  if (place < inBattle.size()) {
    UIManager::Instance().Open<TalentDetailUIContext>(inBattle[place]);
  } else if (slots[place]->IsLocked()) {
    Toast::Show("Common/level_unlock", slots[place]->UnlockLevel());
  } else {
    OpenPickView();
  }
}

void TalentMainUIView::OpenPickView() {
  if (GetTalents().CountObtained() == 0) return Toast::Show("Common/fairy_unlock_des");
  UIManager::Instance().Open<TalentPickUIContext>();
}
