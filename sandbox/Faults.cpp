/*
 * Reads orders for deliberate faults, decides when one strikes, and spoils JSON payloads. AddOrder
 * appends to a list, which TakeNext walks from the oldest order on; the first that fits the name,
 * the moment and the chance is returned and counted down. SpoilPayload carries out the faults of
 * payloads, while the others are left to the caller. FindImmediate doesn't touch the list.
 */
#include "sandbox/Faults.h"

#include <rapidjson/document.h>
#include <rapidjson/writer.h>

#include <limits>

#include "engine/base/Random.h"
#include "engine/base/Utf8.h"

namespace Sandbox {
namespace {

using FaultKind = Faults::Kind;

constexpr float kLongestRandomDelay = 12;  // longer than the client waits for anything

FaultKind FindFaultKind(std::string_view word) {
  using enum Faults::Kind;
  static constexpr std::pair<std::string_view, FaultKind> kWords[] = {{"refuse", Refuse},
                                                                      {"delay", Delay},
                                                                      {"drop", Drop},
                                                                      {"lose", Lose},
                                                                      {"disconnect", Disconnect},
                                                                      {"zero", CodeZero},
                                                                      {"reorder", Reorder},
                                                                      {"null", Null},
                                                                      {"holes", Holes},
                                                                      {"garble", Garble},
                                                                      {"reinit", Reinit},
                                                                      {"kick", Kick},
                                                                      {"ban", Ban},
                                                                      {"duplicate", Duplicate},
                                                                      {"random", Random},
                                                                      {"extreme", Extreme}};
  for (auto& [each, kind] : kWords)
    if (each == word) return kind;
  return None;
}

// Relies on the order in which Kind declares its values: a new one put between two others joins
// the ranges that span them.
bool IsBetween(FaultKind kind, FaultKind first, FaultKind last) {
  return kind >= first && kind <= last;
}

bool IsOfPayload(FaultKind kind) {
  // Extreme is declared apart from the other payload faults, to stay out of the random range, so
  // it is named here.
  return IsBetween(kind, FaultKind::Null, FaultKind::Garble) || kind == FaultKind::Extreme;
}

bool CanHappenAt(const Faults::Fault& fault, Faults::Moment moment) {
  using enum Faults::Kind;
  // Reinit, Kick, Ban and Duplicate. After a push they need a name, or they would follow whichever
  // push came next.
  bool ofSession = IsBetween(fault.kind, Reinit, Duplicate);
  switch (moment) {
    case Faults::Moment::Visit: return IsBetween(fault.kind, Refuse, Disconnect);
    case Faults::Moment::Request: return IsBetween(fault.kind, Refuse, Reorder) || ofSession;
    case Faults::Moment::Payload: return IsOfPayload(fault.kind);
    case Faults::Moment::ServicePayload: return IsOfPayload(fault.kind) && !fault.name.empty();
    case Faults::Moment::AfterPush: return ofSession && !fault.name.empty();
  }
  return false;
}

// Turns {"a":{"b":1},"c":[{"d":2}]} into {"a":null,"c":[null,{"d":2}]}. The outermost object
// stays, and a list counts as one of records when its first item is an object.
void PunchHoles(rapidjson::Value& value, rapidjson::Document::AllocatorType& allocator) {
  if (value.IsObject()) {
    for (auto& member : value.GetObject()) {
      if (member.value.IsObject())
        member.value.SetNull();
      else
        PunchHoles(member.value, allocator);
    }
  } else if (value.IsArray() && !value.Empty() && value[0].IsObject()) {
    rapidjson::Value items(rapidjson::kArrayType);
    items.PushBack(rapidjson::Value(), allocator);
    for (auto& item : value.GetArray()) {
      // Must come before PushBack, which moves the item out of the old list and leaves null there.
      PunchHoles(item, allocator);
      items.PushBack(item, allocator);
    }
    value = items;
  }
}

void ChangeNumbers(rapidjson::Value& value, void (*change)(rapidjson::Value&)) {
  if (value.IsNumber()) {
    change(value);
  } else if (value.IsObject()) {
    for (auto& member : value.GetObject()) ChangeNumbers(member.value, change);
  } else if (value.IsArray()) {
    for (auto& item : value.GetArray()) ChangeNumbers(item, change);
  }
}

void AddFraction(rapidjson::Value& number) {
  // 3 becomes 3.5, while a number that already has a fraction stays as it is.
  if (number.IsInt64()) number.SetDouble(number.GetDouble() + 0.5);
}

template <class Number>
Number PickExtreme() {
  using Limits = std::numeric_limits<Number>;
  // For a float, min() would be the smallest positive number, hence lowest().
  return Random::Value() < 0.5f ? Limits::lowest() : Limits::max();
}

// A small number may belong to a field of any type, so it keeps to the narrowest.
void MakeExtreme(rapidjson::Value& number) {
  // Asked first, because a number that fits 32 bits also counts as an Int64.
  if (number.IsInt())
    number.SetInt(PickExtreme<int32_t>());
  else if (number.IsInt64())
    number.SetInt64(PickExtreme<int64_t>());
  else
    number.SetDouble(double(PickExtreme<float>()));
}

}  // namespace

Faults::Kind Faults::FindImmediate(const std::string& order) {
  // The whole order is looked up as one word, so "ban" is found but "ban Login" gives None and is
  // left to AddOrder.
  Kind kind = FindFaultKind(order);
  return IsBetween(kind, Kind::Reinit, Kind::Duplicate) ? kind : Kind::None;
}

std::string Faults::SpoilPayload(Kind kind, const std::string& json) {
  if (kind == Kind::None) return json;
  if (kind == Kind::Null) return "null";
  rapidjson::Document payload;
  payload.Parse(json.c_str());
  // Any kind besides Null, Holes and Garble ends up as Extreme, so callers should pass only faults
  // of payloads.
  if (kind == Kind::Holes)
    PunchHoles(payload, payload.GetAllocator());
  else
    ChangeNumbers(payload, kind == Kind::Garble ? AddFraction : MakeExtreme);
  rapidjson::StringBuffer text;
  rapidjson::Writer writer(text);
  payload.Accept(writer);
  return text.GetString();
}

bool Faults::AddOrder(const std::string& order) {
  auto words = Utf8::Split(order, ' ');
  if (order == "clear") {
    faults.clear();
    return true;
  }
  Fault fault{.kind = words.empty() ? Kind::None : FindFaultKind(words[0])};
  if (fault.kind == Kind::None) return false;
  // Words are told apart by form, not by place. In "delay GetMail 1.5 2" the first number is the
  // seconds and the second the count; "10%" gives a share of 0.1. A second name makes the order
  // invalid, and nothing is added.
  for (size_t i = 1; i < words.size(); ++i) {
    float number;
    if (words[i].ends_with('%') &&
        Utf8::ParseNumber(words[i].substr(0, words[i].size() - 1), number)) {
      fault.share = number / 100;
    } else if (!Utf8::ParseNumber(words[i], number)) {
      if (!fault.name.empty()) return false;
      fault.name = words[i];
    } else if (fault.kind == Kind::Delay && fault.seconds == 0) {
      fault.seconds = number;
    } else {
      fault.left = int(number);
    }
  }
  faults.push_back(fault);
  return true;
}

Faults::Fault Faults::TakeNext(Moment moment, const std::string& name) {
  for (auto& order : faults) {
    bool meant = order.name.empty() || order.name == name;
    // A used-up order stays in the list with 0 left and is passed over.
    if (!meant || order.left == 0) continue;
    // Faults by chance don't end the session.
    bool startsSession = moment == Moment::Visit || name == "Login" || name == "GameInit";
    // A fault that names its request strikes even at the start of a session, as "drop Login 50%"
    // does, unless it is a random one.
    bool isByChance = order.kind == Kind::Random || (order.name.empty() && order.share < 1);
    if (startsSession && isByChance) continue;
    // A copy, so that the kind drawn below doesn't replace Random in the order itself.
    Fault fault = order;
    if (order.kind == Kind::Random) {
      // Ends with Reinit, since the kinds after it would cost the player the session.
      fault.kind = Kind(Random::Range(int32_t(Kind::Refuse), int32_t(Kind::Reinit) + 1));
      fault.seconds = Random::Range(0.f, kLongestRandomDelay);
    }
    // Checked after the draw, because Random itself fits no moment. An order that fails here or by
    // chance isn't counted down, and the next one gets its turn.
    if (!CanHappenAt(fault, moment)) continue;
    if (order.share < 1 && Random::Value() >= order.share) continue;
    // A negative count means forever and is left alone.
    if (order.left > 0) --order.left;
    return fault;
  }
  return {};
}

}  // namespace Sandbox
