#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <utility>

class Component;
class Node;
class Object;

// The tree of everything that exists, and its frame loop.
class Scene {
 public:
  static Node* Root();
  // An active node by its name or by a "/" path that may begin at any active node.
  static Node* Find(std::string_view path);

  // Loading a scene destroys every node but the ones that were kept.
  static const std::string& Name();
  static void Load(std::string name);
  static void Keep(Node* node);  // moves it to the top of the tree, out of reach of Load
  // What builds a scene once it is loaded, by its name.
  static void Register(std::string name, std::function<void()> build);

  // One frame of `seconds`:
  //   1 clocks, then the polls (network, assets, input)
  //   2 first frames of what has become active
  //   3 frames
  //   4 routines
  //   5 tweens and animations
  //   6 first frames of what has become active since, then late frames
  //   7 first frames again, layout, drawing
  //   8 routines that waited for the end of the frame
  //   9 destroyed nodes are freed
  static void Frame(double seconds);
  enum class Step { Poll, Animate, Draw };
  static void OnStep(Step step, std::function<void()> call);

  // Set by whatever changes the picture; a frame without changes isn't drawn again.
  static void Touch() { changed = true; }
  // Changes on other render layers than those that a camera sees, such as of what moves on below a
  // full screen, don't change the picture.
  static inline uint32_t seenLayers = ~0u;
  static bool TakeChanged() { return std::exchange(changed, false); }
  // Ends a revision and returns its number. What changes from now on has a higher one.
  static uint32_t EndRevision() { return revision++; }

  // Destroys everything, for tests and at the end.
  static void Clear();

 private:
  friend class Node;
  friend class Component;
  static void AddToFrameLists(Component* component);
  static void RemoveFromFrameLists(Component* component);
  static void FreeAtFrameEnd(Object* object);
  static void LoadNext();
  static void FreeDestroyed();
  static void RunFirstFrames();

  static inline bool changed = true;
  static inline uint32_t revision = 1;
};
