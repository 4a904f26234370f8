#include "features/campaign/ChapterRewardUIView.h"

#include "features/campaign/ChapterRewards.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Items.h"
#include "net/commands/Campaign.h"
#include "records/Equipment.h"
#include "records/RewardPiece.h"
#include "ui/common/ShowRewardsThen.h"

SCREEN_SOURCE(ChapterRewardUI)

void ChapterRewardUIView::OnShow(Ptr<AdventureLevelInfo> level) {
  data = level ? level : New<AdventureLevelInfo>();
}

void ChapterRewardUIView::OnStart() {
  rows.OnTap("GetBtn", [this](const Milestone& milestone) { Claim(milestone.id); });
  UpdateUI();
  if (data->LevelId > 0) Campaign::UpdateRewardPoint(*data);
  Asks([this] { ReloadRewards(); });
}

void ChapterRewardUIView::UpdateUI() {
  Campaign::SortRewards(*data);
  rows.Show(Campaign::MilestonesOf(*data));
  for (auto& milestone : rows.Records())
    if (milestone.piece) equipmentData = PieceOfItem(*milestone.piece);
}

void ChapterRewardUIView::Claim(int32_t configId) {
  // The automatic forge stops first, or it might sell a piece that arrives with the reply.
  if (equipmentData)
    Events.Raise(GameEventDef::EVENT_PURCHASE_EQUIPMENT_CHECK, Ptr<EquipmentData>());

  // The opener's record and the red point outlive this screen, so they follow a late reply too.
  auto onClaimed = [level = data, configId, piece = equipmentData,
                    redraw = WhileOpen([this] { UpdateUI(); })]() mutable {
    Campaign::RecordClaim(*level, configId);
    if (piece) Events.Raise(GameEventDef::EVENT_PURCHASE_EQUIPMENT_CHECK, piece);
    redraw();
  };
  Commands::ReceiveAdventureReward(configId, ShowRewardsThen(onClaimed));
}

void ChapterRewardUIView::ReloadRewards() {
  auto onInfo = [this](const Ptr<AdventureLevelInfo>& level) {
    if (!level) return;
    data->RewardInfo = level->RewardInfo;
    UpdateUI();
    Campaign::UpdateRewardPoint(*data);
  };
  Commands::GetAdventureLevelInfo(WhileOpen(onInfo));
}
