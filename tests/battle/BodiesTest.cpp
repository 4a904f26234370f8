/*
 * Checks the parts of a fighter's body one by one: shields, health bar, popping texts, talent
 * cells and sprite numbers, and also the scrolling background. A test makes a body either in the
 * world or on a canvas, calls it directly and lets short spans of time pass between the checks.
 * The spans lie just before and just after a change is due, so changing the length of an animation
 * can break them.
 */
#include <algorithm>

#include "battle/bodies/BattleEntityUIBinder.h"
#include "battle/stage/SceneMap.h"
#include "records/Player.h"
#include "records/growth/Talent.h"
#include "tests/battle/StageTest.h"
#include "ui/UICanvasBinder.h"

namespace {

struct BodiesTest : VeteranTest {
  // World bodies go into the shared container for effects, while those of MakeScreenBody need a
  // canvas as parent.
  static BattleEntityBinder* MakeBody() {
    return Views::Make("BattleEntity_Man", BattleEffects::Container())->Get<BattleEntityBinder>();
  }
  static BattleEntityUIBinder* MakeScreenBody() {
    Node* canvas = UIManager::Instance().UIBinder->MiddleCanvas.Get();
    return Views::Make("BattleEntityUI_Man", canvas)->Get<BattleEntityUIBinder>();
  }
  // Looks at direct children only, by the start of the name, so any numbered shield counts.
  static int CountShields(const Ref<Node>& body) {
    return int(std::ranges::count_if(
        body->Children(), [](Node* each) { return each->Name().starts_with("Shield"); }));
  }
  // Besides returning the talent of a fight, this enters it at level 2 among the player's own
  // talents, where it stays for the rest of the test.
  static Ptr<BattleTalentData> OwnedTalent(int32_t id) {
    auto& detail = Client().Talent->AllTalents[id] = New<TalentDetail>();
    detail->ConfigId = id;
    detail->Level = 2;
    return New<BattleTalentData>(id);
  }
};

}  // namespace

TEST_F(BodiesTest, AFighterHasOneShieldAtMost) {
  BattleEntityBinder* body = MakeBody();
  body->SetSpeed(2);
  body->PlayCircleIdle(1, true, false);
  body->PlayCircleIdle(2, true, false);
  // This call has its first flag off and leaves the shield of circle 2 in place, as the name below
  // shows.
  body->PlayCircleIdle(3, false, true);
  Pass(0.45);
  EXPECT_EQ(CountShields(body->battleBody), 1);
  EXPECT_EQ(body->shieldParticle->Name(), "Shield_02");
  // At speed 2 the shield ends between 0.45 and 0.55 seconds after it appeared.
  Pass(0.1);
  EXPECT_EQ(CountShields(body->battleBody), 0);

  BattleEntityUIBinder* onScreen = MakeScreenBody();
  for (int32_t index = 0; index <= 6; ++index) {
    onScreen->PlayCircleIdle(index);
    // No time passes between the calls, so the old shield must be gone within the call that makes
    // the new one.
    EXPECT_EQ(CountShields(onScreen->battleBody), 1);
  }
}

TEST_F(BodiesTest, TheLayersOfTheBarOverABodyFollowEachOther) {
  HealthBar& bar = *MakeBody()->healthBar;
  Node *front = bar.node->Find("frontMask"), *back = bar.node->Find("backMask");
  bar.damage(50);
  Pass(0.17);
  // A full layer has a scale of 8.7, so half the health gives 4.35. The layer behind has not
  // started to follow yet.
  EXPECT_FLOAT_EQ(front->LocalScale().x, 4.35f);
  EXPECT_FLOAT_EQ(front->LocalPosition().x, -52.5f);
  EXPECT_FLOAT_EQ(back->LocalScale().x, 8.7f);
  bar.recovery(51);
  Pass(0.1);
  // 50 + 51 is capped at the full 100.
  EXPECT_EQ(bar.getCurrentHp(), 100);
  EXPECT_FLOAT_EQ(back->LocalScale().x, 8.7f);

  // The slide of a light hit is over before that of the heavy one that came with it.
  bar.damage(70);
  bar.damage(10);
  Pass(1);
  // 100 - 70 - 10 leaves 20, and 8.7 * 0.2 = 1.74 for both layers.
  EXPECT_FLOAT_EQ(front->LocalScale().x, 1.74f);
  EXPECT_FLOAT_EQ(back->LocalScale().x, 1.74f);

  bar.node->SetActive(false);
  bar.damage(10);
  // A hidden bar ignores damage, so 20 stays.
  EXPECT_EQ(bar.getCurrentHp(), 20);
}

TEST_F(BodiesTest, TextsThatPopTogetherDontCoverEachOther) {
  BattleEntityBinder* body = MakeBody();
  Node* texts = body->Miss->Parent();
  // Shown texts are copies appended after the templates, so this count is also the index of the
  // first copy.
  int templates = texts->ChildCount();
  TransformExtension::BattleTextShow(body->Miss.Get(), 2);
  TransformExtension::BattleTextShow(body->Stun.Get(), 2);
  Node *older = texts->Child(templates), *newer = texts->Child(templates + 1);
  for (int frame = 0; frame < 15; ++frame) {
    Pilot().Frame();
    // The gap is checked in each frame, because the older text has to be pushed up at once and not
    // just end up higher.
    EXPECT_GE(older->LocalPosition().y - newer->LocalPosition().y, older->Size().y - 0.01f);
  }
  Pass(0.1);
  EXPECT_EQ(texts->ChildCount(), templates);
  EXPECT_FALSE(body->Miss->ActiveSelf());
}

TEST_F(BodiesTest, ATalentOnAScreenKeepsItsCellUntilItIsDismissed) {
  BattleEntityUIBinder* body = MakeScreenBody();
  Node* label = body->TalentText->node;
  Vec3 home = label->LocalPosition();
  List<Ptr<BattleTalentData>> two = {OwnedTalent(10001), OwnedTalent(10002)};
  body->Start(body->InitTalent(two, 1));
  EXPECT_TRUE(label->Active());
  Pass(1.5);
  EXPECT_EQ(label->LocalPosition(), home);
  EXPECT_FALSE(body->talentItems[2]->node->Active());
  body->Start(body->InitTalent(two, 1));
  // Both talents already have cells, so the second call announces nothing.
  EXPECT_FALSE(label->Active());

  body->Start(body->PlayTalent(OwnedTalent(10003), 1, false, body->EffectRoot));
  body->Start(body->PlayTalent(OwnedTalent(10004), 1, false, body->EffectRoot));
  // 10003 took the last of the three cells; 10004 found none free and was left out.
  EXPECT_THAT(body->talentIds, testing::ElementsAre(10001, 10002, 10003));
  body->Start(body->PlayTalent(two[0], 1, true, body->EffectRoot));
  Pass(1.1);
  EXPECT_FALSE(body->talentItems[0]->node->Active());
  body->Start(body->PlayTalent(OwnedTalent(10004), 1, false, body->EffectRoot));
  // The dismissed talent freed the first cell, and 10004 moves in there without shifting the
  // others.
  EXPECT_THAT(body->talentIds, testing::ElementsAre(10004, 10002, 10003));
}

TEST_F(BodiesTest, SpriteNumbersLeaveOutWhatHasNoGlyph) {
  CritDemageUI& onCanvas = *MakeScreenBody()->critDemage;
  onCanvas.node->SetActive(true);
  onCanvas.SetDemageString("-1.5 K");
  Views::Define("WorldNumber", "<View><NumberGlyphs><_DemageNumber/></NumberGlyphs></View>");
  auto* inWorld = Views::Make("WorldNumber")->Get<DemageNumber>();
  inWorld->SetText("0?0");
  Pass(0.05);
  inWorld->SetText("");
  Pass(0.05);

  std::vector<std::string> glyphs;
  onCanvas.node->EachInChildren<NumberItem>(
      [&](NumberItem* cell) { glyphs.push_back(cell->text->Sprite()->name); });
  EXPECT_THAT(glyphs, testing::ElementsAre("glyph_minus", "glyph_1", "glyph_5", "glyph_k"));
  ASSERT_EQ(inWorld->node->ChildCount(), 2);
  // The number is aligned to the right: the last glyph stands at 0 and earlier ones to its left.
  EXPECT_LT(inWorld->node->Child(0)->LocalPosition().x, -0.1f);
  EXPECT_NEAR(inWorld->node->Child(1)->LocalPosition().x, 0, 1e-5);
}

TEST_F(BodiesTest, AScrollingBandJumpsBeforeItsRightCopyReachesTheMiddle) {
  Views::Define("Band", R"(<View><Node><SpriteRenderer name="band" sprite="glow" size="384,100">
      <_SceneMap speed="1" isEnable="true"/></SpriteRenderer></Node></View>)");
  Node* scene = Views::Make("Band");
  auto placeOf = [scene](const char* name) { return scene->Child(name)->Position().x; };
  Pass(0.9);
  EXPECT_NEAR(placeOf("band"), -0.9f, 0.03f);
  Pass(0.2);
  // The copies stand 2 units apart. After 1.1 seconds the band would be at -1.1, so it has jumped
  // by one spacing to 0.9, and a copy covers the place it left.
  EXPECT_NEAR(placeOf("band"), 0.9f, 0.03f);
  EXPECT_NEAR(placeOf("bgs0"), -1.1f, 0.03f);
  EXPECT_NEAR(placeOf("bgs2"), 2.9f, 0.03f);
}
