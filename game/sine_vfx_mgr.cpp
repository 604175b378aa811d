/*
 * Keeps a list of lasting map effects, each tied to an owner by kind and key, and draws them at
 * that owner's place. Adding an entry only records it; Render makes its picture once the delay
 * that Step counts down has run out. Save and Load carry the list itself, and AfterLoad2 then
 * prunes it by looking up the owners, so formations and areas must be back by then.
 */
#include "game/sine_vfx_mgr.h"

#include "core/text/convert.h"
#include "engine/app/random.h"
#include "game/stage/effect_ids.h"
#include "game/stage/stage.h"
#include "map/areas/area_base.h"
#include "map/areas/area_mgr.h"
#include "map/grid_mgr.h"
#include "practice/formations/zhen_mgr.h"
#include "save/records/sl_game.h"
#include "save/records/sl_vfx.h"

namespace Tolvaran {

void SineVFXMgr::AddSineVFX(const Str& path, float r, const Str& fromType, const Str& fromKey, float waitshow) {
  auto info = make<VFXInfo>();
  info->path = path;
  info->r = r;
  info->fromType = fromType;
  info->fromKey = fromKey;
  info->waitshow = waitshow;
  infos.Add(info);
}

List<Ref<VFXInfo>> SineVFXMgr::GetVfxInfo(const Str& fromType, const Str& fromKey) const {
  auto owned = List<Ref<VFXInfo>>::make();
  for (auto& info : infos)
    if (info->fromType == fromType && info->fromKey == fromKey) owned.Add(info);
  return owned;
}

void SineVFXMgr::RemoveSineVFX(const Str& fromType, const Str& fromKey) {
  // GetVfxInfo builds a separate list, so removing from infos here doesn't disturb the loop.
  for (auto& info : GetVfxInfo(fromType, fromKey)) RemoveSineVFX(info);
}

void SineVFXMgr::RemoveSineVFX(VFXInfo* info) {
  if (info->vfxCtrl) info->vfxCtrl->Rev();
  infos.Remove(info);
}

void SineVFXMgr::ModifyVFXR(const Str& fromType, const Str& fromKey, float r) {
  for (auto& info : GetVfxInfo(fromType, fromKey)) {
    info->r = r;
    // Before the first Render there is no picture; the stored radius is then applied when it is
    // made.
    if (info->vfxCtrl) info->vfxCtrl->SetScale(r);
  }
}

void SineVFXMgr::HitVFX(const Str& fromType, const Str& fromKey, Vec3 pos, bool random) {
  for (auto& info : GetVfxInfo(fromType, fromKey)) {
    Vec3 center = GetPos(fromType, fromKey);
    Vec2 away = pos.xy() - center.xy();
    float length = away.length();
    if (random) {
      // The shift runs along the line from the centre, and a negative result lands on the opposite
      // side: with r 5, a hit at distance 1 shifted by -3 gives -2, so the ripple appears 2 away
      // across the centre.
      float shifted = std::clamp(length + Engine::Random::range(-3.f, 3.f), -info->r, info->r);
      away = length > 0 ? away * (shifted / length) : Vec2{shifted, 0};
      length = std::abs(shifted);
    }
    if (info->vfxCtrl && length <= info->r)
      Stage::Get().ShowEffect(EffectId::TreasureStrikes, center + Vec3(away.x, away.y), 2);
  }
}

Vec3 SineVFXMgr::GetPos(const Str& fromType, const Str& fromKey) {
  int id = toValue<int>(fromKey.str(), 0);
  if (Zhen* zhen = fromType == "Zhen" ? ZhenMgr::Instance->GetZhen(id) : nullptr) return zhen->GetCenterPos();
  AreaBase* area = fromType == "Area" ? AreaMgr::Instance->FindAreaByID(id) : nullptr;
  // An unknown kind or a vanished owner gives the origin, not an error.
  return area ? area->Center : Vec3();
}

void SineVFXMgr::Step(float dt) {
  for (auto& info : infos) info->waitshow = std::max(info->waitshow - dt, 0.f);
}

void SineVFXMgr::Render(float) {
  for (auto& info : infos) {
    if (info->waitshow > 0) continue;
    Vec3 pos = GetPos(info->fromType, info->fromKey);
    if (!info->vfxCtrl) {
      info->vfxCtrl = Stage::Get().ShowEffect(info->path, pos);
      info->vfxCtrl->SetScale(info->r);
    } else if (info->fromType == "Zhen") {
      // Formations are followed each frame; an area's effect stays where it was first shown.
      info->vfxCtrl->Move2Pos(pos);
    }
  }
}

void SineVFXMgr::Save(SL_GAME* data) {
  data->Vfxs = new SL_VFX;
  data->Vfxs->Infos = infos;
}

void SineVFXMgr::Load(SL_GAME* data) {
  infos = data->Vfxs && data->Vfxs->Infos ? data->Vfxs->Infos : List<Ref<VFXInfo>>::make();
}

// How far its owner reaches around its position; below nought if there is none.
static float reachOf(const VFXInfo& info) {
  const int id = toValue<int>(info.fromKey.str(), 0);
  if (Zhen* zhen = info.fromType == "Zhen" ? ZhenMgr::Instance->GetZhen(id) : nullptr) return zhen->fZhenR;
  AreaBase* area = info.fromType == "Area" ? AreaMgr::Instance->FindAreaByID(id) : nullptr;
  if (!area) return -1;
  float reach = 0;
  // Must come before the loop, which measures each cell from Center.
  area->MakeCenter();
  for (int key : area->m_lisGrids) reach = std::max(reach, (GridMgr::Inst->Grid2Pos(key) - area->Center).xy().length());
  return reach;
}

// What a script has hung on the map would cover it for good: whatever has no owner goes, and so does what its owner has
// already. The rest fits its owner.
void SineVFXMgr::AfterLoad2(SL_GAME*) {
  Set<Str> seen;
  // The first of several equal entries stays, even if their radii differ, since the radius isn't
  // part of the key.
  infos.RemoveAll([&](auto& info) {
    return reachOf(*info) < 0 || !seen.Add(join({info->path, " ", info->fromType, info->fromKey}));
  });
  // One unit of margin is allowed: an owner reaching 4 caps the radius at 5, while smaller radii
  // stay.
  for (auto& info : infos) info->r = std::min(info->r, reachOf(*info) + 1);
}

}  // namespace Tolvaran

#include "game/sine_vfx_mgr.inc"
