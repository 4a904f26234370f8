#pragma once

#include <string>
#include <string_view>

#include "engine/scene/Node.h"
#include "engine/ui/Graphic.h"

// The drawings of one character. A number's node has one for each of `SpriteNumber::chars`, in that
// order; the view NumberGlyphs brings them.
class CharSprite : public Component {
  COMPONENT(CharSprite, Component, key, bgSprite, charSprite)
 public:
  std::string key;
  SpriteRef bgSprite, charSprite;
};

// The cell of one character on a canvas.
class NumberItem : public Component {
  COMPONENT(NumberItem, Component, bg, text)
 public:
  Ref<Image> bg, text;
};

// A number that is put together from sprites, in the frame after its text was set. Characters
// without a drawing are left out.
class SpriteNumber : public Component {
  COMPONENT_BASE(SpriteNumber, Component)
 public:
  static constexpr std::string_view chars = "0123456789ABCDEKM-+";
  const std::string& GetText() const { return text; }

 protected:
  void OnBind() override;
  void OnFrame() override;
  virtual void AddGlyphs(const std::vector<const CharSprite*>& glyphs) = 0;

  std::vector<const CharSprite*> charSprites;
  std::string text;
  bool isSet = false;
};

// On a canvas, where a layout group on the same node arranges the cells.
class CritNumber : public SpriteNumber {
  COMPONENT(CritNumber, SpriteNumber, numberPrafab)
 public:
  void SetText(std::string value);

 private:
  void AddGlyphs(const std::vector<const CharSprite*>& glyphs) override;
  std::string numberPrafab;  // the view of a NumberItem
};

class CritDemageUI : public Component {
  COMPONENT(CritDemageUI, Component, critNumber)
 public:
  void SetDemageString(std::string value);

 private:
  Ref<CritNumber> critNumber;
  std::string demageString;
};

// In the world, centred on its node.
class DemageNumber : public SpriteNumber {
  COMPONENT(DemageNumber, SpriteNumber, sizeScale, prefixSprite)
 public:
  // An empty text leaves what is shown.
  void SetText(std::string value);

 private:
  void AddGlyphs(const std::vector<const CharSprite*>& glyphs) override;
  float WidthOf(const SpriteRef& sprite) const;

  float sizeScale = 1;
  SpriteRef prefixSprite;
};
