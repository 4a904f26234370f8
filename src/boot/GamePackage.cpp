#include "boot/GamePackage.h"

#include "boot/records/Build.h"
#include "engine/assets/Assets.h"
#include "engine/base/Guard.h"
#include "engine/base/Texts.h"
#include "engine/ui/Views.h"

namespace {

PackageFolder kept{""};

}  // namespace

PackageFolder& GamePackage::Kept() { return kept; }

void GamePackage::Start(const std::string& shipped, const std::string& folder) {
  if (BuildSettings.resCDN.empty()) return Open(shipped);
  kept = PackageFolder(folder);
  // Where nothing can be kept, the player learns it as soon as there is a screen.
  bool isThere = Guarded("package", [&] { kept.Install(shipped); });
  Open(isThere ? folder : shipped);
}

void GamePackage::Open(const std::string& folder) {
  Views::Forget();
  Assets::Open(folder);
  Texts::SetSource([](const std::string& table) {
    return Assets::Current().Find(table) ? Assets::Read(table) : "";
  });
}
