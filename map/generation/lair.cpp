// The lair of a great beast that sleeps in a corner of the new map, among boxes, behind a broken ring of trees.
#include "defs/enums/plant_kind.h"
#include "defs/enums/terrain_type.h"
#include "defs/enums/thing_type.h"
#include "defs/terrain_def.h"
#include "defs/thing_def.h"
#include "fight/fight_body.h"
#include "game/game_time.h"
#include "game/runtime_var.h"
#include "game/world_debug_value.h"
#include "map/areas/area_guard.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_warning.h"
#include "map/generation/lair_script.h"
#include "map/generation/map_sketch.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "npc/npc_steps.h"
#include "npc/population/npc_mgr.h"
#include "story/events/event_ids.h"
#include "story/messages/message_ids.h"
#include "things/plants/plant_thing.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"
#include "work/jobs/long_sleep_jobs.h"
#include "work/jobs/new_job.h"

namespace Tolvaran {

namespace {

// Builds the whole lair in its constructor, in an order that matters. choose sets the rectangle,
// and clear sorts its inner cells into free_ and low_, from which pick deals out places. The boxes
// come before the beasts, because the script of each beast carries the ids gathered in boxes_. The
// first beast also creates the guard area and the warning, and ring plants the trees last. Below
// the class, lairScript writes that script and isLairScript recognises it.
class Lair {
 public:
  explicit Lair(MapSketch& sketch) : map_(sketch.map), side_(sketch.side) {
    choose(sketch.homeCentre);
    clear();
    for (const char* box : {"Box_Corpse", "Box_Cargo"}) {
      for (int i = World::RandomRange(3, 5); i > 0; --i)
        if (int key = pick(true); key >= 0) {
          ThingMgr::Instance->AddPlantThing(key, box, map_);
          // A box counts for the script only if a thing really stands on the cell afterwards.
          if (Thing* placed = plantAt(key)) boxes_ += (boxes_.empty() ? "" : ",") + std::to_string(placed->ID);
        }
    }
    // A setting of 0 or less still gives one beast.
    int beasts = std::max(RuntimeVar::get_Var()->BornYaoShouN, 1);
    for (int i = 0; i < beasts; ++i) addBeast();
    ring();
  }

 private:
  int at(int x, int y) const { return GridMgr::Inst->P2Key(x, y); }
  template <class F>
  static void each(int x0, int x1, int y0, int y1, F&& act) {
    for (int x = x0; x <= x1; ++x)
      for (int y = y0; y <= y1; ++y) act(x, y);
  }
  Thing* plantAt(int key) const { return map_->Things->GetThingAtGrid(key, g_emThingType::Plant); }
  void uproot(int key) const {
    if (Thing* plant = plantAt(key)) ThingMgr::Instance->RemoveThing(plant);
  }

  // A corner other than that where the game begins.
  void choose(int home) {
    int bx, by;
    GridMgr::Inst->Key2P(home, bx, by);
    int a = World::RandomRange(1, 3), b = World::RandomRange(1, 3), size = side_ / 6;
    // Bit 0 stands for right and bit 1 for top, so the corners are 0 to 3.
    int homeCorner = (bx > side_ / 2) + 2 * (by > side_ / 2), corner = World::RandomRange(0, 2);
    // Flipping both bits leads to the corner diagonally opposite: 1, bottom right, becomes 2, top
    // left.
    if (corner == homeCorner) corner ^= 3;
    bool right = corner & 1, top = corner & 2;
    // With a side of 192 and a = 1, size is 32: on the right the lair spans 159 to 191, on the
    // left 2 to 33.
    x0_ = right ? side_ - a - size : a + 1;
    x1_ = right ? side_ - a : a + size;
    y0_ = top ? side_ - b - size : b + 1;
    y1_ = y0_ + size;
  }

  void clear() {
    TerrainData& terrain = *map_->Terrain;
    int surely = 5;  // trees and rocks that go at any rate
    each(x0_ + 1, x1_ - 2, y0_ + 1, y1_ - 2, [&](int x, int y) {
      int key = at(x, y);
      // A cell with an item enters neither list, so nothing is placed on it.
      if (map_->Things->GetThingAtGrid(key, g_emThingType::Item)) return;
      Thing* plant = plantAt(key);
      if (!plant) {
        // The cell is about to count as free for a box or a beast, so deep water turns shallow.
        if (terrain.GetTerrain(key)->CheckVaild(g_emTerrainType::DepthWater)) terrain.SetTerrain(key, "ShallowWater");
        free_.push_back(key);
        return;
      }
      if (!isSolid(plant->def->Plant->Kind)) return low_.push_back(key);
      // The first five solid plants go; after that each goes with a chance of 60%. The cell of one
      // that stays enters neither list.
      if (surely < 1 && !World::RandomRate(0.6f)) return;
      uproot(key);
      free_.push_back(key);
      --surely;
    });
  }

  // The next free cell, or any; -1: none is left.
  int pick(bool next) {
    // Cells with low plants serve only once the free ones are used up.
    std::vector<int>& cells = free_.empty() ? low_ : free_;
    if (cells.empty()) return -1;
    int last = int(cells.size()) - 1, i = next || last == 0 ? 0 : World::RandomRange(0, last), key = cells[i];
    // A cell is dealt out once. Boxes count as plants, so a second pick of the same cell would
    // uproot the box on it.
    cells.erase(cells.begin() + i);
    uproot(key);
    return key;
  }

  void addBeast() {
    int key = pick(false);
    // With no cell left, the beast takes the middle of the lair.
    if (key < 0) uproot(key = at((x0_ + x1_) / 2, (y0_ + y1_) / 2));
    Npc* beast = NpcMgr::Instance->CreateEliteEnemy({}, key, map_, 0, 4);
    // Without a beast guards_ stays as it is, so the next one that succeeds can still create the
    // area.
    if (!beast) return;
    beast->set_EliteEnemyStayInMap(true);
    if (FightBody* body = beast->FightBody) {
      body->IsAttacker = false;
      body->ResetAttackWait = body->AttackWait;
      body->ResetAttackTime = body->AttackTime;
    }
    auto keeper = make<ThingStep::AddModifierStep>();
    keeper->modifierName = "MakeMapYaoShou";  // wakes it when somebody takes a box
    keeper->afterAdd = lairScript(boxes_);
    beast->AddStep(keeper);
    beast->JobEngine->BeginJob(newJob<JobYSSleep>(World::RandomRange(40.f, 50.f) * DaySeconds, EventId::LairAwakes));
    // Later beasts join the area of the first, so there is one guard area and one warning for the
    // lair.
    if (!guards_) {
      guards_ = as<AreaGuard>(AreaMgr::Instance->CreateArea("Guard", key, map_));
      each(x0_, x1_, y0_, y1_, [&](int x, int y) { guards_->AddGrid(x, y); });
      guards_->IsEnemyArea = guards_->BornYs = true;
      warn(key);
    }
    guards_->AddGuard(beast);
  }

  // Whoever comes near is warned once.
  void warn(int key) {
    constexpr int Near = 8, Event = 10040;
    auto warning = as<AreaWarning>(AreaMgr::Instance->CreateArea("Warning", key, map_));
    warning->eventid = Event;
    warning->msgid = MessageId::SensesMonster;
    warning->destoryWhenTrigger = true;
    // The warning reaches 8 cells beyond the lair but stops at the edge of the map: a lair from 2
    // to 33 warns from 0 to 41.
    each(std::max(0, x0_ - Near), std::min(side_ - 1, x1_ + Near), std::max(0, y0_ - Near),
         std::min(side_ - 1, y1_ + Near), [&](int x, int y) { warning->AddGrid(x, y); });
  }

  void poplar(int key) {
    PlantThing* tree = ThingMgr::Instance->AddPlantThing(0, "TreePoplar", map_);
    // Growth lies between 56 and 104. The tree is created at cell 0 and moved to its own place
    // afterwards.
    tree->GrowProgress = World::RandomRange(0.7f, 1.3f) * 80;
    tree->GlowPlant = World::RandomRate(0.1f);
    tree->SetPostion(key);
    tree->UpdateSize();
  }

  void ring() {
    constexpr int Width = 3;
    int left = std::max(0, x0_ - Width), right = std::min(side_ - 1, x1_ + Width), bottom = std::max(0, y0_ - Width),
        top = std::min(side_ - 1, y1_ + Width);
    bool may = true;  // no two trees in a row
    auto tree = [&](int x, int y) {
      if (!World::RandomRate(0.48f)) return;
      int key = at(x, y);
      // The old plant goes even where no poplar follows, which helps to leave gaps.
      uproot(key);
      bool ground = map_->Terrain->GetTerrain(key)->TerrainType == g_emTerrainType::Ground;
      if (ground && may && !WorldDebugValue::NoPlant) poplar(key);
      // The turn passes with each ground cell that wins the draw: three winners in a row give
      // tree, gap, tree. About 24% of the ground cells end up with a poplar.
      if (ground) may = !may;
    };
    // The four strips share no cell, as the right and left ones take the corners. They also keep
    // off the cells that clear handed out, where uproot would remove the boxes.
    each(x0_ + 1, x1_ - 1, y1_, top, tree);
    each(x0_ + 1, x1_ - 1, bottom, y0_, tree);
    each(x1_, right, bottom, top, tree);
    each(left, x0_, bottom, top, tree);
  }

  Ref<Map> map_;
  int side_;
  int x0_, x1_, y0_, y1_;
  std::vector<int> free_, low_;
  std::string boxes_;  // their ids
  Ref<AreaGuard> guards_;
};

}  // namespace

void placeLair(MapSketch& s) { Lair lair(s); }

static constexpr std::string_view Begin = "m.helper:GetTable():ListenRemove({", End = "})";
static constexpr std::string_view OldBegin = "GameMain:GetMod('_ModifierScript').KeepBoxes(m, {";  // in older saves

// The ids "12,13" become m.helper:GetTable():ListenRemove({12,13}).
std::string lairScript(std::string_view boxes) { return std::string(Begin) + std::string(boxes) + std::string(End); }

bool isLairScript(std::string_view script) {
  const std::string_view begin = script.starts_with(OldBegin) ? OldBegin : Begin;
  // The length is tested first, so that the subtraction on the next line can't fall below zero.
  if (script.size() < begin.size() + End.size() || !script.starts_with(begin) || !script.ends_with(End)) return false;
  script = script.substr(begin.size(), script.size() - begin.size() - End.size());
  // Between the two ends only digits, commas and spaces may stand; "12,x" is refused, while an
  // empty list passes.
  return script.find_first_not_of("0123456789, ") == script.npos;
}

}  // namespace Tolvaran
