#pragma once

#include "engine/ui/TextInput.h"
#include "ui/UIContext.h"
#include "ui/common/ProgressBars.h"
#include "ui/lists/ListOf.h"

struct UnionData;
struct UnionListData;

class UnionRankListItem : public ElementHost {
  COMPONENT(UnionRankListItem, ElementHost)
 public:
  void Show(const Ptr<UnionListData>& guild);

 private:
  Element<Text> rankText{this, "rankText"}, titleText{this, "titleText"},
      nameText{this, "nameText"};
  Element<Image> rankIcon{this, "rankIcon"}, rankImage{this, "rankImage"};
  Element<PowerBar> fightBar{this, "fightBar"};
};

// The row of the player's own guild.
class UnionRankSelfBox : public ElementHost {
  COMPONENT(UnionRankSelfBox, ElementHost)
 public:
  void Show(const UnionData& guild);

 private:
  Element<Image> rankIcon{this, "SelfRankViewIcon"};
  Element<Text> rankText{this, "SelfRankViewRankText"}, TitleText{this, "SelfRankViewTitle"};
  Element<PowerBar> PowerText{this, "SelfRankViewPower"};
};

class UnionRankSearchBox : public ElementHost {
  COMPONENT(UnionRankSearchBox, ElementHost)
 public:
  // The handler gets no empty text.
  void OnSearch(std::function<void(const std::string&)> handler) { search = std::move(handler); }
  void OnRefresh(std::function<void()> handler) { refresh = std::move(handler); }

 protected:
  void OnStart() override;

 private:
  std::function<void(const std::string&)> search;
  std::function<void()> refresh;

  Element<Button> RefreshBtn{this, "RefreshBtn"}, SearchBtn{this, "SearchBtn"};
  Element<TextInput> InputText{this, "InputText"};
};

// The server's guilds by their power.
class UnionRankUIView : public UIView {
  COMPONENT(UnionRankUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void LoadList();

  ListOf<UnionRankListItem> list{this, "ScrollView"};
  Element<UnionRankSearchBox> InputView{this, "InputView"};
  Element<UnionRankSelfBox> own{this, "SelfRankView"};
};
SCREEN(UnionRankUI)
