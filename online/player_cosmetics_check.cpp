// What is wrong with the definitions of looks. Whoever writes some can ask for it; the game plays on with any.
#include "core/log/log.h"
#include "defs/building_data.h"
#include "defs/thing_def.h"
#include "online/player_cosmetics_mgr.h"

namespace Tolvaran {

namespace {

// Only these three endings count, and only in upper case.
bool isSuffixed(const Str& path) {
  return path.sv().ends_with("_F") || path.sv().ends_with("_B") || path.sv().ends_with("_R");
}

// Buildings that can be turned name their pictures without the direction, all others with it.
void checkDirection(const CosmeticsDef& def, const CosmeticsData& look, const char* name, const Str& path) {
  // The cast needs an existing origin of type Building: checkLook() calls this for no other type,
  // and CheckConfig() has ruled out a null origin.
  auto building = static_cast<ThingDef*>(def.GetOriginDef())->Building.get();
  const bool turns = building && building->get_Orientation().Count() > 1;
  // A path is wrong when both sides are equal: "Hall_F" for a building that turns, or "Hall" for
  // one that doesn't.
  if (path.empty() || turns != isSuffixed(path)) return;
  KLog::Warn(turns ? "装扮配置{0}不合法->数据{1}:原始建筑有方向参数,填写的{2}不能带有方向后缀!"
                   : "装扮配置{0}不合法->数据{1}:原始建筑没有方向参数,填写的{2}必须带有方向后缀!",
             def.Origin, look.Name, name);
}

void checkLook(const CosmeticsDef& def, const CosmeticsData& look, bool isFirst) {
  auto need = [&](const char* name, bool given) {
    if (!given) KLog::Warn("装扮配置{0}不合法->数据{1}没有填写{2}", def.Origin, look.Name, name);
  };
  // A look that follows a parent's look may leave these out.
  if (look.ParentCosmetic.empty()) {
    need("Display", !look.Display.empty());
    need("Desc", !look.Desc.empty());
    need("Icon", !look.Icon.empty());
    need("Preview", !look.Preview.empty());
  }
  if (def.Type == g_emCosmeticsType::Building) {
    checkDirection(def, look, "TexPath", look.TexPath);
    checkDirection(def, look, "DrivingTexPath", look.DrivingTexPath);
  }
  // The first look of an origin needs none of the following. After it, LsAnimal needs all three,
  // Horse only Mod, and other types nothing.
  if (isFirst) return;
  bool isBeast = def.Type == g_emCosmeticsType::LsAnimal;
  if (isBeast || def.Type == g_emCosmeticsType::Horse) need("Mod", !look.Mod.empty());
  if (isBeast) need("RaceRolepaint", !look.RaceRolepaint.empty());
  if (isBeast) need("LvMods", bool(look.LvMods));
}

}  // namespace

void PlayerCosmeticsMgr::CheckConfig() {
  for (auto& [type, ofType] : origins_) {
    for (auto& [origin, def] : ofType) {
      // Tested in this order because checkLook() uses the origin and the list without asking.
      // GetOriginDef() is also null before ThingMgr exists, so the definitions have to be loaded
      // first.
      if (!def->GetOriginDef()) {
        KLog::Warn("装扮配置{0}不合法->找不到Type为:{1}的原始Def:{2}", origin, type, def->Origin);
      } else if (!def->CosmeticsDatas) {
        KLog::Warn("装扮配置{0}不合法->没有填写正确的CosmeticsDatas", origin);
      } else {
        for (int i = 0; i < def->CosmeticsDatas.Count(); ++i)
          if (auto& look = def->CosmeticsDatas[i]) checkLook(*def, *look, i == 0);
      }
    }
  }
}

}  // namespace Tolvaran
