#pragma once

#include "engine/ui/Element.h"
#include "engine/ui/Text.h"
#include "records/guild/HexMap.h"

// The label below a building: its owner, its dragon and its energy.
class ObjectiveDescription : public ElementHost {
  COMPONENT(ObjectiveDescription, ElementHost)
 public:
  static ObjectiveDescription* Spawn(Node* parent,
                                     const DezariDozeror::DTO::ObjectiveDescriptionData& data);
  // A maximum of 0 keeps the last one.
  void UpdateData(int32_t currentEnergy, const std::string& unionId, int32_t maxEnergy);
  void ClearOwner() { ShowOwner(""); }

 private:
  void ShowEnergy(int32_t currentEnergy);
  void ShowOwner(const std::string& unionId);

  Element<Text> guildNameTxt{this, "guildNameTxt"}, dragonNameTxt{this, "dragonNameTxt"},
      hpTxt{this, "hpTxt"};
  Element<Image> hpImg{this, "hpImg"}, guildPlate{this, "guildPlate"};
  int32_t shownEnergy = -1, _maxEnergy = 0;
  std::string ownerId;
  bool isOwnerNamed = true;
  double nextAskTime = 0;
};

// Gives each building of a status its label, and keeps the labels up to date.
class DescriptionController : public Component {
  COMPONENT(DescriptionController, Component)
 public:
  void UpdateDescription(const DezariDozeror::DTO::MapStatus& status);
  void ClearOwners();

 private:
  ObjectiveDescription* SpawnDescription(const DezariDozeror::DTO::TileDynamicData& tile);

  std::unordered_map<Cell, Ref<ObjectiveDescription>> objectiveDescriptions;
};
