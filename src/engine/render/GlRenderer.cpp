#include <GLES2/gl2.h>

#include <cstddef>
#include <cstring>
#include <iterator>
#include <optional>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/render/PixelSource.h"
#include "engine/render/Surface.h"
#include "engine/scene/Scene.h"

namespace {

// Released GL objects, which are deleted when their context is next current.
struct Bin {
  std::vector<GLuint> textures, framebuffers, buffers;
};

}  // namespace

struct GpuTexture {
  std::shared_ptr<Bin> bin;  // tells by which renderer it was made
  int width, height;
  uint32_t version = 0;
  GLuint name = 0, framebuffer = 0;
  bool mayMove = false;               // to the sheet
  uint32_t filling = 0;               // of the sheet, for which it was last considered
  uint32_t picture = 0, turns = 0;    // how often it was bound for the last picture it was in
  std::shared_ptr<GpuTexture> sheet;  // whose GL texture it uses while it is there
  Rect place;                         // there, in pixels

  ~GpuTexture() {
    if (name && !sheet) bin->textures.push_back(name);
    if (framebuffer) bin->framebuffers.push_back(framebuffer);
  }
};

// The vertices and indices of a list.
struct GpuPicture {
  std::shared_ptr<Bin> bin;
  GLuint buffers[2] = {};
  uint32_t moves = 0;  // when it was filled

  explicit GpuPicture(std::shared_ptr<Bin> of) : bin(std::move(of)) { glGenBuffers(2, buffers); }
  ~GpuPicture() { bin->buffers.insert(bin->buffers.end(), {buffers[0], buffers[1]}); }
  GpuPicture(const GpuPicture&) = delete;
};

namespace {

const char* const vertexSource = R"(
uniform vec4 view;
attribute vec2 position, uv;
attribute vec4 color;
varying vec2 place, at;
varying vec4 tint;
void main() {
  place = position;
  at = uv;
  tint = vec4(color.rgb * color.a, color.a);
  gl_Position = vec4(position * view.xy + view.zw, 0.0, 1.0);
})";

// Colours leave with alpha multiplied in; light without alpha adds to what is behind.
const char* const fragmentSource = R"(
#ifdef GL_FRAGMENT_PRECISION_HIGH
precision highp float;
#else
precision mediump float;
#endif
uniform sampler2D picture;
uniform vec4 param;
varying vec2 place, at;
varying vec4 tint;
void main() {
  vec4 color = texture2D(picture, at) * tint;
#if EFFECT == 1
  color.rgb = vec3(dot(color.rgb, vec3(0.299, 0.587, 0.114)));
#elif EFFECT == 2
  float radius = min(28.0, min(param.z, param.w));
  vec2 corner = max(abs(place - param.xy) - param.zw + radius, 0.0);
  color *= clamp(length(corner) - radius + 0.5, 0.0, 1.0);
#elif EFFECT == 3
  vec2 extent = max(param.zw, 0.01);
  float outside = (length((place - param.xy) / extent) - 1.0) * min(extent.x, extent.y);
  color *= clamp(outside + 0.5, 0.0, 1.0);
#elif EFFECT == 4
  float distance = abs(place.x + 0.5 * place.y - param.x) / param.y;
  color.rgb += color.a * 0.6 * max(1.0 - distance, 0.0);
#elif EFFECT == 5
  color.a = 0.0;
#endif
  gl_FragColor = color;
})";

constexpr int kEffects = int(DrawEffect::Additive) + 1;

// Icons and letters take turns on the screen. So that they can be drawn in one call, textures that
// are bound often for their size move to one sheet. When that is full it is filled anew, since many
// of them may belong to screens that have closed.
constexpr int kSheetWidth = 4096, kSheetHeight = 2048;
constexpr uint32_t kPixelsPerTurn = 128 << 10;
constexpr double kSecondsPerFilling = 10;

uint32_t moves = 0;  // of textures, by any renderer

struct Program {
  GLuint name = 0;
  GLint view = 0, param = 0;
};

GLuint Compile(GLenum kind, const std::string& source) {
  GLuint shader = glCreateShader(kind);
  const char* text = source.c_str();
  glShaderSource(shader, 1, &text, nullptr);
  glCompileShader(shader);
  GLint done = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &done);
  if (!done) {
    char reason[512] = "";
    glGetShaderInfoLog(shader, sizeof(reason), nullptr, reason);
    Log::Error("shader: {}", reason);
  }
  return shader;
}

GpuTexture* SheetOf(const Texture* texture) {
  return texture && texture->handle ? texture->handle->sheet.get() : nullptr;
}

bool SameTexture(const Texture* a, const Texture* b) {
  return a == b || (SheetOf(a) && SheetOf(a) == SheetOf(b));
}

bool SameState(const DrawCall& a, const DrawCall& b) {
  // A sweep runs over the extent of its own picture.
  return !b.still && SameTexture(a.texture, b.texture) && a.effect == b.effect &&
         a.effect != DrawEffect::Sweep && a.clipped == b.clipped &&
         (!a.clipped || a.clip == b.clip) && std::equal(a.param, std::end(a.param), b.param);
}

class GlRenderer : public Renderer {
 public:
  explicit GlRenderer(std::unique_ptr<Surface> on) : surface(std::move(on)) {
    white.width = white.height = 1;
    white.pixels.assign(4, 255);
  }
  ~GlRenderer() override { current = nullptr; }

  bool Prepare() {
    MakeCurrent();
    auto extensions = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
    if (!extensions || !std::strstr(extensions, "GL_OES_element_index_uint")) {
      Log::Warning("no pictures: the driver lacks OpenGL ES 2 with long indices");
      return false;
    }
    GLuint vertex = Compile(GL_VERTEX_SHADER, vertexSource);
    for (int effect = 0; effect < kEffects; ++effect) {
      Program& program = programs[effect];
      program.name = glCreateProgram();
      glAttachShader(program.name, vertex);
      glAttachShader(program.name,
                     Compile(GL_FRAGMENT_SHADER,
                             fmt::format("#define EFFECT {}\n{}", effect, fragmentSource)));
      glBindAttribLocation(program.name, 0, "position");
      glBindAttribLocation(program.name, 1, "uv");
      glBindAttribLocation(program.name, 2, "color");
      glLinkProgram(program.name);
      GLint done = 0;
      glGetProgramiv(program.name, GL_LINK_STATUS, &done);
      if (!done) return false;
      program.view = glGetUniformLocation(program.name, "view");
      program.param = glGetUniformLocation(program.name, "param");
    }

    frame.emplace(bin);
    for (GLuint attribute : {0, 1, 2}) glEnableVertexAttribArray(attribute);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    return true;
  }

  Vec2 Size() const override { return surface->Size(); }
  bool Visible() const override { return surface->Visible(); }
  Rect Place() const override { return surface->Place(); }

  void Draw(const DrawList& list, Texture* into) override {
    if (surface->TakeLoss()) StartAnew();
    if (list.surround) Draw(*list.surround, into);
    MakeCurrent();
    DeleteReleased();

    // A texture's rows lie from the top, so its picture is drawn upside down.
    View to{list.size, {0, 0, 0, 0}, {}, into != nullptr};
    if (into) {
      GpuTexture* gpu = Upload(*into);
      if (!gpu) return;
      to.pixels = {0, 0, float(into->width), float(into->height)};
      BindFramebuffer(*gpu);
    } else {
      surface->Begin();
      to.pixels = FitScreen(list.size, Size());
      glBindFramebuffer(GL_FRAMEBUFFER, 0);
      screen = to;
    }
    (list.surround ? glEnable : glDisable)(GL_SCISSOR_TEST);
    glScissor(int(to.pixels.x), int(to.pixels.y), int(to.pixels.width), int(to.pixels.height));
    glClearColor(list.clear.r * list.clear.a, list.clear.g * list.clear.a,
                 list.clear.b * list.clear.a, list.clear.a);
    glClear(GL_COLOR_BUFFER_BIT);
    if (list.calls.empty() || to.pixels.width <= 0 || to.pixels.height <= 0) return;
    glViewport(int(to.pixels.x), int(to.pixels.y), int(to.pixels.width), int(to.pixels.height));
    ++picture;
    LoadAll(list);  // before any triangles, since those depend on where a texture lies
    Use(*frame);
    Fill(list, GL_STREAM_DRAW);
    DrawCalls(list, to);
    for (auto& each : std::exchange(frequent, {})) mustClear |= !MoveToSheet(each);
    if (mustClear && Time::Real() >= clearAfter) ClearSheet();
  }

  void Present() override {
    surface->Swap();
    sentBytes = 0;
  }

  bool Load(const DrawList& list) override {
    if (surface->TakeLoss()) StartAnew();
    MakeCurrent();
    DeleteReleased();
    bool isComplete = LoadAll(list);
    if (!isComplete) sentBytes = 0;  // since nothing is drawn in this frame
    return isComplete;
  }

  Pixels Read(Rect area) override {
    MakeCurrent();
    Vec2 size = Size();
    Rect part = area.width > 0 ? screen.ToPixels(area) : Rect{0, 0, size.x, size.y};
    part = part.Intersect({0, 0, size.x, size.y});
    Pixels read{int(part.width), int(part.height), {}};
    size_t row = size_t(read.width) * 4;
    read.rgba.resize(row * read.height);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glReadPixels(int(part.x), int(part.y), read.width, read.height, GL_RGBA, GL_UNSIGNED_BYTE,
                 read.rgba.data());
    for (int low = 0, high = read.height - 1; low < high; ++low, --high) {
      std::swap_ranges(&read.rgba[row * low], &read.rgba[row * low] + row, &read.rgba[row * high]);
    }
    return read;
  }

  Pixels ReadTarget(Texture& target) override {
    MakeCurrent();
    GpuTexture* gpu = Upload(target);
    if (!gpu) return {};
    Pixels read{target.width, target.height, {}};
    read.rgba.resize(size_t(read.width) * 4 * read.height);
    BindFramebuffer(*gpu);
    glReadPixels(0, 0, read.width, read.height, GL_RGBA, GL_UNSIGNED_BYTE, read.rgba.data());
    return read;
  }

 private:
  // Where a list's screen units lie in pixels.
  struct View {
    Vec2 units;
    Rect pixels;
    Vec2 offset;  // in units
    bool upsideDown = false;

    Rect ToPixels(Rect area) const {
      float x = pixels.width / units.x, y = pixels.height / units.y;
      area = {area.x + offset.x, area.y + offset.y, area.width, area.height};
      if (upsideDown) area.y = units.y - area.Top();
      float left = std::round(area.x * x), bottom = std::round(area.y * y);
      return {pixels.x + left, pixels.y + bottom, std::round(area.Right() * x) - left,
              std::round(area.Top() * y) - bottom};
    }
  };

  void StartAnew() {
    bin = std::make_shared<Bin>();  // so all textures count as another renderer's
    sheet = nullptr;
    onSheet.clear();
    mustClear = false;
    current = nullptr;
    Prepare();
  }

  void MakeCurrent() {
    if (current == this) return;
    surface->MakeCurrent();
    current = this;
  }

  void DeleteReleased() {
    // Without its pixels an upload can't go on.
    std::erase_if(partial, [](auto& each) {
      auto texture = each.texture.lock();
      return !texture || !HasPixels(*texture);
    });
    glDeleteTextures(GLsizei(bin->textures.size()), bin->textures.data());
    glDeleteFramebuffers(GLsizei(bin->framebuffers.size()), bin->framebuffers.data());
    glDeleteBuffers(GLsizei(bin->buffers.size()), bin->buffers.data());
    *bin = {};
  }

  void Use(const GpuPicture& picture) {
    glBindBuffer(GL_ARRAY_BUFFER, picture.buffers[0]);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, picture.buffers[1]);
    auto attribute = [](GLuint index, GLint size, GLenum type, size_t offset) {
      glVertexAttribPointer(index, size, type, type == GL_UNSIGNED_BYTE, sizeof(Vertex),
                            reinterpret_cast<void*>(offset));
    };
    attribute(0, 2, GL_FLOAT, offsetof(Vertex, x));
    attribute(1, 2, GL_FLOAT, offsetof(Vertex, u));
    attribute(2, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color));
  }

  void Fill(const DrawList& list, GLenum usage) {
    vertices = list.vertices;
    for (const DrawCall& call : list.calls) {
      if (!SheetOf(call.texture) || !call.indexCount) continue;
      const Rect& place = call.texture->handle->place;
      const uint32_t* indices = &list.indices[call.firstIndex];
      auto [first, last] = std::minmax_element(indices, indices + call.indexCount);
      for (uint32_t i = *first; i <= *last; ++i) {
        vertices[i].u = (place.x + vertices[i].u * place.width) / float(sheet->width);
        vertices[i].v = (place.y + vertices[i].v * place.height) / float(sheet->height);
      }
    }
    glBufferData(GL_ARRAY_BUFFER, vertices.size() * sizeof(Vertex), vertices.data(), usage);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, list.indices.size() * sizeof(uint32_t),
                 list.indices.data(), usage);
  }

  // Draws a list whose triangles are in use.
  void DrawCalls(const DrawList& list, const View& to) {
    const DrawCall* before = nullptr;  // whose state is set
    for (size_t i = 0; i < list.calls.size();) {
      const DrawCall& call = list.calls[i];
      if (call.still) {
        DrawStill(*call.still, call.offset, to);
        Use(*frame);
        before = nullptr;
        ++i;
        continue;
      }
      uint32_t end = call.firstIndex + call.indexCount;
      while (++i < list.calls.size() && list.calls[i].firstIndex == end &&
             SameState(call, list.calls[i])) {
        end += list.calls[i].indexCount;
      }
      if (end == call.firstIndex || !SetState(list, call, before, to)) continue;
      before = &call;
      glDrawElements(GL_TRIANGLES, GLsizei(end - call.firstIndex), GL_UNSIGNED_INT,
                     reinterpret_cast<void*>(size_t(call.firstIndex) * sizeof(uint32_t)));
    }
  }

  void DrawStill(const StillPicture& picture, Vec2 offset, View to) {
    bool isNew = !picture.handle || picture.handle->bin != bin;
    if (isNew) picture.handle = std::make_shared<GpuPicture>(bin);
    Use(*picture.handle);
    if (isNew || picture.handle->moves != moves) {
      picture.handle->moves = moves;
      Fill(picture.list, GL_STATIC_DRAW);
    }
    to.offset = offset;
    DrawCalls(picture.list, to);
  }

  std::shared_ptr<GpuTexture> MakeTexture(const Texture& texture) {
    auto gpu = std::make_shared<GpuTexture>(bin, texture.width, texture.height);
    gpu->mayMove = texture.hasMargins;
    glGenTextures(1, &gpu->name);
    glBindTexture(GL_TEXTURE_2D, gpu->name);
    GLint filter = texture.smooth ? GL_LINEAR : GL_NEAREST;
    GLint wrap = texture.repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, texture.width, texture.height, 0, GL_RGBA,
                 GL_UNSIGNED_BYTE, nullptr);
    ++moves;
    return gpu;
  }

  std::shared_ptr<GpuTexture> MakeBlankTexture(int width, int height) {
    Texture blank;
    blank.width = width;
    blank.height = height;
    return MakeTexture(blank);
  }

  void CountTurn(const std::shared_ptr<GpuTexture>& gpu) {
    if (!gpu->mayMove || gpu->filling == filling) return;
    if (std::exchange(gpu->picture, picture) != picture) gpu->turns = 0;
    if (++gpu->turns * kPixelsPerTurn < uint32_t(gpu->width * gpu->height)) return;
    gpu->filling = filling;
    frequent.push_back(gpu);
  }

  // Returns false when there is no place.
  bool MoveToSheet(const std::shared_ptr<GpuTexture>& gpu) {
    if (!sheet) {
      GLint most = 0;
      glGetIntegerv(GL_MAX_TEXTURE_SIZE, &most);
      sheet = MakeBlankTexture(std::min(kSheetWidth, most), std::min(kSheetHeight, most));
    }
    std::erase_if(onSheet, [](auto& each) { return each.expired(); });
    const Rect place = FindPlace(float(gpu->width), float(gpu->height));
    if (place.width == 0) return false;
    BindFramebuffer(*gpu);
    glBindTexture(GL_TEXTURE_2D, sheet->name);
    glCopyTexSubImage2D(GL_TEXTURE_2D, 0, int(place.x), int(place.y), 0, 0, gpu->width,
                        gpu->height);
    bin->textures.push_back(std::exchange(gpu->name, sheet->name));
    bin->framebuffers.push_back(std::exchange(gpu->framebuffer, 0));
    gpu->sheet = sheet;
    gpu->place = place;
    onSheet.push_back(gpu);
    ++moves;
    return true;
  }

  // Gives each texture one of its own again. Those of the next pictures then move anew.
  void ClearSheet() {
    BindFramebuffer(*sheet);
    for (auto& each : std::exchange(onSheet, {})) {
      auto gpu = each.lock();
      if (!gpu) continue;
      auto own = MakeBlankTexture(gpu->width, gpu->height);
      glCopyTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, int(gpu->place.x), int(gpu->place.y), gpu->width,
                          gpu->height);
      gpu->name = std::exchange(own->name, 0);
      gpu->sheet = nullptr;
      gpu->place = {};
    }
    ++filling;
    mustClear = false;
    clearAfter = Time::Real() + kSecondsPerFilling;
  }

  // Returns a free place on the sheet, or an empty one.
  Rect FindPlace(float width, float height) const {
    std::vector<Rect> taken;
    std::vector<Vec2> corners{{0, 0}};
    for (auto& each : onSheet) {
      const Rect& place = taken.emplace_back(each.lock()->place);
      corners.insert(corners.end(), {{place.Right(), place.y}, {place.x, place.Top()}});
    }
    for (Vec2 corner : corners) {
      Rect place{corner.x, corner.y, width, height};
      bool isInside = place.Right() <= float(sheet->width) && place.Top() <= float(sheet->height);
      if (isInside && std::ranges::none_of(taken, [&](auto& each) { return each.Overlaps(place); }))
        return place;
    }
    return {};
  }

  // Sends whole rows, because those are contiguous in memory, to the bound texture, on which the
  // picture lies at `place`.
  void SendRows(const Texture& texture, int first, int count, const Rect& place = {}) {
    auto source = pixelSources.find(&texture);
    if (source != pixelSources.end()) return source->second->SendRows(first, count);
    glTexSubImage2D(GL_TEXTURE_2D, 0, int(place.x), int(place.y) + first, texture.width, count,
                    GL_RGBA, GL_UNSIGNED_BYTE,
                    texture.pixels.data() + size_t(texture.width) * 4 * first);
  }

  // Sends some rows in each frame. The texture gets its handle, and can be drawn, with the last.
  bool UploadInSlices(const Texture& texture) {
    texture.handle = nullptr;
    auto part = std::ranges::find_if(
        partial, [&](auto& each) { return each.texture.lock().get() == &texture; });
    if (part == partial.end() || part->gpu->bin != bin || part->gpu->version != texture.version) {
      if (part != partial.end()) partial.erase(part);
      partial.push_back({texture.weak_from_this(), MakeTexture(texture)});
      part = partial.end() - 1;
      part->gpu->version = texture.version;
    }
    size_t row = size_t(texture.width) * 4, limit = surface->UploadLimit();
    int left = texture.height - part->rows, count = int((limit - std::min(sentBytes, limit)) / row);
    count = std::min(count, left);
    if (count > 0) {
      glBindTexture(GL_TEXTURE_2D, part->gpu->name);
      SendRows(texture, part->rows, count);
      part->rows += count;
      sentBytes += row * count;
    }
    if (count < left) {
      Scene::Touch();
      return false;
    }
    texture.handle = part->gpu;
    partial.erase(part);
    return true;
  }

  // Brings the texture up to date; nullptr when there is nothing to show.
  GpuTexture* Upload(const Texture& texture) {
    auto& gpu = texture.handle;
    bool fresh =
        !gpu || gpu->bin != bin || gpu->width != texture.width || gpu->height != texture.height;
    if (!fresh && gpu->version == texture.version) return gpu.get();
    // A source sends its rows to the corner of a GL texture, where others lie on the sheet.
    fresh |= gpu && gpu->sheet && pixelSources.contains(&texture);
    size_t row = size_t(texture.width) * 4;
    bool filled = pixelSources.contains(&texture) ||
                  (!texture.pixels.empty() && texture.pixels.size() >= row * texture.height);
    if (!filled && !(texture.target && fresh)) {
      if (fresh && gpu) {
        gpu = nullptr;   // another renderer's handle
        Scene::Touch();  // so that the pixels are decoded again for the next frame
      }
      return gpu.get();
    }

    if (fresh && filled && row * texture.height > surface->UploadLimit()) {
      if (!UploadInSlices(texture)) return nullptr;
    } else if (fresh) {
      gpu = MakeTexture(texture);
      if (filled) SendRows(texture, 0, texture.height);
    } else {
      glBindTexture(GL_TEXTURE_2D, gpu->name);
      int from = std::max(0, int(texture.changed.y));
      int to = std::min(texture.height, int(std::ceil(texture.changed.Top())));
      if (from >= to) from = 0, to = texture.height;
      SendRows(texture, from, to - from, gpu->place);
    }
    gpu->version = texture.version;
    texture.changed = {};
    return gpu.get();
  }

  bool LoadAll(const DrawList& list) {
    bool isComplete = true;
    for (const DrawCall& call : list.calls) {
      isComplete &= call.still ? LoadAll(call.still->list)
                               : Upload(call.texture ? *call.texture : white) != nullptr;
    }
    return isComplete;
  }

  void BindFramebuffer(GpuTexture& gpu) {
    bool fresh = !gpu.framebuffer;
    if (fresh) glGenFramebuffers(1, &gpu.framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, gpu.framebuffer);
    if (!fresh) return;
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, gpu.name, 0);
  }

  // Sets the GL state for a call. Returns false when the call would draw nothing.
  bool SetState(const DrawList& list, const DrawCall& call, const DrawCall* before,
                const View& to) {
    Rect clip;
    if (call.clipped) {
      clip = to.ToPixels(call.clip).Intersect(to.pixels);
      if (clip.width <= 0 || clip.height <= 0) return false;
    }
    if (!before || !SameTexture(call.texture, before->texture)) {
      const Texture& texture = call.texture ? *call.texture : white;
      if (!texture.handle) return false;
      glBindTexture(GL_TEXTURE_2D, texture.handle->name);
      CountTurn(texture.handle);
    }
    const Program& program = programs[int(call.effect)];
    if (!before || call.effect != before->effect) {
      glUseProgram(program.name);
      float x = 2 / to.units.x, y = 2 / to.units.y;
      if (to.upsideDown) y = -y;
      glUniform4f(program.view, x, y, x * to.offset.x - 1,
                  y * to.offset.y + (to.upsideDown ? 1 : -1));
    }
    if (call.effect == DrawEffect::Sweep) {
      // The band starts and ends just outside the picture.
      float from = 1e9f, until = -1e9f;
      for (uint32_t i = 0; i < call.indexCount; ++i) {
        const Vertex& vertex = list.vertices[list.indices[call.firstIndex + i]];
        from = std::min(from, vertex.x + vertex.y / 2);
        until = std::max(until, vertex.x + vertex.y / 2);
      }
      float half = std::max((until - from) * 0.15f, 0.01f);
      glUniform4f(program.param, Lerp(from - half, until + half, call.param[0]), half, 0, 0);
    } else if (program.param >= 0) {
      glUniform4fv(program.param, 1, call.param);
    }
    if (!before || call.clipped != before->clipped) {
      (call.clipped ? glEnable : glDisable)(GL_SCISSOR_TEST);
    }
    if (call.clipped && !(before && before->clipped && call.clip == before->clip)) {
      glScissor(int(clip.x), int(clip.y), int(clip.width), int(clip.height));
    }
    return true;
  }

  // A texture of which the GPU has only the first rows.
  struct Partial {
    std::weak_ptr<const Texture> texture;
    std::shared_ptr<GpuTexture> gpu;
    int rows = 0;
  };

  static inline GlRenderer* current = nullptr;

  std::unique_ptr<Surface> surface;
  std::shared_ptr<Bin> bin = std::make_shared<Bin>();
  std::optional<GpuPicture> frame;  // the triangles of the list that is being drawn
  std::vector<Vertex> vertices;     // of a list, with places on the sheet
  uint32_t picture = 0;             // counts those that were drawn
  std::shared_ptr<GpuTexture> sheet;
  std::vector<std::weak_ptr<GpuTexture>> onSheet;
  std::vector<std::shared_ptr<GpuTexture>> frequent;  // that should be there, too
  uint32_t filling = 1;                               // counts how often the sheet was filled
  bool mustClear = false;                             // the sheet, which lacks place
  double clearAfter = 0;                              // real time
  Program programs[kEffects];
  std::vector<Partial> partial;
  size_t sentBytes = 0;  // of large textures in this frame
  Texture white;
  View screen{{1, 1}, {0, 0, 1, 1}};
};

}  // namespace

std::unique_ptr<Renderer> MakeRenderer(std::unique_ptr<Surface> surface) {
  auto renderer = std::make_unique<GlRenderer>(std::move(surface));
  if (!renderer->Prepare()) return nullptr;
  return renderer;
}

Rect FitScreen(Vec2 units, Vec2 pixels) {
  if (units.x <= 0 || units.y <= 0) return {};
  float scale = std::min(pixels.x / units.x, pixels.y / units.y);
  float width = std::round(units.x * scale), height = std::round(units.y * scale);
  return {std::floor((pixels.x - width) / 2), std::floor((pixels.y - height) / 2), width, height};
}
