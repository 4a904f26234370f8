#pragma once

class FontSet;

// Gives `fonts` the game's fonts from the open package, unless it has them. Each is loaded when the
// first character is needed from it, so the large fallback fonts usually stay on the disk.
void AddPackageFonts(FontSet& fonts);
