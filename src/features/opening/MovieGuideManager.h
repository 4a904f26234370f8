#pragma once

#include <functional>
#include <string>
#include <vector>

#include "features/equipment/DragonItem.h"
#include "features/opening/OpeningFight.h"
#include "progress/guide/MovieGuideMessageUI.h"
#include "ui/widgets/HollowOutMask.h"

struct PreGuideConfig;

// The opening cinematic: a hero of the highest rank defeats the monster who stole the sun, and
// loses everything in the blast. It runs on the device alone.
class MovieGuideManager : public ElementHost {
  COMPONENT(MovieGuideManager, ElementHost, Equipments, attrTexts)
 public:
  std::function<void()> onEnded;

  // To be called when what follows the last line is on the screen.
  static void ReportLastLineRead();

 protected:
  void OnStart() override;

 private:
  Routine PlayFight();
  Routine PlayMorning();
  Routine PlayScript();
  Routine CallForHelp();
  void DressUpEquipment();
  void ShowAftermath();

  Routine Say(int32_t line);
  Routine AwaitReading();
  void ShowConfigTalk(int32_t line);
  void ShowDialogue(const PreGuideConfig& row, const std::string& text);
  void OnDialogueTap();
  std::string PortraitOf(const PreGuideConfig& row) const;

  Ref<OpeningFight> fight;  // on the same node
  Element<Node> sceneObj{this, "sceneObj"}, sceneObjPos{this, "sceneObjPos"}, Night{this, "Night"},
      Morning{this, "Morning"}, jingling{this, "jingling"};
  Element<Image> BlackPanel{this, "BlackPanel"}, DogImage{this, "DogImage"},
      ExpProgress{this, "ExpProgress"};
  Element<Text> ExpText{this, "ExpText"};
  Element<GuideMessageUI> SmallMessageGuide{this, "SmallMessageGuide"},
      jinglingBubble{this, "jinglingBubble"};
  Element<MovieGuideMessageUI> dialogue{this, "MovieGuideMessageUI"};
  Element<HollowOutMask> mask{this, "mask"};
  std::vector<Ref<DragonItem>> Equipments;
  std::vector<Ref<Text>> attrTexts;

  std::string ManName, type;     // the hero's name and role type
  bool clickNextMessage = true;  // no line of the dialogue waits for a tap
};
