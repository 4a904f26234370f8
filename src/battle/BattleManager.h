#pragma once

#include <functional>
#include <map>

#include "engine/base/EventBus.h"
#include "foundation/Singleton.h"
#include "records/fights/Handlers.h"

struct EggDungeonConfig;
struct GenieDungeonConfig;

// A fight of the campaign is over, and so are the screens of its result.
EVENT(EVENT_CAMPAIGN_GOES_ON)

// The in-battle flag, the battle hooks of talents and dragons, and a simulator of fights on the
// device. The fights that players watch come from the server.
class BattleManager : public Singleton<BattleManager> {
 public:
  bool isInBattle = false;
  // What a victory in the simulated devil lair does, once.
  std::function<void()> WinAction;

  // Rebuilds the registries of hooks.
  void Init();
  void BattleStart() { isInBattle = true; }
  void BattleEnd() { isInBattle = false; }
  bool IsInBattle() const { return isInBattle; }
  // Lets the campaign's chapter map go on to the current level, if that map is open.
  void StartAdventureBattle();

  // Each returns a new hook, or none when no class is registered for the id.
  Ptr<GenieBattleHandler> GetGenieBattleHandler(const Ptr<DragonDetail>& detail) const;
  Ptr<TalentBattleEffectBaseHandler> GetPlayerTalentBattleHandler(int32_t talentId) const;
  Ptr<TalentBattleEffectBaseHandler> GetTalentBattleHandler(int32_t talentId, int32_t level) const;

  // The simulator. The player of the local data fights on the left.
  static constexpr int32_t kSimulatedRounds = 15;
  Ptr<BattleData> GetBattleData(const Ptr<BattleEntity>& enemy, const std::string& name) const;
  Ptr<BattleData> GetPvPBattleData(const BattleAttributeData& enemyData,
                                   const std::string& prefabName) const;
  Ptr<BattleData> getGenieDungeonBattleData(const GenieDungeonConfig& config) const;
  Ptr<BattleData> getCurrentAdventureBattleData() const;  // none beyond the last level
  Ptr<BattleData> StartEggDungeonBattle(const EggDungeonConfig& config);
  static List<Ptr<BattleRound>> buildBattleRounds(BattleEntity& left, BattleEntity& right);

 private:
  friend class Singleton<BattleManager>;
  BattleManager() = default;

  template <class Handler>
  using Registry = std::map<int32_t, Ptr<Handler> (*)()>;
  Registry<TalentBattleEffectBaseHandler> talentHandlerTypeList;
  Registry<GenieBattleHandler> genieHandlerTypeList;
};
