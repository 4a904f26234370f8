#pragma once

#include <algorithm>
#include <cstddef>
#include <functional>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/ui/Button.h"
#include "ui/lists/RowList.h"

// The part of ListOf that is the same for all kinds of rows.
class ListElement : public ElementBase {
 public:
  // For the selection and the scroll position.
  RowList* operator->() const { return Follow(list); }

 protected:
  ListElement(ElementHost* host, const char* name) : ElementBase(host, name, false) {}
  bool Bind(Node* node) override;
  // An empty name stands for the whole row.
  void AddTapHandler(std::string button, std::function<void(int32_t index)> handler);
  virtual void FillRow(Node* row, int32_t index) = 0;
  virtual void SortAnew() = 0;
  virtual bool HasRowIds() const = 0;

  Ref<RowList> list;

 private:
  struct Tap {
    std::string button;
    std::function<void(int32_t)> handler;
  };
  void Connect(Node* row, const Tap& tap);

  std::vector<Tap> taps;
  std::vector<Ref<Node>> rows;
};

// A record says by RowId() what its row is.
template <class Record>
concept NamesItsRow = requires(const Record& record) { record.RowId(); } ||
                      requires(const Record& record) { record->RowId(); };

template <class Show>
struct RecordShownBy;
template <class Item, class Record, class... Rest>
struct RecordShownBy<void (Item::*)(Record, Rest...)> {
  using Type = std::remove_cvref_t<Record>;
};

// A screen's list with its own copy of the records. `Item` is the component on the view file's
// "item"; it has one function Show(record), or Show(record, index).
//
//   ListOf<MailRow> mails{this, "mails"};
//
//   mails.OnTap([this](const Ptr<Mail>& mail) { Read(mail); });
//   mails.Show(Player().Mails);
template <class Item>
class ListOf final : public ListElement {
 public:
  using Record = typename RecordShownBy<decltype(&Item::Show)>::Type;
  using Handler = std::function<void(const Record&)>;

  ListOf(ElementHost* host, const char* name) : ListElement(host, name) {}

  // Takes any range of records, in the order in which a page should open. While it is open, rows
  // keep their places, so that none comes up below the player's finger, and new ones follow at the
  // end. Null records are left out, and the scroll position stays.
  template <class Range = std::vector<Record>>
  void Show(const Range& range) {
    sorted = WithoutNulls(range);
    std::vector<Record> ordered = sorted;
    std::ranges::stable_sort(ordered, {}, [this](const Record& each) {
      return std::ranges::find(records, IdOf(each), IdOf) - records.begin();
    });
    Place(std::move(ordered));
  }
  // The same with each row where it belongs. This is for an order that says something, as in a
  // ranking or a log, for an offer that replaces another, and for what the player has just asked to
  // see, such as by a filter.
  template <class Range = std::vector<Record>>
  void ShowInOrder(const Range& range) {
    sorted = WithoutNulls(range);
    Place(sorted);
  }
  // Fills the rows again after a change that doesn't count for their order.
  void Refresh() { (*this)->Fill(int32_t(records.size())); }
  const std::vector<Record>& Records() const { return records; }

  // For a tap anywhere on a row, or on the row's button of that name.
  void OnTap(Handler handler) { OnTap("", std::move(handler)); }
  void OnTap(std::string button, Handler handler) {
    static_assert(NamesItsRow<Record>, "The record of a row that can be tapped needs a RowId()");
    AddTapHandler(std::move(button), [this, handler = std::move(handler)](int32_t index) {
      // A copy, because the handler may show other records.
      handler(Record(records.at(size_t(index))));
    });
  }
  // Runs after a row's Show, for what only the screen knows.
  void OnFill(std::function<void(Item&, const Record&)> handler) { onFill = std::move(handler); }

 private:
  bool Bind(Node* node) override {
    return ListElement::Bind(node) && list->Item()->template Get<Item>();
  }

  void FillRow(Node* row, int32_t index) override {
    Item& item = *row->Get<Item>();
    Record record = records.at(size_t(index));
    if constexpr (requires { item.Show(record, index); }) {
      item.Show(record, index);
    } else {
      item.Show(record);
    }
    if (onFill) onFill(item, record);
  }

  bool HasRowIds() const override { return NamesItsRow<Record>; }

  // Returns what the record says that its row is. Where rows are only read, it may say nothing.
  static decltype(auto) IdOf(const Record& each) {
    // Where the record is only declared, its RowId() would go unnoticed.
    if constexpr (std::is_base_of_v<AnyPtr, Record>) static_assert(sizeof(*each) > 0);
    if constexpr (requires { each->RowId(); }) {
      return each->RowId();
    } else if constexpr (requires { each.RowId(); }) {
      return each.RowId();
    } else {
      return nullptr;
    }
  }

  template <class Range>
  static std::vector<Record> WithoutNulls(const Range& range) {
    std::vector<Record> known(range.begin(), range.end());
    if constexpr (std::is_base_of_v<AnyPtr, Record>) std::erase(known, nullptr);
    return known;
  }

  void Place(std::vector<Record> ordered) {
    if (MovesRows(ordered)) (*this)->HoldOff();
    records = std::move(ordered);
    Refresh();
  }

  void SortAnew() override {
    if (MovesRows(sorted)) Place(sorted);
  }

  // Returns whether some row would show another record.
  bool MovesRows(const std::vector<Record>& ordered) const {
    auto isSame = [](auto& left, auto& right) { return IdOf(left) == IdOf(right); };
    auto common = std::ptrdiff_t(std::min(records.size(), ordered.size()));
    return !std::equal(ordered.begin(), ordered.begin() + common, records.begin(), isSame);
  }

  std::vector<Record> records;  // as the rows show them
  std::vector<Record> sorted;   // as they were given
  std::function<void(Item&, const Record&)> onFill;
};
