#pragma once

#include "engine/ui/Text.h"
#include "ui/UIContext.h"
#include "ui/lists/ListOf.h"

struct UnionLogData;

class UnionLogItem : public ElementHost {
  COMPONENT(UnionLogItem, ElementHost)
 public:
  void Show(const Ptr<UnionLogData>& entry);
  // Colours what stands between asterisks green, and what stands in 【】 red. The rows don't use
  // it, because entries hold names that players chose.
  static std::string GetRishTextString(const std::string& input);

 private:
  Element<Text> TimeText{this, "TimeText"}, ContentText{this, "ContentText"};
};

// What has happened in the guild, the newest last.
class UnionLogUIView : public UIView {
  COMPONENT(UnionLogUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void ScrollToBottom() { entries->ScrollToEnd(); }

  ListOf<UnionLogItem> entries{this, "ScrollView"};
};
SCREEN(UnionLogUI)
