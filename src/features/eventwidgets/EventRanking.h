#pragma once

class Leaderboard;
struct DragonExploringRankData;

// Fills the board of an <EventRankingPage/>. A player who isn't among the rows has the place 9999.
void ShowEventRanking(Leaderboard& board, const DragonExploringRankData& ranking);
