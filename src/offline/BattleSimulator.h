#pragma once

#include <functional>
#include <map>

#include "foundation/Singleton.h"
#include "records/fights/Handlers.h"

struct EggDungeonConfig;
struct GenieDungeonConfig;

// Computes fights on the device, with the battle hooks of talents and dragons. The player of the
// local data fights on the left.
class BattleSimulator : public Singleton<BattleSimulator> {
 public:
  static constexpr int32_t kSimulatedRounds = 15;
  // What a victory in the devil lair does, once.
  std::function<void()> WinAction;

  // Rebuilds the registries of hooks.
  void Init();
  // Each returns a new hook, or none when no class is registered for the id.
  Ptr<GenieBattleHandler> GetGenieBattleHandler(const Ptr<DragonDetail>& detail) const;
  Ptr<TalentBattleEffectBaseHandler> GetPlayerTalentBattleHandler(int32_t talentId) const;
  Ptr<TalentBattleEffectBaseHandler> GetTalentBattleHandler(int32_t talentId, int32_t level) const;

  Ptr<BattleData> GetBattleData(const Ptr<BattleEntity>& enemy, const std::string& name) const;
  Ptr<BattleData> GetPvPBattleData(const BattleAttributeData& enemyData,
                                   const std::string& prefabName) const;
  Ptr<BattleData> getGenieDungeonBattleData(const GenieDungeonConfig& config) const;
  Ptr<BattleData> getCurrentAdventureBattleData() const;  // none beyond the last level
  Ptr<BattleData> StartEggDungeonBattle(const EggDungeonConfig& config);
  static List<Ptr<BattleRound>> buildBattleRounds(BattleEntity& left, BattleEntity& right);

 private:
  friend class Singleton<BattleSimulator>;
  BattleSimulator() = default;

  template <class Handler>
  using Registry = std::map<int32_t, Ptr<Handler> (*)()>;
  Registry<TalentBattleEffectBaseHandler> talentHandlerTypeList;
  Registry<GenieBattleHandler> genieHandlerTypeList;
};
