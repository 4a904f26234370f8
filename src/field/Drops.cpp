/*
 * Animates coins and equipment on the battlefield, with nodes taken from two pools and given back
 * when their last movement ends. Coins that were thrown wait in a list until Sweep sends them to
 * the counter. Pieces wait in a second list, where Take finds them by id for removal or sale.
 * Nodes used by Burst and Wear join neither list, so their own animations must return them.
 */
#include "field/Drops.h"

#include <algorithm>

#include "data/records/Equipment.h"
#include "engine/anim/Tween.h"
#include "engine/base/Random.h"
#include "engine/base/Time.h"
#include "engine/ui/Views.h"
#include "field/DropItem2.h"
#include "foundation/AudioManager.h"

namespace {

constexpr float kFlight = 0.3f;
constexpr double kLook = 0.6;  // from the throw, until a piece may be asked about
constexpr size_t kMostCoins = 30;
constexpr int kBurst = 6, kCoinSound = 10019;

// A throw from where the node is: up first, then down to `way` from there. Returns the landing.
Vec3 Fling(Node* node, Vec2 way, float height) {
  Vec3 from = node->Position(), to = from + Vec3(way);
  // The middle point lies at half the width and at way.y + height. The landing is returned at
  // once, while the node is still flying.
  Tween::Path(node, {from + Vec3(way.x / 2, way.y + height), to}, kFlight, true)
      .Ease(Ease::Linear);
  return to;
}

}  // namespace

Drops::Drops()
    : coinPool([this] { return Views::Make("DropBox", boxes.Get()); }, 2 * kMostCoins),
      itemPool([this] { return Views::Make("DropItem3", pieces.Get()); }, 20) {}

Node* Drops::TakeCoin(std::string_view sprite, Vec3 position) {
  Node* coin = coinPool.Take();
  coin->Get<Image>()->SetSprite(sprite);
  coin->SetPosition(position);
  coin->SetLocalScale(0);
  return coin;
}

void Drops::ThrowCoin() {
  // Only coins that wait for Sweep count here, not those of a burst.
  if (coins.size() >= kMostCoins) return;
  Node* coin = TakeCoin("coin", boxes->Position());
  coins.push_back(coin);
  Tween::Scale(coin, 0.5f, 0.5f).Ease(Ease::OutBack);
  Vec2 way{Random::Range(-2.f, 2.f), Random::Range(-2.1f, -1.5f)};
  // This height puts the middle point exactly halfway, so the coin flies straight: a way of (1,
  // -2) passes (0.5, -1).
  Fling(coin, way, -way.y / 2);
}

void Drops::Sweep() {
  // Empties the list before the flights begin, so no coin is swept twice and new ones can be
  // thrown meanwhile.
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
  // Reads onTap at the time of the tap, so a handler that is set later also serves pieces already
  // lying there.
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
  // Wear starts from this stored landing. A way of (1, -2.5) passes (0.5, -1) and lands 2.5 below
  // the start.
  piece->Position = Fling(item->node, way, 1.5f);
  // Each throw moves the moment on: after throws at 10 and 10.4, Landed is true from 11.
  landed = Time::Game() + kLook;
}

bool Drops::Landed() const { return Time::Game() >= landed; }

Node* Drops::Take(const std::string& id) {
  auto found = std::ranges::find_if(
      items, [&](auto& item) { return item && item->EquipmentId == id; });
  if (found == items.end()) return nullptr;
  Node* node = (*found)->node;
  items.erase(found);
  // A throw that is still running would otherwise go on moving the node after its return to the
  // pool. The caller now has to return it.
  Tweens::StopAll(node);
  return node;
}

void Drops::Remove(const std::string& id) { itemPool.Return(Take(id)); }

void Drops::Sell(const std::string& id) {
  Node* item = Take(id);
  // An unknown id, such as a piece already taken, makes no sound and no burst.
  if (!item) return;
  AudioManager::Instance().PlaySound(kCoinSound, true);
  Burst(item->Position(), "coin", coinEntry.Get());
  Burst(item->Position(), "experience", expEntry.Get());
  itemPool.Return(item);
}

void Drops::Burst(Vec3 from, std::string_view sprite, Node* entry) {
  for (int i = 0; i < kBurst; ++i) {
    Node* coin = TakeCoin(sprite, from);
    // TakeCoin leaves the scale at 0, so without this line the burst would be invisible.
    coin->SetLocalScale(0.5f);
    Vec3 ground = from + Vec3(Random::Range(-0.6f, 0.6f), Random::Range(-0.1f, 0.1f));
    Vec3 top = (from + ground) * 0.5f + Vec3(0, Random::Range(0.3f, 0.6f));
    Tween::Sequence(coin)
        .Then(Tween::Path(coin, {top, ground}, 0.3f, true).Ease(Ease::Linear))
        .Wait(0.15f + 0.03f * float(i))
        .Then(Tween::Position(coin, entry->Position(), 0.35f).Ease(Ease::InCubic))
        .OnComplete([this, coin] { coinPool.Return(coin); });
  }
}

void Drops::Wear(const Ptr<EquipmentData>& piece, Node* slot) {
  Node* item = Place(*piece, piece->Position)->node;
  // A pooled node may still have the scale 0 with which an earlier Wear ended.
  item->SetLocalScale(1);
  Tween::Sequence(item)
      .Then(Tween::Position(item, slot->Position(), 0.3f))
      .Wait(0.2f)
      .Then(Tween::Scale(item, 0, 0.2f))
      .OnComplete([this, item] { itemPool.Return(item); });
}
