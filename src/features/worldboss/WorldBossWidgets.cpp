/*
 * Fills the smaller parts of the world boss screen: the rows of the best players, the reward boxes
 * and the panel that previews a box. Each box derives from the shared boss data whether it is
 * picked, ready or still locked, and a tap acts on that state. A locked box raises an event that
 * carries itself, and the panel takes a box to look up its target and stand above it. Two helpers
 * copy a figure into the battle container and keep it in place.
 */
#include "features/worldboss/WorldBossWidgets.h"

#include "data/DataManager.h"
#include "engine/base/Texts.h"
#include "engine/base/Time.h"
#include "engine/ui/Pointer.h"
#include "features/worldboss/WorldBossDots.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Arenas.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/Points.h"
#include "net/commands/Arena.h"
#include "records/Lookup.h"
#include "records/modes/WorldBoss.h"
#include "ui/UIManager.h"
#include "ui/common/Rating.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(WorldBossSimpleRankItem)
COMPONENT_SOURCE(WorldBossRewardBox)
COMPONENT_SOURCE(WorldBossRewardPopPanel)

Node* WorldBoss::SpawnFigure(const Node* original, const Node* place) {
  Node* figure = original->Clone(UIManager::Instance().BattleContainer.Get());
  figure->SetLayer(RenderLayer::UI);
  figure->SetActive(true);
  MoveTo(figure, place);
  return figure;
}

void WorldBoss::MoveTo(Node* figure, const Node* place) {
  Vec3 position = place->Position();
  // Drops the depth of the place, so that the figure lies at z = 0 wherever the place is.
  figure->SetPosition({position.x, position.y, 0});
}

void WorldBossSimpleRankItem::SetData(int32_t index, const Ptr<WorldBoss::WorldBossRankData>& row) {
  // A missing row hides the whole item, so a ranking with fewer players leaves no stale names.
  node->SetActive(bool(row));
  if (!row) return;
  txtRank->SetText(index + 1);
  txtName->SetText(Texts::Literal(row->PlayerName));
  txtDamage->SetText(Utils::NumberToString(row->Value));
}

void WorldBossRewardBox::OnStart() {
  btnOpen->OnClick([this] { OnBtnOpenHandler(); });
  AddGlobalEvent(GameEventDef::EVENT_WORLD_BOSS_OPEN_REWARDBOX_UPDATE, [this](int32_t targetId) {
    // Each box hears this event for every target, so it reacts only to its own id.
    if (targetId == _targetId) PlayOpening();
  });
}

void WorldBossRewardBox::SetData(int32_t index, const Ptr<WorldBossTargetConfig>& target) {
  node->SetActive(bool(target));
  if (!target) return;
  // The red point goes by the position of the box, while everything else goes by the id of the
  // target.
  redPoint->SetRedPointKey(WorldBossLogic::GetRewardBoxKey(index));
  _targetId = target->Id;
  txtDamage->SetText(Utils::NumberToString(target->RequestDamage));

  auto& boss = DataManager::Instance().worldBossData;
  if (boss) _isPicked = boss->DamageReward.Get(_targetId);
  // Reaching the target exactly is enough: 500 damage opens a box that asks for 500. Without boss
  // data nothing can be picked.
  _isCanPick = !_isPicked && boss && boss->WorldBossDamage >= target->RequestDamage;
  imgEffect->SetActive(_isCanPick);
  Skeleton& box = boxSkeletonGraphic->State();
  // A refresh during the opening must not cut it short. The idle animation queued in PlayOpening
  // follows by itself.
  if (box.Playing(0) != "open") box.Play(0, _isPicked ? "idle" : "idle2", true);
}

void WorldBossRewardBox::PlayOpening() {
  boxSkeletonGraphic->State().Play(0, "open", false);
  boxSkeletonGraphic->State().Queue(0, "idle", true);
}

void WorldBossRewardBox::OnBtnOpenHandler() {
  if (!DataManager::Instance().worldBossData) return;
  if (_isPicked) {
    Toast::Show("WorldBoss/already_received");
    OfferRating();
  } else if (_isCanPick) {
    // The box doesn't open here. It waits for the event with its id, so a failed request plays no
    // opening.
    Commands::GetWorldBossDamageRewards(_targetId);
  } else {
    Events.Raise(GameEventDef::EVENT_WORLD_BOSS_SHOW_REWARD_TIPS, this);
  }
}

void WorldBossRewardPopPanel::SetData(const WorldBossRewardBox& newBox) {
  auto& target = Lookup<WorldBossTargetConfig>(newBox.TargetId());
  node->SetActive(bool(target));
  if (!target) return;
  shownInFrame = Time::Frame();
  // The list only grows, and its cells are reused. After a box with five rewards, one with three
  // hides the last two cells.
  while (_itemList.size() < target->PropId.size())
    _itemList.push_back(itemTemplate->Clone(node)->Get<PropsUI>());
  for (size_t i = 0; i < _itemList.size(); ++i) {
    bool isUsed = i < target->PropId.size();
    _itemList[i]->node->SetActive(isUsed);
    if (isUsed)
      _itemList[i]->ShowItem(target->PropId[i], Utils::TryGetValue(target->PropsCount, int32_t(i)));
  }
  // Place reads the box, so it has to be set first.
  box = newBox.node;
  Place();
}

void WorldBossRewardPopPanel::Place() {
  constexpr float kAboveBox = 200;
  // The box and the panel may have different parents, so the position goes through world space.
  // The shift comes before the fit to the screen, which could otherwise be undone.
  node->SetAnchoredPosition(node->Parent()->ToLocal(box->ToWorld({})) + Vec2{0, kAboveBox});
  Utils::FixInScreen(node);
}

// A quick tap goes down and up within the frame in which it opens the panel.
void WorldBossRewardPopPanel::OnFrame() {
  // Without the frame check, the tap that opens the panel would also close it.
  if (Pointer::WentDown() && Time::Frame() != shownInFrame) return node->SetActive(false);
  Place();  // the box moves when the window changes
}
