#include "boot/ZEPController.h"
#include "engine/scene/Node.h"
#include "engine/ui/Text.h"
#include "foundation/BuildSettings.h"

namespace {

// Tells which build this is, and who has logged in at the publisher.
class VersionLabel : public Component {
  COMPONENT(VersionLabel, Component)
 protected:
  void OnStart() override {
    auto* text = node->Get<Text>();
    text->SetText(VersionHelper::GetBuildVersion());
    Start(AddUser(text));
  }

 private:
  static Routine AddUser(Text* text) {
    auto known = [] { return bool(ZEPController::Instance().CurrentSession()); };
    co_await Until(known);
    text->SetText(text->GetText() + "_" + ZEPController::Instance().CurrentSession()->userId);
  }
};

}  // namespace
