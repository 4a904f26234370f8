#pragma once

#include <functional>
#include <string>
#include <vector>

#include "boot/PackageFolder.h"
#include "engine/ui/Element.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"

struct HttpReply;

// Brings the asset package up to date, and shows how far that is.
class LoadingWindow : public ElementHost {
  COMPONENT(LoadingWindow, ElementHost)
 public:
  std::function<void()> OnDone;  // the game can start

 protected:
  void OnStart() override;
  void OnDestroy() override;

 private:
  struct Transfer {
    PackageFolder::File file;
    int64_t received = 0;
    int tries = 0;
    bool over = false;
  };

  Routine Run();
  // Leaves in `problem` what the player is to read if it fails.
  Routine Update(std::string& problem);
  // With a file the reply goes there.
  Routine Get(std::string name, std::string file, HttpReply& reply);
  Routine Download(std::vector<PackageFolder::File> files, std::string& problem);
  void Begin(Transfer& transfer);
  void ShowProgress();

  bool canStart = false;  // with what is there
  std::vector<Transfer> transfers;
  Element<Text> tipsText{this, "TipsText"}, progressText{this, "ProgressText"};
  Element<Slider> bar{this, "Slider"};
};
