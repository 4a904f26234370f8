#include "battle/stage/BattleHostView.h"

#include <utility>

#include "battle/results/BattleFailuresUIView.h"
#include "battle/results/BattleSuccessUIView.h"
#include "data/DataManager.h"
#include "engine/base/Texts.h"
#include "records/Battle.h"
#include "records/Player.h"
#include "ui/UIManager.h"

namespace {

constexpr const char* kOpponentBody = "BattleEntity_Man_Right";

}  // namespace

Ptr<BattleEntity> BattleLooks::OwnHero() { return Monster("BattleEntity_Man", Player().Name); }

bool BattleLooks::IsOwnHero(const BattleEntity& look) {
  return look.name.empty() || look.name == Player().Name;
}

Ptr<BattleEntity> BattleLooks::Opponent(std::string name) {
  return Monster(kOpponentBody, std::move(name));
}

Ptr<BattleEntity> BattleLooks::Monster(std::string bodyPrefab, std::string name) {
  auto look = New<BattleEntity>();
  look->bodyPrefab = std::move(bodyPrefab);
  look->name = std::move(name);
  return look;
}

void ShowResultAlone(const BattleData& record) {
  AfterOtherFights([hasWon = record.IsWin, rewards = record.Rewards] {
    if (hasWon) {
      UIManager::Instance().Open<BattleSuccessUIContext>(rewards);
    } else {
      UIManager::Instance().Open<BattleFailuresUIContext>();
    }
  });
}

void BattleHostView::HostFight(HostedFight fight) {
  if (!fight.record) return;
  BattleData& record = *fight.record;
  if (fight.left) record.left = fight.left;
  if (fight.right) record.right = fight.right;
  if (!record.left) record.left = BattleLooks::OwnHero();
  if (!record.right) record.right = BattleLooks::Opponent("");
  if (record.right->bodyPrefab == kOpponentBody) record.rightScale = -1;
  const std::string& leftName = record.left->name.empty() ? Player().Name : record.left->name;
  battleUI->leftNameText->SetText(Texts::Literal(leftName));
  battleUI->rightNameText->SetText(Texts::Literal(record.right->name));
  battleUI->monsterNames = fight.monsterNames;

  battleUI->WinAction = [this, followUp = fight.afterVictory](const Ptr<BattleData>& won) {
    CloseWith(UIManager::Instance().Open<BattleSuccessUIContext>(won->Rewards), followUp);
  };
  battleUI->LoseAction = [this, followUp = fight.afterDefeat] {
    CloseWith(UIManager::Instance().Open<BattleFailuresUIContext>(), followUp);
  };
  Start(PrepareAndStart(std::move(fight)));
}

Routine BattleHostView::PrepareAndStart(HostedFight fight) {
  co_await Seconds(0.6);
  co_await battleUI->BattleInit(fight.record, !fight.monsterPrefabs.empty(), fight.monsterPrefabs);
  if (fight.onPrepared) fight.onPrepared();
  battleUI->BattleStart(true);
}

void BattleHostView::CloseWith(UIContext* resultScreen, std::function<void()> followUp) {
  if (!resultScreen) return;
  resultScreen->CloseAction.Set(this, [this, followUp = std::move(followUp)] {
    if (followUp) followUp();
    Close();
  });
}
