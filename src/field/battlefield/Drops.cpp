#include "field/battlefield/Drops.h"

#include <algorithm>

#include "engine/anim/Tween.h"
#include "engine/base/Random.h"
#include "engine/base/Time.h"
#include "engine/ui/Views.h"
#include "field/battlefield/DropItem2.h"
#include "records/Equipment.h"
#include "ui/AudioManager.h"

namespace {

constexpr float kFlight = 0.3f;
constexpr double kLook = 0.6;  // from the throw, until a piece may be asked about
constexpr size_t kMostCoins = 30;
constexpr int kCoinSound = 10019;

// A throw from where the node is: up first, then down to `way` from there. Returns the landing.
Vec3 Fling(Node* node, Vec2 way, float height) {
  Vec3 from = node->Position(), to = from + Vec3(way);
  Tween::Path(node, {from + Vec3(way.x / 2, way.y + height), to}, kFlight, true).Ease(Ease::Linear);
  return to;
}

}  // namespace

Drops::Drops()
    : coinPool([this] { return Views::Make("DropBox", boxes.Get()); }, kMostCoins),
      itemPool([this] { return Views::Make("DropItem3", pieces.Get()); }, 20) {}

void Drops::ThrowCoin() {
  if (coins.size() >= kMostCoins) return;
  Node* coin = coinPool.Take();
  coins.push_back(coin);
  coin->SetPosition(boxes->Position());
  coin->SetLocalScale(0);
  Tween::Scale(coin, 0.5f, 0.5f).Ease(Ease::OutBack);
  Vec2 way{Random::Range(-2.f, 2.f), Random::Range(-2.1f, -1.5f)};
  Fling(coin, way, -way.y / 2);
}

void Drops::Sweep() {
  for (auto& coin : std::exchange(coins, {})) {
    if (!coin) continue;
    Vec3 from = coin->Position();
    Tween::Path(coin, {{from.x * 1.5f, from.y + 0.1f}, coinEntry->Position()}, 0.2f, true)
        .Delay(0.5f)
        .Ease(Ease::InCubic)
        .OnComplete([this, coin] { coinPool.Return(coin.Get()); });
  }
}

DropItem2* Drops::Place(EquipmentData& piece, Vec3 position) {
  Node* node = itemPool.Take();
  node->SetPosition(position);
  auto* item = node->Get<DropItem2>();
  item->Show(piece);
  item->clickListener = [this](const std::string& id) {
    if (onTap) onTap(id);
  };
  return item;
}

void Drops::Throw(const Ptr<EquipmentData>& piece) {
  DropItem2* item = Place(*piece, pieces->Position());
  items.push_back(item);
  item->node->SetLocalScale(0);
  Tween::Scale(item->node, 0.8f, kFlight);
  Vec2 way{Random::Range(-1.5f, 1.5f), Random::Range(-2.6f, -2.4f)};
  piece->Position = Fling(item->node, way, 1.5f);
  landed = Time::Game() + kLook;
}

bool Drops::Landed() const { return Time::Game() >= landed; }

Node* Drops::Take(const std::string& id) {
  auto found =
      std::ranges::find_if(items, [&](auto& item) { return item && item->EquipmentId == id; });
  if (found == items.end()) return nullptr;
  Node* node = (*found)->node;
  items.erase(found);
  Tweens::StopAll(node);
  return node;
}

void Drops::Remove(const std::string& id) { itemPool.Return(Take(id)); }

void Drops::Sell(const std::string& id) {
  Node* item = Take(id);
  if (!item) return;
  AudioManager::Instance().PlaySound(kCoinSound, true);
  item->Get<DropItem2>()->Burst(coinEntry->Position(), expEntry->Position(),
                                [this, item] { itemPool.Return(item); });
}

void Drops::Wear(const Ptr<EquipmentData>& piece, Node* slot) {
  Node* item = Place(*piece, piece->Position)->node;
  item->SetLocalScale(1);
  Tween::Sequence(item)
      .Then(Tween::Position(item, slot->Position(), 0.3f))
      .Wait(0.2f)
      .Then(Tween::Scale(item, 0, 0.2f))
      .OnComplete([this, item] { itemPool.Return(item); });
}
