#pragma once

#include "engine/anim/Figures.h"

// Dresses the figure on its node, in the world or on a screen, as a player's hero:
//
//   <SkeletonGraphic name="role"><_MainRoleSkeleton/></SkeletonGraphic>
//
// It shows the own player and follows what that one wears, unless the view file says otherwise.
// Each look is there at once. What the figure plays goes on, unless the look needs another figure.
class MainRoleSkeleton : public Component {
  COMPONENT(MainRoleSkeleton, Component, DoNotAutoLoadMyData, IsBack, IsPortrait)
 public:
  using Callback = std::function<void(const SkeletonEvent&)>;

  void UpdateUIWithMyData();
  void UpdateUIWithMyNextLevelTaskId();
  void UpdateUIWithMaxLevelTaskId();
  // The look of a rank, which the own player wears until choosing an outfit.
  void UpdateSkin(int32_t levelTaskId, int32_t roleType, int32_t arms);
  // The look of an outfit: of other players, and in previews.
  void UpdateSkinWithOutwardId(int32_t outwardId, int32_t roleType, int32_t arms);
  void SetDefaultSkin();
  void UpdateWeapon(int32_t arms, int32_t roleType);
  void UpdateWeapon(const std::string& name, int32_t roleType);
  static std::string GetDefaultWeaponName(int32_t roleType);

  // The rest is for figures in the world; those on screens just stand there.
  void PlayAnimation(int track, std::string_view animation, bool loop);
  // One of each kind, a new one in place of the old.
  void AddCompleteCallBack(Callback callback);
  void AddEventCallBack(Callback callback);
  void RemoveCompleteCallBack();
  void RemoveEventCallBack();
  void ClearAllEvents();
  void SetOrderInLayer(int order);
  void SetTimeScale(float scale);

 protected:
  void OnBind() override;

 private:
  void Dress(std::string skeleton, std::string skin, int32_t roleType);

  bool DoNotAutoLoadMyData = false;
  bool IsBack = false;      // seen from behind
  bool IsPortrait = false;  // without a weapon

  Ref<Figure> figure;
  Ref<SkeletonAnimation> world;  // the same one, if it is free in the world
  int onComplete = 0, onEvent = 0;
};
