#include "driver/Gallery.h"
#include "driver/Sight.h"
#include "driver/guided/Cues.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/Views.h"
#include "tests/Fixture.h"
#include "ui/UIManager.h"

// A gold button does something. One that needs a text is grey until that is written.

namespace {

struct EmptyFieldsTest : VeteranTest {
  static bool HasField(const ComponentClass& screen) {
    std::unique_ptr<Component> made(screen.make());
    Node* view = Views::Make(dynamic_cast<UIContext&>(*made).Row().AssetKey);
    bool hasField = view && view->GetInChildren<TextInput>();
    if (view) view->Destroy();
    return hasField;
  }

  // Returns the paths of those that do nothing, apart from what they say.
  std::vector<std::string> TapGoldButtons(const Ref<UIContext>& screen) {
    std::vector<std::string> idle;
    for (Ref<Node> button : FindControls(*screen->node)) {
      if (!button || !Cues::IsGoldButton(*button)) continue;
      auto point = Cues::FindPointToTap(*button);
      if (!point) continue;
      std::string path = PathOf(*button);
      size_t sent = Pilot().CountCommands();
      auto open = UIManager::Instance().Contexts();
      Pilot().Touch(*point);
      Pass(0.3);
      if (Pilot().CountCommands() == sent && UIManager::Instance().Contexts() == open)
        idle.push_back(path);
      if (!screen) break;
    }
    return idle;
  }
};

TEST_F(EmptyFieldsTest, LeaveNoGoldButtonThatDoesNothing) {
  std::set<std::string> tried;
  for (auto* screen : Gallery::Screens()) {
    if (Gallery::FeatureOf(*screen).empty() || !HasField(*screen)) continue;
    Gallery::Open(Pilot(), *screen, [&](const std::string&) {
      Ref<UIContext> open = UIManager::Instance().Find(std::string(screen->name));
      std::vector<Ref<TextInput>> fields;
      open->node->EachInChildren<TextInput>([&](TextInput* each) { fields.push_back(each); });
      for (auto& field : fields) {
        if (!field || !field->Active()) continue;
        std::string text = field->GetText();
        field->SetText("");
        Pass(1);  // until the screen takes taps
        tried.emplace(screen->name);
        EXPECT_THAT(TapGoldButtons(open), testing::IsEmpty()) << "without " << PathOf(*field->node);
        if (field) field->SetText(text);
      }
    });
  }
  EXPECT_GE(tried.size(), 7u);
}

}  // namespace
