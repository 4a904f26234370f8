#pragma once

#include <map>
#include <memory>
#include <string>

// Icons out of the sets that are installed as packages.
class Icons {
 public:
  // `modules`: the folder with the installed packages; `palette`: the art's colours as JSON.
  Icons(std::string modules, std::string palette);
  ~Icons();

  // Changes when a set's icons may have changed.
  std::string SetVersion(const std::string& set) const;
  // An SVG of 128 x 128. One-colour icons are white, to be tinted where they are shown; with a ramp
  // of the palette they get a light face over a darker copy in its colour.
  std::string Svg(const std::string& set, const std::string& icon, const std::string& ramp);

 private:
  struct Set;
  std::string modules, palette;
  std::map<std::string, std::unique_ptr<Set>> sets;
};
