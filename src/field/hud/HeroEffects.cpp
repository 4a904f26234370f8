#include "data/DataManager.h"
#include "engine/anim/Tween.h"
#include "engine/ui/Screen.h"
#include "features/avatars/MainRoleSkeleton.h"
#include "field/FieldEvents.h"
#include "field/hud/MainUI2.h"
#include "field/ranks/BreakThroughSuccessUIView.h"
#include "field/ranks/Ranks.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Hero.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "ui/Turns.h"
#include "ui/UIManager.h"

using namespace GameEventDef;

namespace {

constexpr const char *kGainColor = "18FF00", *kTalentColor = "FFF5BB";
constexpr float kFloatHeight = Screen::kWorldUnit / 2, kLineStep = 28;
constexpr float kFloatPause = 0.2f, kFloatSeconds = 1;
constexpr float kLightDelay = 1.05f;  // after which the light of a promotion hides the hero

// What happens on the hero: texts that float up, and the sequence of a rise in rank.
class HeroEffects : public UIView {
  COMPONENT(HeroEffects, UIView)
 protected:
  void OnStart() override {
    hud = node->Get<MainUI2>();
    for (SkeletonGraphic* effect : {potionEffect.Get(), promotionEffect.Get()})
      effect->State().onComplete.Add([effect](auto&) { effect->node->SetActive(false); });
    AddGlobalEvent(EVENT_SHOW_CIFU_ANIM, [this] { showChiYaoAnim(); });
    for (auto event : {EVENT_TITLE_MEN_CHANGED, EVENT_APPEARENCE_UPDATE})
      AddGlobalEvent(event, [this] { DressHero(); });
    DressHero();
    AddGlobalEvent(EVENT_MAINUI_MAN_TEXT_SHOW,
                   [this](const std::string& text) { ShowFloatingText(text); });
    AddGlobalEvent(EVENT_TALENT_SKILL_SHOW, [this] {
      if (auto role = Lookup<CreateRoleConfig>(Player().RoleType))
        ShowFloatingText(Utils::TextOf("CharacterAttributes", role->Id, "_talent_name"),
                         kTalentColor);
    });
  }

 private:
  void ShowFloatingText(const std::string& text, std::string_view color = {}) {
    // Earlier texts make room, so that several in a row stay readable.
    std::erase_if(floatingLines, [](const Ref<Node>& line) { return !line; });
    for (auto& line : floatingLines)
      Tween::LocalY(line, line->LocalPosition().y + kLineStep, 0.15f);
    Node* line = Node::Make("FloatingLine", skillText->node->Parent());
    line->Stretch();
    floatingLines.push_back(line);

    Node* copy = skillText->node->Clone(line);
    copy->SetActive(true);
    copy->Get<Text>()->SetText(text);
    if (!color.empty()) copy->Get<Text>()->SetColor(Utils::ToColor(color));
    copy->SetLocalScale(0.5f);
    Tween::Scale(copy, 1, kFloatPause);
    Tween::LocalY(copy, copy->LocalPosition().y + kFloatHeight, kFloatSeconds)
        .Delay(kFloatPause)
        .Ease(Ease::Linear)
        .OnComplete([line] { line->Destroy(); });
  }

  // The clothes of a new rank are put on behind the light, and not with its record.
  void DressHero() {
    if (!hud->IsRankRising) hero->UpdateUIWithMyData();
  }

  // The sequence keeps the record of the old rank, which the server's push replaces meanwhile.
  void showChiYaoAnim() {
    if (auto& left = Player().UpgradeTask) Start(PerformChiYaoAnim(left));
  }

  static bool HasLeft(const UpgradeTask& rank) {
    return Player().UpgradeTask->LevelTaskId != rank.LevelTaskId;
  }

  Routine PerformChiYaoAnim(Ptr<UpgradeTask> left) {
    hud->IsRankRising = true;
    co_await PlayRise(*left);
    while (Ranks::IsRising() && !HasLeft(*left)) co_await NextFrame();
    if (left->EndsWithPromotion() && HasLeft(*left)) {
      co_await AwaitTurn(this, Turn::Gain);
      UIManager::Instance().Open<BreakThroughSuccessUIContext>(left);
    }
    Events.Raise(EVENT_EAT_YAO_FINISH);
    hud->UpdateAppearence();
    while (Ranks::IsRising()) co_await NextFrame();
    hud->IsRankRising = false;
    DressHero();
  }

  Routine PlayRise(const UpgradeTask& left) {
    Undisturbed scene;
    if (left.EndsWithPromotion()) {
      co_await PlayPromotionEffect(left);
    } else {
      co_await DrinkPotion();
    }
    co_await Seconds(0.5);
    co_await FloatGains(left.NextBase ? *left.NextBase : LevelBaseAttribute());
    co_await Seconds(kFloatSeconds);
  }

  Routine PlayPromotionEffect(const UpgradeTask& left) {
    promotionEffect->node->SetActive(true);
    promotionEffect->State().Play(0, "fallup", false);
    co_await Seconds(kLightDelay);
    if (Ranks::IsRising() || HasLeft(left)) hero->WearClothesOfRank(left.NextLevelTaskId);
    while (promotionEffect->node->ActiveSelf()) co_await NextFrame();
  }

  Routine DrinkPotion() {
    Node* potion = potionIcon->Clone(potionIcon->Parent());
    potion->SetActive(true);
    potion->SetLocalScale(0);
    Tween::Scale(potion, 1, 0.2f);
    co_await Seconds(0.2);
    Vec3 feet = hero->node->Position();
    Tween::Position(potion, {feet.x, feet.y + 1, 0}, 0.5f).OnComplete([potion] {
      potion->Destroy();
    });
    co_await Seconds(0.5);
    potionEffect->node->SetPosition(hero->node->Position());
    potionEffect->node->SetActive(true);
    potionEffect->State().SetTimeScale(0.8f);
    potionEffect->State().Play(0, "jieyao", false);
  }

  Routine FloatGains(LevelBaseAttribute gains) {
    ShowFloatingText(Localize("Hud/gain_attack", gains.BaseAttack), kGainColor);
    co_await Seconds(0.3);
    ShowFloatingText(Localize("Hud/gain_life", gains.BaseHp), kGainColor);
    co_await Seconds(0.3);
    ShowFloatingText(Localize("Hud/gain_defense", gains.BaseDefense), kGainColor);
    co_await Seconds(0.3);
    ShowFloatingText(Localize("Hud/gain_speed", gains.BaseSpeed), kGainColor);
  }

  Ref<MainUI2> hud;
  std::vector<Ref<Node>> floatingLines;
  Element<MainRoleSkeleton> hero{this, "hero"};
  Element<Text> skillText{this, "skillText"};
  Element<Node> potionIcon{this, "potionIcon"};
  Element<SkeletonGraphic> potionEffect{this, "CifuObject"}, promotionEffect{this, "promotion"};
};
COMPONENT_SOURCE(HeroEffects)

}  // namespace
