#include "driver/guided/GuidedPlayer.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Views.h"
#include "tests/Fixture.h"

namespace {

struct GuidedPlayerTest : NewPlayerTest {
  GuidedPlayerTest() { Play("wait 1\nframes 5"); }

  void AddToMainScreen(const std::string& content) {
    Views::Define("Addition", "<View>" + content + "</View>");
    Views::Make("Addition", Scene::Find("TopMenu"))->SetFirst();
  }
  void ExpectFailure(double seconds, const char* text) {
    EXPECT_THAT([&] { GuidedPlayer(Pilot()).Play(seconds); },
                testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr(text)));
  }
};

TEST_F(GuidedPlayerTest, FindsADotThatLeadsToNothing) {
  AddToMainScreen(R"(<Image y="400" width="90" height="90"><_Button/>
                       <Image sprite="badge_dot"/></Image>)");
  ExpectFailure(600, "the dot on Addition leads to nothing");
}

TEST_F(GuidedPlayerTest, FindsAScreenThatOffersNothing) {
  Views::Define("Wall", R"(<View><TouchArea anchor="fill"/></View>)");
  Views::Make("Wall", Scene::Find("TopCanvas"));
  ExpectFailure(30, "nothing is offered");
}

}  // namespace
