/*
 * Gathers triangles into batches of one paint each and draws them with one OpenGL call for each
 * batch. A picture takes begin, then add or quad as often as needed, then finish. add settles
 * shader, texture level and colours, batchFor chooses the batch, and the corners of all batches go
 * into the shared vertices_, while a batch keeps only indices into it. finish drops triangles
 * beyond a budget if Faults::afterMods is set, joins the indices in batch order and uploads
 * everything through Buffers. Batches and uses stay allocated between pictures, so used_ and
 * usesUsed_, not the sizes of the vectors, tell how many count.
 */
#include "engine/draw/painter.h"

#include <epoxy/gl.h>

#include "core/log/log.h"
#include "core/script/faults.h"
#include "engine/draw/device.h"

namespace Tolvaran::Engine {
namespace {

// Buffers are used in turn, so that none is written while the graphics card still reads it.
class Buffers {
 public:
  static void fill(std::span<const Vertex> vertices, std::span<const uint32_t> indices) {
    static std::array<Buffers, 8> all;
    static size_t next = 0;
    static int generation = 0;
    // The names belong to the device they were made on. With a new generation they are forgotten,
    // not deleted, and write creates new ones because layout_ is 0 again.
    if (generation != Device::generation()) all = {};
    generation = Device::generation();
    all[next++ % all.size()].write(vertices, indices);
  }

 private:
  void write(std::span<const Vertex> vertices, std::span<const uint32_t> indices) {
    if (!layout_) create();
    // The layout remembers its index buffer from create, so only the vertex buffer has to be bound
    // as well.
    glBindVertexArray(layout_);
    glBindBuffer(GL_ARRAY_BUFFER, vertices_);
    store(GL_ARRAY_BUFFER, vertices.size_bytes(), vertices.data(), vertexRoom_);
    store(GL_ELEMENT_ARRAY_BUFFER, indices.size_bytes(), indices.data(), indexRoom_);
  }

  static void store(GLenum target, size_t size, const void* data, size_t& room) {
    if (size > room) {
      // Half as much again is reserved, so that a slowly growing picture does not need new storage
      // each time: 1000 bytes make room for 1500, and the next 1400 fit.
      room = size + size / 2;
      glBufferData(target, GLsizeiptr(room), nullptr, GL_STREAM_DRAW);
    }
    glBufferSubData(target, 0, GLsizeiptr(size), data);
  }

  void create() {
    glGenVertexArrays(1, &layout_);
    glGenBuffers(1, &vertices_);
    glGenBuffers(1, &indices_);
    glBindVertexArray(layout_);
    glBindBuffer(GL_ARRAY_BUFFER, vertices_);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices_);
    auto part = [](unsigned location, int count, GLenum type, size_t offset) {
      glEnableVertexAttribArray(location);
      // Bytes are normalized, so 255 reaches the shader as 1; floats pass as they are.
      glVertexAttribPointer(location, count, type, type == GL_UNSIGNED_BYTE, sizeof(Vertex),
                            reinterpret_cast<void*>(offset));
    };
    part(0, 2, GL_FLOAT, offsetof(Vertex, at));
    part(1, 2, GL_FLOAT, offsetof(Vertex, uv));
    part(2, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color));
    part(3, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, extra));
  }

  unsigned layout_ = 0, vertices_ = 0, indices_ = 0;
  size_t vertexRoom_ = 0, indexRoom_ = 0;
};

// The reduced texture that fits, from the first triangle.
int levelOf(const Texture& texture, std::span<const Vertex> v) {
  if (texture.filter() != Filter::Reduced) return 0;
  // Twice the area of the triangle; the factor cancels out in the ratio. The root turns areas into
  // lengths: a 256 by 256 texture shown whole on 64 by 64 pixels gives 65536 / 4096 = 16, so
  // levelFor is asked for 4. A triangle without area on the screen gets level 0.
  auto area = [](Vec2 a, Vec2 b) { return std::fabs(a.x * b.y - a.y * b.x); };
  float shown = area(v[1].at - v[0].at, v[2].at - v[0].at);
  float taken = area(v[1].uv - v[0].uv, v[2].uv - v[0].uv) * float(texture.width()) * float(texture.height());
  return shown > 0 ? texture.levelFor(std::sqrt(taken / shown)) : 0;
}

// Scripts of mods can lay any number of things over one another, and the picture would take minutes. The less room is
// left, the smaller is what still gets some: so texts and buttons do.
class Room {
 public:
  // The budget is the picture's area times the layers: 1920 by 1080 with 128 layers gives
  // 265,420,800 pixels. As one triangle may take a 32nd of what is left, one that covers the whole
  // picture is refused once fewer than 32 layers remain, while small ones still pass.
  Room(int width, int height, float layers) : end_{float(width), float(height)}, left_(layers * end_.x * end_.y) {}

  void leaveOutOthers(std::span<const Vertex> vertices, std::vector<uint32_t>& triangles) {
    // Moves the triangles that stay to the front of the same list. kept never passes i, so nothing
    // is overwritten before it was looked at, and the order stays.
    size_t kept = 0;
    for (size_t i = 0; i < triangles.size(); i += 3) {
      const uint32_t* corners = &triangles[i];
      if (!takes(vertices[corners[0]].at, vertices[corners[1]].at, vertices[corners[2]].at)) continue;
      std::copy_n(corners, 3, &triangles[kept]);
      kept += 3;
    }
    triangles.resize(kept);
  }

 private:
  static constexpr float Share = 1 / 32.f;

  bool takes(Vec2 a, Vec2 b, Vec2 c) {
    const float width = std::min(std::max({a.x, b.x, c.x}), end_.x) - std::max(std::min({a.x, b.x, c.x}), 0.f);
    const float height = std::min(std::max({a.y, b.y, c.y}), end_.y) - std::max(std::min({a.y, b.y, c.y}), 0.f);
    if (width <= 0 || height <= 0) return false;  // beyond the picture
    const Vec2 ab = b - a, ac = c - a;
    // The area of the triangle, but no more than its bounding box within the picture, so that a
    // huge one that mostly lies outside is not charged for what nobody sees.
    const float pixels = std::min(std::fabs(ab.x * ac.y - ab.y * ac.x) / 2, width * height);
    if (pixels <= left_ * Share) {
      left_ -= pixels;
      return true;
    }
    static bool told = false;  // whose mod shows holes, looks into the log
    if (!std::exchange(told, true)) KLog::Warn("So much lies over one another that some of it isn't drawn");
    return false;  // nor if it isn't a number
  }

  Vec2 end_;
  float left_;  // in pixels
};

}  // namespace

void Painter::begin(int width, int height, const Affine& toMap) {
  width_ = width;
  height_ = height;
  toMap_ = toMap;
  // One field more than whole fields fit, so that a partial one at the edge is covered: a width of
  // 800 gives 26 columns.
  columns_ = width / fieldSize + 1;
  rows_ = height / fieldSize + 1;
  topBatch_.assign(size_t(columns_) * rows_, 0);
  // Only the lists are emptied, which keeps their memory for the next picture. This needs the old
  // counts, so it comes before they are set to 0.
  for (size_t i = 0; i < used_; i++) batches_[i].triangles.clear();
  for (size_t i = 0; i < usesUsed_; i++) uses_[i].batches.clear();
  used_ = usesUsed_ = lastUse_ = 0;
  vertices_.clear();
}

size_t Painter::triangleCount() const {
  size_t count = 0;
  for (size_t i = 0; i < used_; i++) count += batches_[i].triangles.size() / 3;
  return count;
}

Painter::Batch& Painter::batchFor(const Paint& paint, int level, std::span<const Vertex> vertices) {
  // Neighbouring calls often share their paint, so the use found last is tried before the search
  // through all of them.
  auto same = [&](const Use& use) { return use.level == level && use.paint == paint; };
  if (lastUse_ >= usesUsed_ || !same(uses_[lastUse_])) {
    lastUse_ = 0;
    while (lastUse_ < usesUsed_ && !same(uses_[lastUse_])) lastUse_++;
    if (lastUse_ == usesUsed_) {
      if (usesUsed_ == uses_.size()) uses_.emplace_back();
      uses_[usesUsed_].paint = paint;
      uses_[usesUsed_++].level = level;
    }
  }

  Vec2 low = vertices[0].at, high = low;
  for (const Vertex& v : vertices) {
    low = {std::min(low.x, v.at.x), std::min(low.y, v.at.y)};
    high = {std::max(high.x, v.at.x), std::max(high.y, v.at.y)};
  }
  // Clamped before the conversion to int, so that places outside the picture count to the fields
  // at its edge: with fields of 32 pixels, 40 is in field 1 and -5 in field 0.
  auto field = [](float v, int count) { return int(std::clamp(v / fieldSize, 0.f, float(count - 1))); };
  int left = field(low.x, columns_), right = field(high.x, columns_);
  int top = field(low.y, rows_), bottom = field(high.y, rows_);

  // The latest batch in any field touched. The triangles may join that batch or a later one, but
  // none before it, or they would slip under what is already there. If paint A made batch 0 and B
  // batch 1 on the same field, more of A there finds below = 1 and opens batch 2; on an untouched
  // field it finds 0 and joins batch 0.
  int below = 0;
  for (int y = top; y <= bottom; y++)
    for (int x = left; x <= right; x++) below = std::max(below, topBatch_[size_t(y * columns_ + x)]);

  std::vector<int>& own = uses_[lastUse_].batches;
  // The list is ascending because a new batch always has the highest number yet, so the first one
  // that is not below the limit can be found by halving.
  auto fitting = std::lower_bound(own.begin(), own.end(), below);
  int batch = fitting != own.end() ? *fitting : int(used_);
  if (fitting == own.end()) {
    if (used_ == batches_.size()) batches_.emplace_back();
    batches_[used_].paint = paint;
    batches_[used_].level = level;
    own.push_back(int(used_++));
  }

  // batch is at least below, so the number in a field never falls.
  for (int y = top; y <= bottom; y++)
    for (int x = left; x <= right; x++) topBatch_[size_t(y * columns_ + x)] = batch;
  return batches_[size_t(batch)];
}

void Painter::add(const Paint& wanted, std::span<const Vertex> vertices, std::span<const uint32_t> triangles) {
  static Shader *const plain = Shader::find("Sprite"), *const grey = Shader::find("Grey");
  constexpr float Farthest = 1e9f;
  auto isSomewhere = [](const Vertex& v) { return std::fabs(v.at.x) < Farthest && std::fabs(v.at.y) < Farthest; };
  // levelOf reads the first three corners, so fewer are turned away. A coordinate that is not a
  // number fails the comparison too and drops the whole call.
  if (vertices.size() < 3 || !std::ranges::all_of(vertices, isSomewhere)) return;
  Paint paint = wanted;
  bool simple = paint.shader == plain;
  // The first corner decides for all of them.
  if (simple && vertices[0].extra.r) paint.shader = grey;
  // The level is compared on its own in batchFor. With -1 left in the paint, a level that was
  // asked for and the same one chosen by levelOf share batches.
  int level = std::exchange(paint.level, -1);
  if (level < 0) level = levelOf(*paint.texture, vertices);
  Batch& batch = batchFor(paint, level, vertices);
  auto first = uint32_t(vertices_.size());
  vertices_.insert(vertices_.end(), vertices.begin(), vertices.end());
  // Blend::Over adds the colour as it is and dims what lies below by alpha, so the colour is
  // multiplied by alpha here. White with alpha 128 becomes 128, 128, 128, 128; with extra.g at 255
  // its alpha becomes 0, and it only adds light.
  for (size_t i = first; simple && i < vertices_.size(); i++) {
    Color32& c = vertices_[i].color;
    c = times(c, {c.a, c.a, c.a, uint8_t(255 - vertices_[i].extra.g)});
  }
  // The caller counts from its own first corner: with 4 corners already stored, 0, 1, 2 become 4,
  // 5, 6.
  for (uint32_t i : triangles) batch.triangles.push_back(first + i);
}

void Painter::quad(const Paint& paint, const Vertex (&corners)[4]) {
  static constexpr uint32_t triangles[] = {0, 1, 2, 0, 2, 3};
  add(paint, corners, triangles);
}

void Painter::finish(const Destination& to) {
  if (!Device::drawing()) return;
  for (size_t i = 0; i < used_; i++) batches_[i].paint.texture->name();  // uploads what has changed
  glBindFramebuffer(GL_FRAMEBUFFER, to.target ? to.target->frameBuffer() : Device::frameBuffer());
  glViewport(to.left, to.low, width_, height_);
  // glClear heeds the scissor but not the viewport, so without this the background would fill the
  // whole target.
  glEnable(GL_SCISSOR_TEST);
  glScissor(to.left, to.low, width_, height_);
  if (to.background) {
    glClearColor(to.background->r, to.background->g, to.background->b, to.background->a);
    glClear(GL_COLOR_BUFFER_BIT);
  }
  // Comes after the clearing, so that an empty picture still shows its background.
  if (used_ == 0) return;
  if (Faults::afterMods) {
    Room room(width_, height_, to.layers);
    for (size_t i = 0; i < used_; i++) room.leaveOutOthers(vertices_, batches_[i].triangles);
  }
  indices_.clear();
  for (size_t i = 0; i < used_; i++)
    indices_.insert(indices_.end(), batches_[i].triangles.begin(), batches_[i].triangles.end());
  Buffers::fill(vertices_, indices_);

  size_t start = 0;
  Blend before = Blend::None;
  for (size_t i = 0; i < used_; i++) {
    const auto& [paint, level, triangles] = batches_[i];
    const Shader::Program& program = Material::use(*paint.shader, paint.material, !paint.texture->premultiplied());
    // The software renderer is slow wherever something turned is drawn in the same go, so that what covers the whole
    // screen gets a go of its own.
    Blend blend = paint.shader->blend();
    if (blend != before) glFlush();
    before = blend;
    (blend == Blend::None ? glDisable : glEnable)(GL_BLEND);
    if (blend == Blend::Over) glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    // Adds the product of both colours twice, so that a half grey leaves what is below unchanged,
    // and brighter colours lighten it.
    if (blend == Blend::Multiply) glBlendFunc(GL_DST_COLOR, GL_SRC_COLOR);
    // Scale and offset from pixels to clip space: x from 0 to width_ becomes -1 to 1, and y is
    // turned over because pixels count from the top.
    glUniform4f(program.toClip, 2.f / float(width_), -2.f / float(height_), -1, 1);
    glUniform4f(program.toMap, toMap_.x.x, toMap_.y.y, toMap_.origin.x, toMap_.origin.y);
    // Goes to unit 0, which Material::use made active again.
    glBindTexture(GL_TEXTURE_2D, paint.texture->name(level));
    // The offset is in bytes: after 6 indices the next batch starts at 24.
    glDrawElements(GL_TRIANGLES, GLsizei(triangles.size()), GL_UNSIGNED_INT,
                   reinterpret_cast<void*>(start * sizeof(uint32_t)));
    start += triangles.size();
  }
  glFlush();
}

}  // namespace Tolvaran::Engine
