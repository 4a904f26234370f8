#pragma once

#include "engine/scene/Node.h"
#include "engine/ui/Control.h"
#include "engine/ui/Text.h"

// Shows one of its options. A tap opens a copy of `list` above everything, with a copy of the
// toggle `item` for each option; the one that is chosen is on.
class Dropdown : public Pressable, public ValueControl<int32_t> {
  COMPONENT(Dropdown, Pressable, options, index, label, list, item)
 public:
  const std::vector<std::string>& Options() const { return options; }
  void SetOptions(std::vector<std::string> texts);  // calls no handlers
  int Index() const { return index; }
  void SetIndex(int wanted) { Set(wanted, true); }
  void SetIndexSilently(int wanted) { Set(wanted, false); }
  bool IsOpen() const { return bool(opened); }
  void Close();

 protected:
  void OnTap() override;
  void OnDeactivate() override { Close(); }
  void ShowState() override;

 private:
  void Set(int wanted, bool notify);
  void FillList(Node* shown);

  std::vector<std::string> options;
  int32_t index = 0;
  Ref<Text> label;
  Ref<Node> list, item, opened;
};
