#include "engine/draw/texture.h"

#include <epoxy/gl.h>

#include "engine/draw/device.h"
#include "engine/draw/identity.h"

namespace Tolvaran::Engine {

Texture::Texture(Empty) : id_(nextIdentity()) {}

Texture::Texture(int width, int height, Color32 fill) : Texture(Image(std::max(width, 1), std::max(height, 1), fill)) {}

Texture::Texture(Image image) : Texture(Empty{}) {
  width_ = image.width;
  height_ = image.height;
  image_ = std::move(image);
}

Ref<Texture> Texture::ofSheet(std::vector<Image> levels) {
  Ref<Texture> texture(new Texture(Empty{}));
  texture->width_ = levels[0].width;
  texture->height_ = levels[0].height;
  texture->premultiplied_ = true;
  texture->filter_ = Filter::Reduced;
  if (texture->name()) texture->uploadLevels(levels);
  return texture;
}

Ref<Texture> Texture::target(int width, int height) {
  Ref<Texture> texture(new Texture(Empty{}));
  texture->width_ = std::max(width, 1);
  texture->height_ = std::max(height, 1);
  texture->target_ = texture->premultiplied_ = true;
  return texture;
}

Texture::~Texture() {
  if (!name_ || generation_ != Device::generation()) return;
  glDeleteTextures(1, &name_);
  if (frameBuffer_) glDeleteFramebuffers(1, &frameBuffer_);
}

Color32 Texture::pixel(int x, int y) const {
  if (!readable()) return {255, 255, 255, 255};
  return image_.at(std::clamp(x, 0, width_ - 1), std::clamp(y, 0, height_ - 1));
}

void Texture::setPixel(int x, int y, Color32 color) {
  if (readable() && x >= 0 && y >= 0 && x < width_ && y < height_) image_.at(x, y) = color;
}

void Texture::apply(int x, int y, int width, int height) {
  changes_++;
  Part& c = changed_;
  if (c.right <= c.left)
    c = {x, y, x + width, y + height};
  else
    c = {std::min(c.left, x), std::min(c.low, y), std::max(c.right, x + width), std::max(c.high, y + height)};
}

void Texture::setFilter(Filter filter) {
  if (filter != filter_) apply();
  reshaped_ = true;
  filter_ = filter;
}

void Texture::setWrap(Wrap wrap) {
  changes_++;
  reshaped_ = true;
  wrap_ = wrap;
}

unsigned Texture::name() {
  if (!Device::drawing()) return 0;
  if (generation_ != Device::generation()) {
    name_ = frameBuffer_ = 0;
    generation_ = Device::generation();
    reshaped_ = true;
  }
  bool fresh = !name_;
  if (fresh) glGenTextures(1, &name_);
  bool changed = changed_.right > changed_.left;
  if (fresh || changed || reshaped_) glBindTexture(GL_TEXTURE_2D, name_);
  if (reshaped_) setParameters();
  if (fresh || changed) upload(fresh);
  reshaped_ = false;
  changed_ = {};
  return name_;
}

void Texture::setParameters() {
  // Between two sizes only grounds that repeat show a difference worth its time.
  GLint reduced = wrap_ == Wrap::Repeat ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR_MIPMAP_NEAREST;
  GLint smooth = filter_ == Filter::Nearest ? GL_NEAREST : GL_LINEAR;
  GLint wrap = wrap_ == Wrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, filter_ == Filter::Reduced ? reduced : smooth);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, smooth);
  // Pictures that are pressed together in one direction only stay sharp in the other.
  if (filter_ == Filter::Reduced && epoxy_has_gl_extension("GL_EXT_texture_filter_anisotropic"))
    glTexParameterf(GL_TEXTURE_2D, GL_TEXTURE_MAX_ANISOTROPY_EXT, 8);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
}

void Texture::upload(bool fresh) {
  if (!image_.empty() && filter_ == Filter::Reduced) return uploadLevels(reducedImages(image_));
  if (fresh && (target_ || !image_.empty())) {
    const void* pixels = image_.empty() ? nullptr : image_.pixels.data();
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width_, height_, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
  } else if (!image_.empty()) {
    const Part& c = changed_;
    glPixelStorei(GL_UNPACK_ROW_LENGTH, width_);
    glTexSubImage2D(GL_TEXTURE_2D, 0, c.left, c.low, c.right - c.left, c.high - c.low, GL_RGBA, GL_UNSIGNED_BYTE,
                    &image_.at(c.left, c.low));
    glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
  }
}

void Texture::uploadLevels(const std::vector<Image>& levels) {
  for (size_t i = 0; i < levels.size(); i++)
    glTexImage2D(GL_TEXTURE_2D, GLint(i), GL_RGBA8, levels[i].width, levels[i].height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 levels[i].pixels.data());
}

unsigned Texture::frameBuffer() {
  if (!target_ || !name()) return 0;
  changes_++;
  if (!frameBuffer_) {
    glGenFramebuffers(1, &frameBuffer_);
    glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer_);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, name_, 0);
  }
  return frameBuffer_;
}

Image Texture::capture() {
  if (readable() || !name()) return image_;
  Image image(width_, height_);
  glBindTexture(GL_TEXTURE_2D, name_);
  glGetTexImage(GL_TEXTURE_2D, 0, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
  return image;
}

Texture* Texture::white() {
  static Ref<Texture>& texture = *new Ref<Texture>(make<Texture>(4, 4, Color32{255, 255, 255, 255}));
  return texture;
}

}  // namespace Tolvaran::Engine
