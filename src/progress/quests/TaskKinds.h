#pragma once

#include <string>

#include "foundation/config/Enums.h"

class BaseTaskHandler;

// What one kind of quest does differently from the others.
struct TaskKind {
  // The kind's entry of the texts "TaskConfig", filled with the required value.
  static std::string DescribeByValue(const BaseTaskHandler& handler);

  TaskTypeEnum type;
  std::string (*describe)(const BaseTaskHandler&) = DescribeByValue;
  bool isSingleStep = false;      // the required value is an id, so progress is 0 or 1 of 1
  bool isDoneByAutoMode = false;  // no guide is needed while the forge works by itself
  void (*action)() = nullptr;     // in place of the guide
  // The type whose guide the action follows, if that isn't always the kind's own.
  TaskTypeEnum (*guide)() = nullptr;
};

// Returns none for a type that the client can neither show nor lead to.
const TaskKind* FindTaskKind(TaskTypeEnum type);
