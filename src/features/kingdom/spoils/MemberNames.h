#pragma once

#include <functional>
#include <map>
#include <optional>

#include "engine/scene/Component.h"

// The names of the guild members that a screen lists, each asked for once. It stands on a node
// above the rows, which are reused and would otherwise ask whenever they scroll or change places.
class MemberNames : public Component {
  COMPONENT(MemberNames, Component)
 public:
  using OnName = std::function<void(const std::string& literalName)>;

  // Calls back at once if the name is known, and never without an answer: then the next request
  // asks again. A row's new request replaces its earlier one.
  static void Request(Component* row, const std::string& roleId, OnName onName);

 private:
  struct Waiter {
    Ref<Component> row;
    std::string roleId;
    OnName onName;
  };
  void Store(const std::string& roleId, const std::string& name);

  std::map<std::string, std::optional<std::string>> names;  // none while the request runs
  std::vector<Waiter> waiters;
};
