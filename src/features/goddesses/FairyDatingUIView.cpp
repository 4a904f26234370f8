/*
 * Plays the opening window, three rounds of hearts and the shutting window in one coroutine. Its
 * end and a tap both lead to Finish, which runs CloseAction, if there is one, before it closes the
 * screen.
 */
#include "features/goddesses/FairyDatingUIView.h"

SCREEN_SOURCE(FairyDatingUI)

bool FairyDatingUIView::OnCloseTap() {
  Finish();
  return true;
}

Routine FairyDatingUIView::Play() {
  WindowGraphic->node->SetActive(true);
  WindowGraphic->State().Play(0, "windowmask", false);
  co_await Seconds(1);
  for (int round = 0; round < 3; ++round) {
    Node* hearts = HeartParticle->node->Clone(HeartParticleParent);
    hearts->SetActive(true);
    co_await Seconds(HeartParticle->Duration());
    hearts->Destroy();
  }
  WindowGraphic->State().Play(0, "windowmask2", false);
  co_await Seconds(0.5);
  WindowGraphic->node->SetActive(false);
  Finish();
}

void FairyDatingUIView::Finish() {
  if (CloseAction) CloseAction();
  Close();
}
