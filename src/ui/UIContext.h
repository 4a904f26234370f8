#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Acting.h"
#include "engine/base/EventBus.h"
#include "engine/base/OwnedCallback.h"
#include "engine/json/Json.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Element.h"
#include "ui/Arguments.h"
#include "ui/Pages.h"
#include "ui/support/DataConverter.h"

class UIContext;

// The canvas that a screen lives on.
ENUM(UILayer, Bottom, Middle, Top, PopupBox, U3D)

// What becomes of a screen when the player has turned to something else. See UIManager::FateOf.
enum class ScreenKind : uint8_t {
  Plain,   // is dropped when the reply to a tap comes too late
  Gain,    // what was won or paid for, and how a fight ended: waits until the player is free
  Fight,   // hides all that was open before, since the player has started it
  Notice,  // about the connection or the account: is always shown
};

// The view half of a screen, or another component that subscribes to events. The hooks come in
// this order: OnCreate, OnInitCompleted, the opener's callback, OnShow with the arguments, then
// OnStart before the first frame, where the content is built.
class UIView : public ElementHost {
  COMPONENT_BASE(UIView, ElementHost)
 public:
  Ref<UIContext> Context;

  virtual void OnInitCompleted() {}
  // Not virtual: a view declares its own, with the parameters that it is opened with.
  void OnShow() {}
  virtual void OnHide() {}
  virtual void DoUpdate() {}
  virtual void NotifyVisible(bool /*visible*/) {}

  // A colour, number, text or sprite that the view file names for the code of its screen:
  //
  //   <_ViewValue name="colorRed" is="@coral"/>
  //
  // In place of `is`, `dataValue` holds the value in DataConverter's exact form. Returns the
  // default value when the view file has none of this name.
  template <class T>
  T GetValue(std::string_view name) const {
    T value{};
    auto [text, dataValue] = FindValue(name);
    if constexpr (DataConverter::Convertible<T>) {
      if (!dataValue.empty()) return DataConverter::To<T>(dataValue);
    }
    if (!text.empty()) FromText(TypeOf<T>(), &value, text);
    return value;
  }

  void Close();
  // Closes a dialog and then does what the player has chosen there, which may open another one. The
  // button that opened the dialog takes no taps until the action's command has ended. The dialog
  // has closed by then: copy what the action needs, and let its callback belong to the opener.
  void CloseThen(std::function<void()> action);
  // The sorting order of the screen's layer. Effects over the screen use the next one.
  int SortingOrder() const;
  // The subscription ends with the view.
  template <class... Payload, HandlerOf<Payload...> Handler>
  EventBus::Handle AddGlobalEvent(Event<Payload...> event, Handler handler) {
    return Events.Register(event, this, std::move(handler));
  }

  bool OnCloseTap() override;
  bool OnOpenScreenTap(std::string_view name) override;

 protected:
  // Where the content comes from: see Pages.h.
  template <class... Payload>
  void Shows(Event<Payload...> event, std::function<void()> draw) {
    AddGlobalEvent(event, draw);
    Pages::Add(this, std::move(draw), 0);
  }
  // For a dialog about one thing. `find` returns its record, or none when it is gone; then the
  // dialog closes and says so.
  template <class... Payload, class Find, class Draw>
  void ShowsOne(Event<Payload...> event, Find find, Draw draw,
                std::string_view goneMessage = "Common/gone") {
    auto drawIfThere = [find, draw] {
      auto record = find();
      if (record) draw(record);
      return bool(record);
    };
    // What the player has done here himself closes the dialog without a word in the same moment.
    AddGlobalEvent(event, [drawIfThere] {
      if (!drawIfThere()) Pages::Outdate();
    });
    Asks([this, drawIfThere, goneMessage] {
      if (!drawIfThere()) CloseAsGone(goneMessage);
    });
  }
  void CloseAsGone(std::string_view message = "Common/gone");
  void Asks(std::function<void()> query) { Pages::Add(this, std::move(query), 0); }
  // For what the player may have paid for, and a server makes anew for each question.
  void AsksForOffer(std::function<void()> query) { Pages::AddOffer(this, std::move(query)); }
  // For what others change before the player's eyes.
  void AsksEvery(float seconds, std::function<void()> query) {
    Pages::Add(this, std::move(query), seconds);
  }
  // With a row of net/commands/, its arguments, and the callback for its reply.
  template <class Query, class... Values>
    requires(sizeof...(Values) > 0)
  void Asks(const Query& query, Values... values) {
    constexpr size_t last = sizeof...(Values) - 1;
    Asks([this, &query, all = std::tuple(values...)] {
      [&]<size_t... Place>(std::index_sequence<Place...>) {
        query(std::get<Place>(all)..., WhileOpen(std::get<last>(all)));
      }(std::make_index_sequence<last>());
    });
  }

 private:
  struct ValueTexts {
    std::string is, dataValue;
  };
  ValueTexts FindValue(std::string_view name) const;
};

// The constants of a screen.
struct ScreenRow {
  UILayer Layer = UILayer::Bottom;
  const char* AssetKey = nullptr;  // the view file; by default it is named like the view class
  // From 100 on, the screen hides the full screens below it. At exactly 100 the camera draws only
  // screens; at any other rate from 50 on, it leaves out part of the battlefield.
  int32_t ScreenFillRate = 50;
  bool HideDragonGrid = true;
  bool OverrideSorting = false;
  int32_t SortingOrder = 0;
  // Opened while it is open, it shows the further content after it has closed.
  bool Queues = false;
  ScreenKind Kind = ScreenKind::Plain;
  // Keeps what it was opened with: a result, the summary of a period, or a record that never
  // changes, such as a piece.
  bool IsSnapshot = false;

  // Any other screen follows what happens behind it, so it is opened with the names of things and
  // not with copies of them.
  constexpr bool KeepsContent() const { return IsSnapshot || Kind != ScreenKind::Plain; }
  constexpr bool IsFull() const { return ScreenFillRate >= 100; }
  constexpr ScreenRow WithDefaultKey(const char* key) const {
    ScreenRow row = *this;
    if (!AssetKey) row.AssetKey = key;
    return row;
  }
};

// The controller half of a screen. SCREEN(TipsUI, .Layer = UILayer::Top) beside the class
// TipsUIView declares TipsUIContext, which opens it.
class UIContext : public Component {
  COMPONENT_BASE(UIContext, Component)
 public:
  OwnedCallback<UIView*> OnViewCreatedCallback;
  OwnedCallback<> CloseAction;
  std::string NewAssetKey;  // the opener may set it, in place of the row's AssetKey

  // When a command from here last got no answer.
  std::optional<int64_t> lostCommandAt;

  virtual const ScreenRow& Row() const = 0;
  virtual const char* ViewClass() const = 0;

  UIView* GetView() const { return view.Get(); }
  CanvasGroup* Group() const { return canvasGroup.Get(); }
  // Whether it opened without a tap of the player.
  bool IsUnasked() const { return cause.kind == Cause::Kind::Itself; }
  const Cause& Why() const { return cause; }

  virtual void OnClose();
  void OnHide();
  void DoUpdate();
  void NotifyVisible(bool visible);
  void SetLayer();
  // Call this when the screen has come to the front. It takes no touch before the player can have
  // noticed it.
  void HoldOffTouches();

 protected:
  void Dispose() override;
  // The component of the screen's view class on this node, added if the view file has none.
  virtual UIView* AttachView(Node* root) const = 0;

 private:
  friend class UIManager;
  // The life of a screen, in this order.
  enum class State : uint8_t {
    Opening,   // its opener may still set its callbacks
    Waiting,   // until the player is free for it, and those before it have closed
    Starting,  // its view takes the arguments, and may close it again unseen
    Shown,
    Closing,  // while its close actions run
  };
  bool HasView() const { return state == State::Starting || state == State::Shown; }

  Routine Init(Arguments arguments);
  Routine EndUnopened();
  void OpenView(const Arguments& arguments);
  virtual bool ShowView(const Arguments& arguments) = 0;
  void SetSeen(bool isSeen);

  Cause cause;
  State state = State::Opening;
  int64_t height = 0;  // over all screens that came up before it
  Ref<CanvasGroup> canvasGroup;
  Ref<UIView> view;
};

#define SCREEN(Stem, ...)                                                                    \
  class Stem##Context : public UIContext {                                                   \
    COMPONENT(Stem##Context, UIContext)                                                      \
   public:                                                                                   \
    using ViewType = Stem##View;                                                             \
    static constexpr ScreenRow kFixed = ScreenRow{__VA_ARGS__}.WithDefaultKey(#Stem "View"); \
    static const ScreenRow& Fixed() { return kFixed; }                                       \
    const ScreenRow& Row() const override { return Fixed(); }                                \
    const char* ViewClass() const override { return #Stem "View"; }                          \
    Stem##View* View() const { return static_cast<Stem##View*>(GetView()); }                 \
    void OnViewCreated(Ref<Object> owner, std::function<void(Stem##View*)> callback) {       \
      OnViewCreatedCallback.Set(owner, [this, callback](UIView*) { callback(View()); });     \
    }                                                                                        \
                                                                                             \
   private:                                                                                  \
    UIView* AttachView(Node* root) const override;                                           \
    bool ShowView(const Arguments& arguments) override;                                      \
  };

// Stands in one source for each screen and registers it together with its view. What reads the
// arguments is compiled only there, so the screen's header can declare their records forward.
#define SCREEN_SOURCE(Stem)                                                                    \
  COMPONENT_SOURCE(Stem##View)                                                                 \
  COMPONENT_SOURCE(Stem##Context)                                                              \
  UIView* Stem##Context::AttachView(Node* root) const { return root->GetOrAdd<Stem##View>(); } \
  bool Stem##Context::ShowView(const Arguments& arguments) {                                   \
    static_assert(                                                                             \
        Stem##Context::kFixed.KeepsContent() || !ScreenAccess::NeedsRecord<Stem##View>(),      \
        "open it with the record's id, or mark it as a snapshot");                             \
    return ScreenAccess::Unpack(*View(), arguments);                                           \
  }
