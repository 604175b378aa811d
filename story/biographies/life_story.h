#pragma once
// The tables of Settings/NpcBiography, and the lives that are drawn from them.
#include "defs/def_base.h"
#include "story/biographies/npc_biography_data.h"
#include "story/enums/npc_biography_kind.h"

namespace Tolvaran {

// Something that may happen in a life.
class NpcBiographyDef : public DefBase {
  GAME_CLASS(NpcBiographyDef)
 public:
  int id = 0;
  int type = 0;
  NpcBiographyKind kind = {};
  int rate = 0;
  Str times;  // "30|200": days
  Str content;
  int flagid = 0;  // of survivors: how far they have come, 1 to 4
};

// What may stand for a key in such an event.
class NpcBiographyTxtDef : public DefBase {
  GAME_CLASS(NpcBiographyTxtDef)
 public:
  int id = 0;
  int type = 0;
  Str key;
  List<Str> values;  // the last is never drawn
};

class LifeStory : public Object {
  GAME_CLASS(LifeStory)
 public:
  static void InitConfig();
  // The same seed gives the same life.
  static List<Ref<BiographyDescription>> draw(BiographyType type, int flagid, int seed, int firstDay);

 private:
  static NpcBiographyDef* RandomNpcBiography(BiographyType type, NpcBiographyKind kind, int flagid);
  static Ref<BiographyDescription> GetEvent(NpcBiographyDef* def);

  static inline List<Ref<NpcBiographyDef>> events_;
  static inline List<Ref<NpcBiographyTxtDef>> words_;
};

}  // namespace Tolvaran
