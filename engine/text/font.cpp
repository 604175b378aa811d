/*
 * Turns lists of family names into open fonts and picks one of them for a character.
 * FontList::of() cuts the list into names, has fontconfig look for each through findFile() and
 * opens the file through openFace(). Lists and faces are kept and never freed, so pointers to them
 * stay valid and can serve as keys elsewhere.
 */
#include "engine/text/font.h"

#include <fontconfig/fontconfig.h>
#include <hb-ot.h>

#include "core/log/log.h"
#include "engine/text/face.h"

namespace Tolvaran::Engine {
namespace {

constexpr std::string_view usualFonts = "LXGW WenKai,Noto Sans CJK SC,Noto Sans,DejaVu Sans";

struct FontFile {
  std::string path;
  int index = 0;
  // From findFile() it says that the file itself is bold, in the keys of openFace() that bold was
  // asked for.
  bool bold = false;
  bool operator==(const FontFile&) const = default;
};

std::optional<FontFile> findFile(const std::string& family, bool bold) {
  std::optional<FontFile> file;
  FcPattern* wanted = FcPatternCreate();
  FcPatternAddString(wanted, FC_FAMILY, reinterpret_cast<const FcChar8*>(family.c_str()));
  FcPatternAddInteger(wanted, FC_WEIGHT, bold ? FC_WEIGHT_BOLD : FC_WEIGHT_REGULAR);
  FcConfigSubstitute(nullptr, wanted, FcMatchPattern);
  FcDefaultSubstitute(wanted);
  FcResult result;
  if (FcPattern* found = FcFontMatch(nullptr, wanted, &result)) {
    FcChar8 *path = nullptr, *name = nullptr;
    int index = 0, weight = FC_WEIGHT_REGULAR;
    FcPatternGetString(found, FC_FILE, 0, &path);
    FcPatternGetInteger(found, FC_INDEX, 0, &index);
    FcPatternGetInteger(found, FC_WEIGHT, 0, &weight);
    // A font that is not there is answered with another one.
    bool known = false;
    // A font can carry several family names, for instance in different languages; one that equals
    // the wanted name, whatever its case, is enough.
    for (int i = 0; !known && FcPatternGetString(found, FC_FAMILY, i, &name) == FcResultMatch; i++)
      known = strcasecmp(reinterpret_cast<const char*>(name), family.c_str()) == 0;
    // The path belongs to the pattern, so it is copied before that is destroyed. The lower half of
    // fontconfig's index is the number of the face in its file, the upper half can name an
    // instance of a variable font.
    if (known && path) file = {reinterpret_cast<const char*>(path), index & 0xffff, weight >= FC_WEIGHT_DEMIBOLD};
    FcPatternDestroy(found);
  }
  FcPatternDestroy(wanted);
  return file;
}

const Face* openFace(const FontFile& file, bool bold) {
  static FT_Library library = [] {
    FT_Library made = nullptr;
    FT_Init_FreeType(&made);
    return made;
  }();
  static auto& opened = *new std::vector<std::pair<FontFile, const Face*>>;
  FontFile key = file;
  // One file can thus be open twice, for regular and for bold, because the two may differ in
  // embolden.
  key.bold = bold;
  for (auto& [known, face] : opened)
    if (known == key) return face;

  auto face = std::make_unique<Face>();
  if (FT_New_Face(library, file.path.c_str(), file.index, &face->outlines)) return nullptr;
  hb_blob_t* blob = hb_blob_create_from_file(file.path.c_str());
  hb_face_t* shapes = hb_face_create(blob, unsigned(file.index));
  face->shaping = hb_font_create(shapes);
  hb_ot_font_set_funcs(face->shaping);
  face->unitsPerSize = float(hb_face_get_upem(shapes));
  // The HarfBuzz font keeps its face alive, and the face its blob, so these calls give up just our
  // own references.
  hb_face_destroy(shapes);
  hb_blob_destroy(blob);
  // With 1000 units, an ascender of 880 gives 0.88 and a descender of -120 gives 0.12, so both
  // parts count as positive.
  face->ascent = float(face->outlines->ascender) / face->unitsPerSize;
  face->descent = -float(face->outlines->descender) / face->unitsPerSize;
  face->embolden = bold && !file.bold;
  opened.emplace_back(key, face.get());
  return face.release();
}

}  // namespace

const FontList* FontList::of(std::string_view names, bool bold) {
  static auto& lists = *new std::unordered_map<std::string, FontList>;
  constexpr size_t LongestList = 200;  // the system looks for each of them
  names = names.substr(0, LongestList);
  std::string key = (bold ? "*" : "") + std::string(names);
  auto [entry, fresh] = lists.try_emplace(key);
  // The map may grow later, but references to its elements stay valid, so the pointer can be
  // handed out.
  FontList& list = entry->second;
  if (!fresh) return &list;

  std::string all = std::string(names) + "," + std::string(usualFonts);
  for (size_t start = 0; start < all.size();) {
    size_t end = std::min(all.find(',', start), all.size());
    size_t first = all.find_first_not_of(' ', start);
    // In "A, B" the second name begins after its blank. An empty piece, as in "A,,B", has no first
    // character before its end and is skipped.
    if (first < end) {
      auto file = findFile(all.substr(first, end - first), bold);
      const Face* face = file ? openFace(*file, bold) : nullptr;
      if (face && std::ranges::find(list.faces_, face) == list.faces_.end()) list.faces_.push_back(face);
    }
    start = end + 1;
  }
  if (list.faces_.empty()) KLog::Err("No font found: texts are not shown");
  return &list;
}

const Face* FontList::faceFor(uint32_t character) const {
  // A null for a character that no face has is kept too, so the search is not repeated. TextRun
  // then stays with the font in use or takes the first.
  auto [entry, fresh] = chosen_.try_emplace(character, nullptr);
  if (fresh) {
    for (const Face* face : faces_)
      if (!entry->second && face->has(character)) entry->second = face;
  }
  return entry->second;
}

}  // namespace Tolvaran::Engine
