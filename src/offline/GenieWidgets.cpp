/*
 * Gives the genie screens their access to the local save and fills the two views of a genie, the
 * large preview and the cell in the bag. The preview keeps its genie, so that updateLevel can show
 * new numbers without a full InitWithData, which has to come first. The cell keeps nothing and
 * must be filled again after a change.
 */
#include "offline/GenieWidgets.h"

#include <algorithm>

#include "data/DataManager.h"
#include "features/dragons/DragonTexts.h"
#include "features/dragons/DragonWidgets.h"
#include "foundation/config/Dragons.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "offline/LocalData.h"
#include "offline/LocalDataManager.h"
#include "records/Lookup.h"
#include "records/growth/Dragon.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(GeniePreviewUI)
COMPONENT_SOURCE(GenieListItem)

namespace {

// From the fifth star on, the images change to the next colour one after the other.
void ShowGenieStars(Node& row, int32_t stars) {
  constexpr int32_t kStarsOfAColour = 5, kColours = 12;
  row.SetActive(stars != 0);
  for (int k = 0; k < row.ChildCount(); ++k) {
    row.Child(k)->SetActive(k < stars);
    if (k >= stars) continue;
    // Integer division steps the colour. With 7 stars in a row of five images, the first three get
    // 7/5+1, 6/5+1 and 5/5+1, which is colour 2, and the last two stay at colour 1.
    int32_t colour = std::min((stars - k) / kStarsOfAColour + 1, kColours);
    row.Child(k)->Get<Image>()->SetSprite(Format("genie_star_0{0}", colour));
  }
}

}  // namespace

// The local data must be loaded before this is called, as the pointer is followed without a test.
GameLocalData& Genies::Local() { return *LocalDataManager::Instance().LocalData; }

void Genies::Save() { LocalDataManager::Instance().SaveGameLocalData(); }

// A kind without a config row gets an empty name. The second value in the description comes from
// the genie itself, not from the caller.
void Genies::ShowSkill(Text& name, Text& description, const DragonDetail& genie, float value) {
  bool isKnown = bool(Lookup<DragonGenieConfig>(genie.ConfigId));
  name.SetText(isKnown ? Utils::TextOf("DragonGenie", genie.ConfigId, "_dragon_genie_skill_name")
                       : "");
  auto inGreen = [](float fraction) {
    return "<color=#01FF1F>" + FloatExtensions::ToPercentage(fraction) + "</color>";
  };
  description.SetText(
      Dragons::SkillText(genie.ConfigId, inGreen(value), inGreen(genie.SkillValue2)));
}

void Genies::ShowShortage(int32_t itemId) {
  Toast::Show("Dragon/insufficient_props", DataManager::Instance().GetPropsCount(itemId));
}

void GeniePreviewUI::InitWithData(const Ptr<DragonDetail>& genie) {
  data = genie;
  Dragons::ShowFigure(skeleton, genie->GetConfig());
  genieNameText->SetText(Dragons::NameOf(genie->ConfigId));
  // The quality becomes part of sprite and animation names, so it is kept within 1 and
  // kBestQuality.
  ShowQuality(std::clamp(genie->Quality(), 1, Dragons::kBestQuality));
  ShowGenieStars(*starImages, genie->Star);
  updateLevel();
}

void GeniePreviewUI::ShowQuality(int32_t quality) {
  qualityBgImage->SetSprite(Format("genie_lv_0{0}_bglight", quality - 1));
  genieNameSkeleton->State().Play(0, Format("Lv.{0}", quality), false);
  genieQualitySkeleton->State().Play(0, Format("lv{0}_00", quality), false);
  genieQualitySkeleton->State().Queue(0, Format("lv{0}_01", quality), true);
}

void GeniePreviewUI::updateLevel() {
  levelText->SetText(data->Level);
  attackText->SetText(FloatExtensions::ToPercentage(data->AttackBonus));
  defenseText->SetText(FloatExtensions::ToPercentage(data->DefenseBonus));
  hpText->SetText(FloatExtensions::ToPercentage(data->HpBonus));
}

void GenieListItem::InitWithData(DragonDetail& genie) {
  auto& kind = genie.GetConfig();
  Dragons::ShowHead(genieIcon, borderBg, kind);
  // Set after ShowHead, which receives the same border image. A genie of unknown kind keeps what
  // ShowHead left there.
  if (kind) borderBg->SetSprite(Format("bg_border_0{0}", kind->Quality));
  genieLevel->SetText(Utils::LevelText(genie.Level));
  lockIcon->SetActive(genie.IsLock);
  ShowGenieStars(*star, genie.Star);
  inUseImage->SetActive(genie.Id == Genies::Local().BattleGenieId);
}
