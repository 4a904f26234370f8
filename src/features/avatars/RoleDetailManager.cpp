#include "features/avatars/RoleDetailManager.h"

#include <algorithm>

#include "data/DataManager.h"
#include "engine/base/EventBus.h"
#include "engine/base/Texts.h"
#include "features/avatars/RoleLooks.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Hero.h"
#include "foundation/utils/Loading.h"
#include "foundation/utils/Numbers.h"
#include "net/commands/Profile.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/Profile.h"
#include "records/growth/Levels.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(RoleDetailManager)
COMPONENT_SOURCE(OwnHead)

namespace {

Ptr<AppearanceConfig> FindLook(int32_t id) { return id ? Lookup<AppearanceConfig>(id) : nullptr; }

// Shows the picture that the hero's class has of a look. Without one the image is hidden: lists
// reuse their cards, and a player must not appear with another's.
void ShowLook(Image* image, const Ptr<AppearanceConfig>& look, int32_t roleType) {
  if (!image) return;
  std::string sprite = look ? ForRole(look->Icon, roleType) : "";
  image->node->SetActive(!sprite.empty());
  if (!sprite.empty()) Utils::LoadSpriteAsync(image, sprite);
}

}  // namespace

void RoleDetailManager::OnBind() {
  ElementHost::OnBind();
  if (enable) ChangeButtonOnClick([this] { OpenRoleDetail(); });
}

void RoleDetailManager::OnStart() {
  if (DoNotAutoLoadMyData) return;
  UpdateUIWithMyData();
  using namespace GameEventDef;
  // The last one also tells of a new name.
  for (auto event : {EVENT_APPEARENCE_UPDATE, EVENT_GAME_LEVEL, EVENT_ATTRIBUTE_INFO_UPDATE})
    Events.Register(event, this, [this] { UpdateUIWithMyData(); });
}

void RoleDetailManager::SetAvatarData(int32_t roleType, int32_t avatar, int32_t avatarFrame) {
  auto face = FindLook(avatar);
  ShowLook(RoleIcon, face, roleType);
  ShowLook(BoxIcon, FindLook(avatarFrame), roleType);
  std::string border = face ? ForRole(face->Border, roleType) : "";
  if (!border.empty()) Utils::LoadSpriteAsync(Border, border);
}

void RoleDetailManager::SetAvatarData(int32_t roleType, int32_t avatar, int32_t avatarFrame,
                                      int32_t title, int32_t stage) {
  SetAvatarData(roleType, avatar, avatarFrame);
  if (TitleBar) TitleBar->SetTitleData(title, stage);
}

void RoleDetailManager::UpdateUIWithMyData() {
  auto& me = DataManager::Instance().ServerData;
  if (!me) return;
  int32_t rank = me->UpgradeTask ? me->UpgradeTask->LevelTaskId : 0;
  SetAvatarData(me->RoleType, me->Avatar, me->AvatarFrame, me->Title, rank - kRankOfStageZero);
  SetPlayerData(me->Name, me->GameData ? me->GameData->Level : 0);
}

void RoleDetailManager::SetPlayerData(const std::string& name, int32_t level) {
  if (NameText) NameText->SetText(Texts::Literal(name));
  if (LevelText) LevelText->SetText(Utils::LevelText(level));
}

void RoleDetailManager::SetName(const std::string& name) {
  if (NameTxt) NameTxt->SetText(Texts::Literal(name));
}

void RoleDetailManager::SetRoleId(std::string id) {
  RoleId = std::move(id);
  if (enable && DoNotAutoLoadMyData) node->Get<Button>()->SetInteractable(!RoleId.empty());
}

void RoleDetailManager::OpenRoleDetail() {
  bool isOwn = !DoNotAutoLoadMyData && RoleId.empty();
  OpenProfile(isOwn ? Player().RoleId : RoleId, ServerId);
}

void RoleDetailManager::OpenProfile(const std::string& roleId, const std::string& serverId) {
  if (roleId.empty()) return;
  auto open = [](const Ptr<RoleDetailInfoData>& role) {
    if (!role) return Toast::Show("Profile/not_shown");
    UIManager::Instance().OpenScreen("RoleDetailUIContext", Arguments::Of(role));
  };
  if (serverId.empty())
    Commands::GetPlayerInfo(roleId, open);
  else
    Commands::GetCrossPlayerInFo(roleId, serverId, open);
}

void RoleDetailManager::ChangeButtonOnClick(std::function<void()> callback) {
  auto* button = node->GetOrAdd<Button>();
  button->RemoveAllClicks();
  button->OnClick(std::move(callback));
}

void OwnHead::OnStart() {
  Show();
  Events.Register(GameEventDef::EVENT_APPEARENCE_UPDATE, this, [this] { Show(); });
}

void OwnHead::Show() {
  static const List<std::string> heads = {"head_hero", "head_heroine"};
  node->EachInChildren<Image>([](Image* image) {
    if (std::ranges::count(heads, Print(image->Sprite())))
      image->SetSprite(ForRole(heads, Player().RoleType));
  });
}
