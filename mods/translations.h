#pragma once
// What mods that are switched off may translate: words, and never the numbers by which the game goes.
#include "mods/mods_mgr.h"

namespace Tolvaran {

class LanguageDef;
class XmlText;
class XmlTexts;

// A language that a mod brings and the game itself doesn't have. Null if it is none of the mod's.
Ref<LanguageDef> languageOf(const ModData& mod, const Str& name);

// By which mod the player has chosen a language that the game itself doesn't have. Others that are off have no say.
struct LanguageChoice {
  static void note(const Str& language, const ModData& mod);
  static bool isKnown(const Str& language);          // earlier versions haven't noted it
  static const ModData* modOf(const Str& language);  // null if it is gone
};

// Fills the definitions that are found with the texts of a translation, but for those of another mod.
void translate(XmlTexts* file, const Str& flag, const std::function<DefBase*(const XmlText&)>& find);

// A mod's definition that takes the place of another one often says the same in many texts. They are translated with
// those of the other.
struct KeptTexts {
  static void follow(DefBase* def, DefBase* former);
  static void forget();  // once all settings are read
};

// Whether the place with this flag belongs to a mod that is switched off.
bool isOfModThatIsOff(const Str& flag);

// Whether a translated table differs from the game's own one only in what is there to be read. The first column of the
// game's tells the rows apart.
bool changesOnlyWords(const KTabObject& table);

}  // namespace Tolvaran
