/*
 * Keeps pictures in memory and brings them to the graphics card when name() is called. Until then,
 * writes and setters just note what has changed; name() then makes the GL textures anew or uploads
 * the written part. The pixels come from a kept image, from a load function that runs again at
 * each renewal, or, for a target, from what is drawn into it. Each noted change also counts in
 * revision(), by which users of a texture see that it differs.
 */
#include "engine/draw/texture.h"

#include <epoxy/gl.h>

#include "engine/draw/device.h"
#include "engine/draw/identity.h"

namespace Tolvaran::Engine {

Texture::Texture(Empty) : id_(nextIdentity()) {}

Texture::Texture(int width, int height, Color32 fill) : Texture(Image(std::max(width, 1), std::max(height, 1), fill)) {}

Texture::Texture(Image image, bool premultiplied) : Texture(Empty{}) {
  premultiplied_ = premultiplied;
  width_ = image.width;
  height_ = image.height;
  image_ = std::move(image);
}

Ref<Texture> Texture::ofSheet(int width, int height, std::function<std::vector<Image>()> load) {
  Ref<Texture> texture(new Texture(Empty{}));
  texture->width_ = width;
  texture->height_ = height;
  // Must give at least one image, as name() chooses among the textures made from them.
  texture->load_ = std::move(load);
  texture->premultiplied_ = true;
  texture->filter_ = Filter::Reduced;
  return texture;
}

Ref<Texture> Texture::target(int width, int height) {
  Ref<Texture> texture(new Texture(Empty{}));
  texture->width_ = std::max(width, 1);
  texture->height_ = std::max(height, 1);
  texture->target_ = texture->premultiplied_ = true;
  return texture;
}

Texture::~Texture() { forget(); }

void Texture::forget() {
  // Names from an earlier context are just forgotten: in the present one the same numbers may
  // belong to other textures.
  if (!names_.empty() && generation_ == Device::generation()) {
    glDeleteTextures(GLsizei(names_.size()), names_.data());
    if (frameBuffer_) glDeleteFramebuffers(1, &frameBuffer_);
  }
  names_.clear();
  frameBuffer_ = 0;
}

Color32 Texture::pixel(int x, int y) const {
  // Sheets and targets keep no pixels here and read as white.
  if (!readable()) return {255, 255, 255, 255};
  return image_.at(std::clamp(x, 0, width_ - 1), std::clamp(y, 0, height_ - 1));
}

void Texture::setPixel(int x, int y, Color32 color) {
  if (readable() && x >= 0 && y >= 0 && x < width_ && y < height_) image_.at(x, y) = color;
}

void Texture::setBytes(std::span<const uint8_t> pixels) {
  // The shorter of the two lengths counts; pixels beyond it stay as they were.
  for (size_t i = 0; i < std::min(pixels.size(), image_.pixels.size()); i++)
    image_.pixels[i] = {pixels[i], pixels[i], pixels[i], pixels[i]};
}

void Texture::apply(int x, int y, int width, int height) {
  changes_++;
  // Grows to one box around all parts written since the last name(): 0..4 and 10..12 become 0..12.
  // The part must lie inside the picture, since upload() reads the image at its corner.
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

int Texture::levelFor(float pixels) const {
  if (filter_ != Filter::Reduced || wrap_ == Wrap::Repeat || pixels <= 1) return 0;
  // Rounds the logarithm: 2.5 pixels give 1, 3 give 2. Before the first upload levels_ is 1, so
  // the result is 0.
  return std::clamp(int(std::log2(pixels) + 0.5f), 0, levels_ - 1);
}

unsigned Texture::name(int level) {
  if (!Device::drawing()) return 0;
  // reshaped_ starts as true, so the first call makes the texture.
  if (generation_ != Device::generation() || reshaped_)
    renew();
  else if (changed_.right > changed_.left)
    upload();
  changed_ = {};
  // A level beyond the last takes the smallest copy; a texture with a single name gives that one.
  return names_[std::min(size_t(level), names_.size() - 1)];
}

namespace {

// Graphics cards and the software renderer like this order of colours best.
void define(int level, int width, int height, const Color32* pixels) {
  glTexImage2D(GL_TEXTURE_2D, level, GL_RGBA, width, height, 0, GL_BGRA, GL_UNSIGNED_BYTE, nullptr);
  // Without pixels, as for a target, the storage is reserved but its content is undefined.
  if (pixels) glTexSubImage2D(GL_TEXTURE_2D, level, 0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
}

unsigned newName() {
  unsigned name = 0;
  glGenTextures(1, &name);
  return name;
}

}  // namespace

// Leaves the texture bound, which define() relies on. Mipmaps are used only by what repeats;
// otherwise each size is a texture with a single level.
void Texture::setParameters(unsigned name) const {
  bool repeats = wrap_ == Wrap::Repeat;
  GLint smooth = filter_ == Filter::Nearest ? GL_NEAREST : GL_LINEAR;
  glBindTexture(GL_TEXTURE_2D, name);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER,
                  filter_ == Filter::Reduced && repeats ? GL_LINEAR_MIPMAP_LINEAR : smooth);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, smooth);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE);
}

// After the first use, a change of filter or wrap, or for another context.
void Texture::renew() {
  reshaped_ = false;
  bool sameContext = generation_ == Device::generation();
  if (sameContext && target_ && !names_.empty()) return setParameters(names_[0]);  // what was drawn there stays
  // Empties names_, to which uploadLevels() appends. It must run before generation_ is set, since
  // it compares the old value to tell whether the names can be deleted.
  forget();
  generation_ = Device::generation();
  if (load_) return uploadLevels(load_());
  if (!image_.empty() && filter_ == Filter::Reduced) return uploadLevels(reducedImages(image_));
  names_ = {newName()};
  setParameters(names_[0]);
  define(0, width_, height_, image_.empty() ? nullptr : image_.pixels.data());
}

void Texture::upload() {
  if (image_.empty()) return;
  // The reduced copies come from the whole image, so a changed part means making them all again.
  if (filter_ == Filter::Reduced) return renew();
  const Part& c = changed_;
  glBindTexture(GL_TEXTURE_2D, names_[0]);
  // The rows of the part lie width_ pixels apart in memory, however narrow the part is. The
  // setting holds for all later uploads, so it is put back to 0.
  glPixelStorei(GL_UNPACK_ROW_LENGTH, width_);
  glTexSubImage2D(GL_TEXTURE_2D, 0, c.left, c.low, c.right - c.left, c.high - c.low, GL_RGBA, GL_UNSIGNED_BYTE,
                  &image_.at(c.left, c.low));
  glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
}

void Texture::uploadLevels(const std::vector<Image>& levels) {
  levels_ = int(levels.size());
  bool repeats = wrap_ == Wrap::Repeat;
  for (size_t i = 0; i < levels.size(); i++) {
    // What repeats gets one texture, whose levels are all defined while it stays bound; otherwise
    // each image becomes level 0 of its own texture.
    if (i == 0 || !repeats) {
      names_.push_back(newName());
      setParameters(names_.back());
    }
    define(repeats ? GLint(i) : 0, levels[i].width, levels[i].height, levels[i].pixels.data());
  }
}

unsigned Texture::frameBuffer() {
  if (!target_ || !name()) return 0;
  // Whoever asks is expected to draw, so each call counts as a change.
  changes_++;
  // A new frame buffer is left bound, an existing one is merely returned, so callers must bind it
  // themselves.
  if (!frameBuffer_) {
    glGenFramebuffers(1, &frameBuffer_);
    glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer_);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, names_[0], 0);
  }
  return frameBuffer_;
}

Image Texture::capture() {
  // A kept image is returned as it stands in memory, including writes not yet applied. Without a
  // graphics context a target gives an empty image.
  if (readable() || !name()) return image_;
  Image image(width_, height_);
  glBindTexture(GL_TEXTURE_2D, names_[0]);
  glGetTexImage(GL_TEXTURE_2D, 0, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
  return image;
}

Texture* Texture::white() {
  // Never freed, so the pointer stays valid until the program ends.
  static Ref<Texture>& texture = *new Ref<Texture>(make<Texture>(Image(4, 4, {255, 255, 255, 255}), true));
  return texture;
}

}  // namespace Tolvaran::Engine
