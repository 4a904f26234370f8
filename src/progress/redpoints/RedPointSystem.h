#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Signal.h"
#include "engine/scene/Routine.h"
#include "foundation/Singleton.h"
#include "progress/RedPointConst.h"

// Counts the things that wait for the player. A node with children holds the sum of theirs.
class RedPointNode {
 public:
  explicit RedPointNode(std::string name) : nodeName(std::move(name)) {}

  int32_t PointNum() const { return pointNum; }
  bool IsLeafNode() const { return dicChilds.empty(); }
  // Only a leaf takes a count. Its listeners hear of every write, those above only of a change.
  void SetRedPointNum(int32_t count);
  void AddChild(RedPointNode& child);

  const std::string nodeName;
  Signal<int32_t> onNumChangeAction;

 private:
  void ChangeRedPointNum();

  RedPointNode* parentNode = nullptr;
  std::map<std::string_view, RedPointNode*> dicChilds;
  int32_t pointNum = 0;
};

// The rules by which one feature counts its nodes.
class IRedPointLogic {
 public:
  virtual ~IRedPointLogic() = default;
  virtual void Init() = 0;        // whenever the player's whole state has arrived, and each 10 min
  virtual void InitEvents() = 0;  // at the start and after each change of server
  virtual void DoUpdate() = 0;    // each frame
  virtual void Reset() = 0;       // forgets the player at a change of server
};

// The tree of red points. A node hangs under the one whose name is its own up to the last "_".
class RedPointSystem : public Singleton<RedPointSystem> {
 public:
  static constexpr char SPLIT_KEY = '_';
  static std::string NameOf(RedPointConst point);
  // The name of a node that is added below a fixed one, for a row of a table.
  static std::string NameOf(RedPointConst parent, int32_t id);

  RedPointNode* GetNode(std::string_view name);
  const std::map<std::string_view, RedPointNode*>& GetRootNodeDic() const { return rootNodeDic; }
  std::set<std::string_view> LitLeaves() const;
  void AddRedPointNode(const std::string& name);
  void SetRedPointNum(std::string_view name, int32_t count);
  void SetRedPointNum(RedPointConst point, int32_t count);
  void ClearRedPoint();

  // Returns the id by which the listener is removed. An unknown name is ignored.
  int AddListener(std::string_view name, Signal<int32_t>::Handler listener);
  void RemoveLisnener(std::string_view name, int listener);

  // Takes the logics over and subscribes their events.
  void AddLogics(std::vector<std::unique_ptr<IRedPointLogic>> logics);
  bool HasLogics() const { return !logicList.empty(); }
  void DoUpdate();
  // Has all logics count anew.
  void InitLogic();
  // Whether a day has begun for which nothing has been counted yet.
  bool AwaitsNewDay() const { return countingAnew.Running(); }

 private:
  friend class Singleton<RedPointSystem>;
  RedPointSystem();

  void BeginPeriod();
  void CountAnewInTime();
  void AwaitNewDay();
  Routine CountAnewSoon();
  void ChangeServer();

  std::map<std::string, RedPointNode, std::less<>> nodeDic;
  std::map<std::string_view, RedPointNode*> rootNodeDic;
  std::map<RedPointConst, RedPointNode*> fixedNodes;
  std::vector<std::unique_ptr<IRedPointLogic>> logicList;
  RoutineHandle countingAnew;
  double countedAt = 0;  // game time
};
