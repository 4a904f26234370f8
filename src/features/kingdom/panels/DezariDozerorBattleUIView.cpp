#include "features/kingdom/panels/DezariDozerorBattleUIView.h"

#include "data/TileUtil.h"
#include "features/kingdom/WarEvents.h"
#include "features/kingdom/panels/HandOrders.h"
#include "foundation/GameEventDef.h"
#include "net/commands/GuildWar.h"
#include "ui/common/Toast.h"

SCREEN_SOURCE(DezariDozerorBattleUI)

using DezariDozeror::DTO::TileStatus;

void DezariDozerorBattleUIView::OnInitCompleted() {
  attackStateButton->OnClick([this] { ChangeQueueState(kAttack); });
  fightingStateButton->OnClick([this] { ChangeQueueState(kFighting); });
  defenseStateButton->OnClick([this] { ChangeQueueState(kDefense); });
  AddGlobalEvent(GameEventDef::EVENT_DRAGON_KINGDOM_UPDATE_BATTLE,
                 [this](const Ptr<TileStatus>& tile) { UpdatePerSecond(tile); });
  AddGlobalEvent(GameEventDef::EVENT_DRAGON_KINGDOM_ON_ATTACK_SUCCESS,
                 [this] { OnShow(kFighting, targetPosition); });
  AddGlobalEvent(GameEventDef::EVENT_DRAGON_KINGDOM_ON_ATTACK_FAIL, [this] {
    Toast::Show("DezariDozeror/dk_not_now");
    ChangeQueueState(state);
  });
}

void DezariDozerorBattleUIView::OnShow(int32_t tab, Cell position) {
  state = tab;
  targetPosition = position;
  if (!tileStatus) ChangeQueueState(tab);
  Commands::DKGetTileStatus(position, WhileOpen([this](const Ptr<TileStatus>& tile) {
                              if (tile) ShowTile(tile);
                            }));
}

void DezariDozerorBattleUIView::ShowTile(const Ptr<TileStatus>& tile) {
  tileStatus = tile;
  ChangeQueueState(state);
  for (Text* title : {attackTitle.Get(), fightingTitle.Get(), defenseTitle.Get()})
    title->SetText(GuildWar::BuildingName(targetPosition));
}

void DezariDozerorBattleUIView::ChangeQueueState(int32_t tab) {
  using namespace GuildWar;
  if (tab < kAttack || tab > kDefense) return;
  state = tab;
  queueState->Show(tab);
  mayAttack = MayAttack();
  if (!tileStatus) return;
  if (tab == kAttack) {
    attackScrollView.ShowInOrder(
        AttackRows(*tileStatus, targetPosition, Situation::OfPlayer(), IsOnTile()));
  } else if (tab == kFighting) {
    fightingScrollView.ShowInOrder(
        FightRows(*tileStatus, targetPosition, TileUtil::GetUnixSecond()));
  } else {
    defenseScrollView.ShowInOrder(
        DefenseRows(*tileStatus, targetPosition, Situation::OfPlayer(), IsOnTile()));
  }
}

bool DezariDozerorBattleUIView::IsOnTile() const {
  return targetPosition == TileUtil::PlayerCurrentPosition();
}

bool DezariDozerorBattleUIView::MayAttack() const {
  auto player = GuildWar::Situation::OfPlayer();
  return IsOnTile() && !player.isMoving && !player.isFighting;
}

void DezariDozerorBattleUIView::UpdatePerSecond(const Ptr<TileStatus>& tile) {
  if (!tile) return;
  tileStatus = tile;
  bool isSame = GuildWar::CompareFightingPlayers(FightingPlayers, tile->FightingPlayers);
  FightingPlayers = tile->FightingPlayers;
  bool hasNewFights = !isSame && state == kFighting;
  if (hasNewFights || mayAttack != MayAttack()) ChangeQueueState(state);
}
