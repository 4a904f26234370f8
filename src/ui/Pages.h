#pragma once

#include <functional>

class ElementHost;

// Keeps each open page as it would be if it were opened now. A page says where its content comes
// from:
//
//   void OnStart() override {
//     Shows(EVENT_FAIRY_UPDATE, [this] { Draw(); });        // the player's state
//     Asks([this] { Commands::GetUnionTaskList(...); });    // the server
//   }
//
// Both run at once, and again when something may have changed unseen: at midnight, after a
// reconnect, a refusal or a sleep of the machine, when the schedule of events moves, a reminder
// arrives or a screen closes. When one of their requests fails, they run again after a while,
// which grows with each failure. They wait until the page is in sight and no finger is on the
// screen. So they must be able to run at any time, and keep what the player has chosen or typed.
//
// A server may make another offer for each question, and the player may have paid for the one he
// sees. So `AsksForOffer` asks again only at midnight, and after a refusal or a reconnect.
namespace Pages {

// Call this when something may have changed unseen.
void Outdate();
// Call this when the server has to be asked for everything, offers included.
void OutdateAll();

// For UIView, and for a row that asks for something of its own. `everySeconds` is for what others
// change before the player's eyes; 0 is never.
void Add(ElementHost* page, std::function<void()> load, float everySeconds);
void AddOffer(ElementHost* page, std::function<void()> load);
// Call each frame.
void DoUpdate();

}  // namespace Pages
