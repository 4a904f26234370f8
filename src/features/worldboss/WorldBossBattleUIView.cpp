/*
 * Stages a timed fight against the world boss whose outcome is already in the record. OnShow takes
 * over the borrowed boss, splits the record's damage into running totals and starts PlayBattle,
 * which drives the countdown and the animations. The hero's animation events call ShowHit, which
 * steps through the totals. The fight ends in OnEndBattle, reached by the skip button, the end of
 * the boss's attack or the timer, whichever comes first.
 */
#include "features/worldboss/WorldBossBattleUIView.h"

#include "data/DataManager.h"
#include "engine/base/Random.h"
#include "features/worldboss/WorldBossResults.h"
#include "features/worldboss/WorldBossWidgets.h"
#include "foundation/config/Arenas.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/modes/WorldBoss.h"
#include "ui/UIManager.h"

COMPONENT_SOURCE(WorldBossHurtItem)
SCREEN_SOURCE(WorldBossBattleUI)

namespace {

constexpr int32_t kShowSeconds = 12;
constexpr int32_t kHits = 26;  // as many as land before the hero falls
// What happens when the countdown shows these seconds.
constexpr int32_t kSkipFrom = 5, kBossAttacksAt = 3, kHeroFallsAt = 1;
constexpr float kLongestAttack = 3;  // seconds after the countdown

}  // namespace

void WorldBossHurtItem::SetText(const std::string& text) {
  txtHurt->SetText(text);
  // Each text is a clone made for one hit, so it removes itself when its rise of one second is
  // over.
  Tween::LocalPosition(node, {0, 300, 0}, 1).OnComplete([this] { node->Destroy(); });
}

std::vector<int64_t> WorldBossBattleUIView::SplitDamage(int64_t totalDamage) {
  std::vector<int64_t> totals;
  int64_t total = 0;
  for (int32_t left = kHits; left > 1; --left) {
    int64_t average = (totalDamage - total) / left;
    // Each step is half the average still due plus a random share of it. For a total of 2600 the
    // first average is 2600 / 26 = 100, and a draw of 0.5 gives 50 + 50 = 100. With a total of 10
    // the first 16 averages round down to 0, so those entries stay 0.
    total += average / 2 + int64_t(double(average) * Random::Value());
    totals.push_back(total);
  }
  // Adding the exact total last makes up for all rounding and chance in the steps before.
  totals.push_back(totalDamage);
  return totals;
}

void WorldBossBattleUIView::OnShow(Ref<MainRoleSkeleton>, Ref<GeneralSkeleton> borrowedBoss,
                                   Ptr<BattleData> record) {
  if (!record) return Close();
  boss = borrowedBoss;
  _battleData = std::move(record);
  if (boss) TakeBoss();
  InitBattle();
}

void WorldBossBattleUIView::OnStart() {
  InitUI();
  SpawnSkillEffect();
  SpawnHero();
}

void WorldBossBattleUIView::Dispose() {
  // The hero and the effect were spawned here and are destroyed here. The boss lives on in its own
  // screen, so just the callbacks that point to this one are removed.
  if (hero) hero->node->DisposeAndDestroy();
  if (skillEffect) skillEffect->node->DisposeAndDestroy();
  if (boss) boss->ClearAllEvents();
}

void WorldBossBattleUIView::TakeBoss() {
  WorldBoss::MoveTo(boss->node, bossTarget);
  boss->node->SetLocalScale(1.2f);
  boss->SetHitColor({1, 0, 0.3f});
  boss->SetPlaySpeed(1);
  boss->AddEventCallBack(WhileOpen([this](const SkeletonEvent& event) {
    // The attack animation itself says when its effect is due, through an event of the same name.
    if (event.name == "attack" && skillEffect) skillEffect->PlayAnimation(0, "attack", false);
  }));
  boss->AddCompleteCallBack(WhileOpen([this](const SkeletonEvent& finished) {
    // The idle animation completes too, and must not end the fight.
    if (finished.animation != "attack") return;
    boss->PlayAnimation(0, "idle", true);
    OnEndBattle();
  }));
}

void WorldBossBattleUIView::InitBattle() {
  _testDamageList = SplitDamage(_battleData->LeftTotalDamage);
  ShowCountdown(kShowSeconds);
  show = Start(PlayBattle());
}

void WorldBossBattleUIView::InitUI() {
  // Sorting orders keep the layers apart: the near background at -3, the hero at -2 and the skill
  // effect at -1, relative to this screen.
  backgroundNear->SetSorting(true, SortingOrder() - 3);
  btnSkip->OnClick([this] { OnEndBattle(); });
}

void WorldBossBattleUIView::SpawnSkillEffect() {
  auto& state = DataManager::Instance().worldBossData;
  auto row = state ? Lookup<WorldBossConfig>(state->BossId) : nullptr;
  if (!row) return;
  skillEffect = WorldBoss::SpawnFigure(bossTemplate, bossTarget)->Get<GeneralSkeleton>();
  skillEffect->PlayAnimation(0, "", false);
  skillEffect->SetOrderInLayer(SortingOrder() - 1);
  skillEffect->SetSkeletonName(row->MonsterSkillSkeleton);
  skillEffect->AddCompleteCallBack(
      [effect = skillEffect](const SkeletonEvent&) { effect->node->SetActive(false); });
}

void WorldBossBattleUIView::SpawnHero() {
  hero = WorldBoss::SpawnFigure(mainRoleTemplate, roleTarget)->Get<MainRoleSkeleton>();
  hero->node->SetLocalScale(0.6f);
  hero->SetOrderInLayer(SortingOrder() - 2);
  hero->AddCompleteCallBack([this](const SkeletonEvent& finished) { ContinueAttack(finished); });
  hero->AddEventCallBack([this](const SkeletonEvent& event) {
    if (event.name.starts_with("hitsong")) ShowHit();
  });
}

// The fight ends with the boss's attack, which lasts longer than the hero does.
Routine WorldBossBattleUIView::PlayBattle() {
  co_await Seconds(0.2f);
  // The first step, at 11, comes 1.2 seconds after the start. The skip button appears at 5, the
  // boss attacks at 3 and the hero falls at 1.
  for (int32_t left = kShowSeconds - 1; left >= 0; --left) {
    co_await Seconds(1);
    if (left == kShowSeconds - 1) {
      isAttacking = true;
      hero->PlayAnimation(0, "cs_01", false);
    } else if (left == kSkipFrom) {
      btnSkip->node->SetActive(true);
    } else if (left == kBossAttacksAt) {
      if (boss) boss->PlayAnimation(0, "attack", false);
    } else if (left == kHeroFallsAt) {
      // Cleared before the idle animation starts, so that ContinueAttack doesn't begin another
      // attack when an animation completes.
      isAttacking = false;
      hero->PlayAnimation(0, "idle", true);
      imgHpBar->SetFillAmount(0);
    }
    ShowCountdown(left);
  }
  // A boss whose state never came has no figure, and so no attack.
  co_await Seconds(kLongestAttack);
  OnEndBattle();
}

void WorldBossBattleUIView::ShowCountdown(int32_t seconds) {
  txtCountDown->SetText(Localize("WorldBoss/countdown", seconds));
}

void WorldBossBattleUIView::ContinueAttack(const SkeletonEvent& finished) {
  // Track 1 runs alongside track 0 and completes as well. Reacting to both would restart the
  // attack twice.
  if (finished.track != 0 || !isAttacking) return;
  bool wasFirst = finished.animation == "cs_01";
  hero->PlayAnimation(0, wasFirst ? "cs_02" : "cs_01", false);
  hero->PlayAnimation(1, wasFirst ? "jq_02" : "jq_01", false);
}

void WorldBossBattleUIView::ShowHit() {
  // The animations may report more hits than there are totals; the extra ones show nothing.
  if (_hitIndex >= _testDamageList.size()) return;
  int64_t total = _testDamageList[_hitIndex++];
  if (total <= 0) return;
  txtDamage->SetText(Utils::NumberToString(total));
  if (boss) boss->PlayHitEffect();
  // `_damage` holds the total shown before. If it goes from 100 to 230, the text says 130 and
  // `_damage` becomes 230.
  ShowHurtText(total - std::exchange(_damage, total));
}

void WorldBossBattleUIView::ShowHurtText(int64_t damage) {
  if (damage < 1) return;
  Node* text = hurtTextItemTemplate->Clone(damageTextGroup);
  text->SetLocalPosition({});
  text->SetActive(true);
  text->Get<WorldBossHurtItem>()->SetText("-" + Utils::NumberToString(damage));
}

void WorldBossBattleUIView::OnEndBattle() {
  // Stops the timer, so that it can't end the fight a second time after a skip or the boss's
  // attack.
  show.Stop();
  isAttacking = false;
  ShowWorldBossResult(*_battleData)->CloseAction.Set(this, [this] { Close(); });
}
