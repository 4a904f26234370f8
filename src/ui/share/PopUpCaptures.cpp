/*
 * Photographs a card and passes the picture on. Capture starts a coroutine that waits for the end
 * of the frame, saves the picture and hides the card. The file then goes to the platform's share
 * function or, where there is none, the player is told its path.
 */
#include "ui/share/PopUpCaptures.h"

#include <filesystem>
#include <system_error>

#include "engine/base/Calendar.h"
#include "engine/base/Log.h"
#include "engine/base/Preferences.h"
#include "engine/base/Texts.h"
#include "engine/platform/Platform.h"
#include "engine/render/Picture.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Screen.h"
#include "foundation/BuildSettings.h"
#include "ui/common/Toast.h"
#include "ui/support/UGUITool.h"

COMPONENT_SOURCE(PopUpCaptures)

namespace {

// Among the player's own pictures each has a name of its own.
std::string PlaceOfPicture() {
  // Without a shared folder every capture uses this one path.
  if (Platform::SharedPictures.empty()) return Preferences::Folder() + "/popup_screenshot.png";
  std::error_code ignored;  // a folder that can't be made shows when the picture is saved
  std::filesystem::create_directories(Platform::SharedPictures, ignored);
  // The time is written with dots, as Windows allows no colon in a file name.
  std::string time = Calendar::Print(Calendar::Now(), "yyyy-MM-dd HH.mm.ss");
  return Platform::SharedPictures + "/Vale " + time + ".png";
}

}  // namespace

void PopUpCaptures::Capture(const std::string& desc) { Start(CaptureAndShare(desc)); }

Routine PopUpCaptures::CaptureAndShare(std::string desc) {
  co_await EndOfFrame();
  std::string path = SaveScreenshot();
  // Comes after the picture, which would otherwise lack the card.
  node->SetActive(false);
  if (Platform::Share) {
    Platform::Share({desc, path, BuildSettings.storeUrl},
                    [self = Ref<PopUpCaptures>(this)](const std::string& result) {
                      if (self) self->isShared = result;
                    });
  } else if (!path.empty()) {
    isShared = "Saved";
    Toast::ShowToast(Localize("Share/saved", Texts::Literal(path)), 3);
  }
}

std::string PopUpCaptures::SaveScreenshot() const {
  Renderer* renderer = Display::GetRenderer();
  if (!renderer || Preferences::Folder().empty()) return "";

  // Only the size of the card's rectangle counts; its place is replaced by the middle of the
  // screen, so the card has to be centred. A width of 800 on a screen of 1920 starts at 560.
  Rect area = UGUITool::GetScreenRect(captureArea.Get());
  area.x = (Screen::Size().x - area.width) / 2;
  area.y = (Screen::Size().y - area.height) / 2;
  Display::Capture(*renderer);
  Pixels picture = renderer->Read(area);

  std::string path = PlaceOfPicture();
  if (!SavePng(picture, path, false)) return "";
  Log::Info("Screenshot saved to: {}", path);
  return path;
}
