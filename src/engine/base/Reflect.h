#pragma once

#include <array>
#include <concepts>
#include <cstddef>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/Object.h"
#include "engine/base/Shared.h"

// Describes a type, so that one reader, writer, checker and cloner serves every record and every
// component.
struct TypeInfo;

struct FieldInfo {
  std::string name;
  size_t offset;
  const TypeInfo* type;
};

enum class Kind : uint8_t {
  Bool,
  Int32,
  UInt32,
  Int64,
  UInt64,
  Float,
  Double,
  String,
  Enum,     // a 32-bit enumeration declared with ENUM
  Value,    // read from one text: vectors, colours, sprites, curves
  Record,   // has fields
  Pointer,  // Ptr<T>
  List,     // List<T> or std::vector<T>
  Map,
  Reference,  // Ref<T>: another object of the same view
};

struct TypeInfo {
  Kind kind;
  std::string_view name;                                        // of records
  const TypeInfo& (*element)() = nullptr;                       // of lists, maps and pointers
  const TypeInfo& (*key)() = nullptr;                           // of maps
  const std::vector<FieldInfo>& (*fields)() = nullptr;          // of records, inherited ones first
  std::string_view (*enumerators)() = nullptr;                  // as written in ENUM: "A, B = 5"
  void (*copy)(void* to, const void* from) = nullptr;           // none for records
  bool (*parse)(void* value, std::string_view text) = nullptr;  // of values
  std::string (*print)(const void* value) = nullptr;
  bool (*bind)(void* reference, Object* target) = nullptr;  // of references: false if another type
  Object* (*target)(const void* reference) = nullptr;
  void* (*append)(void* list) = nullptr;  // of lists; of pointers: a new record
  void (*clear)(void* list) = nullptr;    // present but empty; of pointers: none
  void (*remove)(void* list) = nullptr;   // none
  bool (*isNone)(const void* list) = nullptr;
  size_t (*size)(const void* list) = nullptr;
  void* (*at)(const void* list, size_t index) = nullptr;  // of pointers: the record or nullptr
  void* (*insert)(void* map, const void* key) = nullptr;  // the value at a key, made if missing
  void (*each)(const void* map, const std::function<void(const void* key, void* value)>&) = nullptr;
};

template <class T>
const TypeInfo& TypeOf();

// FIELDS(a, b) in a class lists the fields that are read, written and copied by name;
// FIELDS_OF(Base, a, b) puts those of its base class first.
#define FIELDS(...)                                    \
  template <class Visitor>                             \
  void VisitFields([[maybe_unused]] Visitor&& visit) { \
    __VA_OPT__(visit(#__VA_ARGS__, __VA_ARGS__);)      \
  }
#define FIELDS_OF(Base, ...)                      \
  template <class Visitor>                        \
  void VisitFields(Visitor&& visit) {             \
    Base::VisitFields(visit);                     \
    __VA_OPT__(visit(#__VA_ARGS__, __VA_ARGS__);) \
  }

// ENUM(Side, Left, Right = 5) declares an enumeration whose members are known by name.
#define ENUM(Type, ...)                      \
  enum class Type : int32_t { __VA_ARGS__ }; \
  constexpr std::string_view EnumeratorsOf(Type) { return #__VA_ARGS__; }

bool ParseEnumerator(std::string_view enumerators, std::string_view text, int32_t& value);
std::string PrintEnumerator(std::string_view enumerators, int32_t value);

// Reads a plain value, a text value or a list of them ("a,b") as an author writes it.
bool FromText(const TypeInfo& type, void* value, std::string_view text);

namespace reflect {

// Notes where the fields of one record lie and what they are. An array member `Price` of three
// items stands for the fields Price1, Price2 and Price3.
struct FieldCollector {
  struct Member {
    const void* place;
    const TypeInfo* type;
    size_t items = 0, size = 0;  // of an array
  };
  std::vector<FieldInfo>& found;
  const void* record;

  template <class... Members>
  void operator()(const char* names, Members&... members) {
    const Member all[] = {Describe(members)...};
    Add(names, all);
  }
  void Add(std::string_view names, const Member* member);

  template <class T>
  static Member Describe(T& member) {
    return {&member, &TypeOf<T>()};
  }
  template <class T, size_t N>
  static Member Describe(std::array<T, N>& member) {
    return {&member, &TypeOf<T>(), N, sizeof(T)};
  }
};

template <class T>
void CollectFields(std::vector<FieldInfo>& found) {
  T sample;
  sample.VisitFields(FieldCollector{found, &sample});
}
// The result is never freed.
const std::vector<FieldInfo>& MakeFields(void (*collect)(std::vector<FieldInfo>& found));

template <class T>
const std::vector<FieldInfo>& FieldsOf() {
  static const auto& fields = MakeFields(CollectFields<T>);
  return fields;
}

template <class T>
void Copy(void* to, const void* from) {
  *static_cast<T*>(to) = *static_cast<const T*>(from);
}

// Lists and maps of records are nothing but a counted pointer, so these serve all of them.
void Reset(void* pointer);
bool IsNone(const void* pointer);
void* RecordAt(const void* pointer, size_t);

// Each kind of value has a specialisation. They use no lambdas, as a build without optimization
// makes three functions of each.
template <class T>
struct Of;

template <class T, Kind K>
struct Plain {
  static constexpr TypeInfo Make() { return {.kind = K, .copy = Copy<T>}; }
};
template <>
struct Of<bool> : Plain<bool, Kind::Bool> {};
template <>
struct Of<int32_t> : Plain<int32_t, Kind::Int32> {};
template <>
struct Of<uint32_t> : Plain<uint32_t, Kind::UInt32> {};
template <>
struct Of<int64_t> : Plain<int64_t, Kind::Int64> {};
template <>
struct Of<uint64_t> : Plain<uint64_t, Kind::UInt64> {};
template <>
struct Of<float> : Plain<float, Kind::Float> {};
template <>
struct Of<double> : Plain<double, Kind::Double> {};
// A vector of bools has no addressable items; lists of them hold BoolItem.
template <>
struct Of<BoolItem> : Plain<BoolItem, Kind::Bool> {};
template <>
struct Of<std::string> : Plain<std::string, Kind::String> {};

template <class T>
concept Enumeration = std::is_enum_v<T> && requires { EnumeratorsOf(T()); };
template <Enumeration T>
struct Of<T> {
  static std::string_view Enumerators() { return EnumeratorsOf(T()); }
  static constexpr TypeInfo Make() {
    return {.kind = Kind::Enum, .enumerators = Enumerators, .copy = Copy<T>};
  }
};

// The name of a type as the compiler writes it.
template <class T>
constexpr std::string_view NameOf() {
  std::string_view text = __PRETTY_FUNCTION__;
  text.remove_prefix(text.find("T = ") + 4);
  return text.substr(0, text.find_first_of(";]"));
}

template <class T>
concept HasFields = requires(T& record) { record.VisitFields([](const char*, auto&...) {}); };
template <HasFields T>
struct Of<T> {
  static constexpr TypeInfo Make() {
    return {.kind = Kind::Record, .name = NameOf<T>(), .fields = FieldsOf<T>};
  }
};

// A value read from one text: Parse(text, value) and Print(value) are found beside its type.
template <class T>
concept TextValue = requires(T& value) {
  { Parse(std::string_view(), value) } -> std::same_as<bool>;
  { Print(value) } -> std::same_as<std::string>;
};
template <TextValue T>
struct Of<T> {
  static bool ParseValue(void* value, std::string_view text) {
    return Parse(text, *static_cast<T*>(value));
  }
  static std::string PrintValue(const void* value) { return Print(*static_cast<const T*>(value)); }
  static constexpr TypeInfo Make() {
    return {.kind = Kind::Value, .copy = Copy<T>, .parse = ParseValue, .print = PrintValue};
  }
};

template <class T>
struct Of<Ptr<T>> {
  static void* Append(void* pointer) { return (*static_cast<Ptr<T>*>(pointer) = New<T>()).Get(); }
  static constexpr TypeInfo Make() {
    return {.kind = Kind::Pointer,
            .element = TypeOf<T>,
            .copy = Copy<AnyPtr>,
            .append = Append,
            .clear = Reset,
            .at = RecordAt};
  }
};

template <class T>
struct Of<Own<T>> : Of<Ptr<T>> {};

template <class T>
struct Of<Ref<T>> {
  static bool Bind(void* reference, Object* target) {
    T* typed = dynamic_cast<T*>(target);
    *static_cast<Ref<T>*>(reference) = typed;
    return typed != nullptr;
  }
  static Object* Target(const void* reference) {
    return static_cast<const Ref<T>*>(reference)->Get();
  }
  static constexpr TypeInfo Make() {
    return {.kind = Kind::Reference, .copy = Copy<Ref<T>>, .bind = Bind, .target = Target};
  }
};

template <class T>
struct Of<std::vector<T>> {
  using Items = std::vector<T>;
  static void* Append(void* list) { return &static_cast<Items*>(list)->emplace_back(); }
  static void Clear(void* list) { static_cast<Items*>(list)->clear(); }
  static bool IsNone(const void*) { return false; }
  static size_t Size(const void* list) { return static_cast<const Items*>(list)->size(); }
  static void* At(const void* list, size_t index) {
    return const_cast<T*>(&static_cast<const Items*>(list)->at(index));
  }
  static constexpr TypeInfo Make() {
    return {.kind = Kind::List,
            .element = TypeOf<T>,
            .copy = Copy<Items>,
            .append = Append,
            .clear = Clear,
            .remove = Clear,
            .isNone = IsNone,
            .size = Size,
            .at = At};
  }
};

template <class T>
struct Of<List<T>> {
  static void* Append(void* list) { return &static_cast<List<T>*>(list)->Edit().emplace_back(); }
  static void Clear(void* list) { *static_cast<List<T>*>(list) = kEmpty; }
  static size_t Size(const void* list) { return static_cast<const List<T>*>(list)->size(); }
  static void* At(const void* list, size_t index) {
    return const_cast<T*>(&(*static_cast<const List<T>*>(list))[index]);
  }
  static constexpr TypeInfo Make() {
    return {.kind = Kind::List,
            .element = TypeOf<T>,
            .copy = Copy<AnyPtr>,
            .append = Append,
            .clear = Clear,
            .remove = Reset,
            .isNone = IsNone,
            .size = Size,
            .at = At};
  }
};

template <class K, class V>
struct Of<Map<K, V>> {
  using M = Map<K, V>;
  static_assert(std::is_integral_v<K> || std::is_enum_v<K> || std::is_same_v<K, std::string>);
  static void Clear(void* map) { *static_cast<M*>(map) = kEmpty; }
  static size_t Size(const void* map) { return static_cast<const M*>(map)->size(); }
  static void* Insert(void* map, const void* key) {
    return &(*static_cast<M*>(map))[*static_cast<const K*>(key)];
  }
  static void Each(const void* map, const std::function<void(const void*, void*)>& use) {
    for (auto& [key, value] : *static_cast<const M*>(map)) use(&key, const_cast<V*>(&value));
  }
  static constexpr TypeInfo Make() {
    return {.kind = Kind::Map,
            .element = TypeOf<V>,
            .key = TypeOf<K>,
            .copy = Copy<AnyPtr>,
            .clear = Clear,
            .remove = Reset,
            .isNone = IsNone,
            .size = Size,
            .insert = Insert,
            .each = Each};
  }
};

}  // namespace reflect

template <class T>
const TypeInfo& TypeOf() {
  static constexpr TypeInfo info = reflect::Of<T>::Make();
  return info;
}

bool Parse(std::string_view text, Vec2& value);
bool Parse(std::string_view text, Vec3& value);
bool Parse(std::string_view text, Rect& value);   // x, y, width, height
bool Parse(std::string_view text, Color& value);  // "#RRGGBB", "#RRGGBBAA"
std::string Print(const Vec2& value);
std::string Print(const Vec3& value);
std::string Print(const Rect& value);
std::string Print(const Color& value);
