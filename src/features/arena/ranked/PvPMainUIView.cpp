#include "features/arena/ranked/PvPMainUIView.h"

#include "data/DataManager.h"
#include "data/EventManager.h"
#include "engine/base/Texts.h"
#include "features/arena/ranked/PvPChallengeUIView.h"
#include "features/arena/ranked/PvPLogUIView.h"
#include "features/arena/ranked/PvPRewardUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Hero.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/TextExtension.h"
#include "net/commands/Arena.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/modes/Arena.h"
#include "ui/OpenScreen.h"
#include "ui/UIManager.h"
#include "ui/common/DialogIntroductionUIView.h"

SCREEN_SOURCE(PvPMainUI)

namespace {

void ShowArenaRules() {
  constexpr int32_t kArenaDescription = 10002;
  auto& row = Lookup<GameLevelDescriptionContentConfig>(kArenaDescription);
  if (!row) return;
  LocalizationHelper::SetLocalizedString(row->key, [](const std::string& text) {
    UIManager::Instance().Open<DialogIntroductionUIContext>(text, Localize("Arena/title"));
  });
}

}  // namespace

void PvPMainUIView::OnStart() {
  CloseBtn->OnClick([] { EventManager::PushEventClickBackHome("arena"); });
  ChallengeBtn->OnClick(OpenScreen<PvPChallengeUIContext>);
  LogBtn->OnClick(OpenScreen<PvPLogUIContext>);
  RewardBtn->OnClick(OpenScreen<PvPRewardUIContext>);
  HelpBtn->OnClick(ShowArenaRules);
  Shows(GameEventDef::EVENT_PVP_RANK_CHANGE, [this] { updateUI(); });
}

void PvPMainUIView::updateUI() {
  auto show = [this, request = ++lastRequest](const List<Ptr<PvPRankData>>& ranking) {
    if (request != lastRequest || ranking.IsNone()) return;
    board->Show(ranking, [](const PvPRankData& row) { return std::to_string(row.RankPoint); });
    if (auto& own = Player().PvPRankData) ShowOwnRank(*own);
  };
  Commands::GetPvPRankList(WhileOpen(show));
}

void PvPMainUIView::ShowOwnRank(const PvPRankData& own) {
  board->ShowOwn(RankEntry::Of(own, own.RankIndex, std::to_string(own.RankPoint)));
  shareName->SetText(Texts::Literal(own.PlayerName));
  shareScore->SetText(own.RankPoint);
  shareTitle->SetTitleData(own.Title, own.Stage);
  shareAvatar->ShowFace(own);
}
