#include "features/circles/CirclePopups.h"

#include "engine/anim/Tween.h"
#include "features/circles/Circles.h"
#include "foundation/config/Companions.h"
#include "foundation/utils/Numbers.h"

SCREEN_SOURCE(FaZhenDetailsUI)
SCREEN_SOURCE(FaZhenTuPoUI)

using Circles::ResistanceTexts;

void FaZhenDetailsUIView::OnStart() {
  auto circle = Circles::Stored();
  int32_t worn = circle->WornIndex();
  Circles::ShowStars(stars, circle->CircleStar);
  LevelText->SetText(Utils::LevelText(circle->CircleLevel));
  FaZhenIcon->SetSprite(Circles::IconOf(worn));

  auto star = circle->StarRow(), next = circle->StarRow(1);
  if (star) Circles::ShowResistances(node, &ResistanceTexts::current, star->BaseAnt);
  if (next) Circles::ShowResistances(node, &ResistanceTexts::nextStar, next->BaseAnt);
  AFKObject->SetActive(star && next && Circles::IsCircle(worn));
  if (!AFKObject->ActiveSelf()) return;
  CurAttributes->SetText(Circles::ResistanceName(worn));
  AfkText->SetText(FloatExtensions::ToPercentage(star->SpecifyAnt));
  AfkNextText->SetText(FloatExtensions::ToPercentage(next->SpecifyAnt));
}

void FaZhenTuPoUIView::OnStart() {
  auto circle = Circles::Stored();
  FaZhenIcon->SetSprite(Circles::IconOf(circle->WornIndex()));
  if (auto before = circle->StarRow(-1))
    Circles::ShowResistances(node, &ResistanceTexts::before, before->BaseAnt);
  if (auto after = circle->StarRow())
    Circles::ShowResistances(node, &ResistanceTexts::after, after->BaseAnt);

  // The stars have their places from the start, so that the row doesn't shift as they appear.
  Circles::ShowStars(stars, circle->CircleStar);
  for (Node* star : stars->Children()) {
    star->SetLocalScale(0);
    Tween::Scale(star, 1.f, 0.25f).Delay(0.3f + 0.2f * float(star->Index())).Ease(Ease::OutBack);
  }
}
