#pragma once

#include <map>
#include <memory>
#include <string>

// Icons out of the sets that are installed as packages.
class Icons {
 public:
  explicit Icons(std::string modules);  // the folder of the installed packages
  ~Icons();

  // An SVG for "set:icon" or "set:icon #colour". One-colour icons are white, to be tinted where
  // they are shown; with a colour they get a light face over a darker copy in it.
  std::string Svg(const std::string& wanted);

 private:
  struct Set;
  std::string modules;
  std::map<std::string, std::unique_ptr<Set>> sets;
};
