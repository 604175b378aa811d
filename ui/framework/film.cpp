/*
 * Cuts a sheet into frames and shows them in turn on a loader, 12 for each second given to step (8
 * × 1.5). The former film is stopped first, so frames and time begin anew.
 */
#include "ui/framework/film.h"

#include <filesystem>

#include "engine/draw/image.h"

namespace Tolvaran {

constexpr float FramesPerSecond = 8, Speed = 1.5f;

void Film::show(UI::Loader* screen, const std::string& name) {
  stop();
  screen_ = screen;
  auto image = Engine::loadPng(name + ".film.png");
  if (!image) return screen->set_icon("file://" + name + ".png");
  const int rows = image->height / Height;
  auto texture = make<Engine::Texture>(std::move(*image));
  for (int i = 0; i < rows * Columns; ++i) {
    // Rows count from the texture's bottom: with 3 rows, frame 7 lies at x 800, y 225.
    const Rect part{float(i % Columns * Width), float((rows - 1 - i / Columns) * Height), Width, Height};
    frames_.push_back(make<UI::Picture>(make<Engine::Sprite>(texture, part, Vec2{Width / 2.f, Height / 2.f}).get()));
  }
  step(0);
}

void Film::stop() {
  if (screen_) screen_->set_icon("");
  screen_ = nullptr;
  frames_.clear();
  time_ = 0;
}

void Film::step(float seconds) {
  if (frames_.empty()) return;
  time_ += seconds * Speed;
  screen_->set_texture(frames_[size_t(time_ * FramesPerSecond) % frames_.size()]);
}

}  // namespace Tolvaran
