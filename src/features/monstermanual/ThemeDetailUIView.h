/*
 * Declares a screen that shows one collection's bonus steps, with a ThemeDetailItem for each.
 */
#pragma once

#include "engine/ui/Text.h"
#include "ui/lists/ListOf.h"

class ThemeDetailItem : public ElementHost {
  COMPONENT(ThemeDetailItem, ElementHost)
 public:
  struct Step {
    std::string requirement, bonus;
    bool isReached = false;
  };
  void Show(const Step& step);

 private:
  Element<Text> text1{this, "text1"}, text2{this, "text2"};
  Element<Node> reached{this, "reached"}, ahead{this, "ahead"};
};

// The bonus steps of one collection of monster cards.
class ThemeDetailUIView : public UIView {
  COMPONENT(ThemeDetailUIView, UIView)
 protected:
  void OnShow(std::string collectionId = {});
  void OnStart() override;

 private:
  // Set by OnShow and read by OnStart, which fills nothing in when no row has this id.
  int32_t ConfigId = 0;
  Element<Text> title{this, "txtTitle"};
  ListOf<ThemeDetailItem> ListContent{this, "ListContent"};
};

SCREEN(ThemeDetailUI)
