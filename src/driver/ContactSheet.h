#pragma once

#include <string>
#include <vector>

#include "engine/render/Renderer.h"

// Small copies of pictures side by side, each with its caption.
class ContactSheet {
 public:
  void Add(std::string caption, const Pixels& picture);
  // Destroys the current scene, because the sheet is drawn as a scene of its own.
  Pixels Draw() const;

 private:
  struct Thumbnail {
    std::string caption;
    Pixels picture;
  };
  std::vector<Thumbnail> thumbnails;
};
