#include "engine/ui/Dropdown.h"

#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"

COMPONENT_SOURCE(Dropdown)

void Dropdown::SetOptions(std::vector<std::string> texts) {
  options = std::move(texts);
  SetIndexSilently(index);
  ShowState();
}

void Dropdown::Set(int wanted, bool notify) {
  wanted = std::max(0, std::min(wanted, int(options.size()) - 1));
  if (index == wanted) return;
  index = wanted;
  ShowState();
  if (notify) Raise(changed, index);
}

void Dropdown::ShowState() {
  Pressable::ShowState();
  if (label) label->SetText(size_t(index) < options.size() ? options[size_t(index)] : "");
}

void Dropdown::OnTap() {
  Close();
  if (!list || !item) return;
  // The list is placed at the top of the tree, so that no mask clips it.
  Node* top = node;
  while (top->Parent() != Scene::Root()) top = top->Parent();
  opened = Node::Make("Options", top);
  opened->MakeRect();
  opened->Add<Canvas>()->SetSorting(true, 10000);

  Node* around = Node::Make("Around", opened.Get());
  around->MakeRect();
  around->SetSizeDelta({10000, 10000});
  around->Add<TouchArea>();
  around->Add<Button>()->OnClick([this] { Close(); });

  Node* shown = list->Clone(list->Parent(), list->Name());
  shown->SetParent(opened.Get(), true);
  opened->SetLayer(node->Layer());
  shown->SetActive(true);
  FillList(shown);
}

void Dropdown::FillList(Node* shown) {
  Node* model = shown->Find(item->Name());
  model->SetActive(false);
  Node* rows = model->Parent();
  for (int i = 0; i < int(options.size()); ++i) {
    Node* row = model->Clone(rows);
    row->SetActive(true);
    row->GetInChildren<Text>()->SetText(options[size_t(i)]);
    auto* toggle = row->GetInChildren<Toggle>();
    toggle->SetOnSilently(i == index);
    toggle->OnChange([this, i](bool) {
      Close();
      SetIndex(i);
    });
  }
  float height = rows->Size().y, over = height - rows->Parent()->Size().y;
  if (over < 0) shown->SetSize(1, shown->Size().y + over);
  if (auto* scroll = shown->GetInChildren<ScrollView>(); scroll && over > 0) {
    float above = float(index - 2) * height / float(options.size());
    scroll->SetPosition(1, std::clamp(1 - above / over, 0.f, 1.f));
  }

  // Near the lower edge of the screen the list moves up over its field.
  Affine view = Display::View();
  float below = 24 - (view * shown->ToWorld(shown->LocalRect().Min())).y;
  if (below > 0) shown->SetPosition(shown->Position() + Vec3(0, below / view.d));
}

void Dropdown::Close() {
  if (opened) opened->DisposeAndDestroy();
}
