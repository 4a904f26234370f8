/*
 * Stages shows: the player picks one from the offer, casts fairies, pays, and gets popularity and
 * rewards. The commands share the record that RequireTheater returns, where ShowList is the
 * current offer and ShowedList names the fairies that have performed today. startShow makes its
 * checks before it takes payment, and changes the record after that. DrawShows builds a new offer
 * when the last show has been played, when the player pays for a refresh, and when RequireTheater
 * sees a new day.
 */
#include <algorithm>

#include "foundation/config/Activities.h"
#include "foundation/config/Companions.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/Talent.h"
#include "sandbox/handlers/theater/TheaterRun.h"
#include "sandbox/world/Chance.h"
#include "sandbox/world/Items.h"
#include "sandbox/world/Rewards.h"

namespace Sandbox {
namespace {

constexpr int32_t kOfferedShows = 4, kMostStars = 3;

// ItemsOf takes a list of texts here, so the single price is wrapped in one.
Items PriceOf(const std::string& idWithCount) { return ItemsOf(List<std::string>{idWithCount}); }

// Talents of level 0 are listed but not won, so they don't count as rested.
int32_t CountRestedFairies(const Player& player, const TalentTheaterData& record) {
  return int32_t(std::ranges::count_if(player.data.Talent->AllTalents, [&](auto& fairy) {
    return fairy.second->Level > 0 && std::ranges::count(record.ShowedList, fairy.first) == 0;
  }));
}

// The cast may be smaller than the show only when too few fairies are rested. A show with 3 stars
// needs 3 fairies if 5 are rested, but accepts 2 if just 2 are. The ids must already be free of
// zeros, which startShow takes out.
void RequireCast(const Player& player, const TalentTheaterData& record,
                 const GenieTheaterConfig& show, const std::vector<int32_t>& cast) {
  if (cast.empty()) throw Refusal("Choose a fairy first");
  if (int32_t(cast.size()) > show.Star) throw Refusal("This show has fewer parts");
  for (int32_t id : cast) {
    if (player.data.Talent->GetLevel(id) < 1) throw Refusal("Win this fairy over first");
    if (std::ranges::count(cast, id) > 1) throw Refusal("A fairy can play only one part");
    if (std::ranges::count(record.ShowedList, id) > 0)
      throw Refusal("This fairy has performed today");
  }
  if (int32_t(cast.size()) < std::min(show.Star, CountRestedFairies(player, record)))
    throw Refusal("Fill every part first");
}

int32_t DrawPopularity(const GenieTheaterConfig& show, const std::vector<int32_t>& cast) {
  // The + 1 lets the upper end of the range be drawn as well. A base of 10 to 20 and two fairies
  // with 3 to 5 each give a total from 16 to 30.
  auto drawFrom = [](const List<int32_t>& range) { return Random::Range(range[0], range[1] + 1); };
  int32_t popularity = drawFrom(show.BaseIntegral);
  for (int32_t id : cast) popularity += drawFrom(Lookup<TalentConfig>(id)->PopularityValue);
  return popularity;
}

// After the last show of an offer the next offer is free.
Command startShow("StartShow",
                  [](Player& player, int32_t index, int32_t first, int32_t second, int32_t third) {
                    TheaterRun& run = RequireTheater(player);
                    TalentTheaterData& record = *run.Record;
                    auto offered = FirstWith(&ShowTalentData::Index, index, record.ShowList);
                    if (!offered || offered->Showed) throw Refusal("This show isn't on offer");
                    auto& show = *Lookup<GenieTheaterConfig>(offered->Id);
                    std::vector<int32_t> cast{first, second, third};
                    // The client sends 0 for a part that it leaves open.
                    std::erase(cast, 0);
                    RequireCast(player, record, show, cast);
                    // Tickets that have fallen due are granted before the payment, so that they
                    // can be spent on this show.
                    SettleTickets(player, run);
                    Pay(player, PriceOf(show.Cost));

                    TalentShowResultData result;
                    // The place is taken before and after the popularity is added, so that the
                    // client can show the climb. Moving the addition would make both places equal.
                    result.BeforeIndex = PlaceInTheater(player);
                    result.Value = DrawPopularity(show, cast);
                    record.Value += result.Value;
                    result.NowIndex = PlaceInTheater(player);
                    for (int32_t id : cast) record.ShowedList.push_back(id);
                    offered->Showed = true;
                    // This comes after the show is marked as played, or the last one would still
                    // count as open. The result then carries the new offer.
                    if (!FirstWith(&ShowTalentData::Showed, false, record.ShowList))
                      record.ShowList = DrawShows();
                    result.ShowList = record.ShowList;
                    Items rewards = ItemsOf(show.Rewards);
                    Grant(player, rewards);
                    result.Rewards = AsRecords(rewards);
                    return result;
                  });

// The whole offer is replaced, including shows that were played. ShowedList stays as it is, so a
// refresh doesn't let tired fairies perform again. The price is read from the first row, whatever
// is on offer.
Command refreshShow("RefreshShow", [](Player& player) {
  TalentTheaterData& record = *RequireTheater(player).Record;
  Pay(player, PriceOf(ConfigManager::Instance().GetList<GenieTheaterConfig>()[0]->RefreshCost));
  return record.ShowList = DrawShows();
});

}  // namespace

// An offer begins with a show of each number of stars, and holds no show twice.
List<Ptr<ShowTalentData>> DrawShows() {
  List<Ptr<ShowTalentData>> offer;
  for (int32_t index = 0; index < kOfferedShows; ++index) {
    // Indexes 0, 1 and 2 accept shows with 1, 2 and 3 stars, and index 3 accepts any show that
    // isn't in the offer yet. The table must leave at least one choice for each index, because the
    // drawn show is used without a null check.
    std::vector<Ptr<GenieTheaterConfig>> choices;
    for (auto& row : ConfigManager::Instance().GetList<GenieTheaterConfig>())
      if ((index >= kMostStars || row->Star == index + 1) &&
          !FirstWith(&ShowTalentData::Id, row->Id, offer))
        choices.push_back(row);
    auto show = DrawByChance(choices, [](auto& row) { return row->Probability; });
    offer.push_back(New<ShowTalentData>(show->Id, index));
  }
  return offer;
}

}  // namespace Sandbox
