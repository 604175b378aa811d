/*
 * Shows the reach of an element as a disc that grows from nothing under a thing or a planned
 * building. Showing sets picture, colour and final size, while moving only shifts the sprite, so
 * placeUnder can follow a plan without starting the growth again.
 */
#include "view/things/element_area_show.h"

#include "defs/enums/element_kind.h"
#include "defs/enums/map_effect_kind.h"
#include "defs/thing_aspects.h"
#include "defs/thing_def.h"
#include "engine/draw/pictures.h"
#include "engine/tween/tween.h"
#include "game/define/game_define.h"
#include "game/world.h"
#include "map/effect_map_data.h"
#include "map/grid_mgr.h"
#include "things/thing.h"
#include "view/map/places.h"

namespace Tolvaran {

using namespace Engine;

void ElementAreaShow::MoveTo(Vec3 pos) { spr->moveTo(toPicture(pos)); }

void ElementAreaShow::Show(Thing* t) {
  MoveTo(t->Pos);
  // Relies on the effect kinds after MoveLock having the order of the element kinds. At 0 or
  // below, no disc is shown.
  int element = t->ElementSource ? int(t->ElementSource->kind) - int(g_emMapEffectKind::MoveLock) : 0;
  if (element > 0)
    Show(float(t->ElementSource->realR), GameDefine::GetElementColor(g_emElementKind(element)).withAlpha(0.2f));
}

void ElementAreaShow::Show(float r, Color c) {
  spr->sprite = Pictures::get("mark/disc");
  spr->layer = SortingLayer::PlantLow;
  spr->order = -1;
  spr->color = c;
  spr->scale = {};
  // A radius of 3 with a picture 2 wide gives 6 / 2 = 3; a radius of 1 covers a width of 1, not 2.
  float size = (r == 1 ? 1 : 2 * r) / std::max(spr->sprite->size().x, 0.01f);
  // The tween holds its own reference, so the sprite outlives this object until the growth ends.
  Tween::value<float>(0, size, 0.5f,
                      [disc = spr](float now) {
                        disc->scale = {now, now};
                      })
      ->ease(Ease::InBounce)
      ->clock(TweenClock::Real);
}

void ElementAreaShow::placeUnder(int key, const ThingDef& def, const ThingDef* material, Ref<ElementAreaShow>& area) {
  if (!def.Element || def.Element->Value == 0 || !World::Instance->get_Fengshui()) return;
  auto kind = def.Element->Kind;
  if (kind == g_emElementKind::None) kind = def.ElementKind;
  if (kind == g_emElementKind::None && material) kind = material->ElementKind;
  if (kind == g_emElementKind::None) return;
  if (!area) {
    area = new ElementAreaShow;
    area->Show(0.7f * float(def.Element->Radius + 1), GameDefine::GetElementColor(kind).withAlpha(0.3f));
  }
  area->MoveTo(GridMgr::Inst->Grid2Pos(key));
}

}  // namespace Tolvaran

#include "view/things/element_area_show.inc"
