// Draws all pictures of the game: draw_art FOLDER [NAME=VALUE ...] [SHEET ...], or all sheets but one: -SHEET
#include <png.h>

#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <map>
#include <memory>
#include <set>
#include <thread>

#include "options.h"
#include "sheet.h"

namespace fs = std::filesystem;
using namespace Art;

namespace {

// Draws the registered subjects and writes them as sheets. The main function reads the words of
// the command line, lets the subjects describe their sheets, draws the pictures on several
// threads, and then trims, packs and writes whole sheets, also in parallel. A Drawn carries one
// picture through these steps, from raw pixels to its place on the sheet. The maps of options and
// sources are shared without a lock, so they belong to the steps that run on a single thread.
std::map<std::string, std::string> options;
std::map<fs::path, std::string> sources;

}  // namespace

// An option that was not given reads as empty text. Asking also adds its name to the map, so this
// is a write.
std::string Art::option(const std::string& name) { return options[name]; }

std::string Art::readSource(const fs::path& path) {
  // A path is read once and then served from the map. Directories and files that cannot be opened
  // are remembered too, with empty text, and paths are compared as written.
  auto [found, isNew] = sources.try_emplace(path);
  if (isNew && !fs::is_directory(path)) {
    std::ifstream file(path);
    found->second.assign(std::istreambuf_iterator<char>(file), {});
  }
  return found->second;
}

namespace {

constexpr int WIDEST = 2048;

// Between pictures. Tiles keep their edges for some pixels more, or from afar seams would shine through.
int gapOf(const Sheet& sheet) { return sheet.seamless ? 8 : 2; }

// Sheet and picture are borrowed from the map in main, which must outlive this and keep its lists
// of pictures unchanged.
struct Drawn {
  const Sheet* sheet;
  const Picture* picture;
  int left = 0, top = 0, width = 0, height = 0;  // what is left of the drawing after trimming
  int x = 0, y = 0;                              // place on the sheet
  std::vector<uint32_t> pixels, mask;
};

// The FNV-1a hash, so a name gives the same seed in every run and on every machine. The cast
// matters because char may be signed.
uint32_t seedOf(const std::string& name) {
  uint32_t seed = 2166136261u;
  for (char c : name) seed = (seed ^ uint8_t(c)) * 16777619u;
  return seed;
}

// Threads take the next index from a shared counter, so each index is worked on once, in no fixed
// order. All threads are joined before the return, which keeps the captured references valid. The
// thread count may be reported as 0, hence the max.
void inParallel(size_t count, const std::function<void(size_t)>& work) {
  std::atomic<size_t> next = 0;
  std::vector<std::thread> threads;
  for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); i++) {
    threads.emplace_back([&] {
      for (size_t k = next++; k < count; k = next++) work(k);
    });
  }
  for (std::thread& thread : threads) thread.join();
}

std::vector<uint32_t> drawOnce(Drawn& drawn, bool mask) {
  const Picture& picture = *drawn.picture;
  // Pictures in one frame are drawn with the same numbers: the trunk alone is the trunk under the leaves.
  uint32_t seed = seedOf(picture.frame.empty() ? picture.name : picture.frame);
  Canvas canvas(picture.width, picture.height, drawn.sheet->density, seed, mask);
  picture.draw(canvas);
  // Cairo wants a flush before its pixels are read directly.
  cairo_surface_flush(canvas.surface());
  drawn.width = cairo_image_surface_get_width(canvas.surface());
  drawn.height = cairo_image_surface_get_height(canvas.surface());
  // The stride is in bytes and may be longer than a row, so rows are copied one by one without the
  // padding.
  int stride = cairo_image_surface_get_stride(canvas.surface()) / 4;
  auto* source = reinterpret_cast<const uint32_t*>(cairo_image_surface_get_data(canvas.surface()));
  std::vector<uint32_t> pixels;
  for (int y = 0; y < drawn.height; y++)
    pixels.insert(pixels.end(), source + y * stride, source + y * stride + drawn.width);
  if (canvas.isUsed() && std::ranges::all_of(pixels, [](uint32_t pixel) { return pixel == 0; })) {
    fprintf(stderr, "%s is drawn beside its canvas\n", picture.name.c_str());
    exit(1);
  }
  return pixels;
}

void draw(Drawn& drawn) {
  drawn.pixels = drawOnce(drawn, false);
  // The second pass starts from the same seed, so the random shapes fall in the same places as in
  // the colours.
  if (drawn.sheet->masked) drawn.mask = drawOnce(drawn, true);
}

// Starts inside out, so the first pixel sets all four sides. Right and bottom are one past the
// last pixel.
struct Edges {
  int left = 1 << 30, top = 1 << 30, right = 0, bottom = 0;
};

void widen(Edges& edges, const Drawn& drawn) {
  for (int y = 0; y < drawn.height; y++) {
    for (int x = 0; x < drawn.width; x++) {
      // Alpha of 0 to 2 out of 255 counts as empty.
      if (drawn.pixels[size_t(y) * drawn.width + x] >> 24 < 3) continue;
      edges.left = std::min(edges.left, x), edges.right = std::max(edges.right, x + 1);
      edges.top = std::min(edges.top, y), edges.bottom = std::max(edges.bottom, y + 1);
    }
  }
}

void cut(Drawn& drawn, Edges edges) {
  // If no pixel was found, one pixel stays, so that the picture keeps a size and a place.
  if (edges.right <= edges.left) edges = {0, 0, 1, 1};
  for (std::vector<uint32_t>* pixels : {&drawn.pixels, &drawn.mask}) {
    if (pixels->empty()) continue;
    std::vector<uint32_t> rest;
    for (int y = edges.top; y < edges.bottom; y++) {
      auto row = pixels->begin() + size_t(y) * drawn.width;
      rest.insert(rest.end(), row + edges.left, row + edges.right);
    }
    *pixels = std::move(rest);
  }
  // The old width is needed for finding rows above, so the new size is stored last.
  drawn.left = edges.left, drawn.top = edges.top;
  drawn.width = edges.right - edges.left, drawn.height = edges.bottom - edges.top;
}

void trim(std::vector<Drawn*>& pictures) {
  std::map<std::string, Edges> frames;
  auto frameOf = [](const Drawn* d) { return d->picture->frame.empty() ? d->picture->name : d->picture->frame; };
  // The edges of a frame must be known from all its pictures before the first is cut. They then
  // lose the same margins and still fit over each other.
  for (Drawn* d : pictures)
    if (d->picture->trimmed) widen(frames[frameOf(d)], *d);
  for (Drawn* d : pictures)
    if (d->picture->trimmed) cut(*d, frames[frameOf(d)]);
}

// Rows of pictures, the highest first. Gives the size of the sheet.
std::pair<int, int> pack(std::vector<Drawn*> pictures, int gap) {
  double area = 0;
  int widest = 0;
  for (const Drawn* p : pictures) {
    area += double(p->width + gap) * (p->height + gap);
    widest = std::max(widest, p->width);
  }
  // This sorts a copy, so the caller's order stays. Equal heights keep their order, which makes
  // the layout repeatable.
  std::stable_sort(pictures.begin(), pictures.end(), [](auto* a, auto* b) { return a->height > b->height; });
  // Aims at a nearly square sheet. For 100 pictures of 30 by 30 with a gap of 2, the area is
  // 102400, its root 320, and the limit 336 + 4 = 340, which takes ten to a row. A picture wider
  // than WIDEST still gets its room.
  int limit = std::max(widest + 2 * gap, std::min(WIDEST, int(std::sqrt(area) * 1.05) + 2 * gap));
  if (pictures.size() == 1) return {widest, pictures[0]->height};
  int x = gap, y = gap, row = 0, right = 0;
  for (Drawn* p : pictures) {
    if (x + p->width + gap > limit) x = gap, y += row + gap, row = 0;
    p->x = x, p->y = y;
    x += p->width + gap;
    row = std::max(row, p->height);
    right = std::max(right, x);
  }
  return {right, y + row + gap};
}

// From cairo's premultiplied 0xAARRGGBB to plain bytes r, g, b, a.
std::vector<uint32_t> plain(std::vector<uint32_t> pixels) {
  for (uint32_t& p : pixels) {
    uint32_t a = p >> 24, r = p >> 16 & 255, g = p >> 8 & 255, b = p & 255;
    // Takes the alpha out again, rounding to the nearest: alpha 128 and red 64 give (64 * 255 +
    // 64) / 128 = 128. Alpha 0 is left out as it would divide by zero.
    if (a && a < 255) r = (r * 255 + a / 2) / a, g = (g * 255 + a / 2) / a, b = (b * 255 + a / 2) / a;
    // Red goes into the lowest byte, which comes first in memory on a little-endian machine.
    p = a << 24 | std::min(b, 255u) << 16 | std::min(g, 255u) << 8 | std::min(r, 255u);
  }
  return pixels;
}

void writePng(const fs::path& path, int width, int height, int channels, const void* pixels) {
  FILE* file = fopen(path.c_str(), "wb");
  if (!file) {
    fprintf(stderr, "cannot write %s\n", path.c_str());
    exit(1);
  }
  png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
  png_infop info = png_create_info_struct(png);
  png_init_io(png, file);
  png_set_compression_level(png, 3);
  png_set_filter(png, 0, PNG_FILTER_SUB | PNG_FILTER_UP);
  png_set_IHDR(png, info, width, height, 8, channels == 1 ? PNG_COLOR_TYPE_GRAY : PNG_COLOR_TYPE_RGBA,
               PNG_INTERLACE_NONE, PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
  png_write_info(png, info);
  auto* bytes = static_cast<const uint8_t*>(pixels);
  for (int y = 0; y < height; y++) png_write_row(png, bytes + size_t(y) * width * channels);
  png_write_end(png, nullptr);
  png_destroy_write_struct(&png, &info);
  fclose(file);
}

std::vector<uint32_t> joined(const std::vector<Drawn*>& pictures, std::vector<uint32_t> Drawn::*layer, int width,
                             int height) {
  std::vector<uint32_t> sheet(size_t(width) * height);
  for (const Drawn* p : pictures) {
    // Neighbours on a seamless sheet each fill half of the gap of 8 with copies of their outermost
    // pixels.
    const int more = p->sheet->seamless ? gapOf(*p->sheet) / 2 : 0;
    for (int y = -more; y < p->height + more; y++)
      for (int x = -more; x < p->width + more; x++)
        sheet[size_t(p->y + y) * width + p->x + x] =
            (p->*layer)[size_t(std::clamp(y, 0, p->height - 1)) * p->width + std::clamp(x, 0, p->width - 1)];
  }
  return sheet;
}

void writeSheet(const Sheet& sheet, std::vector<Drawn>& all, const fs::path& folder) {
  std::vector<Drawn*> pictures;
  for (Drawn& d : all)
    if (d.sheet == &sheet) pictures.push_back(&d);
  trim(pictures);
  auto [width, height] = pack(pictures, gapOf(sheet));
  writePng(folder / (sheet.name + ".png"), width, height, 4,
           plain(joined(pictures, &Drawn::pixels, width, height)).data());
  if (sheet.masked) {
    std::vector<uint8_t> white;
    for (uint32_t p : joined(pictures, &Drawn::mask, width, height)) white.push_back(p & 255);
    writePng(folder / (sheet.name + "_mask.png"), width, height, 1, white.data());
  }
  std::ofstream list(folder / (sheet.name + ".txt"));
  list << "name\tx\ty\twidth\theight\tpivot x\tpivot y (from the top)\tpixels for each map cell or interface unit"
          "\tleft\ttop\tright\tbottom border\n";
  auto write = [&](const std::string& name, const Drawn& drawn) {
    const Picture& picture = *drawn.picture;
    double d = sheet.density;
    list << name;
    for (int value : {drawn.x, drawn.y, drawn.width, drawn.height}) list << '\t' << value;
    // Brings the pivot from units to pixels of the trimmed picture: at density 2, with 10 pixels
    // cut at the left, 42 becomes 84 - 10 = 74.
    for (double value : {picture.pivot.x * d - drawn.left, picture.pivot.y * d - drawn.top, sheet.unit * d})
      list << '\t' << value;
    for (double value : {picture.border.left, picture.border.top, picture.border.right, picture.border.bottom})
      list << '\t' << value * d;
    list << '\n';
  };
  for (const Drawn* drawn : pictures) {
    write(drawn->picture->name, *drawn);
    // An alias gets a line of its own that points to the same pixels.
    for (const auto& [name, of] : sheet.aliases)
      if (of == drawn->picture->name) write(name, *drawn);
  }
}

// Tells the build which files the pictures were made from.
void writeSources(const fs::path& path, const std::string& target) {
  std::ofstream list(path);
  list << target << ':';
  // Files that were looked for but do not exist are left out, since a build would stop at a
  // missing one.
  for (const auto& [source, text] : sources)
    if (fs::exists(source)) list << " \\\n  " << source.string();
  list << '\n';
}

}  // namespace

int main(int count, char** words) {
  if (count < 2) {
    fprintf(stderr, "usage: draw_art FOLDER [NAME=VALUE ...] [SHEET ...]\n");
    return 2;
  }
  fs::path folder = words[1];
  fs::create_directories(folder);
  std::set<std::string> wanted, unwanted;
  for (int i = 2; i < count; i++) {
    std::string word = words[i];
    if (size_t equals = word.find('='); equals != word.npos)
      options[word.substr(0, equals)] = word.substr(equals + 1);
    else
      word.starts_with('-') ? unwanted.insert(word.substr(1)) : wanted.insert(word);
  }

  std::map<std::string, Sheet> sheets;
  for (const Subject::Entry& entry : Subject::all()) {
    // An unwanted sheet stays out even if it is also wanted. With no wanted names, the rest are
    // taken.
    if (unwanted.contains(entry.sheet) || (!wanted.empty() && !wanted.contains(entry.sheet))) continue;
    Sheet& sheet = sheets[entry.sheet];
    sheet.name = entry.sheet;
    entry.describe(sheet);
  }

  std::vector<Drawn> drawn;
  std::set<std::string> names;
  for (const auto& [name, sheet] : sheets) {
    for (const Picture& picture : sheet.pictures) {
      if (!names.insert(picture.name).second) {
        fprintf(stderr, "two pictures have the name %s\n", picture.name.c_str());
        return 1;
      }
      drawn.push_back({&sheet, &picture, 0, 0, 0, 0, 0, 0, {}, {}});
    }
  }
  // Drawing must be finished for all pictures before sheets are written, as trimming compares the
  // pictures of a frame.
  inParallel(drawn.size(), [&](size_t i) { draw(drawn[i]); });
  std::vector<const Sheet*> order;
  for (const auto& [name, sheet] : sheets) order.push_back(&sheet);
  inParallel(order.size(), [&](size_t i) { writeSheet(*order[i], drawn, folder); });

  if (!option("depfile").empty()) writeSources(option("depfile"), option("target"));
  printf("%zu pictures on %zu sheets\n", drawn.size(), sheets.size());
}
