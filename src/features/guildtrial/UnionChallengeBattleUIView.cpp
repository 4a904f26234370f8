/*
 * Replays a recorded guild trial fight and keeps the boss health in step with it. The record's
 * monster ids supply both the bodies on the stage and the chain of bosses behind the bar. Each hit
 * reported by the stage passes through CountHit, which the end of the fight uses too, to book
 * whatever the replay hasn't reported before the reward popup opens.
 */
#include "features/guildtrial/UnionChallengeBattleUIView.h"

#include <algorithm>

#include "battle/results/UnionChallengeGetRewardUIView.h"
#include "foundation/config/Guild.h"
#include "foundation/utils/Numbers.h"
#include "records/Lookup.h"
#include "ui/UIManager.h"

SCREEN_SOURCE(UnionChallengeBattleUI)

void UnionChallengeBattleUIView::OnShow(Ptr<BattleData> record) { battleData = std::move(record); }

void UnionChallengeBattleUIView::OnStart() {
  if (!battleData) return Close();
  std::vector<Ptr<UnionChallengeLevelConfig>> rows;
  List<std::string> monsterBodies, monsterNames;
  for (int32_t id : battleData->MonsterIds) {
    auto& row = Lookup<UnionChallengeLevelConfig>(id);
    monsterBodies.push_back(row ? row->MonsterPrefab : "");
    monsterNames.push_back(GuildTrial::BossName(id));
    // Bodies and names get an entry for every id, so the two lists stay parallel. An id without a
    // config row adds no boss to the chain.
    if (row) rows.push_back(row);
  }
  if (!battleData->right) battleData->right = BattleLooks::Monster("", "");
  battleData->right->isBattleForDamage = true;
  HostFight({.record = battleData, .monsterPrefabs = monsterBodies, .monsterNames = monsterNames});
  battleUI->WinAction = nullptr;
  battleUI->LoseAction = nullptr;
  battleUI->BattleCallback = [this](int64_t damage) { CountHit(damage); };
  battleUI->EndAction = [this] { ShowResult(); };

  bosses = GuildTrial::BossChain(rows, battleData->StartMonsterHp);
  healthBar->Show(bosses.FrontLayer());
  countText->SetText(bosses.Boxes());
}

void UnionChallengeBattleUIView::CountHit(int64_t damage) {
  // The running sum is what ShowResult compares with the total, so a hit must not reach the bar
  // without being added here.
  countedDamage += damage;
  healthBar->Play(bosses.Hit(damage));
  countText->SetText(bosses.Boxes());
}

void UnionChallengeBattleUIView::ShowResult() {
  // With a total of 100, 30 counted and 50 health left on the boss, the loop books 50 and then at
  // most 20 on the next boss. It also ends when no health is left.
  int64_t damage = battleData->LeftTotalDamage, maxHp = battleData->RightMaxHp;
  // A skipped fight hasn't reported all of its hits, each of which wounds a single boss.
  while (damage > countedDamage && bosses.Health() > 0)
    CountHit(std::min(damage - countedDamage, bosses.Health()));
  DamageNotice result{
      .rewards = RewardList(battleData->Rewards),
      .damage = Utils::NumberToString(damage),
      .share = GuildTrial::DamageShareText(maxHp > 0 ? float(damage) / float(maxHp) : 0)};
  auto* popup = UIManager::Instance().Open<UnionChallengeGetRewardUIContext>(result);
  popup->CloseAction.Set(this, [this] { Close(); });
}
