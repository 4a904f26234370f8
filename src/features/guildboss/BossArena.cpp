#include "features/guildboss/BossArena.h"

#include "battle/bodies/BattleEffects.h"
#include "battle/stage/StageSides.h"
#include "engine/ui/Views.h"
#include "features/guildboss/BossRules.h"
#include "foundation/config/Guild.h"
#include "foundation/config/Ids.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "records/guild/GuildBoss.h"
#include "ui/AudioManager.h"

COMPONENT_SOURCE(UnionBossArena)

namespace {

constexpr int32_t kHitsOfRound = 10;
constexpr float kHeroSpeed = 1.5f, kTextSpeed = 2, kBossTextRise = 100;
constexpr float kMomentOfBlow = 0.6f;  // as a share of an attack's length
constexpr const char* kMeteorsFall = "skill_bianshen";

void PopDamage(Text& pattern, int64_t damage, float rise) {
  Node* copy = pattern.node->Clone(pattern.node->Parent());
  copy->Get<Text>()->SetText(Format("-{0}", damage));
  TransformExtension::BattleTextShowAndDestory(copy, kTextSpeed, rise);
}

// An animation that has ended would hold its last pose over the idle one.
void PlayOverIdle(Figure& figure, int track, std::string_view animation) {
  Skeleton& state = figure.State();
  state.Play(track, animation, false);
  state.onComplete.Clear();
  state.onComplete.Add([&state](const SkeletonEvent& event) {
    if (event.track > 0) state.Clear(event.track);
  });
}

}  // namespace

void UnionBossArena::ShowBoss(const Ptr<UnionBossConfig>& level, int64_t hp) {
  updateBossInfo(level, hp);
  loadBossSkeleton(level);
  LetBossIdle();
}

void UnionBossArena::updateBossInfo(const Ptr<UnionBossConfig>& level, int64_t hp) {
  if (!level) return;
  BossLevel->SetText(Utils::LevelText(level->LevelNum));
  BossName->SetText(BossLevel->GetText());
  BossHpBar->setMaxHealth(level->Hp, hp < 1 ? -1 : hp);
  ShowHealthText();
}

void UnionBossArena::ShowHealthText() {
  BossHpText->SetText(Utils::NumberToString(BossHpBar->getCurrentHp()) + "/" +
                      Utils::NumberToString(BossHpBar->getMaxHp()));
}

void UnionBossArena::loadBossSkeleton(const Ptr<UnionBossConfig>& level) {
  if (!level) return;
  BossSkeleton->SetFigure(level->MonsterSkeleton);
  BossSkeleton->node->SetLocalScale(level->UIScale);
}

void UnionBossArena::LetBossIdle() {
  BossSkeleton->State().ClearAll();
  BossSkeleton->State().Play(0, "idle", true);
}

Routine UnionBossArena::PlayBossOnce(const char* animation) {
  BossSkeleton->State().ClearAll();
  BossSkeleton->State().Play(0, animation, false);
  co_await Seconds(BattleEffects::DurationOf(*BossSkeleton, animation));
}

void UnionBossArena::ShowLevelAsTitle(bool isTitle) {
  BossName->node->SetActive(isTitle);
  levelBadge->SetActive(!isTitle);
}

void UnionBossArena::MoveHealthBar(bool toTop, float seconds) {
  ShowLevelAsTitle(false);
  auto get = [this] { return healthBarRise; };
  auto set = [this](float value) { healthBarRise = value; };
  healthBarSlide.Stop();
  healthBarSlide = Tween::To(this, get, set, toTop ? 1 : 0, seconds);
}

void UnionBossArena::LoadHero() {
  heroLoader.Stop();
  heroLoader = Start(DressHero());
}

Routine UnionBossArena::DressHero() {
  StageSide player = StageSide::OfPlayer();
  std::string ownBody;
  co_await hero->Init(player.look, false, ownBody, true);
  hero->binder->healthBar->node->SetActive(false);
  hero->InitDragonGenie(player.dragonIds, 1);
  if (BossAttackSkeleton) BossAttackSkeleton->node->Destroy();
  Node* effect = Views::Make("BossAttackSkeleton", BattleEffects::Container());
  BossAttackSkeleton = effect->Get<SkeletonAnimation>();
}

void UnionBossArena::OnLateFrame() {
  if (BossAttackSkeleton)
    BossAttackSkeleton->node->SetPosition(BossAttackSkeletonHolder->Position());
  // Its places move when the window changes.
  float top = p1->LocalPosition().y, bottom = p2->LocalPosition().y;
  Node* bar = BossHpBar->node;
  bar->SetLocalPosition({bar->LocalPosition().x, bottom + (top - bottom) * healthBarRise});
}

void UnionBossArena::OnDestroy() {
  if (BossAttackSkeleton) BossAttackSkeleton->node->Destroy();
}

Routine UnionBossArena::battleStart(Ptr<UnionBossBattleData> fight,
                                    std::function<void()> onNextLevel) {
  ShowLevelAsTitle(true);
  while (heroLoader.Running()) co_await NextFrame();
  auto& rounds = fight->RoundDamages;
  int64_t bossDamage = 0;
  ShowDealt(0);
  for (size_t i = 0; i < rounds.size(); ++i) {
    bossDamage += rounds[i]->RightDamage;
    auto level = GuildBoss::LevelOfRound(*fight, i);
    updateBossInfo(level, i == 0 ? fight->StartHp : 0);
    if (i > 0) {
      loadBossSkeleton(level);
      AudioManager::Instance().PlaySound(Sound::Boss);
      co_await PlayBossOnce("Debut");
      LetBossIdle();
      onNextLevel();
    }
    co_await Seconds(0.2);
    co_await StrikeTenTimes(rounds[i]->LeftDamage);
    if (i + 1 == rounds.size()) break;
    AudioManager::Instance().PlaySound(Sound::Fall);
    co_await PlayBossOnce("death");
  }
  if (bossDamage > 0) co_await bossAttack(fight->BossTotalDamage);
  co_await Seconds(0.5);
}

Routine UnionBossArena::StrikeTenTimes(int64_t roundDamage) {
  SkeletonAnimation& body = *hero->binder->skeletonBody;
  body.State().SetTimeScale(kHeroSpeed);
  float manAttackTime = hero->binder->GetAnimationDuration("attack") / kHeroSpeed;
  auto totalAfter = [&](int32_t hits) { return roundDamage * hits / kHitsOfRound; };
  for (int32_t hit = 0; hit < kHitsOfRound; ++hit) {
    PlayOverIdle(body, 1, "attack");
    AudioManager::Instance().PlaySound(Sound::Swing);
    co_await Seconds(kMomentOfBlow * manAttackTime);
    PlayOverIdle(*BossSkeleton, 1, "Hit");
    BattleEffects::ShowBlast(hero->binder->hitPrefab, BossHitHolder, kHeroSpeed);
    bossHpBarUpdate(totalAfter(hit + 1) - totalAfter(hit));
  }
  body.State().SetTimeScale(1);
}

Routine UnionBossArena::bossAttack(int64_t damage) {
  PlayOverIdle(*BossSkeleton, 2, "attack");
  co_await Seconds(kMomentOfBlow * BattleEffects::DurationOf(*BossSkeleton, "attack"));
  BattleEffects::PlayOnce(*BossAttackSkeleton, kMeteorsFall);
  co_await Seconds(0.3);
  PlayOverIdle(*hero->binder->skeletonBody, 1, "Hit");
  AudioManager::Instance().PlaySound(Sound::HeavyHit);
  manHpUpdate(damage);
  co_await Seconds(0.2);
  hero->Fall();
}

void UnionBossArena::ShowDealt(int64_t damage) {
  dealt = damage;
  DamageText->SetText(Utils::NumberToString(dealt));
}

void UnionBossArena::bossHpBarUpdate(int64_t damage) {
  ShowDealt(dealt + damage);
  BossHpBar->damage(damage);
  PopDamage(*BossDamageText, damage, kBossTextRise);
  ShowHealthText();
}

void UnionBossArena::manHpUpdate(int64_t damage) {
  hero->binder->healthBar->damage(damage);
  PopDamage(*hero->binder->normalDemage, damage, kTextRise);
}
