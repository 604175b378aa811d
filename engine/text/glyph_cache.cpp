/*
 * Draws letters with FreeType when they are first asked for and packs them into texture pages.
 * get() rounds the wishes to a Key, draw() prepares the outline and turns it into pixels, and
 * store() copies these to the newest page. Pictures point to pages without owning them, so both
 * are cleared together. A returned reference holds until a later get() clears the cache.
 */
#include "engine/text/glyph_cache.h"

#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

namespace Tolvaran::Engine {
namespace {

constexpr int pageSize = 1024, steps = 4;  // sizes are told apart by quarters of a pixel

// Bold needs no field, since openFace() makes a Face of its own for it.
struct Key {
  const Face* face;
  uint32_t glyph;
  uint16_t size, outline;
  bool italic;
  bool operator==(const Key&) const = default;
};
struct KeyHash {
  size_t operator()(const Key& k) const {
    size_t h = reinterpret_cast<size_t>(k.face) ^ k.glyph * 0x9e3779b97f4a7c15ull;
    return h ^ (size_t(k.size) << 20 | size_t(k.outline) << 8 | size_t(k.italic)) * 0xc2b2ae3d27d4eb4full;
  }
};

struct Page {
  Ref<Texture> texture;
  int x = 1, y = 1, rowHeight = 0;

  // Fills the page in rows and leaves a free pixel between pictures. At x 1004 a width of 20 would
  // need 1025 pixels, so a new row begins. False means that the page is full; x moves on later, in
  // store().
  bool place(int width, int height) {
    if (x + width + 1 > pageSize) {
      x = 1;
      y += rowHeight + 1;
      rowHeight = 0;
    }
    rowHeight = std::max(rowHeight, height);
    return y + height + 1 <= pageSize;
  }
};

struct Cache {
  std::unordered_map<Key, GlyphCache::Picture, KeyHash> pictures;
  std::vector<Page> pages;
  FT_Stroker stroker = nullptr;
};

GlyphCache::Picture store(Cache& cache, const FT_BitmapGlyph glyph) {
  const FT_Bitmap& bitmap = glyph->bitmap;
  int width = int(bitmap.width), height = int(bitmap.rows);
  // At most 1022 pixels fit between the borders, so after this check a new page has room for the
  // picture.
  if (width == 0 || height == 0 || width > pageSize - 2 || height > pageSize - 2) return {};
  if (cache.pages.empty() || !cache.pages.back().place(width, height)) {
    cache.pages.push_back({make<Texture>(Image(pageSize, pageSize), true)});
    cache.pages.back().place(width, height);
  }
  Page& page = cache.pages.back();
  for (int y = 0; y < height; y++)
    for (int x = 0; x < width; x++) {
      uint8_t cover = bitmap.buffer[y * bitmap.pitch + x];
      // FreeType's rows run from the top down, those of the page from the bottom up. Coverage in
      // all four channels is white with premultiplied alpha.
      page.texture->image().at(page.x + x, page.y + height - 1 - y) = {cover, cover, cover, cover};
    }
  page.texture->apply(page.x, page.y, width, height);
  GlyphCache::Picture picture{page.texture, page.x, page.y, width, height, glyph->left, glyph->top};
  page.x += width + 1;
  return picture;
}

GlyphCache::Picture draw(Cache& cache, const Key& key) {
  FT_Face face = key.face->outlines;
  // FreeType counts in 64ths: 17 pixels are 68 quarters, and 68 * 64 / 4 = 1088. All sizes share
  // one FT_Face, so the size is set before each load.
  FT_Set_Char_Size(face, 0, key.size * 64 / steps, 0, 0);
  if (FT_Load_Glyph(face, key.glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP)) return {};
  FT_Outline& outline = face->glyph->outline;
  if (key.face->embolden) {
    FT_Pos strength = key.size * 64 / steps / 26;
    FT_Outline_Embolden(&outline, strength);
    // Emboldening grows the letter to the right and upwards; moving it back by half centres it
    // again.
    FT_Outline_Translate(&outline, -strength / 2, -strength / 2);
  }
  if (key.italic) {
    // 0x3800 of 0x10000 is about 0.22, so a point 16 pixels above the base line moves 3.5 to the
    // right.
    FT_Matrix lean{0x10000, 0x3800, 0, 0x10000};
    FT_Outline_Transform(&outline, &lean);
  }

  FT_Glyph glyph = nullptr;
  if (FT_Get_Glyph(face->glyph, &glyph)) return {};
  if (key.outline) {
    if (!cache.stroker) FT_Stroker_New(face->glyph->library, &cache.stroker);
    FT_Stroker_Set(cache.stroker, key.outline * 64 / steps, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    // The outer border alone is kept, and it replaces the plain glyph, which is freed.
    FT_Glyph_StrokeBorder(&glyph, cache.stroker, false, /*destroy=*/true);
  }
  GlyphCache::Picture picture;
  if (!FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true))
    picture = store(cache, reinterpret_cast<FT_BitmapGlyph>(glyph));
  // The conversion puts the bitmap in place of the glyph, or leaves the glyph when it fails, so
  // one release fits both cases.
  FT_Done_Glyph(glyph);
  return picture;
}

}  // namespace

const GlyphCache::Picture& GlyphCache::get(const Face& face, uint32_t glyph, const Look& look) {
  static auto& cache = *new Cache;
  auto quarters = [](float v) { return uint16_t(std::clamp(std::lround(v * steps), 0l, 4000l)); };
  // Sizes of 17 and 17.1 both become 68 and share a picture. The smallest size is one pixel, the
  // largest 1000.
  Key key{&face, glyph, std::max<uint16_t>(quarters(look.size), steps), quarters(look.outline), look.italic};
  constexpr size_t MostPages = 128;  // half a gigabyte
  if (cache.pages.size() >= MostPages) {
    cache.pictures.clear();
    cache.pages.clear();  // they end with the step, when the frame that shows them has been drawn
  }
  auto known = cache.pictures.find(key);
  // Drawing can fail, as when a script has used up the time: then the next frame tries again.
  if (known == cache.pictures.end()) known = cache.pictures.emplace(key, draw(cache, key)).first;
  return known->second;
}

}  // namespace Tolvaran::Engine
