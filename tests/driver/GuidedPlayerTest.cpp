#include "driver/GuidedPlayer.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Views.h"
#include "tests/Fixture.h"

namespace {

struct GuidedPlayerTest : NewPlayerTest {
  GuidedPlayerTest() { Pass(1); }

  void AddToMainScreen(const std::string& content) {
    Views::Define("Addition", "<View>" + content + "</View>");
    Views::Make("Addition", Scene::Find("TopMenu"))->SetFirst();
  }
  void ExpectFailure(double seconds, const char* text) {
    EXPECT_THAT([&] { PlayGuided(Pilot(), seconds); },
                testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr(text)));
  }
};

TEST_F(GuidedPlayerTest, FindsADotThatLeadsToNothing) {
  AddToMainScreen(R"(<Image y="400" width="90" height="90"><_Button/>
                       <Image sprite="badge_dot"/></Image>)");
  ExpectFailure(60, "dots lead to nothing: Addition");
}

TEST_F(GuidedPlayerTest, FindsAScreenThatOffersNothing) {
  Views::Define("Wall", R"(<View><TouchArea anchor="fill"/></View>)");
  Views::Make("Wall", Scene::Find("TopCanvas"));
  ExpectFailure(12, "nothing is offered");
}

}  // namespace
