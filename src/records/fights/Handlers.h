/*
 * Defines the points at which talents and dragons can step into a simulated fight. The hooks do
 * nothing by default, so a handler overrides just those it needs and must supply its id. Blows
 * calls the hit hooks on the striking fighter's handlers and passes the turn's action list, to
 * which they may append.
 */
#pragma once

#include "records/Battle.h"

struct LocalTalentData;

using BattleActions = List<Ptr<BattleDetail>>;

// What a talent does at fixed points of a simulated fight. The attacker is always its owner.
struct TalentBattleEffectBaseHandler {
  Ptr<LocalTalentData> talentData;

  // Virtual, so that a handler deleted through a pointer to this base is destroyed completely.
  virtual ~TalentBattleEffectBaseHandler() = default;
  virtual int32_t HandleTalentId() const = 0;
  // Gets no round or action list, so it can act only through the fighters themselves.
  virtual void BeforeBattleStart(BattleEntity& /*attacker*/, BattleEntity& /*attacked*/) {}
  virtual void BeforeRoundStart(BattleRound&, BattleEntity&, BattleEntity&) {}
  // Called after the critical damage has been dealt.
  virtual void OnCirticalHit(BattleActions&, BattleEntity&, BattleEntity&) {}
  // Called only when the blow has newly stunned its target.
  virtual void OnStunHit(BattleActions&, BattleEntity&, BattleEntity&) {}
  virtual void OnComboHit(BattleActions&, BattleEntity&, BattleEntity&) {}
  // Comes before the damage on a turn's opening strike but after it on counters and combos, so a
  // handler can't count on the blow being settled.
  virtual void OnAttack(BattleActions&, BattleEntity&, BattleEntity&) {}
  virtual bool IsLastingEffect() const { return false; }
  virtual int32_t EffectLayers() const { return 0; }
};

// The same for a dragon.
struct GenieBattleHandler {
  Ptr<DragonDetail> genieData;

  virtual ~GenieBattleHandler() = default;
  virtual int32_t HandleGenieId() const = 0;
  virtual void RoundStart(BattleRound&, BattleEntity& /*attacker*/, BattleEntity& /*attacked*/) {}
};

struct BattleGenie10001 : GenieBattleHandler {
  int32_t battleRound = 3, effectRound = 0, originAttack = 0;
  int32_t HandleGenieId() const override { return 10001; }
};

struct BattleGenie10002 : GenieBattleHandler {
  int32_t battleRound = 4, effectRound = 0, originDefense = 0;
  int32_t HandleGenieId() const override { return 10002; }
};

struct BattleGenie10003 : GenieBattleHandler {
  int32_t battleRound = 4, effectRound = 0, originAttack = 0;
  int32_t HandleGenieId() const override { return 10003; }
};

struct BattleGenie10004 : GenieBattleHandler {
  int32_t battleRound = 3;
  int32_t HandleGenieId() const override { return 10004; }
};

struct BattleGenie10005 : GenieBattleHandler {
  int32_t battleRound = 4, poisonRound = 0;
  int32_t HandleGenieId() const override { return 10005; }
};
