/*
 * Plays short scripts against a running application and checks either their effect on a small
 * screen or the message they fail with. The fixture builds that screen anew for each test; Play
 * turns a script's exception into text, and Check compares it with a table of cases. The cases of
 * one test share the application and the screen, so clicks and server faults carry over from one
 * case to the next.
 */
#include <gmock/gmock.h>

#include <filesystem>

#include "driver/Application.h"
#include "driver/Script.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/net/WebSocket.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/Views.h"
#include "net/Packets.h"
#include "sandbox/Server.h"
#include "tests/Fixture.h"

namespace {

using testing::HasSubstr;

// The failure needs to be only a part of the message, so a case can leave out the line number and
// the step.
struct Case {
  const char* steps;
  const char* failure;  // nothing: it passes
};

// Records what a touch did to it. While pressed, held is the time of the press; from the release
// on it is the length of the touch in seconds.
class Finger : public Component {
  COMPONENT(Finger, Component)
 public:
  Vec2 way;
  double held = 0;

 protected:
  void OnPointerDown(PointerEvent&) override { held = Time::Real(); }
  void OnPointerUp(PointerEvent&) override { held = Time::Real() - held; }
  void OnDrag(PointerEvent& event) override { way += event.delta; }
  bool CanFollow(Vec2) const override { return true; }
};
COMPONENT_SOURCE(Finger)

struct ScriptTest : CleanTest {
  Application application{{.size = {540, 960}}};
  Node* screen = nullptr;

  ScriptTest() {
    application.Frame();
    // Most nodes stand for one reason why a touch can fail: "cover" comes after "below" and lies
    // over it, "ghost" has a parent with alpha 0, "outside" is beyond the 540 wide window, and
    // "row" is beyond the mask of its 100 high parent. The price has markup, yet reads as "5
    // coins".
    Views::Define("screen", R"(<View><Canvas>
      <Image name="buy" anchor="left bottom" width="200" height="100"><_Button/>
        <Text name="price" text="&lt;color=red>5&lt;/color> coins"/></Image>
      <Image name="below" anchor="top" width="200" height="100"><_Button/></Image>
      <Image name="cover" anchor="top" width="400" height="200"/>
      <Node name="faded" anchor="fill"><_CanvasGroup alpha="0"/><Image name="ghost" anchor="fill"/></Node>
      <Image name="outside" x="2000" width="100" height="100"/>
      <Image name="off" active="false"/>
      <Node name="window" width="100" height="100"><_Mask/>
        <Image name="row" y="150" width="100" height="100"/></Node>
      <Image name="name" anchor="left" width="400" height="100"><_TextInput label="written"/>
        <Text name="written" anchor="fill"/></Image>
      <Image name="pad" anchor="right bottom" width="200" height="200"><_Finger/></Image>
    </Canvas></View>)");
    screen = Views::Make("screen");
    application.Frame();
  }

  // An empty result means that the script passed. Only runtime errors are turned into text;
  // another exception would end the test.
  std::string Play(std::string_view steps) {
    try {
      Script("test", steps).Play(application);
      return "";
    } catch (const std::runtime_error& failure) {
      return failure.what();
    }
  }
  void Check(std::initializer_list<Case> cases) {
    for (auto& [steps, failure] : cases) {
      std::string result = Play(steps);
      EXPECT_TRUE(*failure ? result.find(failure) != result.npos : result.empty())
          << steps << "\n  gave: " << result;
    }
  }
};

TEST_F(ScriptTest, NamesTheLineThatCannotBeRead) {
  Check({{"# nothing\n\n  wait 0 # at all", ""},
         {"wait 0\n\n jump high ", "test:3: jump high: there is no such step"},
         {"wait long", "it should read\n  wait SECONDS"},
         {"drag a 1", "drag NODE DX DY"},
         {"tap", "tap NODE"},
         {"tap a b", "tap NODE [PLACE]"},
         {"expect a", "expect NODE TEXT"},
         {"open A {\"b\": [1", "left open"},
         {"type a \"b", "left open"}});
}

TEST_F(ScriptTest, WaitsForWhatAPersonWouldSee) {
  // The number at the end is how many seconds to keep trying; with 0 the step fails at once and
  // tells what is in the way. An inactive node counts as gone, but its text can't be expected, not
  // even an empty one.
  Check({{"until buy", ""},
         {"until screen/buy/price 0", ""},
         {"until /window/buy 1",
          "test:1: until /window/buy 1: in vain for 1 s: there is no such node"},
         {"until ghost 0", "faded out"},
         {"until outside 0", "lies outside"},
         {"until row 0", "lies outside"},
         {"until off 0", "not active"},
         {"gone off", ""},
         {"gone buy 1", "still there"},
         {"expect buy \"5 coins\"", ""},
         {"expect price \"6 coins\"", "it says \"5 coins\""},
         {"expect off \"\"", "not active"}});
  double before = Time::Real();
  Play("wait 2");
  // The wait lasts slightly longer than asked: 2.05 to 2.15 seconds pass here.
  EXPECT_NEAR(Time::Real() - before, 2.1, 0.05);
}

TEST_F(ScriptTest, TouchesAsAFingerDoes) {
  int clicks = 0;
  screen->Find("buy")->Get<Button>()->OnClick([&] { ++clicks; });
  // Two clicks come of the first case alone, since a tap on the price reaches the button around
  // it. The other taps must fail without clicking.
  Check({{"tap buy\ntap price", ""},
         {"tap below", "/screen/cover would be touched instead"},
         {"tap ghost", "faded out"},
         {"tap nothing", "no such node"}});
  EXPECT_EQ(clicks, 2);
  auto* finger = screen->Find("pad")->Get<Finger>();
  EXPECT_EQ(Play("hold pad 0.5"), "");
  EXPECT_NEAR(finger->held, 0.5, 0.05);
  EXPECT_EQ(Play("drag pad -60 30.5"), "");
  EXPECT_EQ(finger->way, Vec2(-60, 30.5f));
  std::string submitted;
  screen->Find("name")->Get<TextInput>()->OnSubmit([&](auto& text) { submitted = text; });
  // The second step adds to what the first typed, and only the line break submits, without
  // becoming part of the text.
  EXPECT_EQ(Play("type name \"Ann\"\nwait 1\ntype name \" Lee\\n\""), "");
  EXPECT_EQ(submitted, "Ann Lee");
}

TEST_F(ScriptTest, TapsByTextAndByPlaceInReadingOrder) {
  Views::Define("cells", R"(<View><Canvas>
    <Image name="cell" x="-200" y="200" width="99" height="99"><_Button/><Text text="Buy"/></Image>
    <Image name="cell" x="200" y="400" width="99" height="99"><_Button/><Text text="Sell"/></Image>
    <Image name="cell" x="-200" y="400" width="99" height="99"><_Button/><Text text="Buy all"/></Image>
    <Image name="cell" y="500" active="false"><_Button/></Image></Canvas></View>)");
  // Collects the index of each tapped cell. Reading order goes from the top row down and from left
  // to right, so cells 1 to 3 are those with index 2, 1 and 0. Then "Buy" takes index 0, whose
  // whole text matches, though "Buy all" comes earlier, and "all" finds index 2 by a part: 21002.
  std::string tapped;
  Views::Make("cells")->EachInChildren<Button>([&](Button* cell) {
    // The pointer is captured by value, because the parameter is gone by the time of the click.
    cell->OnClick([&tapped, cell] { tapped += std::to_string(cell->node->Index()); });
  });
  Check({{"tap cell\ntap cell 2\ntap cell 3", ""},
         {"tap cell 4", "only 3 can be touched"},
         {"tap \"Buy\"\ntap \"all\"\nuntil \"Sell\" 0", ""},
         {"tap \"cell\"", "no such node"}});
  EXPECT_EQ(tapped, "21002");
}

TEST_F(ScriptTest, FindsCopiesByTheNameOfTheirOriginal) {
  Node* original = screen->Find("buy");
  Node* copy = original->Clone(original->Parent());
  original->SetActive(false);
  int clicks = 0;
  copy->Get<Button>()->OnClick([&] { ++clicks; });
  // The original is inactive, so the one click must come from the copy. A part of the name, unlike
  // a part of a text, finds nothing.
  Check({{"until buy 0\ntap buy", ""}, {"tap bu", "no such node"}});
  EXPECT_EQ(clicks, 1);
}

TEST_F(ScriptTest, FollowsStandingOrdersWhileItWaits) {
  int clicks = 0;
  screen->Find("buy")->Get<Button>()->OnClick([&] { ++clicks; });
  // "off" is inactive, so the condition doesn't hold and no tap may happen.
  Check({{"always tap buy while off\nwait 1", ""}});
  EXPECT_EQ(clicks, 0);
  // An order that can't be carried out, as for the covered "below", doesn't fail the script. The 4
  // to 6 clicks belong to the first wait; without "never" the second would add about as many.
  Check(
      {{"always tap below\nalways tap buy while pad\nalways tap pad\nwait 2\nnever tap buy\nwait 2",
        ""}});
  EXPECT_NEAR(clicks, 5, 1);
  clicks = 0;
  Check({{"always tap buy\nhold pad 2", ""}});
  EXPECT_EQ(clicks, 0) << "there is one finger";
}

TEST_F(ScriptTest, OpensScreensWithArguments) {
  // Escaped twice: C++ leaves a backslash before each inner quote, and the script reads that as a
  // plain quote within the argument.
  Check({{"open TipsUIContext \"Hello, \\\"you\\\"\"\nuntil OKBtn\nexpect ContentText \"Hello, "
          "\\\"you\\\"\"",
          ""},
         {"open NoContext", "no such screen"}});
}

TEST_F(ScriptTest, ErrorsInTheLogFailUnlessExpected) {
  screen->Find("buy")->Get<Button>()->OnClick([] { Log::Error("too dear"); });
  ExpectError("too dear");
  Check({{"tap buy\nwait 1", "test:1: tap buy: the log has an error: too dear"},
         {"tap buy\nwait 1\nexpect log \"too\"", ""},
         {"expect log cheap", "no such line"}});
}

TEST_F(ScriptTest, KnowsWhatTheLocalServerWasSentAndMakesItFail) {
  ExpectError("explode");
  int answers = 0;
  // Cutting four characters turns http into ws. The counter is declared before the socket, so it
  // outlives the callback that refers to it.
  WebSocket socket("ws" + application.Server()->Address().substr(4),
                   {.received = [&](const std::string&) { ++answers; }});
  GameMainPacket packet;
  packet.Event = "GameMain";
  packet.Cmd = "ReadMail";
  packet.Param = "7,all";
  Play("wait 1");
  // Each round sends one packet before its script. The first shows that an expectation uses up the
  // packet it finds, as the second one on the same packet is in vain. The fourth script fails at
  // its second line, but the fault set by its first stays for the fifth packet: five sent, four
  // answered.
  for (auto each : {Case{"expect sent ReadMail \"7,all\"\nexpect sent ReadMail",
                         "2: expect sent ReadMail: in vain"},
                    Case{"expect sent ReadMail 8", "it was sent with \"7,all\""},
                    Case{"expect sent GetMail", "it wasn't sent"},
                    Case{"server drop ReadMail\nserver explode", "no such fault: explode"},
                    Case{"expect sent ReadMail\nwait 1", ""}}) {
    socket.Send(Json::Write(packet));
    Check({each});
  }
  EXPECT_EQ(answers, 4) << "the last one was dropped";
}

TEST_F(ScriptTest, WritesPicturesAndTheTree) {
  std::filesystem::path folder = TempFolder();
  // The picture goes into a subfolder "a" that the test doesn't create itself.
  std::string picture = folder / "a/b.png", tree = folder / "tree.txt";
  EXPECT_EQ(Play("shot " + picture + "\ntree " + tree), "");
  EXPECT_TRUE(Files::Read(picture).value().starts_with("\x89PNG"));
  EXPECT_THAT(Files::Read(tree).value(), HasSubstr("\n/screen/buy/price Text \"5 coins\" "));
  EXPECT_THAT(Files::Read(tree).value(), HasSubstr("\n/screen/buy Image Button 0,0 200x100\n"));
  // The device is not a folder, so nothing can be written below it, and the failure must name the
  // step.
  EXPECT_THAT(Play("shot /dev/null/x.png"), HasSubstr("shot /dev/null/x.png"));
}

}  // namespace
