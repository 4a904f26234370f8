#pragma once

#include <optional>
#include <set>

#include "battle/bodies/HeroSwings.h"
#include "engine/anim/Particles.h"
#include "engine/platform/Platform.h"
#include "engine/ui/Button.h"
#include "field/battlefield/Drops.h"
#include "field/battlefield/FieldMonster.h"
#include "field/battlefield/Landscapes.h"
#include "field/battlefield/MonsterTrail.h"
#include "ui/UIContext.h"

struct EquipmentData;

// The battlefield. The hero faces one monster after the other, and every kill makes the forge draw
// equipment. A drawn piece is pending until it is equipped or sold. Three routines run side by
// side: the fight, the question about a pending piece, and the automatic mode. None waits for the
// player.
class BuildEquipment : public UIView {
  COMPONENT(BuildEquipment, UIView, slots)
 public:
  // The kind of enemy. A draw sends its number to the server.
  enum class Challenge : int32_t { None, Devil, SpecialBoss };

  bool isAutoOpen() const { return autoMode.Running(); }
  bool FacesBoss() const { return challenge != Challenge::None || !summoned.empty(); }
  // So many pieces wait for the player that the automatic mode finds no more.
  bool IsAutoModeResting() const;
  // Switches the automatic mode on, if the feature is unlocked.
  void ChestAutoAutoOpen();
  void eggAutoStop();
  // Ends the hero's swings. The automatic mode goes on by itself when the flight is over.
  void RestDuringFlight();
  // Presents a senior monster as soon as no piece of equipment is waiting for a decision.
  void openNewMonsterPreview(int32_t monsterId);

 protected:
  void OnStart() override;
  void OnLateFrame() override;

 private:
  using Pieces = List<Ptr<EquipmentData>>;
  enum class RewardScreen { None, Boss, Flight };

  void SubscribeToEvents();
  void ConnectButtons();
  void ResetDailyOffers();

  // The fight.
  Routine FightMonsters();
  bool FightsBeforePieces() const;
  Routine AnnounceBoss();
  FieldMonster::Look NextMonsterLook() const;
  void OnHit();
  int64_t RollDamage();
  void SummonBoss(Challenge boss);
  bool IsBossDue() const;

  // The hero.
  void OnTap();
  void Strike();
  bool HasStamina() const;
  float AutoSpeed() const;
  void StartSpeedBuff();

  // The draw.
  Routine AwaitSafeDraw();
  Routine DrawForKill();
  Routine DrawForSpecialBoss();
  static void KeepSpecialBossUntil(int64_t kill);
  Routine DrawForFlight();
  void SendDraw(int32_t count, Challenge killed, int32_t type,
                std::function<void(const Pieces&)> onReply,
                std::function<void(int32_t, const std::string&)> onError);
  Routine PresentDraw(Pieces pieces, RewardScreen rewardScreen);

  // The pending pieces.
  Pieces PendingPieces() const;
  Pieces DrawnPieces() const;
  bool MustDecideFirst() const;
  Ptr<EquipmentData> FindPieceToAskAbout() const;
  Routine AskEquipOrSell();
  void OpenCompareDialog(const std::string& id);
  void PutOffPendingPieces();
  void AskAboutAllPieces();
  bool HaveDropsSettled() const;
  Routine PresentMonster(int32_t monsterId);

  // The automatic mode.
  void OnAutoButton();
  void StrikeOnce();
  bool IsMonsterDue() const;
  Routine RunAutoMode();
  Routine SortLastPieces();
  Routine ExplainRest();
  Routine OfferStamina();
  void SellUnwantedPieces();
  bool IsLeftToPlayer(const EquipmentData& piece) const;
  bool IsSortedOut(const EquipmentData& piece) const;
  int64_t GainOfRivals(const EquipmentData& piece) const;
  void ShowPiecesToWearToo();
  Pieces PiecesToWearWith(const EquipmentData& compared) const;

  Element<Button> strikeBtn{this, "Egg"}, fieldArea{this, "StrikeArea"},
      autoBtn{this, "ChestAutoOpenBtn"}, forgeBtn{this, "EggLevelUpgradeBtn"};
  Element<FieldMonster> monster{this, "Monster"};
  Element<HeroSwings> hero{this, "hero"};
  Element<Landscapes> landscapes{this, "Landscapes"};
  Element<Battlefield::Drops> drops{this, "Drops"};
  Element<ParticleSystem> speedBuff{this, "speedBuff"};
  Element<SkeletonGraphic> bossComing{this, "bossComing"};
  Element<Node> warning{this, "warning"};
  std::vector<Ref<Node>> slots;  // where equipped pieces fly to

  int32_t openDay = 0;  // of the server, when the daily offers were last reset
  MonsterTrail trail;
  Challenge challenge = Challenge::None;  // of the enemy on the field
  int32_t buffOfKill = 0;                 // the special buff that has felled it
  std::vector<Challenge> summoned;        // bosses that come next, in this order
  float defaultFightSpeed = 1;
  RoutineHandle draw;  // for the last kill
  RoutineHandle question, autoMode, lastSale, speedBuffEnd;
  Ref<UIContext> compareDialog;
  std::string comparedId;  // of the piece that the dialog shows
  // The ids of pieces that wait until the player taps them or starts the automatic mode.
  std::set<std::string> putOff;
  bool isPlayerBusy = false;             // he has closed a question of the automatic mode
  std::set<std::string> onRewardScreen;  // those that drop when their reward screen has closed
  bool awaitsSpoils = false;             // of a flight
  std::optional<Platform::WakeLock> wakeLock;
};
