/*
 * Stores and finds passwords through libsecret, which is loaded on first use, so the program also
 * runs without it. Both hooks do their work on a detached thread, because the library's calls
 * block. For a search, that thread shares a Search with a routine, which waits for its end and
 * calls `onFound` outside that thread.
 */
#include <dlfcn.h>
#include <libsecret/secret.h>

#include <atomic>
#include <memory>
#include <thread>

#include "engine/base/Log.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Routine.h"

namespace Platform {
namespace {

const SecretSchema* Schema() {
  static const SecretSchema schema = {
      "vale.Account",
      SECRET_SCHEMA_NONE,
      {{"service", SECRET_SCHEMA_ATTRIBUTE_STRING}, {"account", SECRET_SCHEMA_ATTRIBUTE_STRING}}};
  return &schema;
}

// A function of the password store's library. That one is loaded when it is first needed: it brings
// a dozen others along, and every start would wait for them.
template <class Function>
Function* Loaded(const char* name) {
  static void* library = dlopen("libsecret-1.so.0", RTLD_LAZY);
  return library ? reinterpret_cast<Function*>(dlsym(library, name)) : nullptr;
}

// The header gives the type and the text of the name finds the function. decltype makes no
// reference to the function itself, so the linker doesn't need the library.
#define LOADED(function) Loaded<decltype(function)>(#function)

// On a thread of its own, which nobody waits for: the system may first ask the player to unlock
// the store.
template <class Job>
void RunBeside(Job job) {
  std::thread(std::move(job)).detach();
}

struct Search {
  std::string password, problem;
  std::atomic<bool> hasEnded = false;
};

Routine ReportWhenFound(std::shared_ptr<Search> search,
                        std::function<void(const std::string&)> onFound) {
  auto hasEnded = [search] { return search->hasEnded.load(); };
  // Waits even when the search ends at once, so that `onFound` isn't called from within
  // FindPassword. The leading :: passes over Platform::NextFrame.
  co_await ::NextFrame();
  co_await ::Until(hasEnded);
  if (!search->problem.empty()) Log::Info("no password store: {}", search->problem);
  onFound(search->password);
}

}  // namespace

std::function<void(const std::string&, const std::string&, const std::string&)> KeepPassword =
    [](const std::string& service, const std::string& account, const std::string& password) {
      // Copies the strings, since the thread may outlive this call.
      RunBeside([=] {
        auto store = LOADED(secret_password_store_sync);
        if (!store) return;
        store(Schema(), SECRET_COLLECTION_DEFAULT, ("Vale: " + account).c_str(), password.c_str(),
              nullptr, nullptr, "service", service.c_str(), "account", account.c_str(), nullptr);
      });
    };

std::function<void(const std::string&, const std::string&, std::function<void(const std::string&)>)>
    FindPassword = [](const std::string& service, const std::string& account,
                      std::function<void(const std::string&)> onFound) {
      auto search = std::make_shared<Search>();
      RunBeside([=] {
        if (auto lookUp = LOADED(secret_password_lookup_sync)) {
          GError* error = nullptr;
          gchar* found = lookUp(Schema(), nullptr, &error, "service", service.c_str(), "account",
                                account.c_str(), nullptr);
          if (error) search->problem = error->message;
          // Found through the same handle: dlsym also searches the libraries that libsecret
          // brought along, and GLib is among them.
          LOADED(g_clear_error)(&error);
          if (found) search->password = found;
          LOADED(secret_password_free)(found);
        } else {
          search->problem = "its library isn't installed";
        }
        // Set last: whoever reads true also sees the strings written before, and the thread
        // touches them no more.
        search->hasEnded = true;
      });
      Routines::Start(nullptr, ReportWhenFound(search, std::move(onFound)));
    };

}  // namespace Platform
