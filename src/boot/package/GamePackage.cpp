/*
 * Opens asset packages and falls back when one can't be used. Start opens the shipped package and
 * sets up the download folder, so it has to come before the other functions. OpenAdopted then goes
 * on to the version adopted last, if its files are complete. TryOpen swaps packages on trial: it
 * opens the new one, makes the first screens from it, and puts the old one back if that fails.
 */
#include "boot/package/GamePackage.h"

#include <exception>

#include "boot/LoginUI.h"
#include "boot/package/BuiltinFiles.h"
#include "boot/package/LoadingWindow.h"
#include "engine/assets/Assets.h"
#include "engine/base/Log.h"
#include "engine/base/Texts.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Views.h"
#include "foundation/BuildSettings.h"

namespace {

PackageFolder downloads;
bool hasSaveFolder = false;

void OpenPackage(Package package) {
  Views::Forget();
  Assets::Open(std::move(package));
  // Looks in whichever package is open when a table is asked for. A missing table gives an empty
  // text instead of an attempt to read it.
  Texts::SetSource([](const std::string& table) {
    return Assets::Current().Find(table) ? Assets::Read(table) : "";
  });
}

// Makes the view outside the scene, to see whether it has the component that the game asks it for.
template <class Needed>
bool CanMakeView(const char* key) {
  if (!Assets::Current().Find(key)) return false;
  // The smart pointer owns the parent, so the trial view goes away with it on return.
  auto parent = Node::MakeTemplate("trial");
  Node* view = Views::Make(key, parent.get());
  return view && view->GetInChildren<Needed>();
}

bool CanShowFirstScreens() {
  return CanMakeView<Canvas>("UICanvas") && CanMakeView<LoadingWindow>("LoadingWindow") &&
         CanMakeView<LoginUI>("LoginUI");
}

}  // namespace

void GamePackage::Start(const std::string& shipped, const std::string& saveFolder) {
  StreamingAssetsHelper::Init(shipped);
  try {
    OpenPackage(Package(shipped, kBundleKey));
  } catch (const std::exception& error) {
    Log::Error("初始化资源系统失败：{}", error.what());
    throw;
  }
  Log::Info("初始化成功");
  // Has to follow OpenPackage, because the settings come out of the package.
  LoadBuildSettings();
  hasSaveFolder = !saveFolder.empty();
  downloads = PackageFolder(saveFolder, Assets::Current().Version());
}

bool GamePackage::CanUpdate() { return hasSaveFolder && !BuildSettings.ResCDNPath().empty(); }

PackageFolder& GamePackage::Downloads() { return downloads; }

void GamePackage::OpenAdopted() {
  // Bundles that the application doesn't ship may have been downloaded for its own version too.
  OpenPackage(
      downloads.MakePackage(Assets::Current().Version(), Assets::Current().SharedContents()));
  std::string version = downloads.AdoptedVersion();
  if (version == downloads.ShippedVersion()) return;
  auto manifest = downloads.ReadManifest(version);
  // The order counts: the manifest is tested before it is dereferenced, and TryOpen gets only a
  // version with no missing files.
  if (!manifest || !downloads.ListMissing(*manifest).empty() || !TryOpen(version, manifest))
    Log::Warning("Version {} of the package is unusable; going back to the shipped one", version);
}

bool GamePackage::TryOpen(const std::string& version, const SharedManifest& manifest) {
  // The open version needs no trial, and its views aren't forgotten for nothing.
  if (version == Assets::Current().Version()) return true;
  // Kept until the trial is over, because OpenPackage replaces the current package.
  Package before = Assets::Current();
  OpenPackage(downloads.MakePackage(version, manifest));
  if (CanShowFirstScreens()) return true;
  OpenPackage(std::move(before));
  return false;
}
