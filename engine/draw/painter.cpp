#include "engine/draw/painter.h"

#include <epoxy/gl.h>

#include "engine/draw/device.h"

namespace Tolvaran::Engine {
namespace {

// One set of buffers serves all painters; each frame writes them anew.
struct Buffers {
  unsigned layout = 0, vertices = 0, indices = 0;
  int generation = 0;
};

void bindBuffers() {
  static Buffers buffers;
  if (buffers.generation != Device::generation()) {
    buffers.generation = Device::generation();
    glGenVertexArrays(1, &buffers.layout);
    glGenBuffers(1, &buffers.vertices);
    glGenBuffers(1, &buffers.indices);
    glBindVertexArray(buffers.layout);
    glBindBuffer(GL_ARRAY_BUFFER, buffers.vertices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers.indices);
    auto part = [](unsigned location, int count, GLenum type, size_t offset) {
      glEnableVertexAttribArray(location);
      glVertexAttribPointer(location, count, type, type == GL_UNSIGNED_BYTE, sizeof(Vertex),
                            reinterpret_cast<void*>(offset));
    };
    part(0, 2, GL_FLOAT, offsetof(Vertex, at));
    part(1, 2, GL_FLOAT, offsetof(Vertex, uv));
    part(2, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color));
    part(3, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, extra));
  }
  glBindVertexArray(buffers.layout);
  glBindBuffer(GL_ARRAY_BUFFER, buffers.vertices);
}

}  // namespace

void Painter::begin(int width, int height, const Affine& toMap) {
  width_ = width;
  height_ = height;
  toMap_ = toMap;
  columns_ = width / fieldSize + 1;
  rows_ = height / fieldSize + 1;
  topBatch_.assign(size_t(columns_) * rows_, 0);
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

int Painter::newBatch(const Paint& paint) {
  if (used_ == batches_.size()) batches_.emplace_back();
  batches_[used_].paint = paint;
  return int(used_++);
}

Painter::Batch& Painter::batchFor(const Paint& paint, std::span<const Vertex> vertices) {
  if (lastUse_ >= usesUsed_ || uses_[lastUse_].paint != paint) {
    lastUse_ = 0;
    while (lastUse_ < usesUsed_ && uses_[lastUse_].paint != paint) lastUse_++;
    if (lastUse_ == usesUsed_) {
      if (usesUsed_ == uses_.size()) uses_.emplace_back();
      uses_[usesUsed_++].paint = paint;
    }
  }

  Vec2 low = vertices[0].at, high = low;
  for (const Vertex& v : vertices) {
    low = {std::min(low.x, v.at.x), std::min(low.y, v.at.y)};
    high = {std::max(high.x, v.at.x), std::max(high.y, v.at.y)};
  }
  auto field = [](float v, int count) { return int(std::clamp(v / fieldSize, 0.f, float(count - 1))); };
  int left = field(low.x, columns_), right = field(high.x, columns_);
  int top = field(low.y, rows_), bottom = field(high.y, rows_);

  int below = 0;
  for (int y = top; y <= bottom; y++)
    for (int x = left; x <= right; x++) below = std::max(below, topBatch_[size_t(y * columns_ + x)]);

  std::vector<int>& own = uses_[lastUse_].batches;
  auto fitting = std::lower_bound(own.begin(), own.end(), below);
  int batch = fitting != own.end() ? *fitting : own.emplace_back(newBatch(paint));

  for (int y = top; y <= bottom; y++)
    for (int x = left; x <= right; x++) topBatch_[size_t(y * columns_ + x)] = batch;
  return batches_[size_t(batch)];
}

void Painter::add(const Paint& paint, std::span<const Vertex> vertices, std::span<const uint32_t> triangles) {
  if (vertices.empty()) return;
  Batch& batch = batchFor(paint, vertices);
  auto first = uint32_t(vertices_.size());
  vertices_.insert(vertices_.end(), vertices.begin(), vertices.end());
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
  glEnable(GL_SCISSOR_TEST);
  glScissor(to.left, to.low, width_, height_);
  if (to.background) {
    glClearColor(to.background->r, to.background->g, to.background->b, to.background->a);
    glClear(GL_COLOR_BUFFER_BIT);
  }
  if (used_ == 0) return;
  indices_.clear();
  for (size_t i = 0; i < used_; i++)
    indices_.insert(indices_.end(), batches_[i].triangles.begin(), batches_[i].triangles.end());
  bindBuffers();
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices_.size() * sizeof(Vertex)), vertices_.data(), GL_STREAM_DRAW);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices_.size() * sizeof(uint32_t)), indices_.data(),
               GL_STREAM_DRAW);

  size_t start = 0;
  for (size_t i = 0; i < used_; i++) {
    const auto& [paint, triangles] = batches_[i];
    const Shader::Program& program = Material::use(*paint.shader, paint.material, !paint.texture->premultiplied());
    Blend blend = paint.shader->blend();
    (blend == Blend::None ? glDisable : glEnable)(GL_BLEND);
    if (blend == Blend::Over) glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    if (blend == Blend::Multiply) glBlendFunc(GL_DST_COLOR, GL_SRC_COLOR);
    glUniform4f(program.toClip, 2.f / float(width_), -2.f / float(height_), -1, 1);
    glUniform4f(program.toMap, toMap_.x.x, toMap_.y.y, toMap_.origin.x, toMap_.origin.y);
    glBindTexture(GL_TEXTURE_2D, paint.texture->name());
    glDrawElements(GL_TRIANGLES, GLsizei(triangles.size()), GL_UNSIGNED_INT,
                   reinterpret_cast<void*>(start * sizeof(uint32_t)));
    start += triangles.size();
  }
}

}  // namespace Tolvaran::Engine
