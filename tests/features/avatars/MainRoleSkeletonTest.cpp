#include "engine/assets/Assets.h"
#include "engine/base/EventBus.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Views.h"
#include "features/avatars/MainRoleSkeleton.h"
#include "foundation/GameEventDef.h"
#include "records/Appearance.h"
#include "tests/foundation/RoleTest.h"

namespace {

using testing::ElementsAre;

// The parts of the atlas that a figure shows.
std::vector<float> Picture(Skeleton& state) {
  std::vector<float> picture;
  for (auto& corner : state.Draw().vertices) picture.insert(picture.end(), {corner.u, corner.v});
  return picture;
}
std::vector<float> Picture(const MainRoleSkeleton* role) {
  return Picture(role->node->Get<Figure>()->State());
}
std::vector<float> Hero(const char* skin, const char* weapon, const char* view = "") {
  SkeletonRef data;
  Parse("hero", data);
  Skeleton hero;
  hero.Reset(data);
  hero.SetView(view);
  hero.SetSkin(skin);
  hero.SetAttachment("weapon", weapon);
  return Picture(hero);
}

struct MainRoleSkeletonTest : RoleTest {
  MainRoleSkeletonTest() {
    Scene::Clear();
    Assets::Open("build/package");
    tables["AppearanceConfig"] = R"([
      {"Id": 3},
      {"Id": 9, "FrontSkeletonName": "hero,hero,hero", "SkinName": "boy_knight,girl_knight"},
      {"Id": 10, "FrontSkeletonName": "yeti,hero", "SkinName": "no,girl_legend"},
      {"Id": 601, "WeaponName": "axe"}])";
    tables["LevelTaskConfig"] = R"([{"Id": 20003, "SkinName": "boy_ranger,girl_ranger"}])";
    role->UpgradeTask = New<UpgradeTask>();
    role->UpgradeTask->LevelTaskId = 20003;
    role->RoleType = 10001;
  }

  static MainRoleSkeleton* Show(const std::string& figure) {
    Views::Define("Test", "<View>" + figure + "</View>");
    return Views::Make("Test")->Get<MainRoleSkeleton>();
  }
};

TEST_F(MainRoleSkeletonTest, TheOwnHeroFollowsRankOutfitAndWeapon) {
  auto* hero = Show("<SkeletonGraphic><_MainRoleSkeleton/></SkeletonGraphic>");
  EXPECT_EQ(Picture(hero), Hero("boy_ranger", "sword"));
  Looks::WearOutfitOfRank(*role);
  EXPECT_EQ(role->Outward, 3);
  role->IsSelectOutward = true;
  role->Outward = 9;
  Looks::WearOutfitOfRank(*role);
  role->Arms = 601;
  Events.Raise(GameEventDef::EVENT_APPEARENCE_UPDATE);
  EXPECT_EQ(Picture(hero), Hero("boy_knight", "axe"));
  hero->UpdateSkin(20003, 10002, 0);
  EXPECT_EQ(Picture(hero), Hero("girl_ranger", "staff"));
  EXPECT_EQ(role->Outward, 9);
}

TEST_F(MainRoleSkeletonTest, BeforeThereIsARoleItLooksPlain) {
  role->IsRoleInit = false;
  auto* hero = Show("<SkeletonGraphic><_MainRoleSkeleton/></SkeletonGraphic>");
  hero->UpdateUIWithMaxLevelTaskId();
  EXPECT_EQ(Picture(hero), Hero("boy_traveller", "sword"));
}

TEST_F(MainRoleSkeletonTest, OtherPlayersKeepTheirLook) {
  auto* other = Show(
      R"(<SkeletonGraphic><_MainRoleSkeleton DoNotAutoLoadMyData="true" IsBack="true"/></SkeletonGraphic>)");
  const struct {
    int32_t outfit, stage, roleType;
    const char* skin;
  } cases[] = {{9, 10, 10001, "boy_knight"},  // its list for the back is empty
               {9, 10, 9999, "boy_knight"},     {9, 10, 10002, "girl_knight"},
               {9, 10, 10003, "boy_traveller"},  // the skins end before this class
               {0, 9, 10002, "girl_knight"},     // none chosen: that of the rank
               {77, 9, 10001, "boy_knight"},     // no such outfit
               {0, 0, 10002, "girl_traveller"}, {0, 0, 10001, "boy_traveller"}};
  for (auto& each : cases) {
    other->UpdateSkinWithOutwardId(each.outfit, each.roleType, 601, each.stage);
    EXPECT_EQ(Picture(other), Hero(each.skin, "axe", "back")) << each.outfit << each.roleType;
  }
  Events.Raise(GameEventDef::EVENT_APPEARENCE_UPDATE);
  EXPECT_EQ(Picture(other), Hero("boy_traveller", "axe", "back"));
}

TEST_F(MainRoleSkeletonTest, CallbacksOutliveTheFigure) {
  auto* hero = Show("<SkeletonAnimation><_MainRoleSkeleton/></SkeletonAnimation>");
  std::vector<std::string> heard;
  auto hear = [&](std::string who) {
    return [&heard, who](const SkeletonEvent& event) {
      heard.push_back(who + std::string(event.name));
    };
  };
  auto play = [&] {
    heard.clear();
    hero->PlayAnimation(0, "attack", false);
    for (int i = 0; i < 20; ++i) Scene::Frame(0.1);
    return heard;
  };
  hero->AddCompleteCallBack(hear("old"));
  hero->AddCompleteCallBack(hear("ended"));
  hero->AddEventCallBack(hear(""));
  EXPECT_THAT(play(), ElementsAre("hitsong", "ended"));
  hero->UpdateSkinWithOutwardId(10, 10001, 0);
  EXPECT_EQ(Print(hero->node->Get<Figure>()->State().Data()), "yeti");
  EXPECT_THAT(play(), ElementsAre("hitsong", "attack", "atk", "ended"));
  hero->RemoveEventCallBack();
  hero->UpdateSkinWithOutwardId(10, 10002, 0);
  EXPECT_EQ(Picture(hero), Hero("girl_legend", "staff"));
  EXPECT_THAT(play(), ElementsAre("ended"));

  hero->Dispose();
  Events.Raise(GameEventDef::EVENT_APPEARENCE_UPDATE);
  EXPECT_EQ(Picture(hero), Hero("girl_legend", "staff"));
  EXPECT_THAT(play(), ElementsAre());
}

}  // namespace
