#pragma once

// Ends the session, destroys the scene and all managers, and closes the preferences, so that the
// next run in this process starts like the first.
void ResetGame();

// Sets the clock to Monday, 2 March 2026, 10:00, and the time zone to UTC, so that a run does the
// same on every day and on every machine.
void StartAtFixedDate();
