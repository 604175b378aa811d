// Definitions of those who cultivate as gods: buildings, guardians, wishes and the words of their names.
#include "defs/defs_loader.h"
#include "game/load_defs.h"
#include "game/world.h"
#include "practice/gods/god_city_building_def.h"
#include "practice/gods/god_guard_def.h"
#include "practice/gods/god_wish_def.h"
#include "practice/practice_mgr.h"

namespace Tolvaran {

namespace {

constexpr const char *LostBuilding = "GodCityBuilding_SYSLOST", *LostGuardian = "GodGuard_SYSLOST";

// Starts with an empty table, so wishes that have left the files vanish. If two accepted rows
// share an ID, the later one stands.
void loadWishes(Dict<int, Ref<GodWishDef>>& wishes) {
  constexpr const char* Folder = "Settings/Practice/GodPractice/Wish";
  wishes = Dict<int, Ref<GodWishDef>>::make();
  for (auto row : DefsLoader::LoadTabFolder(Folder, DefsLoader::FirstRow)) {
    auto wish = make<GodWishDef>();
    wish->ID = row.Get<int>("ID");
    // RandomGodWish returns 0 for no wish, so no wish may have this ID.
    if (wish->ID == 0) continue;
    wish->Type = row.Get<int>("Type");
    wish->Level = row.Get<int>("Level");
    wish->Rate = row.Get<float>("Rate");
    wish->Cost = row.Get<int>("Cost");
    wish->Population = row.Get<int>("Population");
    wish->GodPower = row.Get<float>("GodPower");
    wish->Txt = row["Txt"];
    wish->FromMod = row.Flag();
    // Written as !(Rate >= 0) because that also refuses a rate that is not a number, which would
    // spoil the sums the draw relies on.
    if (wish->Level < 0 || wish->Level > GodWishDef::OfCoreBelievers || !(wish->Rate >= 0) || wish->Cost < 0)
      KLog::Err("{0}\nROW:{1}\na wish has a level of 0 to 5, and no rate or cost below 0", row.table().Source,
                row.Row());
    else
      wishes[wish->ID] = wish;
  }
  // Comes after the rows because it only replaces the text of wishes already accepted. The present
  // text is the default, so a cell without a value keeps it.
  ModsMgr::Instance->LoadTableLanguage(
      Folder, [&](const DefsLoader::Table& table, const Str& flag, const std::string&) {
        for (int row = DefsLoader::FirstRow; row <= table->Row(); ++row)
          if (GodWishDef* wish = wishes.get(table->GetValue(row, "ID", 0)); wish && wish->CanFillLanText(flag))
            wish->Txt = table->GetValue(row, "Txt", wish->Txt);
      });
}

}  // namespace

// The building table decides for guards, wishes and sums as well: if it needs no loading, they
// stay as they are.
void PracticeMgr::loadGods() {
  if (!needsLoading(s_mapGodCityBuildingDefs)) return;
  DefsLoader::LoadXmlInheritDefs<GodCityBuildingDefs>("Settings/Practice/GodPractice/City", s_mapGodCityBuildingDefs);
  KLog::Dbg("Load GodCityBuildingDef:{0}", s_mapGodCityBuildingDefs.Count());
  DefsLoader::LoadXmlInheritDefs<GodGuardDefs>("Settings/Practice/GodPractice/Guard", sMapGodGuardDefs);
  KLog::Dbg("Load GodGuardDef:{0}", sMapGodGuardDefs.Count());
  loadWishes(sGodWishs);
  // The loop adds to these, so without the reset a second load would count the rates twice.
  GodWishNormalTolRate = GodWishCoreTolRate = 0;
  for (auto& [id, wish] : sGodWishs) (wish->isCore() ? GodWishCoreTolRate : GodWishNormalTolRate) += wish->Rate;
  godNames_ = nullptr;
}

GodCityBuildingDef* PracticeMgr::GetGodCityBuildingDef(const Str& name) {
  return defOr(LostBuilding, name, s_mapGodCityBuildingDefs);
}

GodGuardDef* PracticeMgr::GetGodGuardDef(const Str& name) { return defOr(LostGuardian, name, sMapGodGuardDefs); }

// Both bounds belong to the range, and each fitting guardian is equally likely. The fallback
// definition is left out, as it is no real guardian. An empty string means that none fits.
Str PracticeMgr::RandomGodGuard(int minr, int maxr) {
  std::vector<Str> names;
  for (auto& name : sMapGodGuardDefs.Keys())
    if (const int rate = GetGodGuardDef(name)->Rate; name != LostGuardian && rate >= minr && rate <= maxr)
      names.push_back(name);
  return names.empty() ? Str() : names[World::RandomRange(0, int(names.size()))];
}

std::shared_ptr<const KTabObject> PracticeMgr::GetGodNameCacheTable() {
  if (!godNames_) godNames_ = ModsMgr::Instance->OpenTableLanguageOveride("Settings/Practice/GodPractice/GodName.txt");
  return godNames_;
}

// Adds up the rates until the sum reaches the drawn number. With rates 2, 3 and 5 and a drawn 4,
// the first sum of 2 is too small and the second, 5, chooses the second wish.
int PracticeMgr::RandomGodWish(bool core) {
  const float drawn = World::RandomRange(0.f, core ? GodWishCoreTolRate : GodWishNormalTolRate);
  float sum = 0;
  // The sum grows inside the condition, behind the test of the group, so wishes of the other group
  // add nothing to it.
  for (auto& [id, wish] : sGodWishs)
    if (wish->isCore() == core && drawn <= (sum += wish->Rate)) return id;
  return 0;
}

}  // namespace Tolvaran
