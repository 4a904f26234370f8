#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Component.h"

// One step of a loader's queue. The plain step waits a frame.
class LoadObject {
 public:
  explicit LoadObject(std::string key) : key(std::move(key)) {}
  virtual ~LoadObject() = default;
  virtual Routine ReadData();

 protected:
  const std::string key;
};

// Reads the configuration table of this name.
class LoadConfigObject : public LoadObject {
 public:
  using LoadObject::LoadObject;
  Routine ReadData() override;
};

// Reads a view, so that it is cached when its screen first opens.
class LoadUIAssetConfigObject : public LoadObject {
 public:
  using LoadObject::LoadObject;
  Routine ReadData() override;
};

// Runs steps one after the other, in a routine of the component that owns it.
class ResLoader {
 public:
  std::function<void()> OnStart, OnComplete;
  std::function<void(int done, int total)> OnLoading;  // after each step
  bool IsDone = false;

  explicit ResLoader(Component* owner) : owner(owner) {}

  void AddObject(std::string key) { AddObject(std::make_unique<LoadObject>(std::move(key))); }
  void AddObject(std::unique_ptr<LoadObject> step) { steps.push_back(std::move(step)); }
  // Also stops a queue that is running.
  void Clear();
  void StartQueue();

 private:
  Routine RunSteps(int total);

  Component* owner;
  std::vector<std::shared_ptr<LoadObject>> steps;
  RoutineHandle running;
};
