#pragma once

#include <memory>
#include <vector>

namespace Singletons {

inline std::vector<void (*)()> disposers;  // one for each instance that was made

// Disposes of every manager, the youngest first.
inline void DisposeAll() {
  while (!disposers.empty()) {
    auto dispose = disposers.back();
    disposers.pop_back();
    dispose();
  }
}

}  // namespace Singletons

// Base of the process-wide managers: `class UIManager : public Singleton<UIManager>`. The instance
// is made on first use; its constructor is private to the manager and to this base.
template <class T>
class Singleton {
 public:
  static T& Instance() {
    if (!instance) {
      instance.reset(new T);
      Singletons::disposers.push_back([] {
        if (Singleton* living = instance.get()) living->Dispose();
      });
      // Stored first: the hook may ask for the instance.
      instance->OnSingletonInit();
    }
    return *instance;
  }
  // Forgets the instance; the next use makes a new one. The old one is not deleted, because its
  // handlers, callbacks and routines may still be called.
  virtual void Dispose() {
    static auto& forgotten = *new std::vector<std::unique_ptr<T>>;
    if (instance) forgotten.push_back(std::move(instance));
  }
  virtual ~Singleton() = default;

 protected:
  Singleton() = default;
  virtual void OnSingletonInit() {}

 private:
  static inline std::unique_ptr<T> instance;
};
