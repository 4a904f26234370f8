/*
 * Shows one fighter of a fight: its body, dragons, talent cells, statuses and health. Init builds
 * a body in a container outside the component's own node and keeps it in `binder`, which most
 * other methods use unchecked, so Init has to finish first. Because the body doesn't inherit from
 * the stage, OnLateFrame copies the stage's movement and opacity onto it every frame. Moves such
 * as Approach shift parts inside the body instead, so the two don't disturb each other.
 * `holdsPose` protects the death pose from later animations, while `isDeath`, set from outside,
 * makes Rest leave the fighter lying.
 */
#include "battle/stage/BattleTarget.h"

#include <algorithm>
#include <utility>

#include "battle/bodies/BattleEffects.h"
#include "data/TalentData.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Views.h"
#include "foundation/config/Dragons.h"
#include "records/Battle.h"
#include "records/Lookup.h"

COMPONENT_SOURCE(BattleTarget)

namespace {

// Fights in place of a body that the package lacks, so that the fight still comes to its end.
constexpr std::string_view kStandInBody = "BattleEntity_FlameDragon";

Figure* FigureOf(const Ref<SoundParticle>& status) { return status->node->Get<Figure>(); }

}  // namespace

// The body

void BattleTarget::OnCreate() { startPosX = node->LocalPosition().x; }

Routine BattleTarget::Init(Ptr<BattleEntity> entity, bool onRight, std::string prefabName,
                           bool active) {
  // The arguments come by value because the routine suspends at NextFrame, when references to the
  // caller's temporaries could already dangle.
  talentIds.clear();
  co_await NextFrame();
  if (prefabName.empty() && entity) prefabName = entity->bodyPrefab;
  Node* container = BattleEffects::Container();
  Node* body = prefabName.empty() ? nullptr : Views::Make(prefabName, container);
  if (!body) body = Views::Make(kStandInBody, container);

  // The old body goes only now, so that a skip in between still finds one.
  if (binder) binder->node->Destroy();
  binder = body->Get<BattleEntityBinder>();
  body->SetActive(active);
  // `followed` has to match the place given to the body here, or the next FollowStage would add a
  // false difference.
  followed = entityRoot->Position();
  body->SetPosition(followed);
  isMove = isStun = isDeathAnimation = holdsPose = false;
  // Homes are kept in the order of the slots, since RecallDragons uses one index for both lists.
  // They belong to this body and are read anew for each one.
  dragonHomes.clear();
  for (auto& slot : binder->genieSkeletons) dragonHomes.push_back(slot->node->LocalPosition());

  binder->isRight = onRight;
  if (onRight) {
    binder->Mirror();
    binder->healthBar->SetRedHp();
  } else {
    binder->healthBar->SetGreenHp();
  }
}

void BattleTarget::OnLateFrame() {
  FollowStage();
  if (binder && binder->frozenSkeleton->node->ActiveSelf()) OpenIceForAttack();
}

// The body lies outside the stage, so hiding the stage wouldn't hide it.
void BattleTarget::OnDeactivate() {
  if (binder) binder->node->GetOrAdd<CanvasGroup>()->SetAlpha(0);
}

void BattleTarget::OnDestroy() {
  if (binder) binder->node->Destroy();
}

void BattleTarget::FollowStage() {
  if (!binder) return;
  // Only the change since the last call is added, not the place itself: if the stage goes from x 3
  // to x 5, the body moves by 2 and keeps any other offset it has.
  Vec2 place = Vec2(entityRoot->Position()) + Vec2{slide, 0};
  if (place != followed) binder->node->SetPosition(binder->node->Position() + (place - followed));
  followed = place;

  // Opacities multiply up the parents: a group at 0.5 inside another at 0.5 gives the body 0.25.
  float alpha = 1;
  for (Node* above = node; above; above = above->Parent())
    if (auto* group = above->Get<CanvasGroup>()) alpha *= group->Alpha();
  binder->node->GetOrAdd<CanvasGroup>()->SetAlpha(alpha);
}

void BattleTarget::SetSpeed(float value) {
  // The value is kept even without a body, but Init doesn't hand it to a new one, so SetSpeed has
  // to be called again after Init.
  speed = value;
  if (binder) binder->SetSpeed(value);
}

void BattleTarget::Show() {
  node->SetActive(true);
  binder->node->SetActive(true);
}

// The point lies 1.5 towards the opponent: a left fighter at -3 is hit from -1.5, a right one at 3
// from 1.5. It is measured from the stage's node, so a body that is away from its place doesn't
// shift it.
float BattleTarget::GetAttackPosX() const { return node->Position().x - 1.5f * Backwards(); }

void BattleTarget::SetInFront(bool front) {
  Vec3 place = binder->node->LocalPosition();
  binder->node->SetLocalPosition({place.x, place.y, front ? 0.f : 1.f});
}

// Moves

void BattleTarget::Act(std::string_view animation) {
  // An animation without length is ignored, so that the current one goes on instead of being cut
  // off for nothing.
  if (holdsPose || binder->GetAnimationDuration(animation) <= 0) return;
  isDeathAnimation = false;
  Skeleton& body = binder->skeletonBody->State();
  body.Play(0, animation, false);
  body.Queue(0, "idle", true);
}

// Starts the body 2 units outside its place, at +2 for the right fighter and -2 for the left.
// FollowStage runs at once so that the body isn't drawn at its final place first; after that the
// tween changes only `slide`, and OnLateFrame carries it to the body.
void BattleTarget::SlideIn(float seconds) {
  slide = 2 * Backwards();
  FollowStage();
  Tween::To(this, [this] { return slide; }, [this](float value) { slide = value; }, 0, seconds);
}

void BattleTarget::Approach(const BattleTarget& other, float seconds) {
  isMove = true;
  if (!holdsPose) binder->skeletonBody->State().Play(0, "move", true);
  // The goal is a place in the world, but the tween works inside the body, so it is converted
  // first. Retreat and Rest can then use 0 as home.
  float x = binder->node->ToLocal({other.GetAttackPosX(), 0}).x;
  Tween::LocalX(binder->battleBody, x, seconds).Ease(Ease::InOutQuad);
}

void BattleTarget::Retreat(float seconds) {
  isMove = false;
  Act("jump");
  Tween::LocalX(binder->battleBody, 0, seconds);
}

void BattleTarget::Dodge() {
  Node* body = binder->skeletonBody->node;
  // The second tween waits exactly as long as the first one runs, so that the two don't pull at
  // the same x together.
  float seconds = 0.1f / ReadingSpeed(speed);
  Tween::LocalX(body, 0.5f * Screen::kWorldUnit * Backwards(), seconds).Ease(Ease::OutCubic);
  Tween::LocalX(body, 0, seconds).Delay(seconds);
}

void BattleTarget::Fall() {
  Skeleton& body = binder->skeletonBody->State();
  // Clearing first also drops an "idle" that Act has queued. From here Act does nothing and
  // Approach slides without "move", until StandUp, ReleasePose or a new Init lifts the hold.
  body.ClearAll();
  body.Play(0, "death", false);
  isDeathAnimation = holdsPose = true;
}

void BattleTarget::StandUp() {
  Skeleton& body = binder->skeletonBody->State();
  body.ClearAll();
  body.Play(0, "idle", true);
  isDeathAnimation = holdsPose = false;
}

void BattleTarget::Rest(float seconds) {
  isMove = false;
  if (!binder) return;
  // This empties `hitAction` too, so a missile still in the air explodes but no longer reports a
  // hit.
  SetGenieAttackTarget(nullptr);
  RecallDragons(seconds);
  // A fallen fighter stays where it lies, in its death pose; only its dragons go home.
  if (isDeath) return;
  // A running Approach or Retreat would otherwise go on pulling at the same x.
  Tweens::StopAll(binder->battleBody.Get());
  Tween::LocalX(binder->battleBody, 0, seconds);
  StandUp();
}

void BattleTarget::Refresh() {
  // This has to come before Rest, which would otherwise return early and leave the body lying.
  isDeath = false;
  Rest(0);
  ClearStatuses();
}

// Health

int64_t BattleTarget::Health() const {
  auto& bar = binder->healthBarUI;
  return bar ? bar->getCurrentHp() : binder->healthBar->getCurrentHp();
}

void BattleTarget::SetHealth(int64_t hp) {
  if (binder->healthBarUI) {
    binder->healthBarUI->setCurrentHealth(hp, true);
  } else {
    binder->healthBar->setCurrentHealth(hp);
  }
}

void BattleTarget::ChangeHealth(int64_t change) {
  if (binder->healthBarUI) {
    binder->healthBarUI->recovery(change);
  } else {
    binder->healthBar->recovery(change);
  }
}

// Statuses and hits

void BattleTarget::setStunStatus(bool on) {
  BattleEffects::SetLoop(FigureOf(binder->StunStatus), "idle", on);
  // The particles start only when the stun begins, so repeating the status doesn't restart them.
  // Poison has no such check and plays at each call with true.
  if (on && !isStun) binder->StunStatus->Play();
  isStun = on;
}

void BattleTarget::setPoisonStatus(bool on) {
  BattleEffects::SetLoop(FigureOf(binder->poisonStatus), "idle", on);
  if (on) binder->poisonStatus->Play();
}

void BattleTarget::setBurnStatus(bool on) {
  BattleEffects::SetLoop(binder->burnSkeleton.Get(), "skill_buff_fire", on);
}

void BattleTarget::setFrozenStatus(bool on) {
  BattleEffects::SetLoop(binder->frozenSkeleton.Get(), "skill_buff_ice", on);
}

// A frozen fighter still attacks, and would leap out of a closed block.
void BattleTarget::OpenIceForAttack() {
  // At 8 per second the ice opens or closes fully in an eighth of a second. It closes in the three
  // still poses and opens in any other animation; the clamp holds it at 0 or 1 once it is there.
  constexpr float kFadesPerSecond = 8;
  std::string_view pose = binder->skeletonBody->State().Playing(0);
  bool isStill = pose == "idle" || pose == "Hit" || pose == "death";
  float step = kFadesPerSecond * Time::Delta() * (isStill ? 1.f : -1.f);
  Color ice = binder->frozenSkeleton->GetColor();
  ice.a = std::clamp(ice.a + step, 0.f, 1.f);
  binder->frozenSkeleton->SetColor(ice);
}

void BattleTarget::ClearStatuses() {
  setStunStatus(false);
  setPoisonStatus(false);
  setBurnStatus(false);
  setFrozenStatus(false);
}

void BattleTarget::playHit(bool critical) {
  const std::string& key = critical ? binder->critPrefab : binder->hitPrefab;
  if (Node* effect = BattleEffects::ShowBlast(key, binder->EffectRoot.Get(), speed))
    effect->SetPosition(binder->hitHolder->Position());

  // The body flushes and is thrown back. These times are fixed, so that a blow is felt at any
  // speed.
  SkeletonAnimation* body = binder->skeletonBody.Get();
  BattleEffects::Flush(body);
  // The body jumps back at once, by 64 for a critical hit and 32 otherwise, and only the return is
  // animated. The jump is set, not added, so quick blows don't push it further and further.
  body->node->SetLocalPosition({(critical ? 64.f : 32.f) * Backwards(), 0, 0});
  Tween::LocalX(body->node, 0, 0.2f).Ease(Ease::InOutQuad);
}

void BattleTarget::playHeal() {
  BattleEffects::PlayOnce(*FigureOf(binder->healStatus), "animation");
  binder->healStatus->Play();
}

// Dragons

void BattleTarget::InitDragonGenie(const List<int32_t>& ids, float timeScale) {
  if (ids.empty()) return;
  dragonGenieIds = ids;
  // Surplus ids get no slot: with three ids and two slots the third is only remembered in
  // `dragonGenieIds`.
  for (size_t i = 0; i < std::min(ids.size(), binder->genieSkeletons.size()); ++i) {
    auto row = Lookup<DragonGenieConfig>(ids[i]);
    if (!row) continue;
    if (row->SkeletonName.empty())
      return Log::Debug("InitDragonGenie: the SkeletonName of dragon {} is empty", ids[i]);
    SkeletonAnimation& slot = *binder->genieSkeletons[i];
    // A slot that already shows this figure keeps it, which spares loading it again.
    if (Print(slot.State().Data()) != row->SkeletonName) slot.SetFigure(row->SkeletonName);
    SetUpDragon(slot, row, timeScale);
  }
}

void BattleTarget::SetUpDragon(SkeletonAnimation& slot, const Ptr<DragonGenieConfig>& row,
                               float timeScale) {
  slot.node->SetActive(true);
  Skeleton& dragon = slot.State();
  dragon.SetTimeScale(timeScale);
  dragon.Play(0, "idle", true);
  // The same slot can be set up repeatedly. Without clearing, each setup would add a listener, and
  // one "attack" would fire several missiles.
  dragon.onEvent.Clear();
  dragon.onEvent.Add([self = Ref(this), &slot, row](const SkeletonEvent& event) {
    if (self && event.name == "attack") self->FireDragonMissile(slot, *row);
  });
}

// Sends a missile from the dragon to where the target is now. The flight keeps pace with the
// dragon: 0.3 s at time scale 1.5 becomes 0.2 s. The target is captured, so a later change doesn't
// redirect the blast, whereas `hitAction` is read on impact. The target isn't cleared by a shot,
// so further "attack" events fire again.
void BattleTarget::FireDragonMissile(SkeletonAnimation& slot, const DragonGenieConfig& row) {
  if (!genieAttackTarget) return;
  BattleEffects::Flight flight{.from = slot.node->Child(0)->Position(),
                               .to = genieAttackTarget->Position(),
                               .seconds = 0.3f / slot.State().TimeScale()};
  auto explode = [self = Ref(this), target = genieAttackTarget, blast = row.ExplosionPrefab] {
    if (!self || !target) return;
    BattleEffects::ShowBlast(blast, target.Get(), self->speed);
    if (self->hitAction) self->hitAction();
  };
  BattleEffects::Shoot(row.MissilePrefab, binder->node, flight, explode);
}

SkeletonAnimation* BattleTarget::GetDragonGenieSkeleton(int32_t /*dragonId*/,
                                                        bool IsCoopDragon) const {
  // The slot alone decides: 1 for the co-op dragon, 0 for the other. The id isn't compared.
  SkeletonAnimation* slot = binder->genieSkeletons[IsCoopDragon ? 1 : 0].Get();
  return slot->node->ActiveSelf() ? slot : nullptr;
}

void BattleTarget::SetGenieAttackTarget(Ref<Node> target, std::function<void()> hitCallback) {
  genieAttackTarget = target;
  hitAction = std::move(hitCallback);
}

void BattleTarget::RecallDragons(float seconds) {
  for (size_t i = 0; i < dragonHomes.size(); ++i) {
    Node* dragon = binder->genieSkeletons[i]->node;
    Tweens::StopAll(dragon);
    Tween::LocalPosition(dragon, dragonHomes[i], seconds);
  }
}

// Talents

void BattleTarget::InitTalent(const List<int32_t>& ids, float /*timeScale*/) {
  FillTalentCells(ids, [&](BattleTalent& cell, size_t i) {
    auto own = TalentData::GetTalentDetail(ids[i]);
    own ? cell.SetData(own) : cell.SetData(ids[i], 0);
  });
}

void BattleTarget::InitTalent(const List<int32_t>& ids, const List<int32_t>& levels,
                              float /*timeScale*/) {
  FillTalentCells(ids, [&](BattleTalent& cell, size_t i) {
    // A levels list that is too short counts as level 0 for the rest: with three ids and two
    // levels, the third talent gets 0.
    cell.SetData(ids[i], i < levels.size() ? levels[i] : 0);
  });
}

void BattleTarget::FillTalentCells(const List<int32_t>& ids,
                                   const std::function<void(BattleTalent&, size_t)>& fill) {
  talentIds.assign(ids.begin(), ids.end());
  // Hiding all cells first clears those that a shorter list no longer reaches.
  HideTalent();
  for (size_t i = 0; i < std::min(ids.size(), talentItems.size()); ++i) {
    BattleTalent& cell = *talentItems[i];
    fill(cell, i);
    cell.ShowLayers(0);
    cell.node->SetActive(bool(cell.TalentConfig));
  }
}

void BattleTarget::HideTalent() {
  for (auto& cell : talentItems) cell->node->SetActive(false);
}

void BattleTarget::PlayTalent(const BattleTalentData& talent, float timeScale, Node* effectRoot) {
  // An unknown id gives the size of the list as its place, so the next check catches it along with
  // talents beyond the last cell. Neither the trigger nor the spell is then shown.
  size_t place = size_t(std::ranges::find(talentIds, talent.talentId) - talentIds.begin());
  if (place >= std::min(talentIds.size(), talentItems.size())) return;
  talentItems[place]->ShowLayers(talent.effectLayerCount);
  talentItems[place]->PlayTrigger(timeScale);
  BattleEffects::ShowSpell(talent.effectPrefabName, effectRoot, timeScale, isRight);
}
