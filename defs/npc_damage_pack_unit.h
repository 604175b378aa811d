#pragma once

namespace Tolvaran {

enum class g_emBodyPartKind;

// A wound that food, weapons, events or work may cause.
class NpcDamagePackUnit : public Object {
  GAME_CLASS(NpcDamagePackUnit, RECORD)
 public:
  XML("@PartKind") g_emBodyPartKind PartKind = {};  // any part of this kind, or else
  XML("@PartName") Str PartName;
  XML("@Name") Str Name;  // of the wound; empty: it ends well
  XML("@Rate") float Rate = 1;
  XML("@DescTags") Str DescTags;          // causes, between ","
  SAVED HIDDEN Str Mod;                   // whose script has made it
  SAVED HIDDEN Str Bearer;                // of the class whose script it was, if it was one's
  SAVED HIDDEN bool IsFormer = false;     // the mod has changed since
  UNSAVED HIDDEN bool isOfStart = false;  // and does so with each start of the game
};

}  // namespace Tolvaran
