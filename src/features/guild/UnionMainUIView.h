#pragma once

#include <optional>

#include "engine/base/Time.h"
#include "engine/ui/Button.h"
#include "features/guild/TipsUI.h"
#include "ui/UIContext.h"

struct UnionBossData;
struct UnionChallengeData;
struct UnionData;

// The home of a guild's members, with a way to each of its features.
class UnionMainUIView : public UIView {
  COMPONENT(UnionMainUIView, UIView)
 public:
  // Both count down from now.
  void ShowTrial(const UnionChallengeData& state);
  void ShowBoss(const Ptr<UnionBossData>& state);

  void DoUpdate() override;
  bool OnCloseTap() override;
  bool OnOpenScreenTap(std::string_view name) override;

 protected:
  void OnStart() override;

 private:
  // Unix seconds. The trial's rewards are handed out from the end of its fights.
  struct TrialTimes {
    int64_t challengeEnd, rewardEnd;
  };

  void OnGuildUpdate();
  void Render();
  void GoHome();
  void CloseWithItsScreens();
  // Tells the player if there is no guild to act on.
  bool CheckGuild() const;

  void AskForTrial();
  void AskForBoss();
  void ShowTimes();
  void ShowTraderTime(int64_t now);
  void ShowTrialTime(int64_t now);
  void ShowBossTime(int64_t now);

  void EnterTrial();
  void EnterBoss();
  void EnterWar();

  Ptr<UnionData> data;
  std::optional<TrialTimes> trial;
  Ptr<UnionBossData> boss;
  bool asksAtBossDeadline = false;
  int64_t shownSecond = Time::UnixSeconds();

  Element<Image> UnionIconIcon{this, "UnionIconIcon"};
  Element<Text> UnionNameText{this, "UnionNameText"}, UnionMemberText{this, "UnionMemberText"};
  Element<Node> ApplyBtn{this, "ApplyBtn"};
  Element<TipsUI> ShopButton{this, "ShopButton"}, ChallengeBtn{this, "ChallengeBtn"},
      BossBtn{this, "BossBtn"};
};
SCREEN(UnionMainUI, .ScreenFillRate = 100)
