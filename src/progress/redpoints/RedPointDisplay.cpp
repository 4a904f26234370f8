#include "progress/redpoints/RedPointDisplay.h"

#include "progress/redpoints/RedPointSystem.h"

COMPONENT_SOURCE(RedPointDisplayImp)
COMPONENT_SOURCE(RedPointDisplayImp2)

void RedPointDisplay::OnCreate() {
  redPointKey = GetRedPointKey();
  Bind();
}

std::string RedPointDisplay::GetRedPointKey() const {
  return redPointKey.empty() ? RedPointSystem::NameOf(redPointName) : redPointKey;
}

void RedPointDisplay::SetRedPointKey(const std::string& key) {
  if (key == redPointKey) return;
  redPointKey = key;
  Bind();
}

void RedPointDisplay::OnControlChange(bool isGrey) {
  isOnGrey = isGrey;
  ShowCount();
}

void RedPointDisplay::Bind() {
  Unbind();
  redpointNode = RedPointSystem::Instance().GetNode(redPointKey);
  if (redpointNode) {
    listener = redpointNode->onNumChangeAction.Add([self = Ref<RedPointDisplay>(this)](int32_t) {
      if (self) self->ShowCount();
    });
  }
  ShowCount();
}

void RedPointDisplay::Unbind() {
  if (redpointNode) redpointNode->onNumChangeAction.Remove(listener);
  redpointNode = nullptr;
}

void RedPointDisplay::ShowCount() {
  int32_t count = redpointNode ? redpointNode->PointNum() : 0;
  if (displayText) displayText->SetText(count);
  SetVisibleImage(count > 0 && !isOnGrey);
}

void RedPointDisplayImp::SetVisibleImage(bool visible) {
  if (displayImage) displayImage->SetEnabled(visible);
}

void RedPointDisplayImp2::SetVisibleImage(bool visible) {
  if (redpointDisplay) redpointDisplay->SetActive(visible);
}
