#include <fstream>
#include <iterator>
#include <map>

#include "engine/assets/Assets.h"
#include "engine/base/Utf8.h"
#include "engine/platform/Platform.h"
#include "engine/text/PackageFonts.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/TextInput.h"
#include "tests/engine/UiTest.h"

namespace {

using testing::ElementsAre;

struct TextInputTest : UiTest {
  TextInput* input;
  std::vector<std::string> told;

  TextInputTest() {
    if (!Fonts().Find("latin"))
      Fonts().Add("latin", [](size_t piece) {
        if (piece > 0) return std::string();
        std::ifstream file("tests/engine/fonts/latin.otf", std::ios::binary);
        return std::string(std::istreambuf_iterator<char>(file), {});
      });
    input = Show<TextInput>(R"(<TouchArea width="300" height="100"><_TextInput limit="8"/>
      <Node anchor="fill" margin="20"><_Mask/><Text name="label" font="latin" anchor="fill"/></Node>
      <Node name="placeholder"/></TouchArea>)");
    auto hear = [&](const char* what) {
      return [this, what](const std::string& text) { told.push_back(what + text); };
    };
    input->OnFocus(hear("focus:"));
    input->OnChange(hear(""));
    input->OnSubmit(hear("submit:"));
    input->OnEndEdit(hear("end:"));
  }
  void Write(const char* text) { Pointer::Handle({.kind = Kind::Text, .text = text}); }
  void Press(Key key, bool shift = false, bool control = false) {
    Pointer::Handle({.kind = Kind::KeyDown, .key = key, .shift = shift, .control = control});
  }
  std::string Shown() { return input->node->GetInChildren<Text>()->GetText(); }
};

TEST_F(TextInputTest, TabMovesToTheNextUsableField) {
  input->node->SetActive(false);
  Node* form = Show<CanvasGroup>(R"(<Node><_CanvasGroup/>
      <TextInput name="first" text="old"/><TextInput active="false"/>
      <TextInput interactable="false"/><TextInput name="second"/><TextInput name="third"/></Node>)")
                   ->node;
  auto focused = [] { return Pointer::Selected()->node->Name(); };
  form->Find("first")->Get<TextInput>()->Focus();
  Press(Key::Tab);
  EXPECT_EQ(focused(), "second");
  Press(Key::Tab, true);
  Press(Key::Tab, true);
  EXPECT_EQ(focused(), "third");
  Press(Key::Tab);
  Write(std::string(1000, 'x').c_str());
  EXPECT_EQ(form->Find("first")->Get<TextInput>()->GetText(), std::string(256, 'x'))
      << "typing replaces what was there, up to the default limit";
}

TEST_F(TextInputTest, TellsWhatHappensToItWhileItHasTheFocus) {
  Write("lost");
  Tap(On(input->node));
  Write("ab");
  Write("c");
  Press(Key::Backspace);
  Press(Key::Enter);
  Write("lost");
  EXPECT_THAT(told, ElementsAre("focus:", "ab", "abc", "ab", "submit:ab", "end:ab"));
  told.clear();
  input->Focus();
  Tap({1, 1});
  input->Focus();
  input->node->Destroy();
  EXPECT_THAT(told, ElementsAre("focus:ab", "end:ab", "focus:ab"))
      << "a closing view hears nothing";
  EXPECT_FALSE(Pointer::Selected());
}

TEST_F(TextInputTest, AHandlerMayCloseTheView) {
  input->OnSubmit([this](const std::string&) { input->node->Destroy(); });
  input->Focus();
  Press(Key::Enter);
  Write("lost");
  Frame();
  EXPECT_THAT(told, ElementsAre("focus:", "submit:"));
}

TEST_F(TextInputTest, TheFirstTapKeepsATextSelectedThatIsMeantToBeReplaced) {
  for (const char* wrong : {"player", "secret"}) {
    input->SetText(wrong);
    input->Select(0, input->GetText().size());
    input->Focus();
    Tap(On(input->node));
    Write("anna");
    EXPECT_EQ(input->GetText(), "anna");
    Press(Key::Enter);
  }
  Frame(1);
  input->Select(0, 4);
  input->Focus();
  Tap(On(input->node));
  Frame(1);
  Tap(On(input->node));
  Write("b");
  EXPECT_EQ(Utf8::Length16(input->GetText()), 5u) << "the second tap sets the caret";
}

TEST_F(TextInputTest, NeverHoldsMoreThanItsLimitOfUtf16Units) {
  input->Focus();
  Write("añ😀龍");
  EXPECT_EQ(Utf8::Length16(input->GetText()), 5u);
  Write("12😀");
  EXPECT_EQ(input->GetText(), "añ😀龍12") << "half an emoji is none";
  input->SetText("123456789");
  EXPECT_EQ(input->GetText(), "12345678");
  told.clear();
  Write("9");
  EXPECT_THAT(told, ElementsAre());
}

TEST_F(TextInputTest, KeysMoveTheCaretAndSelect) {
  static std::string clipboard;
  Platform::SetClipboard = [](const std::string& text) { clipboard = text; };
  Platform::GetClipboard = [] { return clipboard + "\n"; };
  input->Focus();
  Write("aéc");
  Press(Key::Left);
  Press(Key::Left);
  Write("x");
  EXPECT_EQ(input->GetText(), "axéc");
  Press(Key::Right, true);
  Press(Key::X, false, true);
  EXPECT_EQ(input->GetText(), "axc");
  Press(Key::Home);
  Press(Key::Delete);
  Press(Key::V, false, true);
  EXPECT_EQ(input->GetText(), "é xc");
  Press(Key::A, false, true);
  Write("z");
  EXPECT_EQ(input->GetText(), "z");
}

// The keys are l and r for the arrows, L and R with Shift, b for Backspace and d for Delete. Then a
// bar is typed.
TEST_F(TextInputTest, KeysFollowWhatOneSees) {
  Assets::Open("build/package");
  AddPackageFonts(Fonts());
  input = Show<TextInput>(R"(<TouchArea width="900" height="100"><_TextInput/>
      <Text name="label" font="vale-text" anchor="fill"/></TouchArea>)");
  const std::map<char, Key> kKeys = {
      {'l', Key::Left}, {'r', Key::Right}, {'b', Key::Backspace}, {'d', Key::Delete}};
  const std::tuple<const char*, const char*, const char*> kCases[] = {
      {"محمد", "rr", "مح|مد"},
      {"محمد", "rrl", "محم|د"},
      {"محمد", "rb", "مح|د"},
      {"محمد", "rrd", "مح|د"},
      {"محمد", "rRR", "م|د"},
      {"سلام", "rr", "س|لام"},
      {"ab محمد", "l", "ab| محمد"},
      {"ab محمد", "r", "ab محم|د"},
      {"नमस्ते", "l", "नमस्|ते"},
      {"नमस्ते", "lb", "नमस|ते"},
      {"नमस्ते", "ld", "नमस्|"},
      {"น้ำ", "b", "น้|"},
      {"a👩🏽‍🚀b", "ll", "a|👩🏽‍🚀b"},
      {"a👩🏽‍🚀b", "lb", "a|b"},
      {"a👩🏽‍🚀b", "lld", "a|b"},
      {"a👩🏽‍🚀b", "lL", "a|b"},
      {"😀😀", "lb", "|😀"}};
  for (auto& [text, keys, expected] : kCases) {
    input->SetText("");
    input->Focus();
    Write(text);
    for (char key : std::string_view(keys)) Press(kKeys.at(char(key | 32)), key < 'a');
    Write("|");
    EXPECT_EQ(input->GetText(), expected) << text << ' ' << keys;
  }
}

TEST_F(TextInputTest, CodeThatTakesOutACharacterLeavesTheCaretInItsPlace) {
  input->Focus();
  Write("abcd");
  Press(Key::Left);
  Write(" ");
  input->SetText("abcd");
  Write("x");
  EXPECT_EQ(input->GetText(), "abcxd");
  EXPECT_EQ(told.back(), "abcxd");
}

TEST_F(TextInputTest, ATapSetsTheCaretAndLongTextsFollowIt) {
  auto* label = input->node->GetInChildren<Text>();
  label->SetFontSize(100);
  input->SetText("abcdefgh");
  Tap(On(input->node, {-120, 0}));
  EXPECT_EQ(input->Caret(), 0u);
  EXPECT_EQ(label->node->AnchoredPosition().x, 0);
  Press(Key::End);
  float width = label->PreferredSize().x;
  EXPECT_NEAR(label->node->AnchoredPosition().x, 260 - width, 5);
  Frame(1);
  Tap(On(input->node, {120, 0}));
  EXPECT_EQ(input->Caret(), 8u);
  Tap(On(input->node, {120, 0}));
  Write("x");
  EXPECT_EQ(input->GetText(), "x") << "two quick taps select all";
}

TEST_F(TextInputTest, ShowsWhatIsBeingComposedAndHidesPasswords) {
  Node* placeholder = input->node->Find("placeholder");
  input->Focus();
  EXPECT_TRUE(placeholder->Active());
  Write("ab");
  Press(Key::Left);
  Pointer::Handle({.kind = Kind::Composition, .text = "ni"});
  EXPECT_EQ(Shown(), "anib");
  EXPECT_EQ(input->GetText(), "ab");
  Press(Key::Backspace);
  Write("你");
  EXPECT_EQ(input->GetText(), "a你b");
  EXPECT_FALSE(placeholder->Active());

  auto* secret = Show<TextInput>(
      R"(<TouchArea><_TextInput password="true" text="né"/><Text name="label"/></TouchArea>)");
  EXPECT_EQ(secret->node->GetInChildren<Text>()->GetText(), "••");
}

}  // namespace
