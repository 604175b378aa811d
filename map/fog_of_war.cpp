/*
 * Keeps how clear each map cell is and lets units open or light the cells they see. followThings
 * makes units of the player's people and buildings; Step visits them in turn and draws those that
 * moved or were marked, while look traces rays against blocks_ and hands over runs of visible
 * cells. Plain units open cells and stamp openTimes_; units in LightMode keep them lit through the
 * counts in lights_. After a full round, fade darkens cells whose stamp is old. Reinitialize must
 * size the arrays before anything is drawn, as drawing indexes them directly.
 */
#include "map/fog_of_war.h"

#include "core/events/global_event.h"
#include "core/files/script_reach.h"
#include "core/text/name_hash.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/kinds_of_game.h"
#include "map/map.h"
#include "map/running.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "save/records/sl_fog_data.h"
#include "things/thing.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

// In an adventure only those buildings light the fog that its maker has chosen.
static float sightOf(Thing& building) {
  if (!building.get_IsPlayerThing()) return 0;
  if (!inAdventure()) return building.def->VisionRadius;
  auto object = RPGMapMgr::Instance->GetInteractiveObjectForThingID(building.ID);
  if (!object || !object->GetPostValue("LightFog", 0)) return 0;
  // The maker's distance comes first; without one the building's usual radius holds.
  return object->GetPostValue("LightFogDis", building.def->VisionRadius);
}

// No more than 256, since RaysToNearCells keeps ray numbers in a byte.
constexpr int SightRays = 256;
// Limits how many units are drawn in one Step, not how many are visited.
constexpr int UnitsInStep = 60;

namespace {

constexpr float Turn = 2 * 3.14159265f / SightRays;

// Like std::nearbyint, without a call: a float this large has no fraction.
int nearest(float v) {
  // Between 2^23 and 2^24 floats lie exactly 1 apart, so the addition itself rounds: 2.6 +
  // 12582912 is stored as 12582915, which leaves 3. This holds for v within about 4 million either
  // way, and breaks if the compiler may cancel the two terms.
  constexpr float Large = 3 << 22;
  return int(v + Large - Large);
}

const auto RayDirections = [] {
  std::array<Vec2, SightRays> all;
  // Sine goes to x and cosine to y, so ray 0 points along y and ray 64 along x; findRay passes dx
  // before dy to atan2 to match.
  for (int i = 0; i < SightRays; ++i) all[i] = {std::sin(i * Turn), std::cos(i * Turn)};
  return all;
}();

int findRay(int dx, int dy) {
  float ray = std::atan2(float(dx), float(dy)) / Turn;
  // An angle of 255.7 rays rounds to 256, which the remainder turns back into ray 0.
  return nearest(ray < 0 ? ray + SightRays : ray) % SightRays;
}

constexpr int Near = 32, Side = 2 * Near + 1;
const auto RaysToNearCells = [] {
  std::array<uint8_t, Side * Side> rays;
  for (int i = 0; i < Side * Side; ++i) rays[i] = uint8_t(findRay(i % Side - Near, i / Side - Near));
  return rays;
}();

int rayThrough(int dx, int dy) {
  bool near = std::max(std::abs(dx), std::abs(dy)) <= Near;
  return near ? RaysToNearCells[dx + Near + (dy + Near) * Side] : findRay(dx, dy);
}

// The processor looks through many cells at a time, and most rows need no closer look.
uint8_t highestOf(const std::vector<uint8_t>& cells, int first, int end) {
  uint8_t highest = 0;
  for (const uint8_t *cell = cells.data() + first, *last = cells.data() + end; cell < last; ++cell)
    highest = std::max(highest, *cell);
  return highest;
}

}  // namespace

Vec2 FogOfWarUnit::at() const { return owner->get_ViewPos().xy(); }

void FogOfWar::Reinitialize(int size) {
  // A script may set the size once, but not change it afterwards.
  if (ScriptActs::now() && size_ != 0 && size != size_) throw std::invalid_argument("the fog is as wide as its map");
  size_ = size;
  values_.assign(size * size, Untouched);
  openTimes_.assign(size * size, 0);
  blocks_.assign(size * size, 0);
  lights_.assign(size * size, 0);
  ++changes_;
}

void FogOfWar::Destroy() {
  units_.Clear();
  unitOf_.Clear();
  // Another fog may have become current meanwhile, and stays so.
  if (current == this) current = nullptr;
}

static float now() { return World::Instance ? World::Instance->get_TolSecond() : 0; }

// --- Cells ---

void FogOfWar::tell(int index, int sender, bool loading) {
  if (GlobleEvent::Instance) GlobleEvent::Instance->EventTriger(g_emGlobleEventType::OpenFog, {index, sender, loading});
}

void FogOfWar::put(int index, uint8_t v, int sender) {
  if (size_t(index) >= values_.size() || values_[index] == v) return;
  bool first = values_[index] == Untouched;
  values_[index] = v;
  ++changes_;
  // The event goes out only when a cell leaves Untouched; later changes between the other states
  // are silent.
  if (first) tell(index, sender, false);
}

void FogOfWar::Unfog(int x, int y) { put(x + size_ * y, Open, 0); }
void FogOfWar::Unfog(Vec3 position) { put(GridMgr::Inst->Pos2Grid(position, true), Open, 0); }
void FogOfWar::Lightfog(int x, int y) { put(x + size_ * y, Lit, 0); }
void FogOfWar::SetAll(uint8_t value) {
  std::fill(values_.begin(), values_.end(), value);
  ++changes_;
}

uint8_t FogOfWar::GetFogValue(int x, int y) const {
  int index = x + size_ * y;
  return size_t(index) < values_.size() ? values_[index] : Untouched;
}
// Throws std::out_of_range for a cell outside the map, where the overload with x and y answers
// Untouched.
uint8_t FogOfWar::GetFogValue(Vec3 position) const { return values_.at(GridMgr::Inst->Pos2Grid(position, true)); }

float FogOfWar::CalculateFogVisibility() const {
  // This is the share still untouched: 1 before anything is explored, 0 once every cell has been
  // opened.
  return values_.empty() ? 0 : float(std::count(values_.begin(), values_.end(), Untouched)) / values_.size();
}

float FogOfWar::ExploredArea(int skip) const {
  skip = std::max(skip, 1);
  float sum = 0;
  for (size_t i = 0; i < values_.size(); i += skip) sum += values_[i];
  // Only each skip-th cell is summed, hence the divisor. The result is 2 when all values are 0,
  // and 1 when they average 127.5.
  return 2 * (1 - sum / (255.f * values_.size() / skip));
}

// --- Who sees ---

void FogOfWar::followThings(const ThingsData& things) {
  auto follow = [this](Thing* thing, float radius, bool once) {
    Ref<FogOfWarUnit>& unit = unitOf_[thing->ID];
    if (!unit) {
      unit = new FogOfWarUnit;
      unit->owner = thing;
      unit->Once = once;
      RegisterUnit(unit);
    }
    // Step ignores movement of units with Once, so a carried building has to be noticed here.
    const bool moved = once && unit->drawnFrom != thing->Key;  // a building was carried elsewhere
    if (std::exchange(unit->radius, radius) != radius || moved) unit->Drawed = 1;
  };
  for (auto& npc : things.m_lisNpcs)
    if (npc->get_IsPlayerThing() && !npc->IsCorpse) follow(npc, npc->GetPropertySecond(u"VisionRadius"_hash), false);
  for (auto& building : things.GetTypeThing(g_emThingType::Building))
    if (float sight = sightOf(*building); sight > 0 && building->CheckWorkingAfterPutdown())
      follow(building, sight, true);
  for (auto& [id, unit] : unitOf_) {
    if (unit->owner->IsValid && unit->owner->get_IsPlayerThing()) continue;
    RemoveUnit(unit);
    unitOf_.Remove(id);
  }
}

void FogOfWar::RegisterUnit(FogOfWarUnit* unit) {
  if (unit->owner && !units_.Contains(unit)) units_.Add(unit);
}
void FogOfWar::RemoveUnit(FogOfWarUnit* unit) {
  // The unit's lights must go out first, while its list of lit cells is still at hand.
  CleanLightSharp(unit);
  units_.Remove(unit);
}

List<Ref<FogOfWarUnit>> FogOfWar::GetNearlyUnit(Vec3 pos) const {
  auto near = List<Ref<FogOfWarUnit>>::make();
  for (auto& unit : units_)
    if (distance(unit->at(), pos.xy()) <= unit->radius) near.Add(unit);
  return near;
}

// When something no longer stands in the way, those around look again.
void FogOfWar::SetBlock(int key, bool block) {
  if (size_t(key) >= blocks_.size()) return;
  // Counts obstacles, so a cell with two of them stays blocked until both are taken away.
  blocks_[key] = uint8_t(std::clamp(blocks_[key] + (block ? 1 : -1), 0, 255));
  if (block) return;
  // With 2 the next visit in Step only counts down to 1, and the visit after that draws.
  for (auto& unit : GetNearlyUnit(GridMgr::Inst->Grid2Pos(key))) unit->Drawed = 2;
}

// The cells of the circle that nothing hides, in runs: see(first, behind the last). Rays to all sides find how far it
// sees.
template <class See>
void FogOfWar::look(const FogOfWarUnit& unit, See&& see) {
  Vec2 eye = unit.at();
  const int r = nearest(std::min(2.f * size_, unit.radius)), x0 = nearest(eye.x), y0 = nearest(eye.y), size = size_;
  const int left = std::max(x0 - r, 0), right = std::min(x0 + r, size - 1);
  const int bottom = std::max(y0 - r, 0), top = std::min(y0 + r, size - 1);
  const uint8_t* blocks = blocks_.data();

  // No ray meets anything before the nearest obstacle.
  int nearest2 = (r + 2) * (r + 2);
  for (int y = bottom; y <= top && !unit.seesThrough; ++y) {
    if (!highestOf(blocks_, left + size * y, right + 1 + size * y)) continue;
    for (int x = left; x <= right; ++x)
      if (blocks[x + size * y] && (x != x0 || y != y0))
        nearest2 = std::min(nearest2, (x - x0) * (x - x0) + (y - y0) * (y - y0));
  }
  // Starts one cell short of the nearest obstacle, because samples are rounded to cells and may
  // enter it early.
  const float begin = std::max(std::floor(std::sqrt(float(nearest2))) - 1, 0.5f);

  std::array<float, SightRays> reach2;  // squares of how far each ray gets
  reach2.fill(float(r * r));
  bool hidden = false;
  for (int i = 0; i < SightRays; ++i) {
    const Vec2 along = RayDirections[i];
    for (float far = begin; far < r; far += 0.5f) {
      int x = nearest(x0 + along.x * far), y = nearest(y0 + along.y * far);
      // As unsigned, negative coordinates are large too, so one comparison covers both edges.
      if (unsigned(x) >= unsigned(size) || unsigned(y) >= unsigned(size) || !blocks[x + size * y]) continue;
      // What stands on the viewer's own cell does not block its view.
      if (x == x0 && y == y0) continue;
      // A hit at far = 3 gives 16: the obstacle at squared distance 9 is seen, the cell behind it
      // at 16 is not.
      reach2[i] = (far + 1) * (far + 1);  // the obstacle itself is seen
      hidden = true;
      break;
    }
  }
  for (int y = bottom; y <= top; ++y) {
    // Keeps only cells strictly inside the circle. With r = 5, dy = 3 gives a half width of 3 and
    // dy = 5 gives -1, an empty row.
    const int dy = y - y0, half = int(std::ceil(std::sqrt(float(r * r - dy * dy)))) - 1;  // width of the circle here
    const int first = std::max(x0 - half, left), last = std::min(x0 + half, right);
    int begun = first;  // the present run
    for (int x = first; x <= last && hidden; ++x) {
      int dx = x - x0;
      if (float(dx * dx + dy * dy) < reach2[rayThrough(dx, dy)]) continue;
      // A hidden cell closes the present run just before it, and the next run starts just after.
      if (begun < x) see(begun + size * y, x + size * y);
      begun = x + 1;
    }
    if (begun <= last) see(begun + size * y, last + 1 + size * y);
  }
}

void FogOfWar::open(int first, int end, int opener) {
  // Most redraws find a run already open, so the quick look spares the cell by cell pass.
  if (highestOf(values_, first, end) > Open)
    for (int i = first; i < end; ++i)
      if (values_[i] > Open) put(i, Open, opener);
  const float time = now();
  // A negative time marks a cell held by a light and must survive, or fade would treat it as
  // ordinary open ground.
  for (float *at = &openTimes_[first], *last = at + (end - first); at < last; ++at) *at = *at >= 0 ? time : *at;
}

void FogOfWar::draw(FogOfWarUnit& unit) {
  int sender = unit.owner->ID;
  // Takes back the unit's earlier counts before adding new ones; otherwise cells it moved away
  // from would stay lit.
  if (unit.LightMode) CleanLightSharp(&unit);
  look(unit, [&](int first, int end) {
    // Without a check to ask, whole runs can be opened at once; otherwise each cell is asked
    // about.
    if (!unit.LightMode && !FunCheckOpenAble) return open(first, end, sender);
    for (int index = first; index < end; ++index) {
      if (FunCheckOpenAble && !FunCheckOpenAble(index, sender)) continue;
      if (!unit.LightMode) {
        open(index, index + 1, sender);
        continue;
      }
      unit.lit.Add(index);
      ++lights_[index];
      openTimes_[index] = -1;
      put(index, Lit, sender);
    }
  });
}

void FogOfWar::CleanLightSharp(FogOfWarUnit* unit) {
  for (int index : unit->lit) {
    // Cells under two lights only drop to 1 and stay lit; when the last light goes, the cell
    // becomes open and its time starts from now.
    if (lights_[index] > 0 && --lights_[index] > 0) continue;
    openTimes_[index] = now();
    put(index, Open, 0);
  }
  unit->lit = nullptr;
}

// --- Time ---

void FogOfWar::Step(float dt) {
  if (!Run) return;
  sinceFade_ += dt;
  // Only at the start of a round, since removals in the middle would shift units past next_.
  if (next_ == 0) units_.RemoveAll([](const Ref<FogOfWarUnit>& unit) { return !unit->owner->IsValid; });
  int left = UnitsInStep;
  for (; next_ < size_t(units_.Count()) && left > 0; ++next_) {
    FogOfWarUnit& unit = *units_[next_];
    // Such units cost nothing of this step's allowance.
    if (!unit.owner->AtG || unit.owner->get_IsHide()) continue;  // or away on a journey
    auto npc = as<Npc>(unit.owner.get());
    const bool flies = npc && npc->IsFlying && !npc->get_JumpMove();  // over walls; a leap is too short for that
    const bool roseOrLanded = std::exchange(unit.seesThrough, flies) != flies;
    // Who stands still need not look again, but now and then, so that the ground stays open. Where not everything may
    // be opened he does so soon: who has just landed sees nothing yet.
    const float glance = FunCheckOpenAble ? 1.f : std::min(60.f, FreezeTime / 2);
    bool moved = !unit.Once && (roseOrLanded || unit.owner->Key != unit.drawnFrom || now() - unit.drawnAt > glance);
    // Drawed of 1 forces a drawing, even for a building that would otherwise be drawn once.
    if (!moved && unit.Drawed != 1) {
      unit.Drawed = std::max(unit.Drawed - 1, 0);
      continue;
    }
    unit.Drawed = 0;
    unit.drawnFrom = unit.owner->Key;
    unit.drawnAt = now();
    draw(unit);
    --left;
  }
  // The allowance ran out; the next Step goes on from next_, and fading waits for the round to
  // end.
  if (next_ < size_t(units_.Count())) return;
  next_ = 0;
  constexpr float FadeInterval = 1;
  if (sinceFade_ >= FadeInterval) fade();
}

// Ground that nobody has looked at for long falls back into half fog.
void FogOfWar::fade() {
  fadeAmount_ += fadeSpeed * std::exchange(sinceFade_, 0.f) * 255;
  int amount = int(std::min(fadeAmount_, 255.f));
  // The fraction is carried over, so slow fading still adds up: at 0.25 a round, every fourth
  // round darkens by 1.
  fadeAmount_ -= amount;
  int to = int(partialFogAmount * 255);
  float frozen = now() - FreezeTime;
  for (size_t i = 0; i < values_.size(); ++i) {
    uint8_t& v = values_[i];
    // Passes over lit cells, those already at half fog or darker, those held by a light, and those
    // seen within FreezeTime.
    if (v == Lit || v >= to || openTimes_[i] < 0 || openTimes_[i] > frozen) continue;
    // Stops at half fog: with to = 127 and amount 10, a value of 120 becomes 127.
    v = uint8_t(std::min(v + amount, to));
    ++changes_;
  }
}

// --- Saving ---

Ref<SL_FogData> FogOfWar::GetSaveData() const {
  auto data = make<SL_FogData>();
  data->ValueEx = List<List<int>>::make();
  for (size_t i = 0; i < values_.size(); ++i)
    if (values_[i] != Untouched) data->ValueEx.Add({int(i), values_[i], int(openTimes_[i])});
  return data;
}

void FogOfWar::Load(SL_FogData* data) {
  if (!data) return;
  // Writes straight into the arrays and sends no events; LoadSaveData announces the cells later.
  // Indexes beyond the map are dropped.
  auto put = [&](int index, int value, float time) {
    if (size_t(index) >= values_.size()) return;
    values_[index] = uint8_t(value);
    openTimes_[index] = time;
  };
  for (auto& entry : data->Value)
    if (entry.Count() >= 3) put(int(entry[0]), int(entry[1]), entry[2]);
  // Read after Value, so where both name a cell this entry wins.
  for (auto& entry : data->ValueEx)
    if (entry.Count() >= 3) put(entry[0], entry[1], float(entry[2]));
  ++changes_;
}

void FogOfWar::LoadSaveData(SL_FogData* data) {
  if (!data) return;
  for (auto& entry : data->Value) tell(int(entry[0]), 0, true);
  // Load must have run before, because the entries of Value are gone after this. ValueEx is
  // announced only when Value was empty.
  if (!data->Value.empty()) return data->Value.Clear();
  for (auto& entry : data->ValueEx) tell(entry[0], 0, true);
}

}  // namespace Tolvaran

#include "map/fog_of_war.inc"
