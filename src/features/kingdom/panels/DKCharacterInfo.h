#pragma once

#include "engine/ui/Element.h"
#include "engine/ui/Text.h"

// The player's guild and buffs on the battle map. "buffsOn" and "buffsOff" have a child for each
// buff id, of which the one or the other shows.
class DKCharacterInfo : public ElementHost {
  COMPONENT(DKCharacterInfo, ElementHost)
 public:
  void ActiveBuff(const List<int32_t>& currentBuffs);
  // A guild has another colour in each round.
  void ShowGuildColour();

 protected:
  void OnStart() override;

 private:
  Element<Node> buffsOn{this, "buffsOn"}, buffsOff{this, "buffsOff"};
  Element<Text> unionName{this, "unionName"};
  Element<Image> ownColour{this, "OwnColour"};
};
