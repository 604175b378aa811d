/*
 * Turns the names in layouts into colours, icons and stretched pictures. The tables of colours and
 * inks are shared by all skins. Skin::find() makes one skin for each name and settles its tint at
 * once, while pictures and ink are looked up at the first draw() or ink(). A colour must therefore
 * be set before the first find() that names it, and an ink before the skin's first use.
 */
#include "uikit/skin.h"

#include <charconv>

#include "engine/draw/pictures.h"
#include "uikit/look.h"

namespace Tolvaran::UI {
namespace {

std::unordered_map<std::string, Color32>& colors() {
  static std::unordered_map<std::string, Color32> all;
  return all;
}
std::unordered_map<std::string, Color32>& inks() {
  static std::unordered_map<std::string, Color32> all;
  return all;
}

std::optional<Color32> fromHex(std::string_view hex) {
  if (hex.starts_with('#')) hex.remove_prefix(1);
  if (hex.size() != 6 && hex.size() != 8) return {};
  uint32_t value = 0;
  auto end = hex.data() + hex.size();
  // The number must reach the end of the text, so "12345G" is no colour. Six digits get full
  // opacity: "#FF8000" becomes FF8000FF.
  if (std::from_chars(hex.data(), end, value, 16).ptr != end) return {};
  if (hex.size() == 6) value = value << 8 | 255;
  return Color32(uint8_t(value >> 24), uint8_t(value >> 16), uint8_t(value >> 8), uint8_t(value));
}

}  // namespace

Engine::Sprite* findIcon(std::string_view name) {
  if (name.empty() || name.find("://") != name.npos) return nullptr;
  if (name.starts_with("icon/")) name.remove_prefix(5);  // as definitions write it
  return Engine::Pictures::find("icon/" + std::string(name));
}

void Palette::set(const std::string& name, const std::string& hex) {
  if (auto color = fromHex(hex)) colors()[name] = *color;
}

std::optional<Color32> Palette::color(std::string_view nameOrHex) {
  if (nameOrHex.empty()) return {};
  // Names go first: one that also reads as hex gives the colour set for it.
  auto found = colors().find(std::string(nameOrHex));
  return found == colors().end() ? fromHex(nameOrHex) : found->second;
}

Color32 Look::inkOr(const std::optional<Color32>& own) const {
  if (own) return *own;
  return ink ? *ink : Palette::color("ink").value_or(Color32(0, 0, 0));
}

const Skin* Skin::find(std::string_view name) {
  static std::unordered_map<std::string, std::unique_ptr<Skin>> all;
  if (name.empty()) return nullptr;
  auto& skin = all[std::string(name)];
  if (!skin) {
    skin = std::make_unique<Skin>();
    skin->name_ = name;
    size_t colon = name.find(':');
    skin->base_ = name.substr(0, colon);
    if (colon != name.npos) skin->tint_ = Palette::color(name.substr(colon + 1));
  }
  return skin.get();
}

void Skin::setInk(const std::string& name, Color32 color) { inks()[name] = color; }

const std::optional<Color32>& Skin::ink() const {
  look();
  return ink_;
}

void Skin::look() const {
  // Marked before the search, so that a picture that isn't there is not looked for again at each
  // draw.
  if (std::exchange(looked_, true)) return;
  rest_.sprite = Engine::Pictures::find("skin/" + base_);
  on_.sprite = Engine::Pictures::find("skin/" + base_ + "_on");
  off_.sprite = Engine::Pictures::find("skin/" + base_ + "_off");
  filling_.sprite = Engine::Pictures::find("skin/" + base_ + "fill");
  if (auto found = inks().find(base_); found != inks().end()) ink_ = found->second;
}

void Skin::Picture::draw(Engine::Canvas& canvas, Vec2 size, Color32 tint, float amount) const {
  if (!sprite || amount <= 0) return;
  // The picture reaches beyond the element for its shadow; its pivot tells how far.
  float pixels = sprite->pixelsPerUnit(), beyond = sprite->pivot().x / pixels;
  // Only the element's own width shrinks with the amount, not the shadow. With 2 pixels per unit,
  // a pivot of 10 and a width of 100, half a bar starts at -5 and is 60 wide.
  Rect rect{-beyond, -beyond, size.x * amount + 2 * beyond, size.y + 2 * beyond};
  canvas.ninePart(*sprite, rect, tint, 1 / pixels);
}

void Skin::draw(Engine::Canvas& canvas, Vec2 size, int state, float amount) const {
  look();
  // State 5 is both chosen and disabled; it takes the "_on" picture if there is one.
  bool on = state == 1 || state == 3 || state == 5, off = state == 4 || state == 5;
  auto& picture = on && on_.sprite ? on_ : off && off_.sprite ? off_ : rest_;
  Color32 white(255, 255, 255, on && off && on_.sprite ? 140 : 255);  // it stays selected, but pale
  // With a filling, the frame stays whole and untinted, and tint and amount go to the filling
  // alone.
  if (filling_.sprite) {
    picture.draw(canvas, size, white);
    filling_.draw(canvas, size, tint_.value_or(white), amount);
  } else {
    picture.draw(canvas, size, tint_.value_or(white), amount);
  }
}

}  // namespace Tolvaran::UI
