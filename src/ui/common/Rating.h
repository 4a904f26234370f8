#pragma once

// The preference that is 1 while the player may be asked for a rating. Each new day of the server
// sets it, and the prompt clears it.
constexpr const char* IsNewServerOpenDay = "IsNewSernerOpenDay";

// For a moment of success: opens the rating prompt, unless the player has seen it lately, has
// opened the game's page in the store already, or there is no such page. Returns whether it opened.
bool OfferRating();

// What the player has answered.
void NoteRatingGiven();
void NoteRatingRefused();
