#pragma once
#include "core/prelude.h"

namespace Tolvaran::Engine {

struct Face;  // one font file, open

// Fonts tried in order: the first that has a character is taken. Kept for the whole run of the program.
class FontList {
 public:
  // Names of families, separated by commas. The game's usual fonts follow by themselves; unknown names are passed over.
  static const FontList* of(std::string_view names, bool bold = false);

  const std::vector<const Face*>& faces() const { return faces_; }
  const Face* faceFor(uint32_t character) const;

 private:
  std::vector<const Face*> faces_;
  mutable std::unordered_map<uint32_t, const Face*> chosen_;
};

}  // namespace Tolvaran::Engine
