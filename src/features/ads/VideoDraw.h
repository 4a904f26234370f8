#pragma once

#include <functional>
#include <string>

#include "features/ads/VideoOffer.h"
#include "ui/widgets/ButtonLook.h"

// Makes its button give one free draw for each video that is watched to its end.
//
//   <ButtonSecond name="FreeBtn" ...><_VideoDraw source="free_elf"/></ButtonSecond>
//
//   videoDraw->CountDrawsLeft = [] { return CountVideosLeft(allowed, used); };
//   videoDraw->Draw = [this] { Commands::GetTalentByAd(1, ...); };
//
// While a draw is left, the button is gold, and else the one that `paidDraw` names, so that never
// two of them are.
class VideoDraw : public VideoOffer {
  COMPONENT(VideoDraw, VideoOffer, source, failureText, outlastsView, paidDraw)
 public:
  std::function<int32_t()> CountDrawsLeft;
  // If set, it may ask the player first, and calls its argument to go on to the video.
  std::function<void(std::function<void()> showVideo)> Confirm;
  // Sends the command. It runs only while the session is live, and after the view has gone only
  // with `outlastsView`.
  std::function<void()> Draw;

 protected:
  void OnBind() override;
  void OnActivate() override;
  void OnFrame() override;
  void OnDeactivate() override;

 private:
  void OfferVideo();
  void ShowVideo();

  std::string source;  // for analytics
  std::string failureText = "Common/ad_display_failed";
  bool outlastsView = false;
  Ref<ButtonLook> paidDraw;
  std::function<void()> rewardVideo;  // rewards the last video, once
};
