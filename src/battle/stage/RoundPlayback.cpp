#include "battle/stage/RoundPlayback.h"

#include <algorithm>
#include <utility>

#include "battle/bodies/BattleEffects.h"
#include "battle/stage/BattleUI.h"
#include "engine/base/EventBus.h"
#include "engine/base/Log.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Runes.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "records/Battle.h"
#include "records/Lookup.h"
#include "ui/AudioManager.h"

namespace {

constexpr int32_t kFirstSkippableRound = 3;
constexpr int32_t kBoundToOpponent = 2, kMeleeRune = 1;  // values of SymbolConfig
constexpr int kUsualOrder = 16, kRaisedOrder = 17;

void PlayBattleSound(Sound sound) { AudioManager::Instance().PlaySound(sound); }

void ShowStatus(BattleTarget& fighter, const Ptr<EntityStatus>& status) {
  fighter.ReleasePose();
  if (!status) return;
  fighter.SetHealth(status->Hp);
  fighter.setStunStatus(status->IsStun);
  fighter.setPoisonStatus(status->IsPoison);
  fighter.setBurnStatus(status->IsBurn);
  fighter.setFrozenStatus(status->IsFrozen);
}

void InflictBurnAndFrost(const BattleDetail& action, BattleTarget& fighter) {
  if (action.IsBurn) fighter.setBurnStatus(true);
  if (action.IsFrozen) fighter.setFrozenStatus(true);
}

// The dragon and its master are drawn in front until the dragon's attack is over.
void SetAnimationAttack(SkeletonAnimation& body, SkeletonAnimation& companion) {
  auto setOrder = [&body, &companion](int order) {
    body.SetSortingOrder(order);
    companion.SetSortingOrder(order);
  };
  setOrder(kRaisedOrder);
  Skeleton& dragon = companion.State();
  dragon.onComplete.Clear();
  dragon.onComplete.Add([setOrder](const SkeletonEvent&) { setOrder(kUsualOrder); });
  dragon.Play(0, "attack", false);
  dragon.Queue(0, "idle", true);
}

// Returns whether a fighter himself strikes, be it with a rune.
bool IsBlow(const BattleDetail& action) {
  if (action.Energy != 0 || action.Talent || action.GenieId > 0) return false;
  return action.SymbolId > 0 || (action.GiftedId <= 0 && !action.IsPoison);
}

void Announce(const Ptr<BattleDetail>& action) {
  Events.Raise(GameEventDef::EVENT_ADVENTURE_LOG_CHANG, action);
}

// Returns when an animation strikes: at its event "atk", or in its middle if it has none.
float StrikeTimeOf(Figure& figure, std::string_view animation) {
  auto& data = figure.State().Data();
  int found = data ? data->FindAnimation(animation) : -1;
  if (found < 0) return 0;
  auto& played = data->animations[size_t(found)];
  for (auto& event : played.events)
    if (event.name == "atk") return event.time;
  return played.duration / 2;
}

void PlayRuneFigure(SkeletonAnimation& slot, BattleTarget& bearer, const std::string& figure,
                    std::string_view animation) {
  slot.SetFigure(figure);
  BattleEffects::PlayOnce(slot, animation);
  Vec3 chest = bearer.binder->hitHolder->LocalPosition();
  slot.node->SetLocalPosition(BattleEffects::IsBlast(slot) ? chest : Vec3());
}

}  // namespace

float RoundPlayback::Scaled(float seconds) const { return seconds / stage.Speed(); }

// Rounds

Routine RoundPlayback::roundStart() {
  Ptr<BattleRound> round = TakeRound();
  if (!round) co_return;
  SetUpRound(*round);
  for (Ptr<RoundDetail> group : round->Details)
    if (group && !group->Details.IsNone()) co_await PlayGroup(group, round->Round);
}

Ptr<BattleRound> RoundPlayback::TakeRound() {
  auto& rounds = stage.battleData->BattleRounds;
  auto isEmpty = [](const Ptr<BattleRound>& round) { return !round || round->Details.IsNone(); };
  while (size_t(stage.round) + 1 < rounds.size() && isEmpty(rounds[size_t(stage.round)]))
    ++stage.round;
  return rounds[size_t(stage.round)];
}

void RoundPlayback::SetUpRound(const BattleRound& round) {
  if (round.Round == kFirstSkippableRound) stage.OfferSkip(true);
  stage.roundText->SetText(Format("{0}/{1}", round.Round, stage.battleData->MaxRound));
  ShowStatus(*stage.left, round.LeftStatus);
  ShowStatus(*stage.right, round.RightStatus);
}

Routine RoundPlayback::PlayGroup(Ptr<RoundDetail> group, int32_t roundNumber) {
  pausesAfterGroup = false;
  for (Action action : group->Details)
    if (action) co_await PlayAction(action, roundNumber);
  for (BattleTarget* fighter : {stage.left.Get(), stage.right.Get()})
    if (fighter->isMove && !fighter->isDeath) fighter->Retreat(Scaled(0.28f));
  if (pausesAfterGroup) co_await Pause(0.5f);
}

Routine RoundPlayback::PlayAction(Action action, int32_t roundNumber) {
  if (action->NextMonster) {
    co_await stage.ReplaceMonster(action->MonsterIndex);
    co_return;
  }
  if (!action->Log.empty()) Log::Debug("{}", action->Log);
  if (action->IsLog) co_return;
  action->round = roundNumber;
  if (!IsBlow(*action)) Announce(action);

  bool leftActs = action->SelfId == stage.left->id;
  BattleTarget* self = (leftActs ? stage.left : stage.right).Get();
  BattleTarget* other = (leftActs ? stage.right : stage.left).Get();
  self->SetInFront(true);
  other->SetInFront(false);

  if (action->Energy != 0) {
    if (auto& bar = self->binder->energyBarUI) bar->recovery(action->Energy);
    co_return;
  }
  if (action->Talent) {
    co_await PlayTalent(action, self, other);
    co_return;
  }
  pausesAfterGroup = true;
  if (action->GenieId > 0) {
    co_await PlayDragon(action, self, other);
  } else if (action->SymbolId > 0) {
    co_await playSymbol(action, self, other);
  } else if (action->GiftedId > 0) {
    co_await playGifted(action, self, other);
  } else if (action->IsPoison) {
    co_await playDamage(action, other);
    co_await Pause(0.8f);
  } else {
    co_await PlayBlow(action, self, other);
  }
}

// Talents, dragons, runes and gifts

Routine RoundPlayback::PlayTalent(Action action, BattleTarget* self, BattleTarget* other) {
  bool heals = action->HealthRecovery > 0, hurts = !heals && action->Damage > 0;
  BattleTarget* affected = hurts ? other : self;
  self->PlayTalent(*action->Talent, stage.Speed(), affected->binder->EffectRoot.Get());
  if (hurts) co_await playDamage(action, other);
  if (!heals) co_return;
  playHeal(action, self);
  co_await Pause(0.2f);
  if (!self->isDeathAnimation) co_return;
  co_await Pause(0.2f);
  self->StandUp();
}

Routine RoundPlayback::PlayDragon(Action action, BattleTarget* self, BattleTarget* other) {
  SkeletonAnimation* dragon = self->GetDragonGenieSkeleton(action->GenieId, action->IsCoopDragon);
  self->SetGenieAttackTarget(nullptr);
  if (action->Damage <= 0) {
    if (action->HealthRecovery <= 0) co_return;
    if (dragon) SetAnimationAttack(*self->binder->skeletonBody, *dragon);
    co_await Pause(0.3f);
    playHeal(action, self);
    co_return;
  }

  // The blow of a dragon that isn't shown lands all the same, since it may decide the fight.
  auto row = Lookup<DragonGenieConfig>(action->GenieId);
  if (row && !row->MissilePrefab.empty()) {
    self->SetGenieAttackTarget(other->binder->hitHolder);
  } else if (dragon) {
    dragon->SetSortingOrder(kRaisedOrder);
    Vec3 place = dragon->node->Position();
    place.x = other->GetAttackPosX();
    place.y = other->binder->hitHolder->Position().y - 0.3f;
    Tween::Position(dragon->node, place, Scaled(0.3f)).Ease(Ease::InOutQuad);
    co_await Pause(0.3f);
  }
  if (dragon) SetAnimationAttack(*self->binder->skeletonBody, *dragon);
  co_await Pause(0.8f);
  co_await playDamage(action, other);
  bool poisons = std::exchange(action->IsPoison, false);
  other->setPoisonStatus(poisons);
  self->RecallDragons(Scaled(0.3f));
  float rest = poisons ? 0.3f : 0.6f;
  co_await Pause(rest);
  if (action->HealthRecovery > 0) playHeal(action, self);
}

Routine RoundPlayback::playSymbol(Action action, BattleTarget* self, BattleTarget* other) {
  auto rune = Lookup<SymbolConfig>(action->SymbolId);
  if (rune) PopSkillName(*self, fmt::format("SymbolConfig/{}_symbol_name", rune->Id));
  if (rune && action->EnergyAttack) {
    co_await PlayEnergyAttack(action, rune, self, other);
  } else {
    co_await playSymbolEffect(action, self, other);
  }
}

Routine RoundPlayback::PlayEnergyAttack(Action action, Ptr<SymbolConfig> rune, BattleTarget* self,
                                        BattleTarget* other) {
  // Long enough for the rune's damage or heal to have landed before the next action.
  constexpr float kShortestFollowThrough = 0.35f;
  if (rune->AttackMode == kMeleeRune && !self->isMove && !other->isMove)
    self->Approach(*other, Scaled(0.3f));
  self->Act("attack");
  if (rune->EnergyAttackSkeleton.empty()) {
    co_await playSymbolEffect(action, self, other);
    co_return;
  }

  co_await Pause(0.3f);
  BattleTarget& bearer = rune->EnergyAttackSkeletonBind == kBoundToOpponent ? *other : *self;
  SkeletonAnimation& slot = *bearer.binder->symbolAttackSkeleton;
  PlayRuneFigure(slot, bearer, rune->EnergyAttackSkeleton, rune->EnergySkeletonAnim);
  float strike = StrikeTimeOf(slot, rune->EnergySkeletonAnim);
  float rest = BattleEffects::DurationOf(slot, rune->EnergySkeletonAnim) - strike;
  co_await Pause(strike);
  stage.Shake(12);
  runeEffect.Stop();
  runeEffect = stage.Start(playSymbolEffect(action, self, other));
  rest = std::max(rest, kShortestFollowThrough);
  co_await Pause(rest);
}

Routine RoundPlayback::playSymbolEffect(Action action, BattleTarget* self, BattleTarget* other) {
  Announce(action);
  if (auto rune = Lookup<SymbolConfig>(action->SymbolId)) {
    auto& binds = rune->EffectSkeletonBind;
    size_t count = std::min(rune->EffectSkeleton.size(), rune->EffectSkeletonAnim.size());
    for (size_t i = 0; i < count; ++i) {
      BattleTarget& bearer = i < binds.size() && binds[i] == kBoundToOpponent ? *other : *self;
      PlayRuneFigure(*bearer.binder->symbolEffectSkeleton, bearer, rune->EffectSkeleton[i],
                     rune->EffectSkeletonAnim[i]);
    }
  }
  InflictBurnAndFrost(*action, *other);
  if (action->Damage > 0) {
    co_await playDamage(action, other);
    co_await Pause(0.8f);
  } else if (action->HealthRecovery > 0) {
    co_await Pause(0.3f);
    playHeal(action, self);
  } else {
    co_await Pause(0.6f);
  }
}

Routine RoundPlayback::playGifted(Action action, BattleTarget* self, BattleTarget* other) {
  if (Lookup<GiftedConfig>(action->GiftedId))
    PopSkillName(*self, fmt::format("GiftedConfig/{}_gifted_name", action->GiftedId));
  InflictBurnAndFrost(*action, *other);
  BattleTarget* victim = action->TargetId == self->id ? self : other;
  if (action->Damage > 0) co_await playDamage(action, victim);
  if (action->HealthRecovery > 0) {
    playHeal(action, self);
    co_await Pause(0.4f);
  }
  co_await Pause(0.4f);
}

// Blows

Routine RoundPlayback::PlayBlow(Action action, BattleTarget* self, BattleTarget* other) {
  if (action->IsCombo) {
    PopLabel(self->binder->Combo.Get());
    co_await Pause(0.2f);
  }
  if (action->IsCounter) {
    PopLabel(self->binder->Counter.Get());
    co_await Pause(0.2f);
  }
  co_await Strike(action, self, other);
  Announce(action);
  if (action->IsMiss) {
    other->Dodge();
    PopLabel(other->binder->Miss.Get());
  } else {
    co_await playDamage(action, other);
    playHeal(action, self);
  }
  co_await Pause(self->binder->GetAnimationDuration("attack") / 2);
}

// Plays an attack up to the moment at which it lands.
Routine RoundPlayback::Strike(Action action, BattleTarget* self, BattleTarget* other) {
  BattleEntityBinder& body = *self->binder;
  if (!body.isRemoteAttack && !self->isMove && !other->isMove) {
    self->Approach(*other, Scaled(0.3f));
    co_await Pause(0.3f);
    Log::Debug("{} move", self->isRight ? "right" : "left");
  }
  self->Act("attack");
  PlayBattleSound(Sound::Swing);
  co_await Pause(body.GetAnimationDuration("attack") / 2);
  if (!body.isRemoteAttack || body.missilePrefab.empty()) co_return;
  missileAttack(*self, *other, action->IsMiss);
  co_await Pause(0.4f);
}

void RoundPlayback::missileAttack(BattleTarget& attacker, BattleTarget& target, bool isMiss) {
  BattleEffects::Flight flight{.from = attacker.binder->missile->Position(),
                               .to = target.binder->hitHolder->Position(),
                               .delay = Scaled(0.05f),
                               .seconds = Scaled(0.35f)};
  std::string key = isMiss ? "" : attacker.binder->explosionPrefab;
  auto explode = [key, root = target.binder->EffectRoot, place = flight.to, speed = stage.Speed()] {
    if (Node* blast = BattleEffects::ShowBlast(key, root.Get(), speed)) blast->SetPosition(place);
  };
  BattleEffects::Shoot(attacker.binder->missilePrefab, attacker.binder->node, flight, explode);
}

// Damage and healing

Routine RoundPlayback::playDamage(Action action, BattleTarget* target) {
  BattleEntityBinder& body = *target->binder;
  target->playHit(action->IsCrit);
  target->Act("Hit");
  if (action->IsCrit || action->IsDeath) stage.Shake(14);
  if (action->IsStun) {
    PopLabel(body.Stun.Get());
    target->setStunStatus(true);
  }
  if (action->IsPoison) PopLabel(body.Poison.Get());
  InflictBurnAndFrost(*action, *target);
  if (action->IsStun || action->IsPoison || action->IsBurn || action->IsFrozen)
    co_await Pause(0.2f);

  if (action->IsCrit) {
    critDamageShow(*body.critDemage, action->Damage);
  } else {
    normalDamageShow(*body.normalDemage, action->Damage);
  }
  if (!target->isBattleForDamage) {
    target->ChangeHealth(-action->Damage);
  } else if (stage.BattleCallback) {
    stage.BattleCallback(action->Damage);
  }

  bool isDrained = !target->isBattleForDamage && target->Health() <= 0;
  if (!action->IsDeath && !isDrained) co_return;
  target->Fall();
  PlayBattleSound(Sound::Fall);
  if (!action->IsDeath) {
    co_await Pause(0.8f);
    co_return;
  }
  target->ClearStatuses();
  if (!stage.isMultiMonster || stage.left == target) target->isDeath = true;
}

void RoundPlayback::playHeal(const Action& action, BattleTarget* side) {
  int64_t amount = action->HealthRecovery;
  if (amount == 0) return;
  side->ChangeHealth(amount);
  if (amount > 0) {
    side->playHeal();
    healthRecoveryShow(*side->binder->restoreHpNumber, amount);
  } else {
    normalDamageShow(*side->binder->normalDemage, -amount);
  }
}

// Texts

void RoundPlayback::critDamageShow(Text& text, int64_t number) {
  battleTextShow(text, Utils::NumberToString(number));
}

void RoundPlayback::normalDamageShow(Text& text, int64_t number) {
  battleTextShow(text, "-" + Utils::NumberToString(number));
}

void RoundPlayback::healthRecoveryShow(Text& text, int64_t number) {
  battleTextShow(text, "+" + Utils::NumberToString(number));
}

void RoundPlayback::battleTextShow(Text& text, const std::string& content) {
  Node* copy = text.node->Clone(text.node->Parent());
  copy->Get<Text>()->SetText(content);
  TransformExtension::BattleTextShowAndDestory(copy, ReadingSpeed(stage.Speed()), kTextRise);
}

void RoundPlayback::PopLabel(Node* label) {
  TransformExtension::BattleTextShow(label, ReadingSpeed(stage.Speed()));
}

void RoundPlayback::PopSkillName(BattleTarget& fighter, const std::string& key) {
  fighter.binder->symbolText->SetText(Localize(key));
  PopLabel(fighter.binder->symbolText->node);
  PlayBattleSound(Sound::Spell);
}
