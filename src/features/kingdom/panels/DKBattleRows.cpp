/*
 * Fills the rows of a building's battle list: defenders with their attack button, separators that
 * name a rival, and running fights. The rows share one way of showing a player, whose energy lies
 * between its current and its final value by a factor from 0 to 1. Defence rows stay at 0, while a
 * fighting row drives its own factor and its opponent's from the clock each frame. Names of guilds
 * and rivals are filled in when their replies arrive.
 */
#include "features/kingdom/panels/DKBattleRows.h"

#include <algorithm>
#include <cmath>

#include "data/DataManager.h"
#include "data/TileUtil.h"
#include "engine/base/EventBus.h"
#include "features/kingdom/WarEvents.h"
#include "features/kingdom/panels/EnergyRules.h"
#include "features/kingdom/panels/HandOrders.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "net/commands/GuildWar.h"
#include "records/Player.h"
#include "records/Profile.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(DKBattleRow)
COMPONENT_SOURCE(DKDefenseRow)
COMPONENT_SOURCE(DKFightingRow)

void DKBattleRow::Init(const Ptr<DezariDozeror::DTO::TilePlayerStatus>& shown, Cell position) {
  player = shown;
  // Needs the player set above. At factor 0 it shows the current energy.
  UpdateValue(0);
  tag->SetActive(player->RoleId == Player().RoleId);
  avatar->nameText = nameTxt.Get();
  avatar->Show({player, position});
  // Removes the name left from a player shown earlier, until the reply comes.
  guildTxt->SetText("");
  auto showGuild = [this, id = player->UnionId](const Ptr<DezariDozeror::DTO::DKUnionInfo>& guild) {
    // The row may show a player of another guild by the time the reply arrives.
    if (player->UnionId != id) return;
    std::string name = id.empty() ? "-" : Texts::Literal(guild->Name);
    guildTxt->SetText(Localize("Common/labelled", Localize("DezariDozeror/union"), name));
  };
  TileUtil::UseUnionInfo(player->UnionId, WhileOpen(showGuild));
}

void DKBattleRow::UpdateValue(double factor) {
  double energy = std::lerp(double(player->CurrentEnergy), double(player->FinalEnergy),
                            std::clamp(factor, 0.0, 1.0));
  // The text drops the fraction while the bar keeps it: from 1000 to 401 at a factor of 0.25 the
  // energy is 850.25, and the text says 850.
  energyText->SetText(Utils::NumberToString(int64_t(energy)) + "/" +
                      Utils::NumberToString(player->MaxEnergy));
  energyBar->SetFillAmount(GuildWar::EnergyShare(energy, player->MaxEnergy));
}

void DKDefenseRow::OnBind() {
  DKBattleRow::OnBind();
  attackButton->OnClick([this] { Attack(); });
  disabledButton->OnClick([this] { ExplainDisabledButton(); });
}

void DKDefenseRow::Show(const GuildWar::TileRow& row) {
  playerPart->SetActive(bool(row.player));
  separator->SetActive(!row.player);
  // A row without a player is a separator, so everything below may rely on a player.
  if (!row.player) return NameRival(row.rival);
  Init(row.player, row.position);
  // At most one of the two buttons is active, and neither if the row offers no attack. The
  // disabled one still takes clicks, to explain itself.
  attackButton->node->SetActive(row.showsAttack && row.enablesAttack);
  disabledButton->node->SetActive(row.showsAttack && !row.enablesAttack);
}

void DKDefenseRow::NameRival(const Ptr<DezariDozeror::DTO::TilePlayerStatus>& rival) {
  rivalText->node->SetActive(bool(rival));
  if (!rival) return;
  auto show = [this](const std::string& name) {
    rivalText->SetText(Localize("DezariDozeror/dk_rival_first", name));
  };
  // A general word stands in until the profile brings the real name.
  show(Localize("DezariDozeror/dk_enemy"));
  auto onProfile = [show](const Ptr<RoleDetailInfoData>& profile) {
    show(Texts::Literal(profile->Name));
  };
  TileUtil::UseCrossPlayerInfo(rival->RoleId, rival->ServerId, WhileOpen(onProfile));
}

void DKDefenseRow::ExplainDisabledButton() {
  // Read at the time of the click, so the reason fits the present state. Marching takes precedence
  // over fighting.
  auto player = GuildWar::Situation::OfPlayer();
  Toast::Show(player.isMoving     ? "DezariDozeror/dk_busy_marching"
              : player.isFighting ? "DezariDozeror/dk_busy_fighting"
                                  : "DezariDozeror/dk_march_first");
}

void DKDefenseRow::Attack() {
  auto onReply = WhileOpen([](bool isAccepted) {
    Events.Raise(isAccepted ? GameEventDef::EVENT_DRAGON_KINGDOM_ON_ATTACK_SUCCESS
                            : GameEventDef::EVENT_DRAGON_KINGDOM_ON_ATTACK_FAIL);
  });
  // The id is copied, so the order keeps its target even if the row is given another player.
  GuildWar::OrderByHand([id = player->RoleId, onReply] { Commands::DKAttack(id, onReply); });
}

void DKFightingRow::Show(const GuildWar::FightRow& row) {
  fighting = row.fight;
  Init(fighting->Attacker, row.position);
  row2->Init(fighting->Defender, row.position);
  // Init has set both sides to the start of the fight; this moves them to the present moment at
  // once instead of a frame later.
  OnFrame();
}

void DKFightingRow::OnFrame() {
  if (!fighting) return;
  double duration = std::max(fighting->Duration, 0);
  double now = double(Time::UnixMilliseconds()) / 1000;
  // A clock behind the fight's start gives 0 and one past its end gives the full duration, so the
  // factor stays from 0 to 1.
  double passed = std::clamp(now - double(fighting->Timestamp), 0.0, duration);
  fightPart->SetActive(passed < duration);
  // Also catches a duration of 0, before it becomes a divisor.
  if (passed >= duration) return;
  UpdateValue(passed / duration);
  row2->UpdateValue(passed / duration);
  // Rounded up, so the last part of a second still shows as 1: 2.7 of 5 seconds passed leaves 2.3,
  // shown as 00:03.
  remainingTimeTxt->SetText(Format("00:0{0}", int64_t(std::ceil(duration - passed))));
}
