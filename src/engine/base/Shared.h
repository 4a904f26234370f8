#pragma once

#include <cstdint>
#include <initializer_list>
#include <list>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <unordered_map>
#include <utility>
#include <vector>

// Records and their lists are shared by reference, so all holders see a change. Everything runs on
// one thread, so counting needs no atomics.

struct AbsentRecord : std::runtime_error {
  using std::runtime_error::runtime_error;
  // Not inline, or every use of a pointer would contain it.
  [[noreturn]] static void Throw(const std::type_info& type);
};

template <class T>
class Ptr;

// Records that derive from one base by single inheritance name it as their `Root`.
template <class T>
struct RootOf {
  using Type = T;
};
template <class T>
  requires requires { typename T::Root; }
struct RootOf<T> {
  using Type = typename T::Root;
};

// What all counted pointers have in common, so that it is compiled once for all records.
class AnyPtr {
 public:
  AnyPtr() = default;
  AnyPtr(const AnyPtr& other) : value(other.value), count(other.count) {
    if (count) ++count->holders;
  }
  AnyPtr(AnyPtr&& other) noexcept : value(other.value), count(other.count) {
    other.value = nullptr;
    other.count = nullptr;
  }
  ~AnyPtr() {
    if (count && --count->holders == 0) count->made->free(count);
  }
  AnyPtr& operator=(AnyPtr other) noexcept {
    std::swap(value, other.value);
    std::swap(count, other.count);
    return *this;
  }
  explicit operator bool() const { return value != nullptr; }
  void* Record() const { return value; }

  // The same record as a T: none unless it was made as a T, or T is the root of its family.
  template <class T>
  Ptr<T> As() const;

 protected:
  struct Count;
  struct Made {
    void (*free)(Count*);
    const std::type_info *type, *root;
  };
  struct Count {
    int holders = 1;
    const Made* made = nullptr;
  };
  AnyPtr(void* value, Count* count) : value(value), count(count) {}

  void* value = nullptr;
  Count* count = nullptr;
};

// A counted pointer to a record. Following an empty one throws AbsentRecord.
template <class T>
class Ptr : public AnyPtr {
 public:
  Ptr() = default;
  Ptr(std::nullptr_t) {}
  template <class U>
    requires std::is_convertible_v<U*, T*>
  Ptr(const Ptr<U>& other) : AnyPtr(other) {
    value = static_cast<T*>(other.Get());
  }

  template <class... Args>
  static Ptr Make(Args&&... args) {
    struct Box : Count {
      T record;
      explicit Box(Args&&... args) : record{std::forward<Args>(args)...} {}
    };
    auto* box = new Box(std::forward<Args>(args)...);
    static constexpr Made made{Free<Box>, &typeid(T), &typeid(typename RootOf<T>::Type)};
    box->made = &made;
    return Ptr(&box->record, box);
  }

  T* Get() const { return static_cast<T*>(value); }
  T* operator->() const {
    if (!value) AbsentRecord::Throw(typeid(T));
    return Get();
  }
  T& operator*() const { return *operator->(); }
  bool operator==(const Ptr& other) const { return value == other.value; }
  bool operator==(std::nullptr_t) const { return !value; }

 private:
  template <class Box>
  static void Free(Count* each) {
    delete static_cast<Box*>(each);
  }
  Ptr(T* record, Count* count) : AnyPtr(record, count) {}
  friend class AnyPtr;
};

template <class T>
Ptr<T> AnyPtr::As() const {
  if (!count || (*count->made->type != typeid(T) && *count->made->root != typeid(T))) return {};
  ++count->holders;
  return Ptr<T>(static_cast<T*>(value), count);
}

template <class T, class... Args>
Ptr<T> New(Args&&... args) {
  return Ptr<T>::Make(std::forward<Args>(args)...);
}

// A pointer to a part of a larger record, which can be changed only where the larger one can.
template <class T>
class Own : public Ptr<T> {
 public:
  using Ptr<T>::Ptr;
  Own(const Ptr<T>& other) : Ptr<T>(other) {}
  Own(Ptr<T>&& other) noexcept : Ptr<T>(std::move(other)) {}

  T* Get() { return Ptr<T>::Get(); }
  T* operator->() { return Ptr<T>::operator->(); }
  T& operator*() { return Ptr<T>::operator*(); }
  const T* Get() const { return Ptr<T>::Get(); }
  const T* operator->() const { return Ptr<T>::operator->(); }
  const T& operator*() const { return Ptr<T>::operator*(); }
};

// A bool that can be an item of a list.
struct BoolItem {
  bool value = false;
  BoolItem() = default;
  BoolItem(bool value) : value(value) {}
  operator bool() const { return value; }
};

// Makes an empty list or map. A default one is none, which is null in JSON.
constexpr struct EmptyTag {
} kEmpty;

// A list as it comes in a record: none, or a shared vector. None reads as empty; adding to it
// makes it a list. An index outside throws std::out_of_range.
template <class T>
class List {
 public:
  using value_type = T;
  using Items = std::vector<T>;
  using const_iterator = typename Items::const_iterator;

  List() = default;
  List(std::nullptr_t) {}
  List(EmptyTag) : items(New<Items>()) {}
  List(std::initializer_list<T> items) : items(New<Items>(items)) {}
  explicit List(Items from) : items(New<Items>(std::move(from))) {}

  bool IsNone() const { return !items; }
  size_t size() const { return items ? items->size() : 0; }
  bool empty() const { return size() == 0; }
  auto begin() { return Read().begin(); }
  auto end() { return Read().end(); }
  T& operator[](size_t index) { return Read().at(index); }
  T& back() { return Read().at(size() - 1); }
  const_iterator begin() const { return Read().begin(); }
  const_iterator end() const { return Read().end(); }
  const T& operator[](size_t index) const { return Read().at(index); }
  const T& back() const { return Read().at(size() - 1); }
  // Returns the vector for changing, and creates it if the list was none.
  Items& Edit() {
    if (!items) items = New<Items>();
    return *items;
  }
  void push_back(T item) { Edit().push_back(std::move(item)); }
  void clear() { Edit().clear(); }
  // Returns an unshared list with the same items.
  List Copy() const { return items ? List(Items(*items)) : List(); }
  bool operator==(const List& other) const { return items == other.items; }

 private:
  Items& Read() const {
    static Items none;
    return items ? *items : none;
  }
  Ptr<Items> items;
};

// A map as it comes in a record: none, or shared entries in the order in which they came.
template <class K, class V>
class Map {
 public:
  using Entry = std::pair<const K, V>;
  using value_type = Entry;
  using const_iterator = typename std::list<Entry>::const_iterator;

  Map() = default;
  Map(std::nullptr_t) {}
  Map(EmptyTag) { Edit(); }
  Map(std::initializer_list<Entry> entries) {
    Edit();
    for (auto& [key, value] : entries) (*this)[key] = value;
  }

  bool IsNone() const { return !data; }
  size_t size() const { return data ? data->index.size() : 0; }
  bool empty() const { return size() == 0; }
  bool contains(const K& key) const { return data && data->index.contains(key); }
  // The value, or nullptr.
  const V* Find(const K& key) const {
    if (!data) return nullptr;
    auto found = data->index.find(key);
    return found == data->index.end() ? nullptr : &found->second->second;
  }
  V* Find(const K& key) { return const_cast<V*>(std::as_const(*this).Find(key)); }
  // The value, or `otherwise` when there is none.
  V Get(const K& key, V otherwise = V()) const {
    const V* found = Find(key);
    return found ? *found : otherwise;
  }
  V& operator[](const K& key) {
    Data& to = Edit();
    auto [place, added] = to.index.try_emplace(key);
    if (added) place->second = to.entries.emplace(to.entries.end(), key, V());
    return place->second->second;
  }
  bool erase(const K& key) {
    if (!data) return false;
    auto found = data->index.find(key);
    if (found == data->index.end()) return false;
    data->entries.erase(found->second);
    data->index.erase(found);
    return true;
  }
  void clear() {
    Edit().entries.clear();
    data->index.clear();
  }
  auto begin() { return Entries().begin(); }
  auto end() { return Entries().end(); }
  const_iterator begin() const { return Entries().begin(); }
  const_iterator end() const { return Entries().end(); }
  bool operator==(const Map& other) const { return data == other.data; }

 private:
  struct Data {
    std::list<Entry> entries;
    std::unordered_map<K, typename std::list<Entry>::iterator> index;
    Data() = default;
    Data(const Data&) = delete;
  };
  Data& Edit() {
    if (!data) data = New<Data>();
    return *data;
  }
  std::list<Entry>& Entries() const {
    static std::list<Entry> none;
    return data ? data->entries : none;
  }
  Ptr<Data> data;
};
