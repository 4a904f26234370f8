#pragma once

#include <any>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "engine/base/Lossless.h"
#include "engine/base/Reflect.h"

// One value for a screen whose opener may not know its parameters. Numbers and numerals convert to
// each other, a pointer converts to the class that its record really has, and JSON becomes whatever
// is asked for.
class Argument {
 public:
  struct Json {
    std::string text;
  };

  template <class Given>
  static Argument Of(Given given) {
    Argument made;
    if constexpr (std::is_null_pointer_v<Given>) {
      made.value = nullptr;
    } else if constexpr (std::is_convertible_v<Given, std::string_view>) {
      made.value = std::string(given);
    } else if constexpr (std::is_floating_point_v<Given>) {
      made.value = double(given);
    } else if constexpr (std::is_integral_v<Given> || std::is_enum_v<Given>) {
      made.value = int64_t(given);
    } else if constexpr (std::is_base_of_v<AnyPtr, Given>) {
      made.value = AnyPtr(given);
    } else if constexpr (std::is_convertible_v<Given, Ref<Object>>) {
      made.value = Ref<Object>(given);
    } else {
      made.value = std::move(given);
    }
    return made;
  }
  // Keeps the value as it is, for a parameter of this very type.
  template <class Wanted>
  static Argument Exactly(Wanted given) {
    Argument made;
    made.value = std::move(given);
    return made;
  }

  // Returns whether the value fits.
  template <class Wanted>
  bool Read(Wanted& wanted) const {
    if (auto* same = std::any_cast<Wanted>(&value)) {
      wanted = *same;
      return true;
    }
    if (IsNull() || Convert(wanted)) return true;
    if constexpr (requires { reflect::Of<Wanted>::Make(); })
      return Parse(TypeOf<Wanted>(), &wanted);
    return false;
  }
  std::string Describe() const;

 private:
  bool IsNull() const;
  bool Parse(const TypeInfo& type, void* wanted) const;

  bool Convert(auto&) const { return false; }
  template <class T>
  bool Convert(Ptr<T>& wanted) const {
    auto* given = std::any_cast<AnyPtr>(&value);
    if (given) wanted = given->As<T>();
    return given && (wanted || !*given);
  }
  template <class T>
  bool Convert(Ref<T>& wanted) const {
    auto* given = std::any_cast<Ref<Object>>(&value);
    if (given) wanted = dynamic_cast<T*>(given->Get());
    return given && (wanted || !*given);
  }
  // Takes the first alternative that fits.
  template <class... Alternatives>
  bool Convert(std::variant<Alternatives...>& wanted) const {
    return (Read(wanted.template emplace<Alternatives>()) || ...);
  }
  // An enumeration whose members have no names is given by number.
  template <class T>
    requires(std::is_enum_v<T> && !reflect::Enumeration<T>)
  bool Convert(T& wanted) const {
    int32_t number = 0;
    bool fits = Read(number);
    wanted = T(number);
    return fits;
  }

  std::any value;
};

// What a screen is opened with. Records and lists are shared with the opener.
struct Arguments {
  std::vector<Argument> values;

  template <class... Given>
  static Arguments Of(Given... given) {
    return {{Argument::Of(std::move(given))...}};
  }
  template <class Given>
  void Add(Given given) {
    values.push_back(Argument::Of(std::move(given)));
  }
};

// Calls a view's OnShow, which each view declares with parameters of its own.
struct ScreenAccess {
  template <class... Types>
  struct TypeList {};

  // Whether the view's OnShow takes these values.
  template <class View, class... Given>
  static constexpr bool Takes() {
    return Match<View>(ParametersOf<View>(), TypeList<>(), TypeList<Given...>());
  }

  // Whether the view can only be opened with a copy of a record that the server may change.
  template <class View>
  static constexpr bool NeedsRecord() {
    return NeedsRecord<View>(ParametersOf<View>(), TypeList<>());
  }

  // Converts the values as a call of OnShow would.
  template <class View, class... Given>
  static Arguments Pack(Given&&... given) {
    Arguments arguments;
    Append(arguments, ParametersOf<View>(), std::forward<Given>(given)...);
    return arguments;
  }

  // Returns false, after a logged error, when the arguments don't fit.
  template <class View>
  static bool Unpack(View& view, const Arguments& arguments) {
    return Call(view, arguments, ParametersOf<View>());
  }

 private:
  template <class Class, class... Parameters>
  static TypeList<std::decay_t<Parameters>...> ListOf(void (Class::*)(Parameters...));
  template <class View>
  static constexpr auto ParametersOf() {
    return decltype(ListOf(&View::OnShow))();
  }
  template <class View, class... Values>
  static constexpr bool kCallable =
      requires(View& view, Values&... values) { view.OnShow(std::move(values)...); };

  // A row of a table never changes.
  template <class T>
  struct IsRecord : std::false_type {};
  template <class T>
      struct IsRecord<Ptr<T>> : std::bool_constant < !requires {
    typename T::Root;
  }>{};
  template <class T>
  struct IsRecord<List<T>> : IsRecord<T> {};
  template <class... Alternatives>
  struct IsRecord<std::variant<Alternatives...>>
      : std::bool_constant<(IsRecord<Alternatives>::value || ...)> {};

  template <class View, class Wanted, class... Rest, class... Done>
  static constexpr bool NeedsRecord(TypeList<Wanted, Rest...>, TypeList<Done...>) {
    if constexpr (kCallable<View, Done...>) {
      return false;
    } else if constexpr (IsRecord<Wanted>::value) {
      return true;
    } else {
      return NeedsRecord<View>(TypeList<Rest...>(), TypeList<Done..., Wanted>());
    }
  }
  template <class View, class... Done>
  static constexpr bool NeedsRecord(TypeList<>, TypeList<Done...>) {
    return false;
  }

  // A row that is held as its base class is checked when the screen opens.
  template <class Wanted, class T>
  static constexpr bool MayBecome(const Ptr<T>*) {
    constexpr bool takesRecords =
        std::is_base_of_v<AnyPtr, Wanted> || requires { std::variant_size<Wanted>::value; };
    return takesRecords && requires { requires std::is_same_v<typename T::Root, T>; };
  }
  template <class Wanted>
  static constexpr bool MayBecome(const void*) {
    return false;
  }

  template <class View, class Wanted, class... Rest, class... Done, class Given, class... More>
  static constexpr bool Match(TypeList<Wanted, Rest...>, TypeList<Done...>,
                              TypeList<Given, More...>) {
    constexpr const std::decay_t<Given>* given = nullptr;
    return (Lossless<Given, Wanted> || MayBecome<Wanted>(given)) &&
           Match<View>(TypeList<Rest...>(), TypeList<Done..., Wanted>(), TypeList<More...>());
  }
  template <class View, class Left, class... Done, class Surplus>
  static constexpr bool Match(Left, TypeList<Done...>, Surplus) {
    return std::is_same_v<Surplus, TypeList<>> && kCallable<View, Done...>;
  }

  static void Append(Arguments&, auto) {}
  template <class Wanted, class... Rest, class Given, class... More>
  static void Append(Arguments& arguments, TypeList<Wanted, Rest...>, Given&& given,
                     More&&... more) {
    if constexpr (Lossless<Given, Wanted>) {
      arguments.values.push_back(Argument::Exactly<Wanted>(std::forward<Given>(given)));
    } else {
      arguments.Add(given);
    }
    Append(arguments, TypeList<Rest...>(), std::forward<More>(more)...);
  }

  // Reads one argument after the other. Where they end, OnShow's defaults must begin.
  template <class View, class Wanted, class... Rest, class... Read>
  static bool Call(View& view, const Arguments& arguments, TypeList<Wanted, Rest...>,
                   Read&... read) {
    constexpr size_t index = sizeof...(Read);
    if constexpr (kCallable<View, Read...>) {
      if (index == arguments.values.size()) return Call(view, arguments, TypeList<>(), read...);
    }
    Wanted wanted{};
    if (index == arguments.values.size() || !arguments.values[index].Read(wanted)) {
      LogMisfit(View::kClassName, arguments, index, reflect::NameOf<Wanted>());
      return false;
    }
    return Call(view, arguments, TypeList<Rest...>(), read..., wanted);
  }
  template <class View, class... Read>
  static bool Call(View& view, const Arguments& arguments, TypeList<>, Read&... read) {
    constexpr size_t count = sizeof...(Read);
    if (arguments.values.size() > count) LogMisfit(View::kClassName, arguments, count, "nothing");
    view.OnShow(std::move(read)...);
    return true;
  }
  static void LogMisfit(std::string_view view, const Arguments& arguments, size_t index,
                        std::string_view wanted);
};
