#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Element.h"
#include "engine/ui/Text.h"
#include "features/souls/Souls.h"

// The cell of a part. A tap shows the part's details or, where `Type` is negative, does what the
// screen says.
class DragonSoulItem : public ElementHost {
  COMPONENT(DragonSoulItem, ElementHost, Type)
 public:
  int32_t Type = -1;  // the slot that the cell stands for
  Souls::Part Data;

  // Without a part the cell is hidden.
  void SetData(const Souls::Part& part);
  void OnTap(std::function<void()> action);

 protected:
  void OnBind() override;

 private:
  Element<Button> ClickListener{this, "frame"};
  Element<Image> frame{this, "frame"}, Icon{this, "Icon"}, AttributeIcon{this, "AttributeIcon"};
  Element<Node> skillBadge{this, "skillBadge"};
  Element<Text> LvText{this, "LvText"};
};

// A skill, with the number of worn parts that carry it.
class MainSoulLabel : public ElementHost {
  COMPONENT(MainSoulLabel, ElementHost)
 public:
  void Show(const Ptr<DragonSoulSkillData>& skill);
  // Shows the worn part of the highest level that carries the skill.
  static void OpenBestPart(const Ptr<DragonSoulSkillData>& skill);

 private:
  Element<Image> AttributeIcon{this, "AttributeIcon"};
  Element<Text> Name{this, "Name"};
};
