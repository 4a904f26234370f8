#include "engine/render/DrawList.h"

Texture::~Texture() = default;
