#include "features/mine/MinecavesCollectionUIView.h"

#include "features/mine/Mine.h"
#include "features/mine/MineDots.h"
#include "features/mine/MineRequests.h"
#include "features/souls/Souls.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/config/TreasureMine.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "net/Asker.h"
#include "net/commands/TreasureMine.h"
#include "records/Lookup.h"
#include "ui/AudioManager.h"

COMPONENT_SOURCE(MinecavesCollectionTreasureItem)
COMPONENT_SOURCE(MinecavesCollectionItem)
SCREEN_SOURCE(MinecavesCollectionUI)

void MinecavesCollectionTreasureItem::Show(int32_t type, int32_t look, bool isReady) {
  auto& slot = Lookup<TreasureConfig>(type + 1);
  std::string sprite = slot ? TextAt(slot->HasSuit() ? slot->SuitIcon : slot->Icon, look) : "";
  Icon->node->SetActive(!sprite.empty());
  Icon->SetSprite(sprite);
  Icon->SetColor(Color::Hex(isReady ? 0xFFFFFF : 0x000000));
  UnGet->SetActive(!isReady);
}

constexpr Color kActive = Color::Hex(0x1F6536), kInactive = Color::Hex(0x6B5F88);

void MinecavesCollectionItem::Show(const Ptr<TreasureBondConfig>& bond, int32_t index) {
  auto state = Mine::Owned().GetTreasureBondDataByIndex(index);
  bool isActivated = state && state->Activated, isComplete = !isActivated;
  for (int32_t place = 0; place < Items->ChildCount(); ++place) {
    Node* picture = Items->Child(place);
    picture->SetActive(size_t(place) < bond->TreasureType.size());
    if (!picture->ActiveSelf()) continue;
    bool isReady = state && state->GetStateByIndex(place);
    isComplete &= isReady;
    picture->Get<MinecavesCollectionTreasureItem>()->Show(
        bond->TreasureType[size_t(place)], Utils::TryGetValue(bond->QualityNum, place), isReady);
  }

  NameText->SetText(Utils::TextOf("TreasureBond", bond->Id, "_treasure_bond_name"));
  BonesText->SetText(bond->BonusType.empty() || bond->BonusValue.empty()
                         ? ""
                         : Utils::GainText(Souls::AttributeName(bond->BonusType[0]),
                                           FloatExtensions::ToPercentage(bond->BonusValue[0])));
  BonesText->SetColor(isActivated ? kActive : kInactive);
  Actived->SetActive(isActivated);
  ActivedBtnParent->SetActive(isComplete);
  _redPointDisplayImp->SetRedPointKey(
      TreasureMinecavesLogic::GetMinecavesCollectionActivateKey(bond->Id));
}

void MinecavesCollectionUIView::OnStart() {
  AddGlobalEvent(GameEventDef::EVENT_MINECAVES_COLLECTION_UPDATE, [this] { UpdateUI(); });
  scrollView.OnTap("ActivedBtn", [](const Ptr<TreasureBondConfig>& bond) {
    Commands::UpgradeTreasureCollection(bond->Id,
                                        [] { AudioManager::Instance().PlaySound(Sound::Reward); });
  });
  UpdateUI();
  Asks(AsPoll([] { MineRequests::Instance().Reload(); }));
}

void MinecavesCollectionUIView::UpdateUI() {
  scrollView.Show(ConfigManager::Instance().GetList<TreasureBondConfig>());
}
