/*
 * Declares the screen that asks for the realm's ranking when it starts and shows it on a
 * leaderboard.
 */
#pragma once

#include "features/rankings/Leaderboard.h"

struct GenieDungeonRankData;

// Today's best damages in the secret realm.
class GenieDungeonRankUIView : public UIView {
  COMPONENT(GenieDungeonRankUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void ShowRanking(const GenieDungeonRankData& ranking);

  Element<Leaderboard> board{this, "board"};
};

SCREEN(GenieDungeonRankUI)
