#pragma once

#include "engine/anim/Figures.h"
#include "engine/base/EventBus.h"

// Dresses the figure on its node, in the world or on a screen, as a player's hero:
//
//   <SkeletonGraphic name="role"><_MainRoleSkeleton/></SkeletonGraphic>
//
// It shows the own player and follows changes of outfit, unless DoNotAutoLoadMyData is set. A new
// look is applied at once, and the running animation goes on unless the look needs another figure.
class MainRoleSkeleton : public Component {
  COMPONENT(MainRoleSkeleton, Component, DoNotAutoLoadMyData, IsBack, IsPortrait)
 public:
  using Callback = std::function<void(const SkeletonEvent&)>;

  void UpdateUIWithMyData();
  void UpdateUIWithMyNextLevelTaskId();
  void UpdateUIWithMaxLevelTaskId();
  // Shows the own player as that rank dresses him, unless he has chosen an outfit.
  void WearClothesOfRank(int32_t levelTaskId);
  // The look of a rank, which the own player wears until choosing an outfit.
  void UpdateSkin(int32_t levelTaskId, int32_t roleType, int32_t arms);
  // The look of an outfit: of other players, and in previews. Who has chosen none wears the clothes
  // of his rank, or a beginner's if that isn't known either.
  void UpdateSkinWithOutwardId(int32_t outwardId, int32_t roleType, int32_t arms,
                               int32_t stage = 0);
  // The same from any record that shows a player.
  template <class Record>
  void ShowHero(const Record& player) {
    UpdateSkinWithOutwardId(player.Outward, player.RoleType, player.Arms, player.Stage);
  }
  void SetDefaultSkin();
  void UpdateWeapon(int32_t arms, int32_t roleType);
  void UpdateWeapon(const std::string& name, int32_t roleType);
  static std::string GetDefaultWeaponName(int32_t roleType);

  // Animations, callbacks, order and speed only apply to figures in the world. On screens they
  // idle.
  void PlayAnimation(int track, std::string_view animation, bool loop);
  // There is one callback of each kind; adding another one replaces it.
  void AddCompleteCallBack(Callback callback);
  void AddEventCallBack(Callback callback);
  void RemoveCompleteCallBack();
  void RemoveEventCallBack();
  void ClearAllEvents();
  // Both read as -1 until they are set.
  int32_t OrderInLayer() const { return orderInLayer; }
  void SetOrderInLayer(int32_t order);
  int32_t TimeScale() const { return timeScale; }
  void SetTimeScale(int32_t scale);

  // Stops following the own player's look, and removes both callbacks.
  void Dispose() override;

 protected:
  void OnBind() override;

 private:
  void ApplyLook(std::string skeleton, std::string skin, int32_t roleType);

  bool DoNotAutoLoadMyData = false;
  bool IsBack = false;      // seen from behind
  bool IsPortrait = false;  // without a weapon

  Ref<Figure> figure;
  Ref<SkeletonAnimation> world;  // the same one, if it is free in the world
  int onComplete = 0, onEvent = 0;
  int32_t orderInLayer = -1, timeScale = -1;
  EventBus::Handle appearanceEvent;
};
