#pragma once
// Small means for the texts and bars that tell of things.
#include "assets/tf_mgr.h"
#include "core/text/format.h"

namespace Tolvaran {

class AreaBase;
class EsotericaData;
class EsotericaDef;
class ModifierBase;
class ModifierDef;
class ModifierPropertyData;
class ModifierSkillData;
class Npc;
class NpcPractice;
class PlantThing;
class RaceDef;
class ThingDef;
enum class g_emElementKind;
enum class g_emNpcSex;

// A text in the player's language, with its places filled.
template <class... A>
Str tr(const char* text, const A&... args) {
  if constexpr (sizeof...(A) == 0)
    return *text ? TFMgr::Get(text) : Str("");
  else
    return formatText(TFMgr::Get(text), args...);
}

inline float share(float value, float whole) { return whole > 0 ? value / whole : 0; }
inline const char* plusSign(bool wanted) { return wanted ? "+" : ""; }

Str onDark(const Str& text);            // colours meant for paper become ones that can be read on lacquer
Str onPaper(const Str& text);           // the reverse
Str withoutLastBreak(const Str& text);  // and without blank lines at the end
Str levelText(Npc& npc);                // how far somebody has come in cultivation
Str wayAheadTip(Npc& npc);              // what lies ahead, how soon at the present place
bool waitsForMethod(Npc& npc);          // its mod is off, and nobody knows the way on
Str paceToNextStage(Npc& npc);          // of meditation there, or what is in the way
Str bestDayOfYear(NpcPractice& practice, g_emElementKind kind = {});  // the next one; empty where seasons don't matter
Str changesBy(ModifierDef& effect, float scale);                      // figure by figure, each on a line
List<Str> changesOf(const List<Ref<ModifierPropertyData>>& properties, const Str& baseFive,
                    const List<Ref<ModifierSkillData>>& skills, float scale);
Str effectText(Npc& bearer, ModifierBase& effect);  // what it is, and what it changes
// What a secret art does for who learns it, with all figures of its modifier.
Str effectOfArt(const EsotericaDef& art, EsotericaData* data = nullptr, Npc* npc = nullptr);
Str moodBrought(const Str& mood);
Str nameOfThing(int id, const char* otherwise);
Str conditionText(Npc& npc);                   // dead or dying and for how long, asleep, senseless; empty if he is well
Str stillFreeText(const Str& item, int need);  // a line of its own, if not all that is in store can be used

struct FoundationAhead {
  Str time;  // of training; empty once it is laid
  Str tip;   // what the training brings, and what it is for
  bool onGround;
};
FoundationAhead foundationAhead(Npc& npc);

Str priorityText(int level);
Str plantState(PlantThing* plant);
Str growthText(PlantThing* plant);  // how far it is and what it will give, while there is something to wait for
Str cropText(ThingDef* plant, AreaBase* field = nullptr);  // what can be expected of it there, or in plain soil
Str cropText(PlantThing* plant);                           // and of one that stands somewhere
Str productsOf(RaceDef& race, g_emNpcSex sex = {});        // what such animals give while they are kept
Str lingShaText(PlantThing* plant);                        // what moves a spirit plant between good and evil

}  // namespace Tolvaran
