// What the player's side has seen.
#include "core/events/global_event.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "map/a_star_utils.h"
#include "map/fog_of_war.h"
#include "map/map.h"
#include "map/map_touch_cache.h"
#include "map/running.h"

namespace Tolvaran {

bool Map::IsInLight(int key) const { return isFogOff() || Fog->IsInLight(key); }

bool Map::IsInDark(int key, bool checkvaild) const {
  // An invalid key is dark even with the fog off. Without checkvaild the caller must vouch for the
  // key.
  if (checkvaild && !KeyVaild(key)) return true;
  return !isFogOff() && Fog->IsInDrak(key);
}

void Map::OpenFog(int key, int outsize) {
  auto open = [this](int at) {
    int x, y;
    GridMgr::Inst->Key2P(at, x, y);
    Fog->Unfog(x, y);
  };
  // The middle is opened unchecked, so the key must be valid. Only its neighbours are tested.
  open(key);
  if (outsize < 1) return;
  GridMgr::Inst->DoAroundKey(key, outsize, [&](int, int at) {
    if (KeyVaild(at)) open(at);
    return true;
  });
}

void Map::OnOpenFog(const List<Value>& objs) { OpenFogPathNode(objs[0].to<int>()); }

void Map::OpenFogPathNode(int key) {
  // Unseen cells carry UnseenCost on top of their own cost. A cost below it means that it was
  // taken off already, so a second call does no harm.
  if (!KeyVaild(key) || !FogAstar || FogAstar->cost(key) < UnseenCost) return;
  // Answers cached under the old cost would be wrong now.
  if (FogAstar->setCost(key, FogAstar->cost(key) - UnseenCost)) pathTouchFog->Clear();
}

void Map::StepFog(float dt) {
  constexpr float Look = 1, Interval = 10;
  float before10 = fogTimer_;
  fogTimer_ += dt;
  // True when a whole second was passed, as from 1.9 to 2.1.
  if (Fog->Run && int(before10 / Look) != int(fogTimer_ / Look)) Fog->followThings(*Things);
  Fog->Step(dt);
  if (fogTimer_ < Interval) return;
  fogTimer_ = 0;
  float share = NoFog ? 0 : Fog->CalculateFogVisibility();
  // Reckoned only once in ten seconds, and listeners hear of it only if the share has changed.
  float before = std::exchange(FogVisibilityValue, share);
  if (share != before) EventMgr::Instance->EventTrigger(g_emEvent::FogChange, nullptr, {before, share});
}

}  // namespace Tolvaran
