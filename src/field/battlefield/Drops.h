#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/Pool.h"

class DropItem2;
struct EquipmentData;

// What lies on the ground before the hero: coins that its hits have shaken out, and pieces of
// equipment that nobody has decided on.
class Drops : public Component {
  COMPONENT(Drops, Component, boxes, pieces, coinEntry, expEntry)
 public:
  Drops();
  std::function<void(const std::string& id)> onTap;

  void ThrowCoin();
  void Throw(const Ptr<EquipmentData>& piece);
  bool Landed() const;  // nothing flies, and the last piece has been seen

  void Remove(const std::string& id);
  // Leaves as coins and experience.
  void Sell(const std::string& id);
  // Flies from where it lay to the slot in which it is worn now.
  void Wear(const Ptr<EquipmentData>& piece, Node* slot);
  // Coins go to the purse.
  void Sweep();

 private:
  DropItem2* Place(EquipmentData& piece, Vec3 position);
  // Takes the piece from the ground; nullptr when it doesn't lie there.
  Node* Take(const std::string& id);

  Ref<Node> boxes, pieces;        // above which they begin to fly
  Ref<Node> coinEntry, expEntry;  // where coins and experience are counted
  Pool coinPool, itemPool;
  std::vector<Ref<Node>> coins;
  std::vector<Ref<DropItem2>> items;
  double landed = 0;
};
