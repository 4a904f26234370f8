#include "ui/common/SystemMarqueeText.h"

#include "data/DataManager.h"
#include "engine/anim/Tween.h"
#include "engine/base/Utf8.h"
#include "foundation/GameEventDef.h"

COMPONENT_SOURCE(SystemMarqueeText)

void SystemMarqueeText::OnStart() {
  Events.Register(GameEventDef::EVENT_CHAT_MARQUEE_CHANGE, this,
                  [this](const std::string& message) { AddMessage(message); });
}

void SystemMarqueeText::AddMessage(const std::string& message) {
  // Announcements may advertise purchases, which some accounts must not see.
  if (!DataManager::Instance().ShowPurchaseEntrance || Utf8::Trim(message).empty()) return;
  messages.push_back(message);
  if (!playing) PlayNext();
}

void SystemMarqueeText::ClearMessage() {
  messages.clear();
  Tweens::StopAll(text->node);
  PlayNext();
}

void SystemMarqueeText::PlayNext() {
  playing = !messages.empty();
  root->SetActive(playing);
  if (!playing) return;
  text->SetText(messages.front());
  messages.pop_front();
  ScrollText();
}

// The text starts behind the right edge and moves until it is behind the left one.
void SystemMarqueeText::ScrollText() {
  float way = mask->Size().x + text->PreferredSize().x;
  text->node->SetAnchoredPosition({0, 0});
  Tween::AnchoredPosition(text->node, {-way, 0}, way / speed).Ease(Ease::Linear).OnComplete([this] {
    loop ? ScrollText() : PlayNext();
  });
}
