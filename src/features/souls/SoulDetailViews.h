#pragma once

#include "engine/ui/Text.h"
#include "features/souls/Souls.h"
#include "ui/UIContext.h"
#include "ui/attributes/AttributeOverview.h"

// The summed attributes of the worn parts, and their skills.
class DsAttributeDetailUIView : public UIView {
  COMPONENT(DsAttributeDetailUIView, UIView)
 protected:
  void OnStart() override;

 private:
  Element<AttributeOverview> overview{this, "overview"};
};

SCREEN(DsAttributeDetailUI)

// An attribute of a part, or the soul level from which new parts have one in that place.
class DsAttributeUnlockItem : public ElementHost {
  COMPONENT(DsAttributeUnlockItem, ElementHost)
 public:
  void Show(DragonSoulItemData& part, size_t place);

 private:
  Element<Text> AttributeNameText{this, "AttributeNameText"},
      AttributeValueText{this, "AttributeValueText"};
};

// The details of a part without a skill.
class DsMiniItemAttributeDetailUIView : public UIView {
  COMPONENT(DsMiniItemAttributeDetailUIView, UIView)
 protected:
  void OnShow(Souls::Part shown) { part = shown; }
  void OnStart() override;

  Souls::Part part;

 private:
  Element<Image> Icon{this, "Icon"}, IconBg{this, "IconBg"};
  Element<Text> NameText{this, "NameText"}, QualityText{this, "QualityText"},
      LvText{this, "LvText"};
};

SCREEN(DsMiniItemAttributeDetailUI, .IsSnapshot = true)

// The details of a part with the four levels of its skill.
class DsItemAttributeDetailUIView : public DsMiniItemAttributeDetailUIView {
  COMPONENT(DsItemAttributeDetailUIView, DsMiniItemAttributeDetailUIView)
 protected:
  void OnShow(Souls::Part shown) { part = shown; }
  void OnStart() override;

 private:
  Element<Node> skillLevels{this, "skillLevels"};
  Element<Image> skillIcon{this, "skillIcon"};
};

SCREEN(DsItemAttributeDetailUI, .IsSnapshot = true)
