#pragma once

#include <optional>

#include "engine/base/Time.h"

// How long the player has been able to see what came of something: since the first picture that the
// screen has shown after it. Until then his touches are about an older one.
class SecondsInSight {
 public:
  operator double() const { return shownAt ? Time::Real() - *shownAt : 0; }
  void NotePicture() { isDrawn = true; }
  // The clock says only in the next frame how long the picture has taken.
  void BeginFrame() {
    if (isDrawn && !shownAt) shownAt = Time::Real();
  }

 private:
  bool isDrawn = false;
  std::optional<double> shownAt;
};
