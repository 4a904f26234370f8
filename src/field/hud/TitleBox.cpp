/*
 * Gives a title an optional help button. The configured id decides at the start whether the button
 * appears, and a tap opens a dialog with the texts that belong to that id.
 */
#include "engine/ui/Button.h"
#include "foundation/config/Hero.h"
#include "foundation/utils/Lookups.h"
#include "records/Lookup.h"
#include "ui/UIManager.h"
#include "ui/common/DialogIntroductionUIView.h"

namespace {

// A title with a button that explains the screen.
class TitleBox : public ElementHost {
  COMPONENT(TitleBox, ElementHost, DescriptionConfigId)
 protected:
  void OnStart() override {
    // Ids start at 1, so a title that keeps the default of 0 has no button.
    if (DescriptionConfigId < 1) return DescriBtn->node->SetActive(false);
    if (!Lookup<GameLevelDescriptionContentConfig>(DescriptionConfigId)) return;
    DescriBtn->node->SetActive(true);
    // The id is copied into the handler, while the texts are looked up at each tap.
    DescriBtn->OnClick([id = DescriptionConfigId] {
      std::string content = Utils::TextOf("GameLevelDescContent", id, "_game_level_desc");
      std::string title = Utils::TextOf("GameLevelDescContent", id, "game_level_title");
      UIManager::Instance().Open<DialogIntroductionUIContext>(content, title);
    });
  }

 private:
  int32_t DescriptionConfigId = 0;
  Element<Button> DescriBtn{this, "DescriBtn"};
};
COMPONENT_SOURCE(TitleBox)

}  // namespace
