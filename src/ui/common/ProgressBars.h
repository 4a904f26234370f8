#pragma once

#include <optional>

#include "engine/ui/Element.h"
#include "engine/ui/Text.h"

// The player's experience within the level. Parts that a view file leaves out are not missed.
class ExpBar : public ElementHost {
  COMPONENT(ExpBar, ElementHost)
 protected:
  void OnStart() override;
  // `Fire` is there while the bar is full.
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
  Element<Node> Fire{this, "Fire", true};
};

// The same as a ring. A light runs ahead of what is new.
class RoundExpBar : public ExpBar {
  COMPONENT(RoundExpBar, ExpBar)
 protected:
  void UpdateExpBar(float fill, bool animate) override;

 private:
  Element<Node> expLightAnim{this, "expLightAnim"}, expLightPoint{this, "expLightPoint"};
};

// The title that somebody wears, or the rank in place of one.
class LevelTitleBar : public ElementHost {
  COMPONENT(LevelTitleBar, ElementHost)
 public:
  void SetTitleData(int32_t title, int32_t stage);
  void Reset() { SetTitleData(0, 1); }

 private:
  Element<Image> Icon{this, "Icon"};
  Element<Text> TitleText{this, "TitleText"};
};

// A power: the player's own, until it is told another one.
class PowerBar : public ElementHost {
  COMPONENT(PowerBar, ElementHost)
 public:
  void SetPowerCount(int64_t power);

 protected:
  void OnStart() override;

 private:
  void Refresh();

  Element<Text> text{this, "powerText"};
  std::optional<int64_t> given;
};
