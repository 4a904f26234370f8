#pragma once

#include <functional>

#include "engine/ui/Button.h"
#include "engine/ui/Element.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/Toggle.h"

// Chooses the level that a guild demands, and whether it admits without a review. View files write
// <JoinSettings/>.
class GuildJoinSettings : public ElementHost {
  COMPONENT(GuildJoinSettings, ElementHost)
 public:
  struct Settings {
    int32_t minLevel = 1;
    bool isAutoJoin = true;
    bool operator==(const Settings&) const = default;
  };

  // Is asked before each change. After a no the controls show the settings as they were.
  std::function<bool()> mayChange;
  std::function<void()> onChange;

  const Settings& Value() const { return value; }
  void Show(Settings settings);

 protected:
  void OnBind() override;

 private:
  bool CheckPermission();
  void ChangeLevel(int64_t level);
  void ChangeRule(bool isAutoJoin);
  void Change(Settings settings);

  Settings value;

  Element<Button> AddMinLevelBtn{this, "AddMinLevelBtn"},
      ReduceMinLevelBtn{this, "ReduceMinLevelBtn"};
  Element<TextInput> UnionLevelInputField{this, "UnionLevelInputField"};
  Element<Text> MinLevelCountText{this, "MinLevelCountText"};
  Element<Toggle> AutoJoinSelect{this, "AutoJoinSelect"},
      NeedReviewSelect{this, "NeedReviewSelect"};
};
