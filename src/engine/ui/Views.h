#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

class Node;

// Node trees written as XML. An element is a node, named by `name`; what its tag stands for is
// looked up in this order:
//   - `Node`, or the class of a component: <Text>, <Image>, <Row>
//   - another view file, whose own content is set in place. It can ask for parameters: a file
//     <View icon=""> writes "$icon" where it wants the value, also as another one's default, and
//     <Slot/> where the children of the element that uses it shall go. All other attributes go to
//     its first node.
// An element whose tag begins with "_" adds a component to its parent: <_Mask/>.
//
// Attributes of every node (all optional):
//   name, active, layer, width, height, pivot, rotation, scale
//   anchor   "top left", "center", "bottom", "fill", "fillx top", "left filly"
//   x, y     inwards from the edges it is anchored to; from the middle, right and up
//   margin   of a filled side: "all", "horizontal,vertical" or "left,bottom,right,top"
//   grow, stretch, ignored, fit ("width", "height", "both", "none")    within rows and columns
//   style    a set of attributes from "styles.xml"
//   if       the element is left out when this is empty
// Every other attribute is a field of its component. "@honey" is a colour of styles.xml. A field
// that refers to another node takes its name; left out, it looks for one named like the field.
namespace Views {

// A new node with the content of a view file, or nullptr when it can't be read. What is wrong in
// a file is logged with its place, and left out.
Node* Make(std::string_view key, Node* parent = nullptr);

// The attributes of the file's root element, such as a screen's sample='["Hello"]'.
std::map<std::string, std::string> RootAttributes(std::string_view key);

// Reads a view from a text instead of the package, for tests and tools.
void Define(const std::string& key, std::string text);
void Forget();

}  // namespace Views
