/*
 * Loads the module beside the program's own file on the first call and keeps its shaper for all
 * later ones.
 */
#include "engine/text/Shaper.h"

#include <dlfcn.h>

#include <filesystem>

#include "engine/base/Log.h"

Shaper* Shaper::Get() {
  // A failed load is kept too, so it is logged once.
  static Shaper* shaper = []() -> Shaper* {
    auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    void* module = dlopen((folder / "shaper.so").c_str(), RTLD_LAZY);
    if (!module) {
      Log::Warning("letters stand by themselves: {}", dlerror());
      return nullptr;
    }
    return reinterpret_cast<Shaper* (*)()>(dlsym(module, "MakeShaper"))();
  }();
  return shaper;
}
