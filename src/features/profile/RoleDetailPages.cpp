/*
 * Fills the detail pages of a profile from one shared RoleDetailInfoData. OnShow stores the record
 * and must come before OnStart, which reads it unchecked. The dragon, talent and rune pages wire
 * their tiles first and then select one through the same method that a tap calls, so opening and
 * switching draw alike. The circle and soul pages have nothing to switch and draw once. Where a
 * table row is missing, the pages leave out or blank the texts that need it.
 */
#include "features/profile/RoleDetailPages.h"

#include "engine/base/Utf8.h"
#include "features/circles/Circles.h"
#include "features/dragons/DragonTexts.h"
#include "features/runes/RuneCells.h"
#include "features/souls/Souls.h"
#include "features/talents/Talents.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Dragons.h"
#include "foundation/utils/Loading.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "records/Common.h"
#include "records/Equipment.h"
#include "records/Lookup.h"
#include "records/Profile.h"
#include "records/fights/Attributes.h"
#include "records/growth/Dragon.h"
#include "records/growth/Goddess.h"
#include "records/growth/Talent.h"

SCREEN_SOURCE(RoleDetailDragonUI)
SCREEN_SOURCE(RoleDetailTalentUI)
SCREEN_SOURCE(RoleDetailCircleUI)
COMPONENT_SOURCE(RoleDetailAttributeText)
SCREEN_SOURCE(RoleDetailDragonSoulUI)
SCREEN_SOURCE(RoleDetailRuneStonesUI)

namespace {

// A soul's attributes have the keys of a goddess's bonuses, but for a lower-case "attack".
const char* SoulAttributeKey(int32_t type) {
  // Type 0 gets the lower-case key; other types index kBonusKeys directly, so the type must lie
  // within that array.
  return type == 0 ? "attack" : Goddesses::kBonusKeys[size_t(type)];
}

// The row of a circle's star is this number plus the star: star 3 reads row 10003.
constexpr int32_t kCircleRowOfStarZero = 10000;

void AddSoulLine(Node* parent, const char* view, std::string name, std::string value) {
  // The texts are captured by value because the line may be made after this call has returned. If
  // it cannot be made, that line is left out. Both views used here must carry a
  // RoleDetailAttributeText.
  Utils::LoadChildPrefab(parent, view, [name, value](Node* made) {
    if (!made) return;
    auto* line = made->Get<RoleDetailAttributeText>();
    line->NameText->SetText(name);
    line->AttributeText->SetText(value);
  });
}

}  // namespace

void RoleDetailPage::OnShow(Ptr<RoleDetailInfoData> role) {
  // The pages cannot draw without a record, so a null one closes the page instead of being stored.
  if (!role) return Close();
  data = role;
}

void RoleDetailDragonUIView::OnStart() {
  // The tiles are filled before one is selected: OnTap makes a tile tappable, which would undo the
  // effect of ShowPicked.
  FillButton(MainDragonBtn, data->MainDragon, true);
  FillButton(CoopDragonBtn, data->CoopDragon, false);
  if (data->MainDragon) SwichDragon(true);
}

void RoleDetailDragonUIView::FillButton(RoleDetailBtn* button, const Ptr<DragonDetail>& dragon,
                                        bool isMain) {
  button->node->SetActive(bool(dragon));
  // A tile without a dragon is hidden and gets no handler, so a tap cannot select a dragon that is
  // not there.
  if (!dragon) return;
  button->ShowDragon(*dragon);
  button->Name->SetText(Dragons::NameOf(dragon->ConfigId));
  button->OnTap([this, isMain] { SwichDragon(isMain); });
}

void RoleDetailDragonUIView::SwichDragon(bool isMain) {
  // The chosen dragon must exist. OnStart tests for the main one, and FillButton wires a tap only
  // for a dragon that is present.
  const DragonDetail& dragon = isMain ? *data->MainDragon : *data->CoopDragon;
  MainDragonBtn->ShowPicked(isMain);
  CoopDragonBtn->ShowPicked(!isMain);
  SkillDetail->SetText(Dragons::SkillTextWithLevel(dragon));
  Att->Show({Localize("CharacterAttributes/attack"), Dragons::GainText(dragon.AttackBonus)});
  Hp->Show({Localize("CharacterAttributes/life"), Dragons::GainText(dragon.HpBonus)});
  Def->Show({Localize("CharacterAttributes/defense"), Dragons::GainText(dragon.DefenseBonus)});
  dragonSkillSlotList->Show(dragon.OtherBonus);
  // Stopped before it is moved, so that a scroll still under way does not carry the new dragon's
  // list off its start.
  dragonSkillScroll->Stop();
  dragonSkillScroll->SetPosition(0, 0);
}

void RoleDetailTalentUIView::OnStart() {
  // Bounded by both the record and the tiles: one talent fills the first tile, five talents fill
  // three. Tiles beyond the bound keep the state of their view file.
  for (size_t i = 0; i < std::min(data->Talents.size(), std::size(TalentBtns)); ++i) {
    const TalentDetail& talent = *data->Talents[i];
    TalentBtns[i]->node->SetActive(true);
    TalentBtns[i]->ShowTalent(talent);
    if (talent.GetConfig()) TalentBtns[i]->Name->SetText(Talents::NameOf(talent.ConfigId));
    TalentBtns[i]->OnTap([this, i] { SwichIndex(i); });
  }
  if (!data->Talents.empty()) SwichIndex(0);
}

void RoleDetailTalentUIView::SwichIndex(size_t index) {
  for (size_t i = 0; i < std::size(TalentBtns); ++i) TalentBtns[i]->ShowPicked(i == index);
  // The index must be valid for Talents, not just for the tiles. OnStart wires only tiles that
  // have a talent and selects the first only if the list is not empty.
  const TalentDetail& talent = *data->Talents[index];
  auto& row = talent.GetConfig();
  // Without a row there is no name or description to build, so both texts are cleared; otherwise
  // those of the talent picked before would remain.
  SkillName->SetText(row ? Utils::LevelText(Talents::SkillNameOf(row->Id), talent.BattleEffectLevel)
                         : "");
  SkillDetail->SetText(
      row ? Talents::DescribeSkill(*row, talent.BattleEffectValue, talent.BattleEffectValue1) : "");
  auto bonuses = row ? talent.GetBonus() : nullptr;
  for (size_t i = 0; i < std::size(bouns); ++i) {
    bouns[i]->node->SetActive(i < bonuses.size());
    if (i < bonuses.size())
      bouns[i]->Show({bonuses[i].name, "+" + FloatExtensions::ToPercentage(bonuses[i].value)});
  }
}

void RoleDetailCircleUIView::OnStart() {
  // The name and resistance texts depend on a known circle, so with an unknown id the page is left
  // as its view file has it.
  if (!Lookup<MagicCircleConfig>(data->BattleCircleId)) return;
  FaZhenBtn->ShowCircle(*data);
  FaZhenBtn->Name->SetText(Circles::NameOf(data->BattleCircleId));
  // Resistance names go by index while the record holds an id, so the id of index zero is
  // subtracted.
  specifyAntText->SetText(
      Utils::GainText(Circles::ResistanceName(data->BattleCircleId - MagicCircle::kIdOfIndexZero),
                      FloatExtensions::ToPercentage(data->CircleSpecifyAnt)));
  if (auto& base = data->CircleAttribute) {
    attackText->SetText(Utils::NumberToString(base->BaseAttack));
    hpText->SetText(Utils::NumberToString(base->BaseHp));
    defenseText->SetText(Utils::NumberToString(base->BaseDefense));
  }
  if (auto star = Lookup<MagicCircleLevelConfig>(kCircleRowOfStarZero + data->CircleStar))
    Circles::ShowResistances(node, &Circles::ResistanceTexts::current, star->BaseAnt);
}

void RoleDetailDragonSoulUIView::OnStart() {
  if (!data->DragonSoul) return;
  LongHunBtn->ShowSoul(*data->DragonSoul);
  LongHunBtn->Name->SetText(
      Localize("Profile/soul_level", Utils::LevelText(data->DragonSoul->Level)));
  ShowSkills();
  ShowAttributes();
}

void RoleDetailDragonSoulUIView::ShowSkills() {
  constexpr size_t kMostSkills = 4;
  auto& skills = data->DragonSoul->DragonSoulSkillData;
  // Hidden when there are no skills, so that no empty block is left on the page.
  SoulContent->SetActive(!skills.empty());
  // Draws the first four skills at most. One whose row is missing still uses up its place: with
  // the second of five unknown, the first, third and fourth are shown.
  for (size_t i = 0; i < std::min(skills.size(), kMostSkills); ++i) {
    auto row = Lookup<DragonSoulSkillConfig>(skills[i]->SkillId);
    if (!row) continue;
    int32_t level = skills[i]->Level;
    // The remark after the effect holds the level out of four, such as 2/4 for level 2.
    AddSoulLine(SoulContent, "RoleDetailSoulText", Souls::SkillName(row->Id),
                Localize("Common/with_remark", Souls::SkillEffect(*row, level),
                         Format("<color=#ADFB3F>{0}/4</color>", level)));
  }
}

void RoleDetailDragonSoulUIView::ShowAttributes() {
  for (int32_t i = 0; i < int32_t(Goddesses::kBonusKeys.size()); ++i) {
    // The record need not hold every attribute; one that it lacks gets no line, while a stored
    // zero does.
    float* value = data->DragonSoul->AttributeInfo.Find(SoulAttributeKey(i));
    if (!value) continue;
    // Types below kFirstRate are amounts and lose their fraction; from kFirstRate on they are
    // rates and are written as percentages.
    std::string amount = i < DragonSoulAttributeData::kFirstRate
                             ? Utils::NumberToString(WholePart(*value))
                             : FloatExtensions::ToPercentage(*value);
    AddSoulLine(AttributeContent, "RoleDetailAttributeText", Souls::AttributeName(i), "+" + amount);
  }
}

void RoleDetailRuneStonesUIView::OnStart() {
  for (size_t i = 0; i < std::size(RuneStoneHoleList); ++i) {
    // Holes are keyed by decimal strings that count from 1: the first tile reads "1" and the
    // fourth "4". The handler keeps its own copy of the key.
    std::string key = std::to_string(i + 1);
    auto rune = data->Symbols.Get(key);
    if (!rune) continue;
    RuneStoneHoleList[i]->ShowRune(*rune);
    RuneStoneHoleList[i]->OnTap([this, key] { updateUI(key); });
  }
  // The first key in the map's order is shown at the start, after the taps are wired, so that its
  // tile ends up picked.
  if (!data->Symbols.empty()) updateUI(data->Symbols.begin()->first);
}

std::string RoleDetailRuneStonesUIView::GetRuneGroupName(int32_t index) {
  // Texts count groups from 1 and the index from 0, so index 1 reads "rune_group_2". A group
  // without a text gives an empty name.
  return Texts::Find("Profile", Format("rune_group_{0}", index + 1)).value_or("");
}

void RoleDetailRuneStonesUIView::updateUI(const std::string& key) {
  int32_t hole = 0;
  // A key that is not a number becomes hole 0. Tiles compare as 1 to 4, so none is then picked.
  if (!Utf8::ParseNumber(key, hole)) hole = 0;
  for (size_t i = 0; i < std::size(RuneStoneHoleList); ++i)
    RuneStoneHoleList[i]->ShowPicked(int32_t(i) + 1 == hole);

  // The key must have a rune in Symbols, as the result is used without a check.
  const RoleDetailRuneStonesData& rune = *data->Symbols.Get(key);
  // An unknown symbol loses its name and effect, but its level, base numbers and inscriptions come
  // from the record and are still drawn.
  bool isKnown = bool(Lookup<SymbolConfig>(rune.SymbolId));
  RuneNameText->SetText(
      Localize("Common/tagged", GetRuneGroupName(hole - 1),
               Utils::LevelText(isKnown ? RuneName(rune.SymbolId) : "", rune.Level)));
  RuneEffectText->SetText(isKnown ? Symbol::SymbolData::GetSymbolDesc(rune.SymbolId, rune.Star)
                                  : "");
  AttackText->SetText("+" + Utils::NumberToString(rune.BaseAttack));
  HpText->SetText("+" + Utils::NumberToString(rune.BaseHp));
  DefenseText->SetText("+" + Utils::NumberToString(rune.BaseDefense));
  ShowInscriptions(rune.Inscripts);
}

void RoleDetailRuneStonesUIView::ShowInscriptions(const List<int32_t>& ids) {
  bool hasAny = false;
  for (int32_t i = 0; i < int32_t(std::size(RuneInscriptHoleList)); ++i) {
    RoleDetailBtn* hole = RuneInscriptHoleList[i];
    int32_t id = Utils::TryGetValue(ids, i);
    // Ids of zero or less mean an empty place and are not looked up. An id without a row is
    // treated the same way, and its tile is hidden.
    auto row = id > 0 ? Lookup<InscriptConfig>(id) : nullptr;
    hole->node->SetActive(bool(row));
    if (!row) continue;
    hasAny = true;
    hole->ShowPicture(row->Icon, row->Border);
    hole->Name->SetText(DescribeInscription(*row));
  }
  // Decided after the loop, by what was really drawn: ids without rows count as no inscriptions,
  // and the notice appears instead.
  InscriptsObject->SetActive(hasAny);
  NoInscripts->SetActive(!hasAny);
}
