/*
 * Declares the guild list for players without a guild, and its row. The view asks the server for
 * the guilds and passes each record to a row, which only displays it.
 */
#pragma once

#include "engine/ui/TextInput.h"
#include "features/guild/GuildWidgets.h"
#include "ui/UIContext.h"
#include "ui/lists/ListOf.h"

struct UnionListData;

// Shows one guild's flag, name, rank, power, level and member count, with its application state.
// The view handles the taps on it.
class UnionAllListItem : public ElementHost {
  COMPONENT(UnionAllListItem, ElementHost)
 public:
  void Show(const Ptr<UnionListData>& guild);

 private:
  Element<Image> UnionIcon{this, "UnionIcon"};
  Element<Text> NameText{this, "NameText"}, RankText{this, "RankText"},
      LevelText{this, "LevelText"}, MemberText{this, "MemberText"};
  Element<PowerBar> fightBar{this, "fightBar"};
  Element<GuildApplyUI> apply{this, "apply"};
};

// Where a player without a guild finds one.
class UnionAllListUIView : public UIView {
  COMPONENT(UnionAllListUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void LoadList();
  void StartOver();
  void Search();
  void ShowDetails(const std::string& guildId);
  void Apply(const std::string& guildId);
  // A coroutine, as it waits for its turn among other pop-ups.
  Routine WelcomePlayer();

  // The number of the last list request; answers to earlier ones are ignored.
  int32_t latestLoad = 0;

  ListOf<UnionAllListItem> list{this, "ScrollView"};
  Element<Node> emptyState{this, "emptyState"};
  Element<TextInput> SearchInputField{this, "SearchInputField"};
  Element<Button> RefreshBtn{this, "RefreshBtn"}, SearchBtn{this, "SearchBtn"},
      CreateBtn{this, "CreateBtn"}, FastJoinBtn{this, "FastJoinBtn"};
};
SCREEN(UnionAllListUI)
