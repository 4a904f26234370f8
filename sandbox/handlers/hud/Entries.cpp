#include "foundation/ConfigManager.h"
#include "foundation/config/Campaign.h"
#include "records/Common.h"
#include "records/Player.h"
#include "records/guild/Guild.h"
#include "records/modes/Campaign.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Guilds.h"

// What the main screen asks before it opens a feature.
namespace Sandbox {
namespace {

constexpr int32_t kFirstAdventureLevel = 10001;

Arrival startAdventure([](Player& player) {
  auto& levelId = player.data.GameData->AdventureLevelId;
  if (levelId == 0) levelId = kFirstAdventureLevel;
});

Veteran advanceAdventure([](Player& player) {
  player.data.GameData->AdventureLevelId =
      ConfigManager::Instance().GetLastConfig<AdventureLevelConfig>()->Id;
});

Command getAdventureLevelInfo("GetAdventureLevelInfo", [](Player& player) {
  int32_t levelId = player.data.GameData->AdventureLevelId;
  auto row = ConfigManager::Instance().Get<AdventureLevelConfig>(levelId);
  if (!row) throw Refusal("No subsequent levels");
  AdventureLevelInfo level;
  level.LevelId = levelId;
  level.MonsterAttribute = New<AttributeInfo>();
  auto& monster = *level.MonsterAttribute;
  monster.Attack = row->Attack;
  monster.Hp = row->Hp;
  monster.Defense = row->Defense;
  monster.Speed = row->Speed;
  monster.BattleValue = row->Power;
  for (size_t i = 0; i < row->RewardItem.size(); ++i)
    level.Rewards[row->RewardItem[i]] = row->ItemCount[i];
  return level;
});

Command getSelfUnionData("GetSelfUnionData", [](Player& player) { return GuildOf(player); });

// The claimed days and today's index. This server holds no check-in, so none is due.
Command get7thStatus("Get7thStatus", [](Player&) { return List<std::string>{"0", "0"}; });

}  // namespace
}  // namespace Sandbox
