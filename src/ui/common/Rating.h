#pragma once

// The preference that is 1 while the player may be asked for a rating. Each new day of the server
// sets it, and the prompt clears it.
constexpr const char* IsNewServerOpenDay = "IsNewSernerOpenDay";

// For a moment of success: opens the rating prompt, unless the player has seen it today. Returns
// whether it opened.
bool OfferRating();
