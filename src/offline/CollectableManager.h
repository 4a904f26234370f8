#pragma once

#include <map>
#include <string>

#include "engine/scene/Node.h"
#include "foundation/Singleton.h"

struct CollectablePropsData;

// Moves one running slot every frame, and settles it when it reaches an end.
class CollectablePropsHandler : public Component {
  COMPONENT(CollectablePropsHandler, Component)
 public:
  Ptr<CollectablePropsData> data;

 private:
  void OnStart() override;
  void OnFrame() override;
  void Finish(int32_t sailors);
  Routine RemoveSoon();
};

// A tug of war like the bay's that needs no server: the local user pulls slots of test users, and
// all of it is saved on the device.
class CollectableManager : public Singleton<CollectableManager> {
 public:
  // Gives every saved running slot a handler, in place of those of an earlier call.
  void Init();
  void AddCollectableProps(const Ptr<CollectablePropsData>& slot);
  void RemoveCollectableProps(const Ptr<CollectablePropsData>& slot);
  void CommitCollectableProps(Ptr<CollectablePropsData> slot, int32_t staffCount);
  void RecallCollectableProps(Ptr<CollectablePropsData> slot);

 private:
  friend class Singleton<CollectableManager>;
  CollectableManager() = default;

  Ref<Node> collectableRoot;
  std::map<std::string, Ref<CollectablePropsHandler>> currentCollectableList;  // by slot id
};
