#pragma once

#include <optional>

#include "engine/anim/Tween.h"
#include "engine/base/EventBus.h"
#include "engine/ui/Element.h"
#include "engine/ui/Text.h"

namespace GameEventDef {

EVENT(EVENT_SHOW_LEVEL_UPGRADE_ANIM)

}  // namespace GameEventDef

// How far the player has come within the level.
struct LevelProgress {
  int64_t gained = 0, needed = 0;

  // None without a player, or for a level that the table lacks.
  static std::optional<LevelProgress> OfPlayer();
  float Fill() const { return gained >= needed ? 1 : float(gained) / float(needed); }
  std::string Print() const;  // "500/2000"
};

// The player's level, counted from the start of the rank.
int32_t LevelInRank();

// The player's experience within the level. All elements but the bar are optional.
class ExpBar : public ElementHost {
  COMPONENT(ExpBar, ElementHost)
 protected:
  void OnStart() override;
  virtual void UpdateExpBar(float fill, bool animate);

  Element<Image> expBar{this, "expBar"};

 private:
  void UpdateExp(bool animate);
  void UpdateLevel();
  void UpdateTitle();

  Element<Text> expText{this, "expText", true};      // 500/2000
  Element<Text> LevelNum{this, "LevelNum", true};    // Lv23
  Element<Text> LevelName{this, "LevelName", true};  // the level within the rank
  Element<Text> TitleName{this, "TitleName", true};  // the rank
  Element<Node> Fire{this, "Fire", true}, ProSkel{this, "ProSkel", true};  // while it is full
};

// The same as a ring: <ExpRing/>. A light sweeps over the filled part before the ring grows.
class RoundExpBar : public ExpBar {
  COMPONENT(RoundExpBar, ExpBar)
 protected:
  void UpdateExpBar(float fill, bool animate) override;

 private:
  void ShowFill(float fill);
  Tween FillTo(float fill, float seconds);

  Element<Node> expLightAnim{this, "expLightAnim"}, expLightPoint{this, "expLightPoint"};
  Element<Node> expSkeleton{this, "expSkeleton", true};  // while it is full
  Tween growth;
};

// Shows the power that it is given. With `IsCurrServerData` it follows the player's own until then.
class PowerBar : public ElementHost {
  COMPONENT(PowerBar, ElementHost, IsCurrServerData)
 public:
  void SetPowerCount(int64_t power);

 protected:
  void OnStart() override;

 private:
  void ShowOwnPower();

  bool IsCurrServerData = false;
  Element<Text> text{this, "powerText"};
};
