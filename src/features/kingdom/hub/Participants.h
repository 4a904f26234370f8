#pragma once

#include "engine/ui/Text.h"
#include "features/avatars/RoleDetailManager.h"
#include "records/guild/GuildWarMap.h"
#include "ui/UIContext.h"
#include "ui/lists/ListOf.h"

// A server that takes part.
class DKParticipantItem : public ElementHost {
  COMPONENT(DKParticipantItem, ElementHost)
 public:
  void Show(const std::string& participantName);

 private:
  Element<Text> nameTxt{this, "nameTxt"};
};

// A player who takes part. Name and face appear when the profile has arrived.
class DKParticipantUserItem : public ElementHost {
  COMPONENT(DKParticipantUserItem, ElementHost)
 public:
  void Show(const Ptr<DezariDozeror::DTO::PlayerInfo>& info);

 private:
  Ptr<DezariDozeror::DTO::PlayerInfo> shown;

  Element<Text> nameTxt{this, "nameTxt"}, guildTxt{this, "guildTxt"};
  Element<RoleDetailManager> card{this, "AvatarUI"};
};

// The list of the players.
class DKParticipantPopUp : public UIView {
  COMPONENT(DKParticipantPopUp, UIView)
 protected:
  void OnStart() override;

 private:
  ListOf<DKParticipantUserItem> players{this, "players"};
};
