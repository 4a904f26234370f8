/*
 * Draws one lane of a bay and keeps it moving while sailors pull. updateData takes a node, fills
 * in the cargo, both sides and the raft's height, and starts a countdown that rereads the same
 * data every second until the pull is over. Height and animation are separate: the countdown moves
 * Middle, while the plank itself only bobs or plays its up or down animation. A tap opens the
 * detail screen, whose replies come back through updateData.
 */
#include "features/bay/ShanGuListItem.h"

#include <algorithm>

#include "data/EventManager.h"
#include "engine/base/Random.h"
#include "engine/base/Time.h"
#include "features/bay/BayCommon.h"
#include "features/bay/ShanGuItemDetailUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Items.h"
#include "records/Lookup.h"
#include "records/modes/BayRules.h"
#include "ui/UIManager.h"

COMPONENT_SOURCE(ShanguPlankUI)
COMPONENT_SOURCE(ShanGuListItem)

namespace {

constexpr int32_t kCargoPictures = 6;

// Without a slot's id this event doesn't reach the quests, whose progress the server counts.
constexpr Event<> kPullEnded{GameEventDef::EVENT_COLLECTABLE_FINISH.name};

}  // namespace

void ShanguPlankUI::StartFloating() {
  // Lanes are redrawn often, so a raft that already bobs is left alone instead of jumping back to
  // its place holder.
  if (floating.Running()) return;
  Play("idle");
  floating = Start(Floating());
}

void ShanguPlankUI::Play(std::string_view animation) {
  // The bobbing has to stop before the position is reset, or its next move would carry the raft
  // off the place holder again.
  floating.Stop();
  ResetPosition();
  node->Get<Animator>()->Play(animation);
}

void ShanguPlankUI::ResetPosition() {
  moveTween.Stop();
  node->SetLocalPosition(placeHold->LocalPosition());
}

Routine ShanguPlankUI::Floating() {
  while (true) {
    // The sign flips before each move: from the default 4, the raft goes to 4 below the place
    // holder, then 4 above it. The wait is 0.1 to 0.5 seconds longer than the move, so one tween
    // is over before the next begins.
    yFloatRange = -yFloatRange;
    moveTween = Tween::LocalY(node, placeHold->LocalPosition().y + yFloatRange, floatSpeed);
    co_await Seconds(floatSpeed + Random::Range(0.1f, 0.5f));
  }
}

void ShanGuListItem::OnCreate() {
  packItem->ClickListener->OnClick([this] { OpenDetail(); });
}

void ShanGuListItem::updateData(Ptr<CollectionData> value) {
  // The old countdown reads data as well, so it ends before the node is swapped. It also stays
  // stopped when the lane is hidden because the node is null, finished or without a config row.
  countdown.Stop();
  auto row = value && !value->IsFinish ? value->getConfig() : nullptr;
  node->SetActive(bool(row));
  if (!row) return;
  data = value;
  Middle->SetActive(true);
  auto& item = Lookup<PropsConfig>(row->PropsId);
  packItem->Show({item, row->Count});
  // Pictures are numbered from 1 to 6: a rarity of 0 gives cargo_1, one of 9 gives cargo_6, and an
  // item missing from the table gives cargo_1.
  cargo->SetSprite("bay/cargo_" +
                   std::to_string(std::clamp(item ? item->RareType : 1, 1, kCargoPictures)));
  cargo->SetNativeSize();
  MovePlank(data->Progress * maxPosY);
  ShowSides();
  if (data->Direction != 0) countdown = Start(CountDown());
}

void ShanGuListItem::hideUI() {
  countdown.Stop();
  top.Show("", 0, false);
  bottom.Show("", 0, false);
  Middle->SetActive(false);
}

void ShanGuListItem::Side::Show(const std::string& playerId, int32_t sailors, bool showsTime) {
  bool isManned = !playerId.empty();
  rope->SetActive(isManned);
  sailor->node->SetActive(isManned);
  countBackground->node->SetActive(isManned);
  time->node->Parent()->SetActive(showsTime);
  if (!isManned) return;
  std::string color = playerId == Bay::OwnId() ? "blue" : "red";
  sailor->SetFigure("prop_sailor_" + color + "_" + facing);
  countBackground->SetSprite("bay/count_" + color);
  count->SetText(sailors);
  time->SetText("--:--");
}

void ShanGuListItem::ShowSides() {
  bool hasLeft = !data->LeftPlayerId.empty(), hasRight = !data->RightPlayerId.empty();
  // A side that stands alone counts as pulling, whatever Direction says. With both sides manned, a
  // negative Direction favours the left player, who is drawn at the bottom.
  bool movesDown = hasLeft && (!hasRight || data->Direction < 0);
  bool movesUp = hasRight && !movesDown;
  bottom.Show(data->LeftPlayerId, data->LeftStaffCount, movesDown);
  top.Show(data->RightPlayerId, data->RightStaffCount, movesUp);
  if (movesDown) {
    plank->StartDownAnimation();
  } else if (movesUp) {
    plank->StartUpAnimation();
  } else {
    plank->StartFloating();
  }
}

void ShanGuListItem::MovePlank(float y) {
  Middle->SetLocalPosition({Middle->LocalPosition().x, y, 0});
  for (Side* side : {&top, &bottom})
    side->rope->SetSize(1, std::abs(side->rope->LocalPosition().y - y));
}

Routine ShanGuListItem::CountDown() {
  while (!data->IsFinish && BayRules::MillisecondsLeft(*data, Time::UnixMilliseconds()) > 0) {
    for (Side* side : {&top, &bottom}) side->time->SetText(Bay::TimeLeftText(*data));
    MovePlank(BayRules::PlankPosition(*data, Time::UnixMilliseconds(), maxPosY));
    co_await Seconds(1);
  }
  // The loop also ends when the node was marked finished meanwhile; the event is raised only when
  // the time ran out first.
  if (!data->IsFinish) Events.Raise(kPullEnded);
  node->SetActive(false);
}

void ShanGuListItem::OpenDetail() {
  auto showChanged = [this](const Ptr<CollectionData>& changed) {
    // The lane may belong to another bay by the time the reply comes.
    if (changed && changed->OwnerId == data->OwnerId) updateData(changed);
  };
  UIManager::Instance()
      .Open<ShanGuItemDetailUIContext>(data->OwnerId, data->Index)
      ->OnViewCreated(this, [this, showChanged](ShanGuItemDetailUIView* detail) {
        EventManager::PushEventWithCommon("treasure_hunt_item", Bay::AnalyticsOf(*data));
        detail->RecallAction.Set(this, showChanged);
        detail->CommitAction.Set(this, showChanged);
      });
}
