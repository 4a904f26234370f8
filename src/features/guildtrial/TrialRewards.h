/*
 * Declares the trial's reward screens and the rows of their lists. The guild's rewards and the
 * player's targets act as two tabs but are separate screens, each with its own loading and
 * claiming. The preview stands apart and only lists the configured bosses.
 */
#pragma once

#include "engine/anim/Figures.h"
#include "engine/ui/Text.h"
#include "ui/common/RewardCells.h"
#include "ui/lists/ListOf.h"

// These types are only named here, so declarations are enough. The source file includes the full
// records.
struct UnionChallengeLevelConfig;
struct UnionChallengePersonlRewordData;
struct UnionChallengeRewordData;
struct UnionLogs;
struct UnionRewards;

// A member's kill or damage. The sentence begins behind the name, on the same line.
class UnionChallengeLogItem : public ElementHost {
  COMPONENT(UnionChallengeLogItem, ElementHost)
 public:
  void Show(const Ptr<UnionLogs>& entry);

 private:
  Element<Text> NameText{this, "NameText"}, DeedText{this, "DeedText"};
};

// Today's fights, and what the fallen bosses have left for every member.
class UnionChallengeRewordUIView : public UIView {
  COMPONENT(UnionChallengeRewordUIView, UIView)
 public:
  // Public because the targets' screen switches it on again when the player returns from there.
  Element<Node> UnionRewordBtn{this, "UnionRewordBtn"};

 protected:
  void OnStart() override;

 private:
  void Load();
  void Fill(const UnionChallengeRewordData& data);
  // Both a reply and a claim end here, so the list, the notice for an empty one and the dot change
  // together.
  void ShowRewardsLeft(const List<Ptr<UnionRewards>>& left);
  void ClaimAll();

  Element<Button> GetAllBtn{this, "GetAllBtn"}, PersonalBtn{this, "PersonalBtn"};
  Element<Button> RewordPreviewBtn{this, "RewordPreviewBtn"};
  ListOf<UnionChallengeLogItem> log{this, "log"};
  // The name in quotes differs from the field's, so a search for one doesn't find the other.
  Element<RewardCells> rewards{this, "AllRewordListContent"};
  Element<Node> noRewards{this, "noRewards"};
};

SCREEN(UnionChallengeRewordUI)

class UnionChallengePersonalRewordItem : public ElementHost {
  // The macro names the two colour fields, so they must be renamed in both places.
  COMPONENT(UnionChallengePersonalRewordItem, ElementHost, reachedColor, otherColor)
 public:
  void Show(const Ptr<UnionChallengePersonlRewordData>& target);

 private:
  Color reachedColor, otherColor;
  Element<Text> ContentText{this, "ContentText"};
  Element<Node> UndoneBtn{this, "UndoneBtn"}, GetBtn{this, "GetBtn"}, GotTips{this, "GotTips"};
  Element<Node> reachedPlate{this, "reachedPlate"};
  Element<RewardCells> Content{this, "Content"};
};

// The player's damage targets. It lies over the trial's rewards, as their second tab.
class UnionChallengePersonalRewordUIView : public UIView {
  COMPONENT(UnionChallengePersonalRewordUIView, UIView)
 public:
  // Leaves both tabs at once, whereas ReturnToGuildTab closes this one alone.
  bool OnCloseTap() override;

 protected:
  void OnStart() override;

 private:
  void Load();
  // Takes no target, since the command claims for all that are due.
  void Claim();
  void ReturnToGuildTab();

  // Shares its name with a node of the guild's screen, but this one is the button that leads back
  // there.
  Element<Button> UnionRewordBtn{this, "UnionRewordBtn"};
  // Claim changes the records held here, so they have to stay the ones that the rows are drawn
  // from.
  ListOf<UnionChallengePersonalRewordItem> targets{this, "targets"};
};

SCREEN(UnionChallengePersonalRewordUI)

class UnionRewordPreviewItem : public ElementHost {
  COMPONENT(UnionRewordPreviewItem, ElementHost)
 public:
  void Show(const Ptr<UnionChallengeLevelConfig>& boss);

 private:
  Element<Text> NameText{this, "NameText"};
  Element<SkeletonGraphic> portrait{this, "portrait"};
  // The first holds the reward for the kill, the second the one for damage.
  Element<RewardCells> Content1{this, "Content1"}, Content2{this, "Content2"};
};

// What each boss of the trial gives for its death and for damage.
class UnionRewordPreviewUIView : public UIView {
  COMPONENT(UnionRewordPreviewUIView, UIView)
 protected:
  void OnStart() override;

 private:
  ListOf<UnionRewordPreviewItem> bosses{this, "bosses"};
};

SCREEN(UnionRewordPreviewUI)
