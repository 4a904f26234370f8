/*
 * Edits the settings of the automatic mode. Each dropdown saves its own choice as soon as it
 * changes, while the two buttons store the switch and then announce it, and this screen redraws
 * itself from that announcement.
 */
#include "features/tower/DungeonBuffPresetUIView.h"

#include <set>

#include "engine/ui/Dropdown.h"
#include "features/tower/BuffCells.h"
#include "features/tower/TowerEvents.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Campaign.h"
#include "foundation/utils/Localize.h"

SCREEN_SOURCE(DungeonBuffPresetUI)

namespace {

// A saved preference is an index into this list, so its order matters. Entry 0 is "any"; each
// further kind is named after its first row. Rows of the types 2, 2, 5 give three options, and
// index 2 means type 5.
std::vector<std::string> PreferenceOptions() {
  std::vector<std::string> options{Localize("CharacterAttributes/any")};
  std::set<int32_t> kinds;
  for (auto& row : ConfigManager::Instance().GetList<DungeonTowerBuffConfig>())
    if (kinds.insert(row->BuffType).second) options.push_back(BuffNameOf(row->Id));
  return options;
}

}  // namespace

void DungeonBuffPresetUIView::OnStart() {
  std::vector<std::string> options = PreferenceOptions();
  for (int32_t index = 0; index < DungeonData::kPreferences; ++index) {
    auto* box = node->Find(Format("Dropdown{0}", index))->Get<Dropdown>();
    box->SetOptions(options);
    box->SetIndexSilently(DungeonData::GetSettingValue(index));
    box->OnChange([index](int32_t value) { DungeonData::SaveSettingValue(index, value); });
  }
  StartBtn->OnClick([this] { SwitchAutoMode(true); });
  EndBtn->OnClick([this] { SwitchAutoMode(false); });
  Shows(GameEventDef::EVENT_DUNGEON_AUTO_CHANGE, [this] { ShowAutoMode(); });
}

void DungeonBuffPresetUIView::SwitchAutoMode(bool isOn) {
  // Stored before the event, because ShowAutoMode reads the setting back.
  DungeonData::SetDungeonAutoEnable(isOn);
  Events.Raise(GameEventDef::EVENT_DUNGEON_AUTO_CHANGE, isOn);
}

void DungeonBuffPresetUIView::ShowAutoMode() {
  StartBtn->node->SetActive(!DungeonData::IsDungeonAutoEnable());
  EndBtn->node->SetActive(DungeonData::IsDungeonAutoEnable());
}
