#pragma once

#include <array>
#include <string>
#include <string_view>

#include "engine/render/Renderer.h"
#include "engine/scene/Node.h"

class Camera;
class Canvas;

// Helpers for placing and measuring rectangles, beyond what Node and Text do themselves. Where a
// camera is left out, the main one is meant.
namespace UGUITool {

void SetAnchoredPositionX(Node* rect, float x);
void SetAnchoredPositionY(Node* rect, float y);
void SetAnchoredPositionOffsetX(Node* rect, float x);
void SetAnchoredPositionOffsetY(Node* rect, float y);
void SetAnchoredRotate(Node* rect, float degrees);

// These anchor the rectangle to an edge of its parent, `inset` away from it.
void SetMarginTop(Node* rect, float inset, float size);
void SetMarginBottom(Node* rect, float inset, float size);
void SetMarginLeft(Node* rect, float inset, float size);
void SetMarginRight(Node* rect, float inset, float size);
// All four in turn, so the later edge of each axis holds.
void SetMargin(Node* rect, float top, float bottom, float left, float right, float size);

void SetAnchorsHorizontalStrength(Node* rect);
void SetAnchorsVerticalStrength(Node* rect);
void SetAnchorsMiddle(Node* rect);

void SetWidthAndHeight(Node* rect, float width, float height, float scaleFactor);
void FullScreen(Node* rect);
void SetNativeSize(Node* rect, const SpriteRef& sprite);
// Shrinks a box until it fits into the container, keeping its shape, and gives `rect` that size.
void Zoom(const Node* container, Node* rect, float width, float height);
// Makes `rect` the largest one of the texture's shape that fits into the parent.
void FitInParent(const Node* parent, Node* rect, const Texture& texture);

Vec2 GetParentSize(const Node* rect);
// The box around the child's corners, in the container's space.
Rect CalculateBounds(const Node* container, const Node* child);
Rect GetCanvasRect(const Node* rect, const Canvas* canvas);
Rect GetWorldArea(const Node* rect);
// Bottom left, top left, top right, bottom right.
std::array<Vec2, 4> GetScreenCorners(const Node* rect, const Camera* camera = nullptr);
Rect GetScreenRect(const Node* rect, const Camera* camera = nullptr);
Vec2 ScreenPointToLocal(const Node* rect, Vec2 point, const Camera* camera = nullptr);
// The node's own rectangle, with its edges moved to the nearest pixels of the screen.
Rect PixelAdjustRect(const Node* rect);
bool WithInScreen(Vec3 world, const Camera* camera = nullptr);
// The corners of what a lens with this vertical field of view would see at a distance from the
// camera: top left, top right, bottom left, bottom right.
std::array<Vec3, 4> GetCameraFovPositionByDistance(const Camera* camera, float fieldOfView,
                                                   float distance);
// The canvas at the top of the node's tree; without a node, that of the UI root.
Canvas* FindRootCanvas(const Node* node = nullptr);

// The picture is stretched over the rectangle, whose pivot is in the middle.
Color GetLocalPixel(const Node* rect, Vec2 point, const Pixels& picture);
// What the screen shows within the rectangle. One white pixel without a rectangle or a renderer.
Pixels CaptureScreenRect(const Node* rect, const Camera* camera = nullptr);
// What a camera has drawn into its target. Empty without a renderer.
Pixels ConvertTexture2D(Texture& target);

std::string TrimFilePrefix(std::string path);
// Keeps the folder and the extension.
std::string ReplaceFileName(std::string_view path, std::string_view newFileName);

bool IsPointerOverUI();
// Whether a finger has gone up in this frame, less than 0.2 s after it went down.
bool IsPointerClick();

// Cuts a text after `size` wide characters, of which a narrow one is half, and adds "...".
std::string OverflowFormat(std::string_view text, int32_t size);

}  // namespace UGUITool
