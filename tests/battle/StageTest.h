#pragma once

#include <string>
#include <vector>

#include "battle/bodies/BattleEffects.h"
#include "battle/stage/BattleHostView.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Views.h"
#include "foundation/utils/Lookups.h"
#include "records/Battle.h"
#include "tests/Fixture.h"
#include "ui/UICanvasBinder.h"
#include "ui/UIManager.h"

// A bare stage over the veteran's main screen, which notes what it reports.
struct StageTest : VeteranTest {
  void MakeStage(std::string_view view = "BattleStage") {
    if (stage) stage->node->Destroy();
    Pass(0.05);
    stage = Views::Make(view, UIManager::Instance().UIBinder->MiddleCanvas.Get())->Get<BattleUI>();
    stage->WinAction = [this](const Ptr<BattleData>&) { reports += "win "; };
    stage->LoseAction = [this] { reports += "lose "; };
    stage->EndAction = [this] { reports += "end "; };
  }

  // The hero, side 1, against a lion, side 2, both with 1000 health. Each text is the list of one
  // round's actions, and `fields` are more members of the record, each followed by a comma.
  static Ptr<BattleData> MakeRecord(const std::vector<std::string>& rounds,
                                    const std::string& fields = "") {
    std::string json = "{" + fields + R"("MaxRound": 9, "LeftId": 1, "RightId": 2,
        "LeftMaxHp": 1000, "RightMaxHp": 1000, "BattleRounds": [)";
    for (size_t i = 0; i < rounds.size(); ++i)
      json += (i ? ", " : "") + std::string(R"({"Round": )") + std::to_string(i + 1) +
              R"(, "Details": [{"Details": [)" + rounds[i] + "]}]}";
    Ptr<BattleData> record = Utils::ToJson<BattleData>(json + "]}");
    record->left = BattleLooks::OwnHero();
    record->right = BattleLooks::Monster("BattleEntity_Lion", "Lion");
    return record;
  }

  void StartFight(const Ptr<BattleData>& record, const List<std::string>& monsters = {}) {
    if (!stage) MakeStage();
    reports.clear();
    RoutineHandle preparing = stage->Start(stage->BattleInit(record, !monsters.empty(), monsters));
    while (preparing.Running()) Scene::Frame(1 / 60.);
    stage->BattleStart(true);
  }

  // Returns what the stage has reported by a while after the fight's end.
  std::string WatchToEnd() {
    PassUntil([this] { return !reports.empty(); }, 120);
    Pass(2);
    return reports;
  }

  // Returns the texts over a fighter, the oldest first.
  static std::vector<std::string> TextsOver(const Ref<BattleTarget>& fighter) {
    std::vector<std::string> texts;
    for (Node* each : fighter->binder->normalDemage->node->Parent()->Children())
      if (each->Active()) texts.push_back(each->Get<Text>()->GetText());
    return texts;
  }

  static std::string_view PoseOf(const Ref<BattleTarget>& fighter) {
    return fighter->binder->skeletonBody->State().Playing(0);
  }

  Ref<BattleUI> stage;
  std::string reports;
};
