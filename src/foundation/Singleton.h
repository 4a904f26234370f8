#pragma once

#include <memory>

// Base of the process-wide managers: `class UIManager : public Singleton<UIManager>`. The instance
// is made on first use; its constructor is private to the manager and to this base.
template <class T>
class Singleton {
 public:
  static T& Instance() {
    if (!instance) {
      instance.reset(new T);
      // Stored first: the hook may ask for the instance.
      instance->OnSingletonInit();
    }
    return *instance;
  }
  // Forgets the instance; the next use makes a new one.
  virtual void Dispose() { instance = nullptr; }
  virtual ~Singleton() = default;

 protected:
  Singleton() = default;
  virtual void OnSingletonInit() {}

 private:
  static inline std::unique_ptr<T> instance;
};
