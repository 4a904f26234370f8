/*
 * Checks how arguments reach a screen's OnShow. What UIManager::Open accepts is tested while
 * compiling; what Unpack converts is tested at run time, where values may come as text or JSON.
 * TypedView writes what it receives into one string, so a single comparison covers values, order
 * and defaults.
 */
#include <gmock/gmock.h>

#include "engine/base/Log.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Items.h"
#include "ui/UIManager.h"

namespace {

class TypedView : public UIView {
  COMPONENT(TypedView, UIView)
 public:
  std::string shown;

 private:
  // The id is the one parameter without a default, so a call without arguments must fail.
  void OnShow(int32_t id, Ptr<PropsConfig> item = {}, std::string note = "none", bool on = true) {
    shown = fmt::format("{} {} {} {}", id, item ? item->Id : 0, note, on);
  }
};
SCREEN(Typed)
SCREEN_SOURCE(Typed)

template <class... Values>
constexpr bool kOpensTyped =
    requires(UIManager& ui, Values... values) { ui.Open<TypedContext>(values...); };
// Later arguments may be left out, and nullptr stands for no row.
static_assert(kOpensTyped<int32_t> && kOpensTyped<int32_t, std::nullptr_t, const char*, bool>);
// A BaseConfig may turn out to be a PropsConfig, so this compiles and is checked when unpacked. An
// unrelated config type is refused at once.
static_assert(kOpensTyped<int32_t, Ptr<BaseConfig>>);
static_assert(!kOpensTyped<> && !kOpensTyped<int64_t> && !kOpensTyped<std::string>);
static_assert(!kOpensTyped<int32_t, Ptr<GameLevelConfig>>);
static_assert(!kOpensTyped<int32_t, std::nullptr_t, const char*, const char*>);
static_assert(!kOpensTyped<int32_t, std::nullptr_t, const char*, bool, bool>);

TEST(Arguments, ConvertOrSayWhatDoesNotFit) {
  using Json = Argument::Json;
  auto item = New<PropsConfig>();
  item->Id = 7;
  // Both have the same static type, but row really holds a PropsConfig and otherRow does not,
  // which shows at run time.
  Ptr<BaseConfig> row = item, otherRow = New<GameLevelConfig>();
  // Text and numbers convert into each other where the value fits: "5" becomes 5, 12 becomes "12"
  // and "0" becomes false. 2^40 does not fit an int32_t and is refused.
  const std::pair<Arguments, const char*> cases[] = {
      {ScreenAccess::Pack<TypedView>(5), "5 0 none true"},
      {ScreenAccess::Pack<TypedView>(5, row, "x", false), "5 7 x false"},
      {Arguments::Of("5", item, 12, "0"), "5 7 12 false"},
      {Arguments::Of(int64_t(5), nullptr), "5 0 none true"},
      {Arguments::Of(Json{"\"5\""}, Json{R"({"Id": 3})"}, Json{"4"}, Json{"false"}), "5 3 4 false"},
      {Arguments(), "TypedView takes int as argument 1, but got none"},
      {Arguments::Of("five"), "argument 1, but got \"five\""},
      {Arguments::Of(int64_t(1) << 40), "argument 1, but got 1099511627776"},
      {Arguments::Of(2.5), "argument 1, but got 2.5"},
      {Arguments::Of(5, otherRow), "argument 2, but got a value of another type"},
      {Arguments::Of(5, Json{R"({"Idd": 3})"}), "argument 2, but got {"},
      {Arguments::Of(5, item, "", true, 9), "takes nothing as argument 5, but got 9"},
  };
  for (auto& [arguments, expected] : cases) {
    TypedView view;
    std::string errors;
    int log = Log::Subscribe([&](LogLevel, const std::string& line) { errors += line; });
    ScreenAccess::Unpack(view, arguments);
    Log::Unsubscribe(log);
    // Any logged error takes precedence over what the view shows, so an unexpected one fails a
    // case that should succeed.
    EXPECT_THAT(errors.empty() ? view.shown : errors, testing::HasSubstr(expected));
  }
}

TEST(ComponentClass, TwoOfOneNameStopTheProgram) {
  // Starts the program anew for the death test, which does not depend on other threads as a mere
  // fork would.
  testing::FLAGS_gtest_death_test_style = "threadsafe";
  EXPECT_EXIT(ComponentClass::Describe<TypedView>(), testing::ExitedWithCode(EXIT_FAILURE),
              "Two components are named TypedView");
}

}  // namespace
