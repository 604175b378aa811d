#pragma once
// Each need keeps an order on its own NPC, by which the job engine finds food, water and rest.
#include "defs/biome_def.h"
#include "npc/enums/need_type.h"
#include "npc/mind/need_base.h"

namespace Tolvaran {

// A need that falls as the country says.
class BiomeNeed : public NeedBase {
  GAME_CLASS(BiomeNeed)
 public:
  Ref<BiomeNeedData> NeedDef;

  BiomeNeed() = default;
  BiomeNeed(g_emNeedType type, Npc* npc);

 protected:
  float fall() const;  // of its level
  bool needsNothing() const;
  bool fighting() const;
  bool chases() const;  // an animal that doesn't fight back, at home
  void writeOrder(const Str& order, int level, bool onlyNew = false);
  // Gives up the work at hand, unless it serves this need. Whether there was such work.
  bool interruptFor(const Str& order, const Str& reason, bool inFights = false);
  void interruptFollowing(const Str& reason);
  bool isDoing(std::initializer_list<std::string_view> jobs) const;  // or a job derived from one of them
  void hurt();
  void post(int id);  // a message about it, if it is the player's
};

}  // namespace Tolvaran
