/*
 * Finds pictures by name on sheets and makes sprites and textures of them when they are asked for.
 * open fills one shared library with an entry for each row of the lists, prepare may start
 * decoding sheets on other threads, and find makes the sprite and the texture of its sheet at the
 * first request. get falls back to a plate with a character. Names become lower case with forward
 * slashes before they are looked up, and a listed name goes before a loose file.
 */
#include "engine/draw/pictures.h"

#include <filesystem>
#include <future>

#include "core/files/listing.h"
#include "core/files/tab_table.h"
#include "core/files/there.h"
#include "core/log/log.h"
#include "core/text/unicode.h"
#include "engine/assets/loose_assets.h"
#include "engine/draw/device.h"
#include "engine/draw/plate.h"

namespace Tolvaran::Engine {
namespace {

struct Sheet {
  std::string name, file;
  std::shared_ptr<std::future<std::vector<Image>>> decoding;  // by another thread
  Ref<Texture> texture, mask;
};

struct Entry {
  // Points into Library::sheets, whose unique_ptrs keep the sheet in place while the vector grows.
  Sheet* sheet = nullptr;
  Rect rect;  // from the top, as in the list
  Vec2 pivot;
  float pixelsPerUnit = 100;
  Border border;
  Ref<Sprite> sprite;
};

struct Library {
  std::vector<std::unique_ptr<Sheet>> sheets;
  std::unordered_map<std::string, Entry> entries;
  std::unordered_map<std::string, Ref<Sprite>> plates, missing;
  std::function<std::string(std::string_view)> captionOf;
};

Library& library() {
  // Never destroyed, so that nothing in it is released while the program's other statics are being
  // taken down.
  static auto& one = *new Library;
  return one;
}

std::string lower(std::string_view name) {
  std::string text = lowerCase(name);
  std::ranges::replace(text, '\\', '/');
  return text;
}

// Also runs on the threads that prepare starts, so it must keep away from the library. Colours are
// multiplied by alpha before the image is reduced, so that hidden colours of transparent pixels
// don't bleed into the smaller ones. Empty when the file can't be loaded.
std::vector<Image> decode(const std::string& path) {
  std::optional<Image> image = loadPng(path);
  if (!image) return {};
  image->premultiply();
  return reducedImages(std::move(*image));
}

// Columns: name, place on the sheet, pivot from the upper left corner, pixels for each unit, borders.
void readList(const std::string& path, Sheet& sheet) {
  std::optional<KTabObject> list = KTabReader::Open(path, true);
  for (int row = 2; list && row <= list->Row(); row++) {
    int column = 2;
    // Each call moves on by a column, so the order of the pointers below is that of columns 2 to
    // 12.
    auto number = [&] { return list->GetValue(row, column++, 0.f); };
    Entry entry{&sheet};
    for (float* value :
         {&entry.rect.x, &entry.rect.y, &entry.rect.width, &entry.rect.height, &entry.pivot.x, &entry.pivot.y,
          &entry.pixelsPerUnit, &entry.border.left, &entry.border.top, &entry.border.right, &entry.border.bottom})
      *value = number();
    entry.pixelsPerUnit = std::max(entry.pixelsPerUnit, 1.f);
    // If a name comes up twice, the later row wins, also across sheets.
    library().entries[lower(list->GetValue(row, 1, std::string()))] = std::move(entry);
  }
}

// The file is only read when something is drawn; one that turns out to be damaged shows its pictures in red.
Ref<Texture> textureOf(const std::string& file, std::shared_ptr<std::future<std::vector<Image>>> decoding = {}) {
  // Only the size is read now, which is enough to check and place sprites.
  auto [width, height] = pngSize(file).value_or(std::pair(1, 1));
  return Texture::ofSheet(width, height, [file, decoding] {
    // A future gives its result once. After that valid() is false, and the file is decoded again
    // if the texture asks another time.
    std::vector<Image> levels = decoding && decoding->valid() ? decoding->get() : decode(file);
    if (!levels.empty()) return levels;
    KLog::Err("Damaged sheet of pictures: {0}", file);
    return std::vector<Image>{Image(1, 1, {255, 0, 0, 255})};
  });
}

Sprite* spriteOf(const std::string& name, Entry& entry) {
  if (entry.sprite) return entry.sprite;
  Ref<Texture>& texture = entry.sheet->texture;
  if (!texture) texture = textureOf(entry.sheet->file, entry.sheet->decoding);
  const Rect& r = entry.rect;
  // A list that does not belong to its sheet.
  if (r.right() > float(texture->width()) || r.bottom() > float(texture->height())) return nullptr;
  // The list measures from the top, textures from below. On a sheet 256 high, a picture at y = 10
  // with height 20 begins at 256 - 30 = 226, and a pivot 5 from its top is 15 from its bottom.
  Rect fromBelow{r.x, float(texture->height()) - r.bottom(), r.width, r.height};
  entry.sprite = make<Sprite>(texture, fromBelow, Vec2{entry.pivot.x, r.height - entry.pivot.y}, entry.pixelsPerUnit,
                              entry.border);
  entry.sprite->name = name;
  return entry.sprite;
}

// The image decoded by another thread is used only for an opaque picture that fills its sheet, as grounds do.
std::optional<Image> pixelsOf(const Sheet& sheet, const Rect& wanted) {
  // The decoded image is already multiplied by alpha, which changes nothing only where alpha is
  // 255; other pictures are loaded again for their plain colours. Taking the result uses up the
  // future, even if the image then turns out not to be opaque.
  if (sheet.decoding && sheet.decoding->valid() &&
      pngSize(sheet.file) == std::pair(int(wanted.width), int(wanted.height)))
    if (std::vector<Image> levels = sheet.decoding->get();
        !levels.empty() && std::ranges::all_of(levels[0].pixels, [](Color32 p) { return p.a == 255; }))
      return std::move(levels[0]);
  return loadPng(sheet.file);
}

Sprite* loose(std::string_view name) {
  return LooseAssets::picture && LooseAssets::namesAFile(name) ? LooseAssets::picture(name) : nullptr;
}

}  // namespace

void Pictures::open(const std::string& folder) {
  namespace fs = std::filesystem;
  for (const fs::directory_entry& file : entriesIn(folder)) {
    if (file.path().extension() != ".txt") continue;
    auto sheet = std::make_unique<Sheet>();
    sheet->name = file.path().stem();
    sheet->file = fs::path(file.path()).replace_extension(".png").string();
    if (!isThere(sheet->file)) continue;
    // The entries keep the sheet's address, which stays the same when the unique_ptr moves into
    // the library below.
    readList(file.path().string(), *sheet);
    library().sheets.push_back(std::move(sheet));
  }
}

void Pictures::prepare(std::initializer_list<std::string_view> names) {
  if (!Device::drawing()) return;
  for (auto& sheet : library().sheets)
    if (std::ranges::find(names, sheet->name) != names.end() && !sheet->texture && !sheet->decoding)
      sheet->decoding =
          std::make_shared<std::future<std::vector<Image>>>(std::async(std::launch::async, decode, sheet->file));
}

// Drops the captions too, so setCaptions is needed again afterwards. Sprites that only the library
// held are gone, and letting go of the last reference to a running decoding waits for its thread.
void Pictures::close() { library() = {}; }

bool Pictures::exists(std::string_view name) { return library().entries.contains(lower(name)) || loose(name); }

Sprite* Pictures::find(std::string_view name) {
  std::string key = lower(name);
  auto entry = library().entries.find(key);
  // A listed picture whose place does not fit its sheet gives null; no loose file is tried for it.
  return entry == library().entries.end() ? loose(name) : spriteOf(key, entry->second);
}

Sprite* Pictures::get(std::string_view name) {
  if (Sprite* sprite = find(name)) return sprite;
  // The plate is kept under the lower-case name, so the warning and the caption come once for each
  // name. find still goes first every time, so a picture that turns up later replaces the plate.
  auto [entry, fresh] = library().missing.try_emplace(lower(name));
  if (fresh) {
    KLog::Warn("Missing picture: {0}", name);
    std::string caption = library().captionOf ? library().captionOf(name) : "";
    // The part after the last slash: "icons/Sword" gives "Sword". Without a slash, npos + 1 is 0
    // and the whole name stays.
    if (caption.empty()) caption = name.substr(name.find_last_of("/\\") + 1);
    entry->second = plate(caption);
  }
  return entry->second;
}

Ref<Texture> Pictures::texture(std::string_view name) {
  auto found = library().entries.find(lower(name));
  if (found == library().entries.end()) return {};
  const Entry& entry = found->second;
  std::optional<Image> sheet = pixelsOf(*entry.sheet, entry.rect);
  int left = int(entry.rect.x), width = int(entry.rect.width), height = int(entry.rect.height);
  // -1 stands for a sheet that could not be loaded, so that the check below covers it before the
  // sheet is used.
  int low = sheet ? sheet->height - int(entry.rect.bottom()) : -1;
  if (low < 0 || left + width > sheet->width) return {};
  Image image(width, height);
  for (int y = 0; y < height; y++) std::copy_n(&sheet->at(left, low + y), width, &image.at(0, y));
  auto texture = make<Texture>(std::move(image));
  texture->setWrap(Wrap::Repeat);
  texture->setFilter(Filter::Reduced);
  return texture;
}

Texture* Pictures::maskOf(std::string_view name) {
  auto found = library().entries.find(lower(name));
  if (found == library().entries.end()) return nullptr;
  Sheet& sheet = *found->second.sheet;
  std::string file = sheet.file;
  // Goes in before the four characters of ".png": "ground.png" becomes "ground_mask.png".
  file.insert(file.size() - 4, "_mask");
  if (!sheet.mask && isThere(file)) sheet.mask = textureOf(file);
  return sheet.mask;
}

std::string Pictures::sheetOf(std::string_view name) {
  auto entry = library().entries.find(lower(name));
  return entry == library().entries.end() ? "" : entry->second.sheet->name;
}

std::vector<std::string> Pictures::names(std::string_view start) {
  std::vector<std::string> found;
  for (const auto& [name, entry] : library().entries)
    if (name.starts_with(lower(start))) found.push_back(name);
  // The map has no order of its own, so sorting makes the result the same each time.
  std::ranges::sort(found);
  return found;
}

Sprite* Pictures::plate(std::string_view text) {
  // Texts with the same first character share one plate, whatever follows.
  std::string character(firstChars(text, 1));
  Ref<Sprite>& sprite = library().plates[character];
  if (!sprite) sprite = make<Sprite>(make<Texture>(drawPlate(character)));
  return sprite;
}

void Pictures::setCaptions(std::function<std::string(std::string_view)> captionOf) {
  library().captionOf = std::move(captionOf);
}

}  // namespace Tolvaran::Engine
