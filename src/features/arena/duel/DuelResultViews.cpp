#include "features/arena/duel/DuelResultViews.h"

#include "engine/base/Format.h"
#include "engine/base/Preferences.h"
#include "engine/base/Texts.h"
#include "ui/common/Rating.h"

COMPONENT_SOURCE(DuelistPair)
SCREEN_SOURCE(PvPSuccessUI)
SCREEN_SOURCE(PvPFailuresUI)

namespace {

std::string ScoreText(const char* pattern, const PvPPlayer& duelist) {
  return Format(pattern, duelist.initRankPoint, duelist.addRankPoint);
}

}  // namespace

void DuelistPair::Show(const PvPPlayer& left, const PvPPlayer& right, const std::string& type,
                       bool won) {
  LeftName->SetText(Texts::Literal(left.name));
  RightName->SetText(Texts::Literal(right.name));
  LeftAvatarUI->ShowFace(left);
  RightAvatarUI->ShowFace(right);
  if (won) {
    LeftScore->SetText(ScoreText("{0} <color=#38FB21>+{1}", left));
    RightScore->SetText(ScoreText(
        right.addRankPoint == 0 ? "{0} <color=#FD4A19>-{1}" : "{0} <color=#FD4A19>{1}", right));
  } else {
    LeftScore->SetText(ScoreText("{0} <color=#FD4A19>{1}", left));
    RightScore->SetText(ScoreText("{0} <color=#FD4A19>+{1}", right));
  }
  bool isPeak = type == DuelType::Peak, hasPoints = !isPeak && type != DuelType::Friendly;
  LeftScore->node->SetActive(hasPoints);
  RightScore->node->SetActive(hasPoints);
  VsIcon->SetActive(!isPeak);
  TopBattleVsIcon->SetActive(isPeak);
  TopBattleRank->SetActive(isPeak && won);
  TopBattleRankText->SetText(left.initRankPoint);
}

void PvPSuccessUIView::OnShow(Map<int32_t, int32_t> counts, Ptr<PvPPlayer> player,
                              Ptr<PvPPlayer> opponent, std::string type) {
  if (!player || !opponent) return Close();
  BattleSuccessUIView::OnShow(std::move(counts));
  left = player;
  right = opponent;
  BattleType = std::move(type);
}

void PvPSuccessUIView::OnStart() {
  BattleSuccessUIView::OnStart();
  duelists->Show(*left, *right, BattleType, true);
  ShareAvatar->ShowFace(*left);
  ShareName->SetText(Texts::Literal(left->name));
  ShareScore->SetText(duelists->LeftScore->GetText());
  ShareScore->node->SetActive(duelists->LeftScore->node->ActiveSelf());
  bool isFriendly = BattleType == DuelType::Friendly;
  Rewards->SetActive(!isFriendly);
  if (!isFriendly) AskForRating();
}

void PvPSuccessUIView::AskForRating() {
  constexpr const char* kWinsShown = "PvPWinCount";
  constexpr int32_t kWinThatAsks = 100;
  int32_t wins = Preferences::GetInt(kWinsShown) + 1;
  Preferences::SetInt(kWinsShown, wins);
  if (right->initRankPoint >= left->initRankPoint || wins == kWinThatAsks) OfferRating();
}

void PvPFailuresUIView::OnShow(Ptr<PvPPlayer> player, Ptr<PvPPlayer> opponent, std::string type) {
  if (!player || !opponent) return Close();
  duelists->Show(*player, *opponent, type, false);
}

void PvPFailuresUIView::OnStart() { resultSkeleton->State().Queue(0, "idle", true); }
