/*
 * Draws the profile of a player from one record and leads on to its details. OnShow stores the
 * record, then OnStart wires the buttons and fills the sections for identity, guild, attributes,
 * figures, equipment and build in one pass. The build tiles open their pages with the same record,
 * so those pages need no request of their own. Just two actions send a command: reporting the
 * player, limited by a daily count in the local settings, and asking for a friendly fight.
 */
#include "features/profile/RoleDetailUIView.h"

#include "battle/stage/Duel.h"
#include "data/DataManager.h"
#include "data/SettingDataManager.h"
#include "engine/base/Calendar.h"
#include "features/avatars/MainRoleSkeleton.h"
#include "features/backpack/PlaceholderScreens.h"
#include "features/dragons/DragonWidgets.h"
#include "features/equipment/DragonItem.h"
#include "features/equipment/DragonSelectUIView.h"
#include "features/guild/GuildWidgets.h"
#include "features/profile/RoleDetailPages.h"
#include "foundation/config/Companions.h"
#include "foundation/utils/Numbers.h"
#include "net/commands/Arena.h"
#include "net/commands/Profile.h"
#include "records/Common.h"
#include "records/Equipment.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/Profile.h"
#include "records/Settings.h"
#include "records/growth/Dragon.h"
#include "records/growth/DragonSoul.h"
#include "records/growth/MagicCircle.h"
#include "records/growth/Talent.h"
#include "records/guild/Guild.h"
#include "ui/OpenScreen.h"
#include "ui/UIManager.h"
#include "ui/attributes/AttributeDetailUIView.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(RoleDatailDragonsPanel)
SCREEN_SOURCE(RoleDetailUI)

namespace {

bool WearsCircle(const RoleDetailInfoData& role) {
  // The id of index zero counts as wearing no circle, even if the tables have a row for it.
  return role.BattleCircleId > MagicCircle::kIdOfIndexZero &&
         Lookup<MagicCircleConfig>(role.BattleCircleId);
}

std::string LabelUnlessEmpty(std::string_view key, const std::string& value) {
  // An empty value gives an empty text, not a caption with nothing after it.
  return value.empty() ? "" : Localize(key, Texts::Literal(value));
}

}  // namespace

void RoleDatailDragonsPanel::updateUI(const Map<int32_t, Ptr<EquipmentData>>& equipment) {
  // The view file sets the number of slots: each child's position is the key into the equipment
  // map, so the order of the children matters.
  for (int32_t index = 0; index < node->ChildCount(); ++index)
    updateItem(index, equipment.Get(index));
}

void RoleDatailDragonsPanel::updateItem(int32_t index, const Ptr<EquipmentData>& piece) {
  auto* cell = node->Child(index)->Get<DragonItem>();
  // Needs the piece and both of its table rows. Otherwise the slot is drawn empty and this method
  // attaches no handler.
  if (!piece || !piece->getConfig() || !piece->getQualityConfig()) return cell->EmptySlot();
  cell->Show(piece);
  cell->PlayRefreshAnimation();
  // The cell may have no button yet, so one is added if needed. The handler holds the piece itself
  // and does not depend on the map.
  cell->node->GetOrAdd<Button>()->OnClick(
      [piece] { UIManager::Instance().Open<DragonSelectUIContext>(piece, "RoleDetail"); });
}

void RoleDetailUIView::OnShow(Ptr<RoleDetailInfoData> role) {
  if (!role) return Close();
  data = role;
}

void RoleDetailUIView::OnStart() {
  DetailBtn->OnClick([this] {
    UIManager::Instance().Open<AttributeDetailUIContext>(AttributeDetailUIView::kOtherPlayer,
                                                         data->AttributeInfo);
  });
  ReportBtn->OnClick([this] { ReportBtnClick(); });
  BattleBtn->OnClick([this] { BattleBtnClick(); });
  // On the own profile there is nobody to report or fight, so both buttons are hidden.
  for (Node* button : {ReportBtn->node, BattleBtn->node})
    button->SetActive(data->RoleId != Player().RoleId);

  ShowIdentity();
  ShowGuild();
  ShowAttributes();
  ShowFigures();
  DragonGrid->updateUI(data->Equipments);
  ShowEntries();
}

void RoleDetailUIView::ShowIdentity() {
  AvatarUI->ShowFace(*data);
  // Must come before the measurement below, which would otherwise take the width of the old text.
  AvatarUI->SetPlayerData(data->Name, data->Level);
  // A long name shrinks, to leave room for the title beside it.
  Text* name = AvatarUI->node->Find("NameText")->Get<Text>();
  // How many times too wide the name is: 300 against a nameWidth of 200 gives 1.5, and a font size
  // of 30 becomes 20. At 1 or less the name fits and keeps its size.
  float excess = name->PreferredSize().x / GetValue<float>("nameWidth");
  if (excess > 1) name->SetFontSize(name->FontSize() / excess);
  LevelText->SetText(Utils::LevelText(data->Level));
  RoleIdText->SetText(Localize("Profile/player_id", Texts::Literal(data->ShowRoleId())));
  ServerText->SetText(LabelUnlessEmpty("Common/server", data->ServerName));
  PlaceText->SetText(LabelUnlessEmpty("Common/area", data->Area));
}

void RoleDetailUIView::ShowGuild() {
  // Membership is judged by the guild's name alone; the other guild fields are not read when it is
  // empty.
  bool isMember = !data->UnionName.empty();
  UnionInfo->SetActive(isMember);
  NoUnion->SetActive(!isMember);
  if (!isMember) return;
  Guild::ShowFlag(UnionIcon, data->UnionLogo);
  UnionNameText->SetText(Texts::Literal(data->UnionName));
  UnionLevelText->SetText(Utils::LevelText(data->UnionLevel));
  UnionMemberText->SetText(Format("{0}/{1}", data->UnionCurCount, data->UnionMaxCount));
}

void RoleDetailUIView::ShowAttributes() {
  // A record without attributes falls back to a default AttributeInfo, so the texts below are
  // still written instead of keeping those of the view file.
  AttributeInfo hero = data->AttributeInfo ? *data->AttributeInfo : AttributeInfo();
  // Node names paired with values: these are printed as numbers, the rates below as percentages.
  // The nodes must exist, as Find's result is used unchecked.
  const std::pair<const char*, int64_t> numbers[] = {{"AttackText", hero.Attack},
                                                     {"HpText", hero.Hp},
                                                     {"DefenseText", hero.Defense},
                                                     {"SpeedText", hero.Speed}};
  const std::pair<const char*, float> rates[] = {
      {"CritText", hero.Crit}, {"MissText", hero.Miss},   {"CounterText", hero.Counter},
      {"StunText", hero.Stun}, {"ComboText", hero.Combo}, {"SuckBloodText", hero.SuckBlood}};
  PowerText->SetText(Utils::NumberToString(hero.BattleValue));
  for (auto [name, number] : numbers)
    node->Find(name)->Get<Text>()->SetText(Utils::NumberToString(number));
  for (auto [name, rate] : rates)
    node->Find(name)->Get<Text>()->SetText(FloatExtensions::ToPercentage(rate));
}

void RoleDetailUIView::ShowFigures() {
  RoleSkeleton->node->Get<MainRoleSkeleton>()->ShowHero(*data);
  // Without a circle the floor keeps the sprite of its view file. The sprite's number is the
  // distance from the id of index zero: three above it gives "circle_floor_3".
  if (WearsCircle(*data))
    CircleFloor->SetSprite(
        Format("circle_floor_{0}", data->BattleCircleId - MagicCircle::kIdOfIndexZero));
  // Called even when there is no dragon, with a null config in its place.
  Dragons::ShowFigure(MainDragonSkeleton,
                      data->MainDragon ? data->MainDragon->GetConfig() : nullptr);
  Dragons::ShowFigure(CoopDragonSkeleton,
                      data->CoopDragon ? data->CoopDragon->GetConfig() : nullptr);
}

template <class Page>
void RoleDetailUIView::LeadTo(RoleDetailBtn* entry) {
  // The record is read when the tap comes, and the page shares it with this view.
  entry->OnTap([this] { UIManager::Instance().Open<Page>(data); });
}

void RoleDetailUIView::ShowEntries() {
  // A tile is filled and made tappable only if the record has that part; otherwise it stays
  // locked. This also keeps a page from being opened with nothing to draw.
  if (data->MainDragon) {
    DragonBtn->ShowDragon(*data->MainDragon);
    LeadTo<RoleDetailDragonUIContext>(DragonBtn);
  }
  if (!data->Talents.empty()) {
    JingLingBtn->ShowTalent(*data->Talents[0]);
    LeadTo<RoleDetailTalentUIContext>(JingLingBtn);
  }
  // The same test as for the floor in ShowFigures, so the tile and the floor agree on whether a
  // circle is worn.
  if (WearsCircle(*data)) {
    FaZhenBtn->ShowCircle(*data);
    LeadTo<RoleDetailCircleUIContext>(FaZhenBtn);
  }
  if (data->DragonSoul) {
    LongHunBtn->ShowSoul(*data->DragonSoul);
    LeadTo<RoleDetailDragonSoulUIContext>(LongHunBtn);
  }
  if (!data->Symbols.empty()) {
    // The first rune in the map's order, which is also the one its page starts with.
    FashuBtn->ShowRune(*data->Symbols.begin()->second);
    LeadTo<RoleDetailRuneStonesUIContext>(FashuBtn);
  }
}

bool RoleDetailUIView::IsCanReportToday() {
  constexpr int32_t kReportsPerDay = 2;
  std::string today = Calendar::Print(Calendar::Now(), "yyyy-MM-dd");
  // Counts this attempt too. The first two of a day give 1 and 2 and pass; the third gives 3 and
  // is refused, but is still stored.
  int32_t attempts = Settings().DailyReportDict.Get(today) + 1;
  // Replaces the whole map with today's entry, so counts of earlier days do not pile up.
  SettingDataManager::Change(
      [&](GameSettingData& settings) { settings.DailyReportDict = {{today, attempts}}; });
  return attempts <= kReportsPerDay;
}

void RoleDetailUIView::ReportBtnClick() {
  // The check itself uses up an attempt, so call it once per tap and not to find out whether the
  // button should show.
  if (!IsCanReportToday()) return Toast::Show("Common/report_exceeded");
  Commands::ReportPlayer(data->RoleId, [] { Toast::Show("Common/report_success"); });
}

void RoleDetailUIView::BattleBtnClick() {
  // The handler reads this view's record for the opponent, hence WhileOpen below: the reply may
  // come after the profile has closed.
  auto play = [this](const Ptr<PvPBattleData>& fight) {
    OpenDuel({.reply = fight, .opponent = DuelistOf(*data), .type = DuelType::Friendly});
  };
  Commands::GetPvPBattleDataFree(data->RoleId, WhileOpen(play));
}
