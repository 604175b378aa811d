/*
 * Finds where a portrait's picture stands, from tab-separated rows under the settings folder. The
 * rows go into a table by race key and then by path. Lookups and additions build that key in the
 * same way, so a position that is added is found under the same portrait and path. Saving writes
 * the table out under the column names that reading takes.
 */
#include "ui/portraits/portrait_positions.h"

#include "core/files/file_util.h"
#include "core/log/log.h"
#include "core/text/format.h"
#include "defs/defs_loader.h"
#include "defs/from_settings.h"
#include "npc/enums/npc_sex.h"
#include "view/npc/npc_rolepaint_part_data.h"
#include "view/npc/portrait_parts.h"

namespace Tolvaran {

constexpr const char* Folder = "Settings/NpcRolepaint";

// Of two rows for one picture the first counts.
PortraitPositions::Table PortraitPositions::read() {
  auto all = Table::make();
  for (auto row : DefsLoader::LoadTabFolder(Folder, DefsLoader::FirstRow)) {
    // save() counts its rows from 1, so none of them is dropped here.
    if (row.Get<int>("ID") == 0) continue;
    auto position = make<NpcRolepaintPosition>();
    position->race = row["race"];
    position->sex = row.Get<int>("sex");
    position->path = row["path"];
    position->x = row.Get<float>("x");
    position->y = row.Get<float>("y");
    position->rotation = row.Get<float>("rotation");
    position->scale = row.Get<float>("scale");
    position->FromMod = row.Flag();
    auto& known = all[keyOf(position->race, position->sex)];
    if (!known.ContainsKey(position->path)) known[position->path] = position;
  }
  return all;
}

PortraitPositions::Table& PortraitPositions::table() {
  // The holder is made at the first call and never deleted, so it outlasts the other statics at
  // exit.
  static auto& all = *new FromSettings(read);
  return all();
}

// Portraits with likeHuman 1 share the Human rows, whatever their race. Where heads do not differ
// by sex it becomes 0, which keyOf leaves out: Human with sex 2 gives "Human2", with 0 plain
// "Human".
std::pair<Str, int> PortraitPositions::raceAndSex(const NpcRolepaintPartData& portrait) {
  Str race = portrait.likeHuman == 1 ? Str("Human") : PortraitParts::GetRaceStr(portrait.race);
  return {race, PortraitParts::headsDifferBySex(race) ? int(portrait.sex) : 0};
}

NpcRolepaintPosition* PortraitPositions::find(const NpcRolepaintPartData& portrait, const Str& path) {
  auto [race, sex] = raceAndSex(portrait);
  return table().get(keyOf(race, sex)).get(path);
}

// The path must be set before the call, since it is the key; race and sex are overwritten from the
// portrait.
void PortraitPositions::add(const NpcRolepaintPartData& portrait, NpcRolepaintPosition* position) {
  std::tie(position->race, position->sex) = raceAndSex(portrait);
  table()[keyOf(position->race, position->sex)][position->path] = position;
}

Str PortraitPositions::save() {
  std::string text = "ID\trace\tsex\tpath\tx\ty\trotation\tscale\n\n";
  int id = 0;
  for (auto& [key, positions] : table())
    for (auto& [path, p] : positions)
      text += formatText("{0}\t{1}\t{2}\t{3}\t{4}\t{5}\t{6}\t{7}\n", ++id, p->race, p->sex, path, p->x, p->y,
                         p->rotation, p->scale);
  return FileTools::Write(text, GFileUtil::LocateFile(Folder), "NpcRolepaintSetting.txt");
}

}  // namespace Tolvaran

#include "ui/portraits/portrait_positions.inc"
