#include "engine/ui/Views.h"

#include <algorithm>
#include <map>
#include <memory>
#include <optional>
#include <pugixml.hpp>

#include "engine/assets/Assets.h"
#include "engine/base/Log.h"
#include "engine/base/Texts.h"
#include "engine/base/Time.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "engine/text/FontSet.h"
#include "engine/ui/LayoutGroups.h"
#include "engine/ui/Text.h"

namespace {

using Attributes = std::vector<std::pair<std::string, std::string>>;
constexpr int kDeepest = 60;  // stops files that include each other endlessly

struct File {
  std::string key, text;
  pugi::xml_document document;
  bool isDefinedInCode = false;  // then it couldn't be read again
  bool usedSinceSweep = true;
};

struct Template {
  std::unique_ptr<Node> root;  // none when the file is no view
  bool usedSinceSweep = true;
};

// Never destroyed: nothing may depend on the order in which a program ends.
auto& files = *new std::map<std::string, std::unique_ptr<File>, std::less<>>;
auto& templates = *new std::map<std::string, Template, std::less<>>;

// A file may be unreadable for a moment, as when the system has no descriptors left. What was made
// without it isn't cached.
int unreadableFiles = 0;

constexpr float kSweepSeconds = 30, kSweepSecondsWhenShort = 2;  // of memory

// The glyphs of closed screens share pages with those still shown, so all are drawn anew.
void RebuildGlyphPages() {
  constexpr size_t kPagesOfOneScreen = 4;
  if (Fonts().Atlas().PageCount() <= kPagesOfOneScreen) return;
  Fonts().ForgetPictures();
  Scene::Root()->EachInChildren<Text>([](Text* each) {
    each->ForgetQuads();
    each->node->Touch();
  });
}

// A cached template holds its pictures, so it is dropped once its view is no longer being made.
// Copies that are still on the screen hold their own. Returns whether any was dropped.
bool ReleaseUnusedTemplates() {
  std::erase_if(files, [](auto& each) {
    File* file = each.second.get();
    return file && !file->isDefinedInCode && !std::exchange(file->usedSinceSweep, false);
  });
  size_t dropped = std::erase_if(templates, [](auto& each) { return !each.second.usedSinceSweep; });
  for (auto& [key, cached] : templates) cached.usedSinceSweep = false;
  return dropped > 0;
}

void SweepIfDue() {
  static float sinceSweep = 0;
  static bool wasBusy = false;
  sinceSweep += Time::RealDelta();
  if (sinceSweep < (Assets::HasPictureLimit() ? kSweepSecondsWhenShort : kSweepSeconds)) return;
  sinceSweep = 0;
  bool isBusy = ReleaseUnusedTemplates();
  Assets::Unload();
  // The rest would slow down the next screens, so it waits until the player stays in one place.
  if (!isBusy) {
    Fonts().CloseIdleFonts();
    Texts::DropIdleTables();
    if (wasBusy) RebuildGlyphPages();
    Assets::ReturnFreeMemory();
  }
  wasBusy = isBusy;
}

const bool sweeping = (Scene::OnStep(Scene::Step::Poll, SweepIfDue), true);

File* OpenViewFile(std::string_view key) {
  auto known = files.find(key);
  if (known != files.end()) {
    if (known->second) known->second->usedSinceSweep = true;
    return known->second.get();
  }
  auto file = std::make_unique<File>();
  file->key = key;
  if (Assets::Current().Find(key)) {
    file->text = Assets::Read(key);
    if (file->text.empty()) {
      ++unreadableFiles;
      return nullptr;
    }
    auto result = file->document.load_buffer(file->text.data(), file->text.size());
    if (!result) {
      auto line = std::count(file->text.begin(), file->text.begin() + result.offset, '\n') + 1;
      Log::Error("view {}, line {}: {}", key, line, result.description());
      file = nullptr;
    }
  } else {
    file = nullptr;
  }
  return (files[std::string(key)] = std::move(file)).get();
}

struct Scope {
  const File* file;
  const Scope* outer = nullptr;
  Attributes parameters;
  pugi::xml_node slot;  // whose children fill <Slot/>
};

// A reference field, which is resolved once all nodes of the view exist.
struct Reference {
  Component* owner;
  const FieldInfo* field;
  std::string names;
  const File* file;
  pugi::xml_node element;
};

void* At(Component* component, const FieldInfo& field) {
  return reinterpret_cast<char*>(component) + field.offset;
}

bool IsSlot(pugi::xml_node element) { return std::string_view(element.name()) == "Slot"; }

bool HoldsReferences(const TypeInfo& type) {
  return type.kind == Kind::Reference ||
         (type.kind == Kind::List && HoldsReferences(type.element()));
}

}  // namespace

class ViewReader {
 public:
  std::unique_ptr<Node> Read(const File& file) {
    Scope scope{&file};
    auto root = file.document.document_element();
    auto holder = Node::MakeTemplate("");
    for (auto parameter : root.attributes())
      scope.parameters.emplace_back(parameter.name(), parameter.value());
    ReadChildren(root, *holder, scope);
    if (holder->children.size() != 1) {
      ReportProblem(scope, root, "needs exactly one node");
      return nullptr;
    }
    BindReferences(holder.get());
    std::unique_ptr<Node> view(holder->children[0]);
    holder->children.clear();
    view->parent = nullptr;
    return view;
  }

 private:
  std::vector<Reference> references;
  int depth = 0;

  static std::string Place(const File& file, pugi::xml_node element) {
    auto& text = file.text;
    auto end =
        text.begin() + std::clamp<ptrdiff_t>(element.offset_debug(), 0, ptrdiff_t(text.size()));
    return fmt::format("view {}, line {}", file.key, std::count(text.begin(), end, '\n') + 1);
  }
  static void ReportProblem(const Scope& scope, pugi::xml_node element, std::string_view problem) {
    Log::Error("{}: <{}> {}", Place(*scope.file, element), element.name(), problem);
  }

  // A file's outermost node also has the attributes of the element that uses the file.
  static void ReportAttribute(const Scope& scope, pugi::xml_node element, const std::string& name,
                              std::string_view problem) {
    const Scope* place = &scope;
    pugi::xml_node writer = element;
    while (!writer.attribute(name.c_str()) && place->outer) {
      writer = place->slot;
      place = place->outer;
    }
    if (writer.attribute(name.c_str())) return ReportProblem(*place, writer, problem);
    ReportProblem(scope, element, problem);  // it comes from a style
  }

  // "$icon" takes the value of a parameter, also within a longer text.
  static std::string Value(const Scope& scope, std::string_view text) {
    std::string value;
    for (size_t i = 0; i < text.size();) {
      if (text[i] != '$') {
        value += text[i++];
        continue;
      }
      size_t end = ++i;
      while (end < text.size() && (isalnum(uint8_t(text[end])) || text[end] == '_')) ++end;
      auto name = text.substr(i, end - i);
      for (auto& [known, given] : scope.parameters)
        if (known == name) value += given;
      i = end;
    }
    return value;
  }

  static const pugi::xml_node Style(std::string_view group, std::string_view name) {
    File* styles = OpenViewFile("styles");
    return styles ? styles->document.document_element()
                        .child(std::string(group).c_str())
                        .child(std::string(name).c_str())
                  : pugi::xml_node();
  }

  void ReadChildren(pugi::xml_node element, Node& into, const Scope& scope) {
    for (auto child : element.children()) {
      if (child.type() != pugi::node_element) continue;
      if (auto when = child.attribute("if"); when && Value(scope, when.value()).empty()) continue;
      std::string_view tag = child.name();
      if (tag == "Slot") {
        if (scope.outer) ReadChildren(scope.slot, into, *scope.outer);
      } else if (tag.starts_with('_')) {
        AddExtraComponent(child, into, scope);
      } else {
        ReadElement(child, into, scope, {});
      }
    }
  }

  // `given` comes from the element that uses this file.
  void ReadElement(pugi::xml_node element, Node& into, const Scope& scope,
                   const Attributes& given) {
    std::string_view tag = element.name();
    if (tag != "Node" && !ComponentClass::Find(tag))
      return IncludeFile(element, into, scope, given);

    Attributes attributes;
    auto set = [&](std::string_view name, std::string value) {
      auto same = std::find_if(attributes.begin(), attributes.end(),
                               [&](auto& each) { return each.first == name; });
      if (same == attributes.end()) {
        attributes.emplace_back(name, std::move(value));
      } else {
        same->second = std::move(value);
      }
    };
    auto addStyle = [&](const std::string& name) {
      if (name.empty()) return;
      auto style = Style("styles", name);
      if (!style) ReportProblem(scope, element, "has an unknown style " + name);
      for (auto each : style.attributes()) set(each.name(), each.value());
    };
    addStyle(Value(scope, element.attribute("style").value()));
    for (auto& [name, value] : given)
      if (name == "style") addStyle(value);
    for (auto each : element.attributes()) set(each.name(), Value(scope, each.value()));
    for (auto& [name, value] : given) set(name, value);

    Node* node = new Node(std::string(tag));
    node->hasRect = true;
    node->parent = &into;
    into.children.push_back(node);
    if (auto* type = ComponentClass::Find(tag)) node->AttachComponent(type->make(), *type);
    for (auto& [name, value] : attributes)
      if (name == "name") node->SetName(value);
    // Components that the element adds may own some of its attributes.
    ReadChildren(element, *node, scope);
    Placement placement;
    for (auto& [name, value] : attributes) {
      if (name == "name" || name == "style" || name == "if") continue;
      if (placement.Take(*node, name, value)) continue;
      bool known = false;
      for (Component* each : node->components) {
        if (!(known = SetField(each, name, value, scope, element))) continue;
        break;
      }
      if (!known) ReportAttribute(scope, element, name, "has an unknown attribute " + name);
    }
    placement.Apply(*node);
  }

  void IncludeFile(pugi::xml_node element, Node& into, const Scope& scope,
                   const Attributes& given) {
    File* file = OpenViewFile(element.name());
    if (!file) return ReportProblem(scope, element, "is neither a component nor a view");
    if (depth >= kDeepest) return ReportProblem(scope, element, "uses itself");
    if (element.first_child() && !file->document.find_node(IsSlot))
      ReportProblem(scope, element, "has no slot for its children");
    Scope inner{file, &scope, {}, element};
    auto root = file->document.document_element();
    for (auto each : root.attributes()) inner.parameters.emplace_back(each.name(), each.value());
    Attributes rest;
    auto take = [&](const std::string& name, std::string value) {
      for (auto& [known, current] : inner.parameters)
        if (known == name) return void(current = std::move(value));
      if (name != "if") rest.emplace_back(name, std::move(value));
    };
    for (auto each : element.attributes()) take(each.name(), Value(scope, each.value()));
    for (auto& [name, value] : given) take(name, value);
    for (auto& [name, value] : inner.parameters)
      if (value.find('$') != std::string::npos) value = Value(inner, value);
    ++depth;
    for (auto child : root.children()) {
      if (child.type() != pugi::node_element) continue;
      ReadElement(child, into, inner, rest);
      break;
    }
    --depth;
  }

  void AddExtraComponent(pugi::xml_node element, Node& node, const Scope& scope) {
    auto* type = ComponentClass::Find(element.name() + 1);
    if (!type) return ReportProblem(scope, element, "is no component");
    Component* made = type->make();
    node.AttachComponent(made, *type);
    for (auto each : element.attributes()) {
      if (std::string_view(each.name()) == "if") continue;
      if (!SetField(made, each.name(), Value(scope, each.value()), scope, element))
        ReportProblem(scope, element, std::string("has an unknown attribute ") + each.name());
    }
  }

  bool SetField(Component* component, std::string_view name, const std::string& value,
                const Scope& scope, pugi::xml_node element) {
    if (name == "enabled") {
      component->enabled = value != "false";
      return true;
    }
    for (auto& field : component->Class().type->fields()) {
      if (field.name != name) continue;
      if (HoldsReferences(*field.type)) {
        references.push_back({component, &field, value, scope.file, element});
        return true;
      }
      std::string text = value;
      if (text.starts_with('@')) text = Style("colors", text.substr(1)).attribute("is").value();
      if (!FromText(*field.type, At(component, field), text))
        ReportAttribute(scope, element, field.name,
                        fmt::format("can't read {}=\"{}\"", name, value));
      return true;
    }
    return false;
  }

  void BindReferences(Node* root) {
    for (auto& each : references) {
      std::string_view names = each.names;
      const TypeInfo& type = *each.field->type;
      void* value = At(each.owner, *each.field);
      for (size_t from = 0; from < names.size();) {
        size_t comma = std::min(names.find(',', from), names.size());
        auto name = names.substr(from, comma - from);
        void* to = type.kind == Kind::List ? type.append(value) : value;
        auto& single = type.kind == Kind::List ? type.element() : type;
        Node* target = name == "." ? each.owner->node : each.owner->node->Find(name);
        if (!target) target = root->Find(name);
        if (!target || !BindTo(single, to, target))
          Log::Error("{}: no fitting {} for {}", Place(*each.file, each.element), name,
                     each.field->name);
        from = comma + 1;
      }
    }
    BindByName(root);
  }

  static bool BindTo(const TypeInfo& type, void* reference, Node* target) {
    if (type.bind(reference, target)) return true;
    for (Component* each : target->components)
      if (type.bind(reference, each)) return true;
    return false;
  }

  // A reference that nobody has set takes the node named like its field.
  static void BindByName(Node* node) {
    for (Component* each : node->components) {
      for (auto& field : each->Class().type->fields()) {
        if (field.type->kind != Kind::Reference || field.type->target(At(each, field))) continue;
        if (Node* target = node->Find(field.name)) BindTo(*field.type, At(each, field), target);
      }
    }
    for (Node* child : node->children) BindByName(child);
  }

  // Where a node lies, gathered from its attributes.
  struct Placement {
    int side[2] = {1, 1};  // left or bottom, middle, right or top, filled
    std::optional<float> at[2], size[2];
    Padding margin;
    std::optional<std::string> fit;

    bool Take(Node& node, const std::string& name, const std::string& value) {
      auto set = [](auto& to, auto read) {
        to = read;
        return true;
      };
      auto number = [&](auto& to) {
        float read = 0;
        FromText(TypeOf<float>(), &read, value);
        return set(to, read);
      };
      if (name == "x") return number(at[0]);
      if (name == "y") return number(at[1]);
      if (name == "width") return number(size[0]);
      if (name == "height") return number(size[1]);
      if (name == "rotation") return number(node.rotation);
      if (name == "grow") return number(node.hints.grow);
      if (name == "stretch") return set(node.hints.stretch, value == "true");
      if (name == "ignored") return set(node.hints.ignored, value == "true");
      if (name == "active") return set(node.activeSelf, value != "false");
      if (name == "margin") return Parse(value, margin);
      if (name == "pivot") {
        pivoted = true;
        return Parse(value, node.pivot);
      }
      if (name == "fit") return set(fit, value);
      if (name == "scale") {
        float factor = 1;
        if (!FromText(TypeOf<float>(), &factor, value)) return Parse(value, node.scale);
        return set(node.scale, Vec2(factor, factor));
      }
      if (name == "layer") {
        for (auto [text, layer] : {std::pair{"UI", RenderLayer::UI},
                                   {"MainUI", RenderLayer::MainUI},
                                   {"Foreground", RenderLayer::Foreground},
                                   {"Background", RenderLayer::Background},
                                   {"Bigmap", RenderLayer::Bigmap},
                                   {"Minimap", RenderLayer::Minimap},
                                   {"MapBackground", RenderLayer::MapBackground}}) {
          if (value != text) continue;
          node.TakeLayer(layer);
          return true;
        }
        return false;
      }
      if (name == "anchor") {
        Anchor(value);
        return true;
      }
      return false;
    }

    void Anchor(std::string_view words) {
      for (auto [word, axis, place] : {std::tuple{"left", 0, 0},
                                       {"right", 0, 2},
                                       {"bottom", 1, 0},
                                       {"top", 1, 2},
                                       {"fillx", 0, 3},
                                       {"filly", 1, 3}}) {
        if (words.find(word) != words.npos) side[axis] = place;
      }
      if (words == "fill") side[0] = side[1] = 3;
    }

    void Apply(Node& node) {
      // By default a node measures itself by its content where nothing else says its size.
      bool measured = false;
      for (Component* each : node.components)
        measured |= (each->hooks & ComponentClass::Measure) != 0;
      auto fits = [&](int axis, const char* name) {
        if (fit) return *fit == name || *fit == "both";
        return measured && !size[axis] && side[axis] != 3 && node.hints.grow == 0 &&
               !node.hints.stretch;
      };
      node.hints.fitWidth = fits(0, "width");
      node.hints.fitHeight = fits(1, "height");
      for (int axis = 0; axis < 2; ++axis) {
        float edge = side[axis] == 3 ? 0.5f : float(side[axis]) / 2;
        if (!pivoted) node.pivot[axis] = edge;
        float low = axis == 0 ? margin.left : margin.bottom,
              high = axis == 0 ? margin.right : margin.top;
        float pivot = node.pivot[axis], shift = at[axis].value_or(0);
        if (side[axis] == 3) {
          node.anchorMin[axis] = 0;
          node.anchorMax[axis] = 1;
          node.sizeDelta[axis] = -low - high;
          node.anchoredPosition[axis] = low * (1 - pivot) - high * pivot + shift;
          continue;
        }
        node.anchorMin[axis] = node.anchorMax[axis] = edge;
        node.sizeDelta[axis] = size[axis].value_or(0);
        node.anchoredPosition[axis] = edge == 1 ? -shift : shift;
      }
    }

    bool pivoted = false;
  };
};

Node* Views::Make(std::string_view key, Node* parent) {
  auto known = templates.find(key);
  int unreadableBefore = unreadableFiles;
  if (known == templates.end()) {
    File* file = OpenViewFile(key);
    if (!file) Log::Error("no view {}", key);
    auto made = file ? ViewReader().Read(*file) : nullptr;
    known = templates.emplace(key, Template{std::move(made)}).first;
  }
  auto& [name, cached] = *known;
  cached.usedSinceSweep = true;
  Node* view = cached.root ? cached.root->Clone(parent, name) : nullptr;
  if (unreadableFiles != unreadableBefore) templates.erase(known);
  return view;
}

std::map<std::string, std::string> Views::RootAttributes(std::string_view key) {
  std::map<std::string, std::string> attributes;
  if (File* file = OpenViewFile(key))
    for (auto each : file->document.document_element().attributes())
      attributes[each.name()] = each.value();
  return attributes;
}

void Views::Define(const std::string& key, std::string text) {
  auto file = std::make_unique<File>();
  file->key = key;
  file->text = std::move(text);
  file->isDefinedInCode = true;
  auto result = file->document.load_buffer(file->text.data(), file->text.size());
  if (!result) Log::Error("view {}: {}", key, result.description());
  files[key] = result ? std::move(file) : nullptr;
  templates.clear();
}

void Views::Forget() {
  files.clear();
  templates.clear();
}
