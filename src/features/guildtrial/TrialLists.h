/*
 * Declares two screens that only display the trial's record, one with a row for each member's
 * inspiration and one with a leaderboard. Neither keeps the record in a field.
 */
#pragma once

#include "features/rankings/Leaderboard.h"

struct DamageRankData;
struct UnionChallengeData;
struct UnionInspire;

class UnionGuwuDetailItem : public ElementHost {
  // The colours are passed to the macro by name, so renaming the fields below means changing this
  // line too.
  COMPONENT(UnionGuwuDetailItem, ElementHost, buffedColor, otherColor)
 public:
  void Show(const Ptr<UnionInspire>& member);

 private:
  Color buffedColor, otherColor;
  Element<Text> NameText{this, "NameText"}, IsGuWuText{this, "IsGuWuText"};
  Element<Text> TimeText{this, "TimeText"};
  Element<Image> flame{this, "flame"};
};

// Which members have inspired the guild in this trial, and when.
class UnionGuwuDetailUIView : public UIView {
  COMPONENT(UnionGuwuDetailUIView, UIView)
 protected:
  void OnStart() override;

 private:
  ListOf<UnionGuwuDetailItem> members{this, "members"};
};

SCREEN(UnionGuwuDetailUI)

// The members by their damage in this trial.
class UnionChallengeRankUIView : public UIView {
  COMPONENT(UnionChallengeRankUIView, UIView)
 protected:
  void OnStart() override;

 private:
  // Expects the list to be in ranking order already, as nothing here sorts it.
  void Show(const List<Ptr<DamageRankData>>& list);

  Element<Leaderboard> board{this, "board"};
};

SCREEN(UnionChallengeRankUI)
