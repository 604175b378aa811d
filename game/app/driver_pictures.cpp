// Pictures of the screen, and films made of them.
#include "core/files/write_fence.h"
#include "engine/app/frame.h"
#include "engine/draw/device.h"
#include "engine/draw/image.h"
#include "game/app/driver.h"
#include "game/app/driving.h"
#include "ui/framework/film.h"

namespace Tolvaran {

namespace {

// The picture is taken by a task that waits for the end of a frame, while runUntil waits for its
// result. An empty optional means not yet taken, false that writing failed. The task shares
// ownership of it, so it stays valid even if the wait here ends by an exception.
Value shoot(const Value& file) {
  auto shot = std::make_shared<std::optional<bool>>();
  Engine::tasks().start([](std::string file, std::shared_ptr<std::optional<bool>> shot) -> Task<> {
    co_await EndOfFrame();
    FreeWriting anywhere;
    *shot = Engine::savePng(file, Engine::Device::capture());
  }(file.toText().str(), shot));
  runUntil("the picture", [&] { return shot->has_value(); });
  if (!**shot) throw std::runtime_error("the picture can't be written; start the program with --pictures");
  return {};
}

// Frames of a film, as small as it shows them
std::vector<Engine::Image>& frames() {
  // Never deleted, so no destructor runs at exit.
  static auto& all = *new std::vector<Engine::Image>;
  return all;
}

// Each pixel is the mean of a box of the image's pixels. Boxes meet without gap or overlap: from
// width 10 to 4, x = 1 covers columns 2 to 4, and x = 2 begins at 5. The image must be at least as
// large as the result, or a box may be empty and count 0.
Engine::Image reduced(const Engine::Image& image) {
  Engine::Image small(Film::Width, Film::Height);
  for (int y = 0; y < small.height; ++y)
    for (int x = 0; x < small.width; ++x) {
      const int left = x * image.width / small.width, right = (x + 1) * image.width / small.width;
      const int low = y * image.height / small.height, high = (y + 1) * image.height / small.height;
      int red = 0, green = 0, blue = 0, count = 0;
      for (int v = low; v < high; ++v)
        for (int u = left; u < right; ++u, ++count) {
          const Color32& pixel = image.at(u, v);
          red += pixel.r, green += pixel.g, blue += pixel.b;
        }
      small.at(x, y) = {uint8_t(red / count), uint8_t(green / count), uint8_t(blue / count), 255};
    }
  return small;
}

Value takeFrame(const Value&) {
  bool taken = false;
  Engine::tasks().start([](bool& taken) -> Task<> {
    co_await EndOfFrame();
    frames().push_back(reduced(Engine::Device::capture()));
    taken = true;
  }(taken));
  runUntil("the frame", [&] { return taken; });
  return {};
}

Value writeFilm(const Value& file) {
  // Leaves the list empty, so the next film starts afresh even if writing this one fails.
  const auto film = std::exchange(frames(), {});
  // Rounded down: frames that don't fill a last row are left out. With 4 columns, 10 frames give 2
  // rows.
  const int rows = int(film.size()) / Film::Columns;
  Engine::Image sheet(Film::Width * Film::Columns, Film::Height * rows);
  // Frames run left to right, and the first row gets the greatest y: with 4 columns and 3 rows,
  // frame 5 lands in column 1, from y = Height on.
  for (int i = 0; i < rows * Film::Columns; ++i)
    for (int y = 0; y < Film::Height; ++y)
      std::copy_n(&film[size_t(i)].at(0, y), Film::Width,
                  &sheet.at(i % Film::Columns * Film::Width, (rows - 1 - i / Film::Columns) * Film::Height + y));
  FreeWriting anywhere;
  if (!Engine::savePng(file.toText().str(), sheet)) throw std::runtime_error("the film can't be written");
  return {};
}

}  // namespace

void Driver::offerPictures() {
  offer("shot", shoot);
  offer("frame", takeFrame);
  offer("film", writeFilm);
}

}  // namespace Tolvaran
