#include "field/battlefield/Landscapes.h"

#include <algorithm>

#include "data/DataManager.h"
#include "engine/anim/Tween.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Campaign.h"
#include "records/Lookup.h"
#include "records/Player.h"

COMPONENT_SOURCE(Landscape)
COMPONENT_SOURCE(Landscapes)

namespace {

constexpr const char* kFirstLandscape = "meadow";
constexpr float kWay = 1080, kWalk = 1.4f;

struct Layer {
  std::string_view name;
  float speed;
};
constexpr Layer kLayers[] = {
    {"sky", 0.05f}, {"far", 0.15f}, {"middle", 0.4f}, {"ground", 1}, {"edge", 1.4f}};

// The landscape is that of the next campaign level or, while the player's own level has led
// further, of a later chapter. So the hero never goes back. A level's background names layers such
// as "meadow/sky".
std::string FindLandscape() {
  auto& levels = ConfigManager::Instance().GetList<AdventureLevelConfig>();
  auto level = levels.empty() ? nullptr : levels.back();
  int32_t id = Player().GameData->AdventureLevelId;
  if (level && id < level->Id) {
    if (auto& current = Lookup<AdventureLevelConfig>(id)) level = current;
    // The second landscape begins at level 3, each further one six levels later.
    int32_t chapter = std::min(1 + (Player().GameData->Level + 3) / 6, levels.back()->Chapter);
    auto later = std::ranges::find(levels, chapter, &AdventureLevelConfig::Chapter);
    if (later != levels.end() && chapter > level->Chapter) level = *later;
  }
  std::string layer = level ? TextAt(level->MainBackground, 1) : "";
  return layer.empty() ? kFirstLandscape : layer.substr(0, layer.find('/'));
}

}  // namespace

std::vector<Node*> Landscape::Layers() const {
  auto layers = node->Children();
  layers.push_back(edge.Get());
  return layers;
}

void Landscape::Show(const std::string& name) {
  auto layers = Layers();
  for (size_t i = 0; i < layers.size(); ++i) {
    std::string key = name.empty() ? "" : name + "/" + std::string(kLayers[i].name);
    layers[i]->Get<Image>()->SetSprite(key);
    layers[i]->SetActive(!name.empty());
  }
}

void Landscape::SetDistance(float distance) {
  auto layers = Layers();
  for (size_t i = 0; i < layers.size(); ++i) {
    Vec2 place = layers[i]->AnchoredPosition();
    layers[i]->SetAnchoredPosition({distance * kLayers[i].speed, place.y});
  }
}

void Landscape::SetAlpha(float alpha) {
  for (Node* each : Layers()) each->Get<Image>()->SetAlpha(alpha);
}

Routine Landscapes::Follow() {
  std::string next = FindLandscape();
  if (next == shown) co_return;
  bool first = std::exchange(shown, next).empty();
  if (first) co_return here->Show(next);

  there->Show(next);
  there->node->SetLast();
  ShowWalk(0);
  hero->State().Play(0, "run", true);
  Tween::To(
      this, [this] { return walked; }, [this](float way) { ShowWalk(way); }, 1, kWalk)
      .Ease(Ease::InOutQuad);
  co_await Until([this] { return walked >= 1; });
  hero->State().Play(0, "idle", true);

  std::swap(here, there);
  there->Show("");
}

void Landscapes::ShowWalk(float way) {
  walked = way;
  here->SetDistance(-kWay * way);
  there->SetDistance(kWay * (1 - way));
  there->SetAlpha(std::clamp(way * 3 - 1, 0.f, 1.f));
}
