// Runs the game in a browser's page.

#include <emscripten.h>

#include <cstdlib>
#include <exception>
#include <memory>

#include "data/DataManager.h"
#include "driver/Application.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Delivery.h"
#include "engine/base/Texts.h"
#include "engine/platform/Platform.h"
#include "engine/platform/web/Page.h"
#include "engine/text/FontSet.h"
#include "engine/ui/Screen.h"
#include "progress/guide/GuideManager.h"
#include "records/Player.h"
#include "ui/KeyActions.h"
#include "ui/Pages.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"

extern "C" {
void WebMountPackage(const char* folder);
bool WebHasPart(const char* file, size_t start, size_t size);  // asking loads it
void WebKeepPart(const char* file, size_t start, size_t size);
char* WebAccountService();  // another one than the local server, or empty; must be freed
bool WebIsLoading();        // files that the game needs now
void WebNotePrepared();     // WebStart follows once the first files are there, too
void WebStop(const char* reason);
void WebNoteLanguage(const char* locale);
void WebShowWaiting(bool isWaiting, float unit);  // of the screen, in pixels
}

namespace {

constexpr const char* kPackage = "/package";
constexpr float kLoadingTime = 8;           // milliseconds of each frame
constexpr size_t kPictureLimit = 64 << 20;  // bytes
constexpr float kPatienceToLeave = 3;       // seconds, as in web/page/page.js

Application::Settings settings{.package = kPackage};
Application* application = nullptr;  // runs until the page is closed

// Pictures and sounds may come later than the game that needs them. It can't wait for anything
// else.
void KeepWhatCannotWait() {
  const Manifest& contents = Assets::Current().Contents();
  const Manifest::Asset* last = nullptr;
  for (auto& asset : contents.assets) {
    const bool mayComeLate = asset.kind == AssetKind::Page || asset.kind == AssetKind::Sprite ||
                             asset.kind == AssetKind::Sound;
    if (mayComeLate) continue;
    bool isSameBlock = last && last->bundle == asset.bundle && last->block == asset.block;
    last = &asset;
    if (isSameBlock) continue;
    std::string file(contents.Read(contents.bundles[asset.bundle].file));
    WebKeepPart(file.c_str(), asset.block, asset.blockSize);
  }
}

// At the next start the page loads the files of this language first.
void NoteLanguage() { WebNoteLanguage(Texts::Selected().c_str()); }

Ref<UIContext> screenToLeave;  // by the next Back; none in the main scene

void Prepare(bool isAlone) try {
  if (!isAlone) return WebStop("secondTab");
  settings.window = MakeWindow("", {});
  if (!settings.window) return WebStop("noGraphics");
  WebNotePrepared();
} catch (const std::exception& error) {
  Platform::ShowFatalError(error.what());
}

}  // namespace

extern "C" EMSCRIPTEN_KEEPALIVE void WebStart() try {
  application = new Application(std::move(settings));
  Assets::SetPictureLimit(kPictureLimit);
  KeepWhatCannotWait();
  NoteLanguage();
  Texts::Changed.Add(NoteLanguage);
  FontSet::LettersCame.Add(Pages::Outdate);  // which may have measured texts
  Page::RunFrames([] {
    if (!WebIsLoading()) application->Frame();
  });
} catch (const std::exception& error) {
  Platform::ShowFatalError(error.what());
}

// Called while pictures are coming, so that the player goes on waiting for the rest.
extern "C" EMSCRIPTEN_KEEPALIVE void WebAwaitPictures() { Assets::AwaitPictures(); }

// Called before each frame while the connection is lost, since any frame may open a screen.
extern "C" EMSCRIPTEN_KEEPALIVE void WebStopAwaitingPictures() { Assets::StopAwaitingPictures(); }

// Returns whether the page stays. A tutorial that it leaves wouldn't be played again.
extern "C" EMSCRIPTEN_KEEPALIVE bool WebGoBack() {
  if (!application) return false;
  if (KeyActions::GoBack() || GuideManager::IsGuiding()) return true;
  Toast::ShowToast(Localize("Common/press_again_to_leave"), kPatienceToLeave);
  screenToLeave = UIManager::Instance().TopScreen();
  return false;
}

// Returns whether something has opened since, which the next Back is meant for.
extern "C" EMSCRIPTEN_KEEPALIVE bool WebNeedsBack() {
  auto* top = UIManager::Instance().TopScreen();
  return (top && !(screenToLeave == top)) || GuideManager::IsGuiding();
}

extern "C" EMSCRIPTEN_KEEPALIVE bool WebHasCharacter() {
  return application && DataManager::Instance().ServerData && Player().IsRoleInit;
}

int main() {
  WebMountPackage(kPackage);
  Assets::IsDelivered = [](const std::string& file, size_t start, size_t size) {
    return WebHasPart(file.c_str(), start, size);
  };
  Assets::OnWait = [](bool isWaiting) {
    WebShowWaiting(isWaiting, Screen::PixelScale());
    // Before the first picture no frame is too long.
    if (!isWaiting) Assets::SetBudget(kLoadingTime);
  };
  std::unique_ptr<char, decltype(&std::free)> account(WebAccountService(), std::free);
  settings.account = account.get();
  settings.save = Platform::DataFolder();
  Page::OpenSaves(settings.save.c_str(), Prepare);
}
