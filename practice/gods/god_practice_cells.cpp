// The land of a god's city, and its founding.
#include "core/log/assert.h"
#include "defs/enums/map_effect_kind.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/world.h"
#include "map/areas/area_room.h"
#include "map/effect_map_data.h"
#include "map/map.h"
#include "map/weather_map_data.h"
#include "npc/enums/need_type.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "practice/gods/god_practice.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "story/enums/achievement_count_kind.h"
#include "story/progress/achievement_mgr.h"
#include "world/outer/outspread_mgr.h"

namespace Tolvaran {

using NamePart = g_emGodPractice_GodNamePart;

// Ring 0 is the one centre cell; ring 1 has 8 cells, ring 2 has 16.
static int cellsOfRing(int ring) { return std::max(1, 8 * ring); }

// Ids run outward ring by ring, so a ring's last id is 4 * ring * (ring + 1): 8, 24, 48. Id 9 is
// past 8 but within 24, hence ring 2. The id must not be negative; past the last ring the result
// is -1.
int GodPractice::GetRing(int id) {
  if (id == 0) return 0;
  for (int ring = 1; ring <= LastRing; ++ring)
    if (id <= 4 * ring * (ring + 1)) return ring;
  return -1;
}

// The ids of the inner rings are taken off: 12 in ring 2 gives 12 - 8 - 1 = 3, and GetID turns
// that back into 12. Cell 0 gets index -1, which GetID ignores for ring 0.
int GodPractice::GetRingAndIndex(int id, Out<int> index) {
  const int ring = GetRing(id);
  index = ring < 0 ? 0 : id - 4 * ring * (ring - 1) - 1;
  return ring;
}

int GodPractice::GetID(int ring, int index) {
  GException::G_Assert(ring >= 0 && ring <= LastRing, "a god's city has no such ring");
  return ring < 1 ? 0 : 4 * ring * (ring - 1) + 1 + index;
}

List<int> GodPractice::GetRingIDs(int ring) { return GetNearlyCellIDs(GetID(ring, 0), cellsOfRing(ring)); }

// Goes along one ring and wraps at its end: 3 cells from 24 are 24, 9 and 10. The list is null
// when the id lies past the last ring.
List<int> GodPractice::GetNearlyCellIDs(int id, int count) {
  int index = 0;
  const int ring = GetRingAndIndex(id, index);
  if (ring < 0) return nullptr;
  auto ids = List<int>::make();
  ids.Add(id);
  for (int i = 1; i < count; ++i) ids.Add(GetID(ring, (index + i) % cellsOfRing(ring)));
  return ids;
}

// Null for land not yet reached, unless create is set.
GCityCell* GodPractice::GetCell(int id, bool create) {
  GException::G_Assert(id >= 0 && id <= LastCell, "a god's city has no such cell");
  if (create && !CityCells.ContainsKey(id)) CityCells[id] = make<GCityCell>();
  GCityCell* cell = CityCells.get(id);
  if (cell) cell->ID = id;
  return cell;
}

// Meant to run once for each ring gained, since each call adds to the need: rings 1 to 3 bring
// 0.06 in all.
void GodPractice::reachRing(int ring) {
  me->Needs->AddNeedValue(g_emNeedType::GodPower, float(ring) * 0.01f);
  if (ring == 3) UpdateGodName(NamePart::Xuanxue);
  if (ring == 4) UpdateGodName(NamePart::Chengdu);
}

// GodCityArea is the id of the outermost cell, not a count. Going from 8 to 9 enters ring 2 and
// calls reachRing.
void GodPractice::AddCell() {
  if (GodCityArea >= LastCell) return;
  const int before = GetRing(GodCityArea);
  GetCell(++GodCityArea, true);
  if (const int ring = GetRing(GodCityArea); ring > before) reachRing(ring);
}

// Checks the limit itself, or a full city would still count and announce a cell.
void GodPractice::AddCellWill() {
  if (GodCityArea >= LastCell) return;
  AddCell();
  ++WillAddCount;
  told(g_emEvent::GodCityAddCell);
}

void GodPractice::TestCreateCell() {
  for (int id = 0; id <= LastCell; ++id) GetCell(id, true);
  GodCityArea = LastCell;
}

// --- Founding ---

int GodPractice::cityCells(float score) { return int(GameDefine::GetLinearValueByMap(GameDefine::GodCityArea, score)); }

float GodPractice::GetMoodComplexity2BuildCity() const {
  return GameDefine::GetValueByMap(GameDefine::MoodComplexity2BuildCity, moodComplexity());
}

float GodPractice::GetBuildCitySpeed(OrNull<AreaRoom> room, int key) {
  AreaRoom* where = room;
  const float place = GetRoom2BuildCity(where ? where : me->AtRoom.get(), key ? key : me->Key, 0);
  return std::max(GetMindStateLevel2BuildCity() * float(Population) * GetGodPower2BuildCity() *
                      GetMoodComplexity2BuildCity() * place / GameDefine::GODCITY_BUILDNEED / 3,
                  1.f);
}

// With t 0 the aspects 1 to 6 are multiplied, so a single zero makes the whole zero;
// GetBuildCitySpeed then still returns 1.
float GodPractice::GetRoom2BuildCity(OrNull<AreaRoom> room, int key, int t) {
  if (!room) return t == 0 ? 0.001f : 0;
  switch (t) {
    case 0: {
      float all = 1;
      for (int aspect = 1; aspect <= 6; ++aspect) all *= GetRoom2BuildCity(room, key, aspect);
      return all;
    }
    case 1: return room->ImpressionValue * 0.3f;
    case 2: return room->BeautyValue * 0.3f;
    // Best at 0.45, where 0.25 / 0.1 = 2.5 is capped to 2; a layout of 0.6 gives 0.25 / 0.25 = 1.
    case 3: return std::min(0.25f / (std::abs(room->LayoutValue - 0.45f) + 0.1f), 2.f);
    // Size 50 gives 1; from 100 on it stays at 2.
    case 4: return std::min(float(room->RoomSize) / 10, 10.f) * 0.2f;
    case 5: return GameDefine::BuildingFengshui2BuildGodCity.get(int(room->get_FengShui()))[0];
    case 6: {
      const float daylight = World::Instance->Weather->GetLight() * 0.5f;
      const float light = me->get_map()->Effect->GetEffectMax(key, g_emMapEffectKind::Light, daylight);
      return GameDefine::GetValueByMap(GameDefine::Light2BuildGodCity, light)[0];
    }
    default: return 0;
  }
}

void GodPractice::BuildGodCity() {
  const int earned = std::max(cityCells(GodCityScore), 1);
  AchievementMgr::check(g_emAchievementCountKind::BuildGodCityArea, float(earned),
                        me->get_Practice()->get_Gong()->Name);
  // A god who founds a city again, with another gong, keeps the land that he has.
  const int area = std::clamp(earned + std::max(OutspreadMgr::Instance->get_GodCityAdd(), 0), GodCityArea, LastCell);
  GodCityArea = WillAddCount = area;
  // Creates only the missing cells, so what stands on kept land remains.
  for (int id = 0; id <= area; ++id) GetCell(id, true);
  // These cells didn't come through AddCell, so the rings are gone through here.
  for (int ring = 1; ring <= GetRing(area); ++ring) reachRing(ring);
  for (NamePart part : {NamePart::Yuanwang, NamePart::Lingyu, NamePart::Guimo}) UpdateGodName(part);
}

}  // namespace Tolvaran
