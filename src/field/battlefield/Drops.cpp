#include "field/battlefield/Drops.h"

#include <algorithm>

#include "engine/anim/Tween.h"
#include "engine/base/Random.h"
#include "engine/base/Time.h"
#include "engine/ui/Views.h"
#include "field/battlefield/DropItem2.h"
#include "foundation/config/Ids.h"
#include "records/Equipment.h"
#include "ui/AudioManager.h"

COMPONENT_SOURCE(Battlefield::Drops)

namespace {

constexpr float kFlight = 0.3f;
constexpr double kSettleSeconds = 0.6;  // from the throw of a piece until its dialog may open
constexpr size_t kMostCoins = 30;
constexpr size_t kMostLights = 9;  // those of more pieces would veil the hero

// Throws the node so that it lands `way` from where it is.
void ThrowInArc(Node* node, Vec2 way, float height) {
  Vec3 from = node->Position(), to = from + Vec3(way);
  Tween::Path(node, {from + Vec3(way.x / 2, way.y + height), to}, kFlight, true).Ease(Ease::Linear);
}

// The tutorial looks for a drop by this name.
Node* MakeDropItem(Node* parent) {
  Node* item = Views::Make("DropItem3", parent);
  item->SetName("DropItem3(Clone)");
  return item;
}

}  // namespace

Battlefield::Drops::Drops()
    : coinPool([this] { return Views::Make("DropBox", boxes.Get()); }, kMostCoins),
      itemPool([this] { return MakeDropItem(pieces.Get()); }, 20) {}

void Battlefield::Drops::ThrowCoin() {
  if (coins.size() >= kMostCoins) return;
  Node* coin = coinPool.Take();
  coins.push_back(coin);
  coin->SetPosition(boxes->Position());
  coin->SetLocalScale(0);
  Tween::Scale(coin, 0.5f, 0.5f).Ease(Ease::OutBack);
  Vec2 way{Random::Range(-2.f, 2.f), Random::Range(-2.1f, -1.5f)};
  ThrowInArc(coin, way, -way.y / 2);
}

void Battlefield::Drops::SweepCoins() {
  for (auto& coin : std::exchange(coins, {})) {
    if (!coin) continue;
    Vec3 from = coin->Position();
    Tween::Path(coin, {{from.x * 1.5f, from.y + 0.1f}, coinEntry->Position()}, 0.2f, true)
        .Delay(0.5f)
        .Ease(Ease::InCubic)
        .OnComplete([this, coin] { coinPool.Return(coin.Get()); });
  }
}

void Battlefield::Drops::FillItem(DropItem2& item, EquipmentData& piece) {
  item.SetOnClickListener([this](const std::string& id) {
    if (onTap) onTap(id);
  });
  // In flight it would take the taps from the buttons that it passes.
  item.node->Get<Graphic>()->SetTouchable(false);
  item.LoadIcon(piece.getIconBgQuality());
  item.SetBackgroundColor(piece.getQualityColor());
  item.ShowItem();
}

DropItem2* Battlefield::Drops::FindItem(const std::string& id) const {
  for (auto& item : items)
    if (item && item->EquipmentId == id) return item.Get();
  return nullptr;
}

void Battlefield::Drops::ShowPieces(const Pieces& pending) {
  for (auto& item : std::vector(items)) {
    auto isThisPiece = [&](auto& piece) { return piece->Id == item->EquipmentId; };
    if (item && std::ranges::none_of(pending, isThisPiece)) RemovePiece(item->EquipmentId);
  }
  for (auto& piece : pending) {
    if (!FindItem(piece->Id)) ThrowPiece(*piece);
    DropItem2* item = FindItem(piece->Id);
    item->MarkAsBetter(piece->BattleValue > 0);
    item->SetLit(pending.size() <= kMostLights);
  }
}

void Battlefield::Drops::ThrowPiece(EquipmentData& piece) {
  auto* item = itemPool.Take()->Get<DropItem2>();
  // It is listed first, so that a piece which can't be shown isn't thrown again in every frame.
  item->EquipmentId = piece.Id;
  items.push_back(item);
  item->node->SetPosition(pieces->Position());
  item->node->SetLocalScale(0);
  Tween::Scale(item->node, 0.8f, kFlight).OnComplete([item] {
    item->node->Get<Graphic>()->SetTouchable(true);
  });
  Vec2 way{Random::Range(-1.5f, 1.5f), Random::Range(-2.6f, -2.4f)};
  ThrowInArc(item->node, way, 1.5f);
  settleTime = Time::Game() + kSettleSeconds;
  AudioManager::Instance().PlaySound(Sound::Draw, true);
  FillItem(*item, piece);
}

bool Battlefield::Drops::HaveLanded(const Pieces& pending) const {
  return Time::Game() >= settleTime &&
         std::ranges::all_of(pending, [this](auto& piece) { return FindItem(piece->Id); });
}

Node* Battlefield::Drops::PickUp(const std::string& id) {
  DropItem2* item = FindItem(id);
  if (!item) return nullptr;
  std::erase_if(items, [item](auto& each) { return !each || each.Get() == item; });
  Tweens::StopAll(item->node);
  lastPlace = item->node->Position();
  return item->node;
}

void Battlefield::Drops::RemovePiece(const std::string& id) { itemPool.Return(PickUp(id)); }

void Battlefield::Drops::BurstPiece(const std::string& id) {
  Node* item = PickUp(id);
  if (!item) return;
  AudioManager::Instance().PlaySound(Sound::Coins, true);
  item->Get<DropItem2>()->BurstIntoCoins(coinEntry->Position(), expEntry->Position(),
                                         [this, item] { itemPool.Return(item); });
}

void Battlefield::Drops::FlyToSlot(EquipmentData& piece, Node* slot) {
  Node* copy = itemPool.Take();
  auto& item = *copy->Get<DropItem2>();
  item.EquipmentId = piece.Id;
  FillItem(item, piece);
  item.MarkAsBetter(false);
  copy->SetPosition(lastPlace);
  copy->SetLocalScale(1);
  AudioManager::Instance().PlaySound(Sound::Wear, true);
  Tween::Sequence(copy)
      .Then(Tween::Position(copy, slot->Position(), 0.3f))
      .Wait(0.2f)
      .Then(Tween::Scale(copy, 0, 0.2f))
      .OnComplete([this, copy] { itemPool.Return(copy); });
}
