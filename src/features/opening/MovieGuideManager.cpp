/*
 * Runs the opening scene as a chain of coroutines: PlayScript awaits the fight, then the morning
 * after it, and then calls onEnded. The spoken lines are rows of PreGuideConfig, shown in order
 * from 1 to 10. Say shows a line and waits for clickNextMessage, which ShowDialogue clears and
 * OnDialogueTap sets again. OpeningFight does the fighting, while the script starts its stages and
 * waits for the monster's health to fall.
 */
#include "features/opening/MovieGuideManager.h"

#include "data/DataManager.h"
#include "data/EventManager.h"
#include "engine/base/Format.h"
#include "engine/base/Texts.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Items.h"
#include "foundation/config/Progress.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Trace.h"
#include "records/Equipment.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "ui/AudioManager.h"

COMPONENT_SOURCE(MovieGuideManager)

namespace {

constexpr int32_t kHintLine = 2;  // the TalkType of an action hint
constexpr int32_t kLineOfStrippedHero = 8, kLastLine = 10;
constexpr int32_t kLegendLevel = 220, kLegendQuality = 49;
constexpr float kDialogueLetter = 0.1f, kHintLetter = 0.05f;

void ReportLine(const char* event, int32_t line) {
  EventManager::PushEvent(event, {{"tutorial_id", Format("9999_{0}", line)}});
}

}  // namespace

// ShowConfigTalk reports a line as complete when the next one is shown. The last line has no
// successor, so its completion needs this call from outside.
void MovieGuideManager::ReportLastLineRead() { ReportLine("complete_guest_tutorial", kLastLine); }

void MovieGuideManager::OnStart() {
  fight = node->Get<OpeningFight>();
  sceneObj->SetPosition(sceneObjPos->Position());
  ManName = Player().Name.empty() ? Texts::Get("PreGuide", "Hero") : Texts::Literal(Player().Name);
  type = std::to_string(Player().RoleType);
  dialogue->SkipBtn->OnClick([this] { OnDialogueTap(); });
  fight->FightBtn->OnClick([this] {
    mask->ClearHollowOutArea();
    SmallMessageGuide->node->SetActive(false);
  });
  DressUpEquipment();
  // The music of the vale comes first, so that it is the one to which the game returns.
  AudioManager::Instance().PlayBackgroundMusic(Sound::ValeMusic);
  AudioManager::Instance().PlayBackgroundMusic(Sound::FightMusic);
  Start(PlayScript());
}

// The last rows of the equipment table are the finest piece for each slot.
void MovieGuideManager::DressUpEquipment() {
  auto& rows = ConfigManager::Instance().GetList<DragonConfig>();
  // With fewer rows than slots the index below would wrap around, so the hero then stays without
  // this equipment.
  if (rows.size() < Equipments.size()) return;
  for (size_t slot = 0; slot < Equipments.size(); ++slot) {
    auto piece = New<EquipmentData>();
    // With 10 slots and 50 rows, slot 0 takes row 40 and slot 9 takes row 49.
    piece->ConfigId = rows[rows.size() - Equipments.size() + slot]->Id;
    piece->Level = kLegendLevel;
    piece->Quality = kLegendQuality;
    Equipments[slot]->Show(piece);
    Equipments[slot]->AnimName("paomadeng_10");
  }
}

Routine MovieGuideManager::PlayScript() {
  co_await PlayFight();
  co_await PlayMorning();
  if (onEnded) onEnded();
}

Routine MovieGuideManager::PlayFight() {
  co_await Seconds(1);
  jingling->SetActive(true);
  // Started, not awaited: the cries repeat for as long as jingling is active and would hold up the
  // script.
  Start(CallForHelp());
  co_await Seconds(1);
  co_await Say(1);
  co_await Say(2);
  co_await Seconds(0.5);
  fight->PlayMonsterAttack();
  co_await Seconds(1.5);
  ShowConfigTalk(3);
  co_await fight->FightDownTo(OpeningFight::MAX_HP_MONSTER / 2);

  co_await Say(4);
  co_await fight->Transform();
  fight->PlayMonsterAttack();
  co_await Seconds(1.5);
  ShowConfigTalk(5);
  co_await fight->FightDownTo(OpeningFight::MAX_HP_MONSTER / 10);

  co_await Say(6);
  fight->Explode();
  co_await Seconds(1);
}

Routine MovieGuideManager::PlayMorning() {
  BlackPanel->node->SetActive(true);
  ShowAftermath();
  co_await Seconds(2.5);
  ShowConfigTalk(7);
  co_await Seconds(2);
  Ref<Graphic> black = BlackPanel.Get();
  Tween dawn = Tween::Alpha(black, 0, 5).OnComplete([black] { black->node->SetActive(false); });
  co_await Seconds(2);
  co_await AwaitReading();
  for (int32_t line = kLineOfStrippedHero; line <= kLastLine; ++line) co_await Say(line);

  // A quick reader gets here before the five seconds of the first fade are over. It has to end
  // first, since both fades drive the same panel and its OnComplete would hide the black again.
  dawn.Finish();
  black->node->SetActive(true);
  Tween::Alpha(black, 1, 1.5f);
  co_await Seconds(2);
}

void MovieGuideManager::ShowAftermath() {
  AudioManager::Instance().RemoveBackgroundMusic(Sound::FightMusic);
  Night->SetActive(false);
  Morning->SetActive(true);
  if (auto& row = Lookup<PreGuideConfig>(kLineOfStrippedHero))
    DogImage->SetSprite(PortraitOf(*row));
  DogImage->node->SetActive(bool(DogImage->Sprite()));
  for (auto& cell : Equipments) cell->EmptySlot();
  for (auto& text : attrTexts) text->SetText("0");
  ExpText->SetText("0");
  ExpProgress->SetFillAmount(0);
}

Routine MovieGuideManager::CallForHelp() {
  co_await Seconds(0.2);
  // The condition is tested once per round of five seconds, so a cry that has begun is shown to
  // its end.
  while (jingling->Active()) {
    jinglingBubble->node->SetActive(true);
    jinglingBubble->SetContent(Texts::Get("Common", "help"), kHintLetter);
    co_await Seconds(3);
    jinglingBubble->node->SetActive(false);
    co_await Seconds(2);
  }
}

// The lines

Routine MovieGuideManager::Say(int32_t line) {
  ShowConfigTalk(line);
  co_await AwaitReading();
}

Routine MovieGuideManager::AwaitReading() {
  while (!clickNextMessage) co_await NextFrame();
}

void MovieGuideManager::ShowConfigTalk(int32_t line) {
  if (line > 1) ReportLine("complete_guest_tutorial", line - 1);
  ReportLine("show_guest_tutorial", line);
  auto row = Lookup<PreGuideConfig>(line);
  // A missing row leaves clickNextMessage as it was, so Say doesn't wait for a line that was never
  // shown.
  if (!row) return Log::Error("Conversation table id not found:{}", line);
  Map<std::string, std::string> values;
  values["id"] = std::to_string(line);
  Utils::ReportGameEvent(row->EventName, values);

  std::string text = Utils::TextOf("PreGuide", line, "_pre_guide_content");
  // A hint opens no dialogue and doesn't touch clickNextMessage. It points at the fight button
  // through the gap in the mask, and a tap on that button removes both.
  if (row->TalkType != kHintLine) return ShowDialogue(*row, text);
  mask->SetHollowOutArea(fight->FightBtn->node);
  SmallMessageGuide->PopIn();
  SmallMessageGuide->SetContent(text, kHintLetter);
}

void MovieGuideManager::ShowDialogue(const PreGuideConfig& row, const std::string& text) {
  std::string name =
      row.RoleName.empty() ? ManName : Texts::Find("PreGuide", row.RoleName).value_or(row.RoleName);
  clickNextMessage = false;
  dialogue->Open();
  if (row.Left == 1) {
    dialogue->SetLeft(name, PortraitOf(row));
  } else {
    dialogue->SetRight(name, PortraitOf(row));
  }
  dialogue->SetContent(text, kDialogueLetter);
}

void MovieGuideManager::OnDialogueTap() {
  // The first tap on a line still being written completes its text; only a tap on the full text
  // closes it and lets AwaitReading go on.
  if (!dialogue->IsTextEffectFinish()) return dialogue->ShowFullText();
  dialogue->node->SetActive(false);
  clickNextMessage = true;
}

// The hero's portraits are listed as "role type:sprite". Before a role is chosen the first serves.
std::string MovieGuideManager::PortraitOf(const PreGuideConfig& row) const {
  if (row.RoleIcon.empty()) return "";
  std::string entry = row.RoleIcon[0];
  // A row with a role name belongs to another speaker, so its first entry serves whatever the
  // hero's role is.
  if (!row.RoleName.empty()) return entry;
  for (auto& each : row.RoleIcon)
    if (each.starts_with(type + ":")) entry = each;
  // For type "2" the entry "2:abc" gives "abc". Without a colon, find returns npos, and adding 1
  // wraps it to 0, so the whole entry is kept.
  return entry.substr(entry.find(':') + 1);
}
