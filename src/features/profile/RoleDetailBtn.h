#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Element.h"
#include "engine/ui/Text.h"
#include "ui/widgets/DragonStarsView.h"

struct DragonDetail;
struct RoleDetailDragonSoulData;
struct RoleDetailInfoData;
struct RoleDetailRuneStonesData;
struct TalentDetail;

// A tile for one part of a player's build. It is locked until it is given something to show. Where
// the tables lack a row, it keeps the picture of its view file. View files write <ProfileTile/>.
class RoleDetailBtn : public ElementHost {
  COMPONENT(RoleDetailBtn, ElementHost)
 public:
  void ShowDragon(DragonDetail& dragon);
  void ShowTalent(const TalentDetail& talent);
  void ShowCircle(const RoleDetailInfoData& role);
  void ShowSoul(const RoleDetailDragonSoulData& soul);
  void ShowRune(const RoleDetailRuneStonesData& rune);
  void ShowPicture(const std::string& icon, const std::string& border);
  void SetStars(int32_t value) { Stars->Stars(value); }
  // Without this a tap does nothing.
  void OnTap(std::function<void()> handler);
  // A tile that is picked takes no further tap.
  void ShowPicked(bool isPicked);

  Element<Text> Name{this, "Name"};

 protected:
  void OnBind() override;

 private:
  void Unlock(const std::string& level);

  Element<Image> Icon{this, "Icon"}, Border{this, "Border"};
  Element<Text> Level{this, "Level"};
  Element<Node> Lock{this, "Lock"}, Pick{this, "Pick"};
  Element<Button> ClickBtn{this, "ClickBtn"};
  Element<DragonStarsView> Stars{this, "Stars"};
  bool takesTaps = false;
};
