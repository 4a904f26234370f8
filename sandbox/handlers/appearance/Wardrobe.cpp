#include <algorithm>

#include "engine/base/Time.h"
#include "foundation/config/Hero.h"
#include "records/Appearance.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/Sentence.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Items.h"
#include "sandbox/world/Looks.h"
#include "sandbox/world/Mail.h"
#include "sandbox/world/Rivals.h"

// Unlocking, raising and wearing looks, and what they add to the hero.
namespace Sandbox {
namespace {

const AppearanceConfig& RequireLookRow(int32_t id) {
  auto& row = Lookup<AppearanceConfig>(id);
  if (!row) throw Refusal("No such look");
  return *row;
}

Command getAppearanceData("GetAppearanceData", [](Player& player) {
  List<Ptr<AppearanceUnlockData>> looks = kEmpty;
  for (auto& [id, look] : player.data.AppearanceUnlockDict) looks.push_back(look);
  return looks;
});

Command activateAppearance("ActivateAppearance", [](Player& player, int32_t id) {
  auto& row = RequireLookRow(id);
  if (Looks::IsOwned(player.data, row)) throw Refusal("You own this look");
  auto cost = Looks::ParseCost(row.UnlockParameter);
  if (row.UnlockNeeds != Looks::kItems || !cost) throw Refusal("This look isn't for sale");
  Pay(player, {*cost});
  GrantLook(player, id);
});

Command upgradeAppearance("UpgradeAppearance", [](Player& player, int32_t id) {
  auto cost = Looks::ParseCost(RequireLookRow(id).LevelupCost);
  auto look = player.data.AppearanceUnlockDict.Get(id);
  if (!look) throw Refusal("Unlock this look first");
  if (!cost) throw Refusal("This look can't rise any further");
  Pay(player, {*cost});
  ++look->Level;
  UpdatePower(player);
});

Command useAppearance("UseAppearance", [](Player& player, int32_t id) {
  auto& row = RequireLookRow(id);
  if (!Looks::IsOwned(player.data, row)) throw Refusal("Unlock this look first");
  Looks::Wear(player.data, row);
});

// A title is simply taken off, a weapon gives way to that of the class, and an outfit to that of
// the rank. Any other look is replaced by the first free one of its type.
void TakeOffLook(GamePlayerData& data, int32_t type) {
  if (type == Looks::kTitle) {
    data.Title = 0;
  } else if (type == Looks::kWeapon) {
    data.Arms = 0;
  } else if (type == Looks::kOutfit) {
    data.IsSelectOutward = false;
    data.WearOutfitOfRank(data.GameData->Stage);
  } else {
    for (auto& row : ConfigManager::Instance().GetList<AppearanceConfig>())
      if (row->Type == type && row->UnlockNeeds == Looks::kNothing) return Looks::Wear(data, *row);
  }
}

// Older saves hold it as a choice for good if the player has put on the outfit of his rank.
Arrival followRank([](Player& player) {
  auto& data = player.data;
  if (data.Outward == data.GameData->Stage) data.IsSelectOutward = false;
});

// The latest end that each timed look has had. After a wrong date, the look lasts until then.
struct LookEnds {
  Map<int32_t, int64_t> ById;
  FIELDS(ById)
};

void ExpireLooks(Player& player) {
  auto& data = player.data;
  bool hasChanged = false;
  for (auto& row : ConfigManager::Instance().GetList<AppearanceConfig>()) {
    if (row->LastTime < 1) continue;
    auto look = data.AppearanceUnlockDict.Get(row->Id);
    int64_t& end = player.Own<LookEnds>("LookEnds").ById[row->Id];
    int64_t now = Time::UnixSeconds(), latest = TimeOnDay(Today().number + row->LastTime, 0, 0);
    if (look) end = std::max(end, look->OverTime);
    if (now < end && end <= latest) {
      if (!look) {
        look = data.AppearanceUnlockDict[row->Id] = New<AppearanceUnlockData>(row->Id, 1);
        hasChanged = true;
      }
      look->OverTime = end;
    }
    if (look) look->OverTime = std::min(look->OverTime, latest);
    if (!look || look->OverTime < 1 || look->OverTime > now) continue;
    data.AppearanceUnlockDict.erase(row->Id);
    hasChanged = true;
    if (Looks::WornId(data, row->Type) == row->Id) TakeOffLook(data, row->Type);
    SendMail(player, {.title = "A title has run out",
                      .content = Join(Join(row->Name[0], "\n\n"),
                                      "Its time is up, and its bonus has gone with it.")});
  }
  if (!hasChanged) return;
  UpdatePower(player);
  // "UpdateAppearance" can put a look on, but only the whole state can take one away.
  player.PushAll();
}

// The day's prizes come first, because they may renew a title.
void ExpireLooksSoon(Player& player) {
  player.server.After(0, [&player] { ExpireLooks(player); });
}
NewDay expireLooks(ExpireLooksSoon);
Arrival expireLooksAtLogin(ExpireLooksSoon);

// Every look that is owned counts, whether it is worn or not.
PowerShare looksPower([](Player& player, AttributeInfo& hero) {
  for (auto& [id, look] : player.data.AppearanceUnlockDict) {
    auto& row = Lookup<AppearanceConfig>(id);
    auto bonus = row ? Looks::BonusAt(*row, look->Level) : std::nullopt;
    if (!bonus) continue;
    if (bonus->IsFraction())
      AddBonus(hero, BonusTypeEnum(bonus->attribute), bonus->value);
    else
      AddAttribute(hero, bonus->attribute, bonus->value);
  }
});

// The veteran has raised a festival outfit, and holds an arena title that isn't worn.
Veteran veteransLooks([](Player& player) {
  constexpr int32_t kFrostRanger = 101, kThirdOfTheVale = 1303;
  player.data.AppearanceUnlockDict[kFrostRanger] = New<AppearanceUnlockData>(kFrostRanger, 2);
  GrantLook(player, kThirdOfTheVale);
});

RivalShare rivalsLooks([](Player& rival) {
  auto& data = rival.data;
  for (int32_t id : {data.Avatar, data.AvatarFrame, data.Arms, data.Title})
    if (id > 0) data.AppearanceUnlockDict[id] = New<AppearanceUnlockData>(id, 1);
});

}  // namespace
}  // namespace Sandbox
