#pragma once

#include "engine/anim/Particles.h"
#include "field/battlefield/Drops.h"
#include "field/battlefield/FieldMonster.h"
#include "field/battlefield/Landscapes.h"
#include "field/battlefield/MonsterTrail.h"
#include "field/battlefield/Swings.h"
#include "ui/UIContext.h"

struct EquipmentData;

// The battlefield. The hero faces one monster after the other, every kill makes the forge draw, and
// what it has drawn is worn or sold. Three things go on side by side: the fight, the questions
// about pieces that nobody has decided on, and the automatic mode, which plays in the player's
// place.
class BuildEquipment : public UIView {
  COMPONENT(BuildEquipment, UIView, slots, warning)
 public:
  // What the server is told about the fallen.
  enum class Challenge : int32_t { None, Devil, SpecialBoss };

  bool Invoke(std::string_view operation, std::string_view argument) override;
  bool IsAutoOpen() const { return automatic.Running(); }

 protected:
  void OnStart() override;

 private:
  void Subscribe();
  void StartDay();

  // The fight.
  Routine Fight();
  FieldMonster::Look Newcomer() const;
  void OnHit();
  int64_t Damage();
  void Summon(Challenge boss);
  bool IsBossDue() const;

  // The hero's side.
  void Tap();
  void Strike();
  bool HasStrength() const;
  float Pace() const;
  void UpdateSpeedBuff();

  // What the forge draws.
  Routine Draw();
  Routine Receive(List<Ptr<EquipmentData>> pieces, const char* rewardScreen);
  void Command(int32_t count, Challenge fallen, int32_t type,
               std::function<void(const List<Ptr<EquipmentData>>&)> onReply,
               std::function<void(int32_t, const std::string&)> onError = {});

  // What becomes of it.
  List<Ptr<EquipmentData>> Pending() const;
  void AskAboutPending();
  Routine Questions();
  Routine Ask(Ptr<EquipmentData> piece);
  void OpenQuestion(const Ptr<EquipmentData>& piece);
  bool IsElsewhere() const;

  // The automatic mode.
  void PressAutoButton();
  void StartAuto();
  void StopAuto();
  Routine PlayByItself();
  Routine Sort();

  Element<FieldMonster> monster{this, "Monster"};
  Element<Swings> hero{this, "hero"};
  Element<Landscapes> landscapes{this, "Landscapes"};
  Element<Drops> drops{this, "Drops"};
  Element<ParticleSystem> speedBuff{this, "speedBuff"};
  std::vector<Ref<Node>> slots;  // where worn pieces fly to
  Ref<Node> warning;

  MonsterTrail trail;
  Challenge fought = Challenge::None;
  std::vector<Challenge> summoned;  // come next, one after the other
  float speed = 1;                  // of the hero, without haste
  RoutineHandle buff, questions, automatic;
  Ref<UIContext> question;       // the dialog about a piece
  int receiving = 0;             // draws whose pieces are still shown as rewards
  bool isDezariDozeror = false;  // the player is on the guild-war map
};
