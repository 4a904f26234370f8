#pragma once

#include <functional>
#include <string>

#include "engine/ui/Button.h"
#include "engine/ui/Element.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Slider.h"
#include "records/guild/AllianceWar.h"
#include "ui/widgets/Countdown.h"

class UIView;

namespace AllianceWar {

// A medal rank below 1 counts as 1.
std::string MedalName(int32_t rank);
void ShowMedal(Image* image, int32_t rank);
// The large picture, which views hide until the rank is known.
void ShowLargeMedal(Image* image, int32_t rank);
// A guild that hasn't fought yet has no place.
std::string PlaceText(int32_t place);

}  // namespace AllianceWar

// A guild's home on a map: <WarCastle name="Castle" sprite="warmap/castle_blue"/>.
class AWCastle : public ElementHost {
  COMPONENT(AWCastle, ElementHost)
 public:
  void UpdateUICastle(const std::string& castleName, const std::string& serverName);

 private:
  Element<Text> CastleName{this, "CastleName"}, ServerName{this, "ServerName"};
};

// What the war map and the treasure map share: the medal, the phase's countdown and the side
// buttons. The children of <WarScreen> lie below them, and hold the two castles.
class WarFrame : public ElementHost {
  COMPONENT(WarFrame, ElementHost)
 public:
  // Asks for the phase, the opponent and the season. When the phase runs out, the screen is closed
  // and the next one's opens.
  void Load(UIView* screen, std::function<void(const UnionAWPhaseData&)> onPhase = {});

 protected:
  void OnStart() override;

 private:
  void CountDown(const UnionAWPhaseData& phase);
  void EndPhase();
  void UpdateUICastle(const UnionAWOpponentInfor& opponent);
  void ShowSeason(const UnionAWAllianceSeasonData& season);

  Ref<UIView> screen;
  Element<Button> historyBtn{this, "CombatHistoryBtn"};
  Element<AWCastle> castle{this, "Castle"}, opponentCastle{this, "OpponentCastle"};
  Element<Text> seasonName{this, "SeasonName"}, medalName{this, "MedalName"};
  Element<Image> medal{this, "Medal"};
  Element<Countdown> remainTime{this, "TimeLeft"};
  Element<Slider> progressImg{this, "ProgressImg"};
};
