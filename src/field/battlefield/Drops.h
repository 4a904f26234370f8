#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/base/Shared.h"
#include "engine/scene/Component.h"
#include "engine/scene/Pool.h"

class DropItem2;
struct EquipmentData;

namespace Battlefield {

// What lies on the ground before the hero: coins that hits have shaken out, and the pending pieces
// of equipment.
class Drops : public Component {
  COMPONENT(Drops, Component, boxes, pieces, coinEntry, expEntry)
 public:
  using Pieces = List<Ptr<EquipmentData>>;

  Drops();
  std::function<void(const std::string& id)> onTap;

  void ThrowCoin();
  // Lets all coins fly to the gold counter.
  void SweepCoins();

  // Throws those of the pieces that aren't on the ground yet, and removes all others from it.
  void ShowPieces(const Pieces& pending);
  // Whether all of them lie on the ground, and have done so long enough to be seen.
  bool HaveLanded(const Pieces& pending) const;
  void RemovePiece(const std::string& id);
  // Turns a piece into coins and experience.
  void BurstPiece(const std::string& id);
  void FlyToSlot(EquipmentData& piece, Node* slot);

 private:
  DropItem2* FindItem(const std::string& id) const;
  void ThrowPiece(EquipmentData& piece);
  void FillItem(DropItem2& item, EquipmentData& piece);
  // Takes a piece off the ground. Returns nullptr when it doesn't lie there.
  Node* PickUp(const std::string& id);

  Ref<Node> boxes, pieces;        // the parents of coins and of pieces, where their flights begin
  Ref<Node> coinEntry, expEntry;  // where coins and experience are counted
  Pool coinPool, itemPool;
  std::vector<Ref<Node>> coins;
  std::vector<Ref<DropItem2>> items;
  double settleTime = 0;
  Vec3 lastPlace;  // of the last piece that was picked up
};

}  // namespace Battlefield
