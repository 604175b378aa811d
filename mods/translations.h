#pragma once
// What mods that are switched off may translate: words, and never the numbers by which the game goes.
#include "mods/mods_mgr.h"

namespace Tolvaran {

class LanguageDef;
class XmlText;

// A language that a mod brings and the game itself doesn't have. Null if it is none of the mod's.
Ref<LanguageDef> languageOf(const ModData& mod, const Str& name);

// Fills a definition with the texts of a translation, unless it is that of another mod.
void translate(DefBase* def, XmlText* texts, const Str& flag);

// Whether the place with this flag belongs to a mod that is switched off.
bool isOfModThatIsOff(const Str& flag);

// Whether the numbers of a translated table are those of the game's own one. Its first column tells the rows apart.
bool hasNumbersOfGame(const KTabObject& table);

}  // namespace Tolvaran
