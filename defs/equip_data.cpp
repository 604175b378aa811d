/*
 * Fills the gaps of a horse's record from its race, prepares the conditions that awaken a
 * treasure, and turns fengshui data into JSON and back. The horse getters prefer the record's own
 * value and go through ofRace only when that one counts as missing. The JSON functions share one
 * table of names, so that writing and reading stay in step.
 */
#include "defs/equip_data.h"

#include "core/json/json.h"
#include "core/text/convert.h"
#include "npc/population/npc_mgr.h"
#include "practice/enums/gong_stage_level.h"

namespace Tolvaran {

// The three offsets are taken as one: the race is asked only if all are 0. An own offset of (0,
// 0.5, 0) stays as it is, with nothing mixed in from the race.
Vec3 HorseData::GetOffset() {
  HorseData* from = OffsetX == 0 && OffsetY == 0 && OffsetZ == 0 ? ofRace() : nullptr;
  return from ? Vec3(from->OffsetX, from->OffsetY, from->OffsetZ) : Vec3(OffsetX, OffsetY, OffsetZ);
}

// CosmeticsMod goes before everything else. From the race only the plain Mod is taken, not its
// CosmeticsMod.
Str HorseData::GetMod() {
  if (!CosmeticsMod.empty()) return CosmeticsMod;
  HorseData* from = Mod.empty() ? ofRace() : nullptr;
  return from ? from->Mod : Mod;
}

// A Scale of 0 or less counts as not given; 1 is used where there is no race record either.
float HorseData::GetScale() {
  if (Scale > 0) return Scale;
  HorseData* from = ofRace();
  return from ? from->Scale : 1;
}

// The text "None" counts as not given, just like an empty one. The fixed bone name is the last
// resort.
Str HorseData::GetRideBip() {
  if (!RideBip.empty() && RideBip != "None") return RideBip;
  HorseData* from = ofRace();
  return from && !from->RideBip.empty() ? from->RideBip : Str("Bip001 Spine1");
}

// Null without a FromRace, or if that race has no horse data. A FromRace that is set has to name a
// race which GetRaceDef finds, as the result is used at once. Callers read the fields of the
// race's record directly, so the search goes one step up and can't run in circles.
HorseData* HorseData::ofRace() const {
  return FromRace.empty() ? nullptr : NpcMgr::Instance->GetRaceDef(FromRace)->HorseData.get();
}

// An lParam that can't be parsed gives the level None, yet NeedLParam is true then. With an empty
// lParam the level isn't touched.
void FabaoActiveData::Init() {
  inited = true;
  NeedLParam = !lParam.empty();
  if (NeedLParam) level = parseValue<g_emGongStageLevel>(lParam).value_or(g_emGongStageLevel::None);
}

// Saves carry it under short names.
namespace {

// First the name in the save, then the name of the field. The second has to match a field of
// FengshuiItemData letter by letter, "Localtion" included, as the result of the lookup is used
// without a test. Changing a first name makes read skip what older saves hold under it.
constexpr std::pair<const char*, const char*> ShortNames[] = {
    {"AddV", "AddV"},   {"EK", "ElementKind"},  {"EP", "ElementPower"}, {"RK", "RoomKind"},  {"RL", "RoomLevel"},
    {"L", "Localtion"}, {"RF", "RoomFengshui"}, {"S", "Specials"},      {"MD", "Modifiers"}, {"MS", "ModifierScale"}};

// Goes through the whole table, so each of its fields is written, whatever its value. The type and
// place of a field come from the class info; a new field needs only a new row in the table.
void write(JsonWriter& out, const FengshuiItemData* data) {
  out.beginObject();
  for (auto [name, full] : ShortNames) {
    const Member* member = FengshuiItemData::classInfo()->find(full);
    out.name(name);
    ObjectWriter(out).value(*member->type, member->place(data));
  }
  out.endObject();
}

// Starts from a fresh record, so a field that the save doesn't mention keeps its initial value.
Ref<FengshuiItemData> read(JsonReader& in) {
  auto data = make<FengshuiItemData>();
  in.beginObject();
  while (in.nextMember()) {
    auto known =
        std::find_if(std::begin(ShortNames), std::end(ShortNames), [&](auto& n) { return in.name() == n.first; });
    // The value of an unknown name has to be skipped too, or the reader would stand at that value
    // when it looks for the next name.
    if (known == std::end(ShortNames)) {
      in.skip();
      continue;
    }
    const Member* member = FengshuiItemData::classInfo()->find(known->second);
    ObjectReader(in).value(*member->type, member->place(data));
  }
  return data;
}

const JsonConverter<FengshuiItemData> converter(write, read);

}  // namespace

}  // namespace Tolvaran

#include "defs/equip_data.inc"
