#include "records/services/Account.h"
#include "sandbox/Handler.h"
#include "sandbox/Sentence.h"

namespace Sandbox {
namespace {

Service notices("announcement/list", [](Server&, const Visit&) {
  List<Ptr<AnnouncementData>> list = kEmpty;
  auto add = [&](const char* tag, const char* title, const char* content) {
    std::string place = std::to_string(list.size() + 1);
    list.push_back(New<AnnouncementData>(AnnouncementData{.type = "1",
                                                          .tag = Localized(tag),
                                                          .title = Localized(title),
                                                          .content = Localized(content),
                                                          .sort = place}));
  };
  add("Welcome", "The vale is open",
      "The forge is lit, and the vale needs a hero. Strike the "
      "monsters of the meadow, wear what they drop, and sell what you have outgrown.\n\n"
      "The quest bar below the battlefield always knows what to do next, and a red dot always "
      "leads to something that is waiting for you.\n\nWe are glad that you have come!");
  add("Gifts", "Two codes for the road",
      "Open the settings, tap Gift Code, and type one of these:\n\n"
      "<b>MORNING</b>\nGems, drumsticks and hourglasses.\n\n"
      "<b>HATCHLING</b>\nLures and honey for your dragons, and feathers to call fairies.\n\n"
      "Every hero can use each code once.");
  add("Tips", "Learn from your rivals",
      "Tap the picture of any player in the chat or in a ranking to see their equipment, dragons, "
      "fairies, magic circle, soul and runes.\n\n"
      "A challenge from there is a friendly fight: it costs no ticket, and nobody loses points. "
      "Try a new lineup as often as you like.");
  return list;
});

}  // namespace
}  // namespace Sandbox
