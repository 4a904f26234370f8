#pragma once

#include <string>

#include "engine/ui/Button.h"
#include "features/avatars/RoleDetailManager.h"
#include "foundation/utils/Localize.h"
#include "records/guild/Guild.h"
#include "ui/common/ProgressBars.h"

class TextInput;

namespace Guild {

// A flag that the package lacks leaves the image empty.
void ShowFlag(Image* image, int32_t logo);
// What players wrote, safe from markup, or the text of `emptyKey` if they wrote nothing.
std::string WrittenOr(const std::string& written, std::string_view emptyKey);
// Removes spaces and commas from a name as they are typed. A new guild's name couldn't keep a
// comma, which separates the arguments of a command.
void KeepToOneWord(TextInput* input);

// Shows a member or an applicant on a player card, whose tap then opens the profile.
template <class Record>
void ShowFace(RoleDetailManager* card, const Record& player) {
  card->SetRoleId(player.RoleId);
  card->ShowFace(player);
}

}  // namespace Guild

// The badge and the name of a position; nothing for a plain member. View files write
// <PositionMark/>.
class GuildPositionMark : public ElementHost {
  COMPONENT(GuildPositionMark, ElementHost)
 public:
  void Show(int32_t job);

 private:
  Element<Image> JobIcon{this, "JobIcon"};
  Element<Text> JobName{this, "JobName"};
};

// A member's card, name, position and power. View files write <GuildMemberRow> with this class, or
// one derived from it, and put the rest of the row inside.
class UnionDetailListItem : public ElementHost {
  COMPONENT(UnionDetailListItem, ElementHost)
 public:
  Element<RoleDetailManager> AvatarUI{this, "AvatarUI"};

  void Show(const Ptr<UnionMembersData>& member) { SetData(*member); }
  virtual void SetData(const UnionMembersData& member);

 protected:
  void ShowNameAndPosition(const UnionMembersData& member);

 private:
  Element<Text> NameText{this, "NameText"};
  Element<GuildPositionMark> position{this, "position"};
  Element<PowerBar> fightBar{this, "fightBar", true};
};

// The button that applies to a guild, or why the player can't use it. View files write <GuildApply>
// around the button.
class GuildApplyUI : public Component {
  COMPONENT(GuildApplyUI, Component, ApplyBtn, ApplingBtn, levelLock, neededLevel)
 public:
  void Show(bool hasApplied, int32_t minLevel);

 private:
  Ref<Node> ApplyBtn, ApplingBtn, levelLock;
  Ref<Text> neededLevel;
};

// A guild's flag, name, level, number and count of members, with a button that copies the number.
// View files write <GuildCard/>, and give the keys of the two patterns.
// It is no ElementHost, so that the screen finds the buttons and texts that it puts inside.
class GuildCardUI : public Component {
  COMPONENT(GuildCardUI, Component, flag, LevelText, NameText, UnionIdText, MemberText, CopyBtn,
            idPattern, membersPattern)
 public:
  void Show(const UnionData& guild);

 protected:
  void OnBind() override;

 private:
  void CopyNumber();

  Ref<Image> flag;
  Ref<Text> LevelText, NameText, UnionIdText, MemberText;
  Ref<Button> CopyBtn;
  std::string idPattern, membersPattern;
  std::string guildId;
};
