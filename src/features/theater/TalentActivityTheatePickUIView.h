#pragma once

#include "engine/ui/Text.h"
#include "foundation/config/Companions.h"
#include "ui/lists/ListOf.h"

// A talent in the picker, or a slot of a show's cast: the view <TheaterTalentCell/>.
class TalentActivityTheatePickItem : public ElementHost {
  COMPONENT(TalentActivityTheatePickItem, ElementHost)
 public:
  // Without a talent it is an empty slot.
  void Show(const Ptr<TalentConfig>& talent);
  void ShowPicked(bool isPicked) { Pick->SetActive(isPicked); }

 private:
  void ClearData();

  Element<Node> Use{this, "Use"}, Pick{this, "Pick"}, Lock{this, "Lock"}, Finish{this, "Finish"};
  Element<Node> portrait{this, "portrait"};
  Element<Image> frame{this, "frame"}, BorderIcon{this, "BorderIcon"}, TalenIcon{this, "TalenIcon"};
  Element<Text> LevelText{this, "LevelText"}, FireText{this, "FireText"};
};

// Chooses the cast of a show. It works on a copy, so closing it changes nothing.
class TalentActivityTheatePickUIView : public UIView {
  COMPONENT(TalentActivityTheatePickUIView, UIView)
 public:
  std::function<void(const List<int32_t>&)> TalentPickAction;

  void OnShow(List<int32_t> picked, int32_t count);

 protected:
  void OnStart() override;

 private:
  bool IsPicked(int32_t talentId) const;
  void TogglePick(int32_t talentId);
  void Rebuild();
  void Confirm();

  List<int32_t> PickedTalentIds;
  int32_t Count = 0;

  ListOf<TalentActivityTheatePickItem> talents{this, "talents"};
  Element<Text> noteText{this, "noteText"};
  Element<Button> OKBtn{this, "OKBtn"};
};

SCREEN(TalentActivityTheatePickUI)
