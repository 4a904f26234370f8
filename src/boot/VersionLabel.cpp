#include "boot/ZEPController.h"
#include "engine/scene/Node.h"
#include "engine/ui/Text.h"
#include "foundation/BuildSettings.h"

namespace {

// Shows the build's version, followed by the publisher's user id after a login there.
class VersionLabel : public Component {
  COMPONENT(VersionLabel, Component)
 protected:
  void OnStart() override {
    auto* text = node->Get<Text>();
    text->SetText(VersionHelper::GetBuildVersion());
    Start(AppendUserId(text));
  }

 private:
  static Routine AppendUserId(Text* text) {
    auto isLoggedIn = [] { return bool(ZEPController::Instance().CurrentSession()); };
    co_await Until(isLoggedIn);
    text->SetText(text->GetText() + "_" + ZEPController::Instance().CurrentSession()->userId);
  }
};
COMPONENT_SOURCE(VersionLabel)

}  // namespace
