/*
 * Manages what hangs on a thing in the map: icon, selection mark, element area, label, light and
 * ray. ThingExtras remembers the last place given to moveTo, and parts made later start from
 * there. Icon, mark, area and label go when their references are dropped, whereas light and ray
 * are scene objects that have to be destroyed. The free functions choose a picture variant and a
 * light size for other views.
 */
#include "view/things/thing_view.h"

#include "defs/enums/thing_type.h"
#include "engine/draw/pictures.h"
#include "engine/visual/light.h"
#include "game/define/game_define.h"
#include "game/g_env.h"
#include "game/game_ult.h"
#include "game/world.h"
#include "map/effect_map_data.h"
#include "things/thing.h"
#include "view/map/painted.h"
#include "view/map/sight.h"

namespace Tolvaran {

using namespace Engine;

namespace {

// Scene objects on the map lie as deep as their row.
void put(SceneObject* object, Vec2 place) {
  // The depth is worked out again with each move, as it depends on the row.
  if (object) object->setPosition({place.x, place.y, depthAt(place.y)});
}

void end(Handle<SceneObject>& object) {
  // Destroys the object and empties the handle, so that lightOn afterwards finds no light and can
  // make a new one.
  if (object) object->destroy();
  object = nullptr;
}

}  // namespace

float lightScale(const Thing& thing) {
  switch (thing.ThingType) {
    case g_emThingType::Item: return GEnv::LightScale_Item;
    case g_emThingType::Plant: return GEnv::LightScale_Plant;
    case g_emThingType::Building: return GEnv::LightScale_Build;
    case g_emThingType::Npc: return GEnv::LightScale_Npc;
    default: return GEnv::LightScale;
  }
}

Str variantOf(const Str& paths, int number) {
  // "a;b;c" counts as 3, a path without ";" as 1. The hash is taken modulo that count: number 1
  // gives 40503 % 3 = 0 and number 2 gives 15470 % 3 = 2. Adding a variant can therefore change
  // the picture of existing things.
  auto count = 1 + std::count(paths.sv().begin(), paths.sv().end(), ';');
  return GameDefine::GetFixedPath(paths, int((uint32_t(number) * 2654435761u >> 16) % uint32_t(count)));
}

void ThingExtras::moveTo(Vec2 place) {
  // Stored even when nothing hangs on the thing yet, for the parts that come later.
  place_ = place;
  if (icon_) icon_->moveTo(place);
  if (mark_) mark_->moveTo(place);
  if (area_) area_->MoveTo(toWorld(place));
  put(light_, place);
  put(ray_, place);
}

void ThingExtras::clear() {
  // Place and head height are kept, so the extras can be used again afterwards.
  icon_ = nullptr;
  mark_ = nullptr;
  area_ = nullptr;
  hud_ = nullptr;
  lightOff();
  hideRay();
}

void ThingExtras::name(Thing* thing) {
  // Null removes the label. A label that is already there stays as it is, even if another thing is
  // passed.
  if (!thing || !hud_) hud_ = thing ? Overlay::get().makeLabel(thing) : nullptr;
}

void ThingExtras::setIcon(const Str& path, float scale) {
  // Only a first icon pops up; one that replaces another appears quietly. The height is fixed
  // here, so setHeadHeight has to be called earlier.
  auto icon = make<MapIcon>(path, scale, headHeight_ + 0.2f, /*pops=*/!icon_);
  icon->moveTo(place_);
  icon_ = icon;
}

void ThingExtras::select(Thing* selected, float width) {
  // Old marks go first, so selecting again never leaves two of them.
  mark_ = nullptr;
  area_ = nullptr;
  if (!selected) return;
  if (selected->ElementSource && World::Instance->get_Fengshui()) {
    area_ = new ElementAreaShow;
    area_->Show(selected);
  }
  mark_ = make<MapSprite>();
  mark_->sprite = Pictures::get("mark/select");
  mark_->layer = SortingLayer::Item;
  mark_->order = 1;
  // Stretches the picture to the wanted width: 2 over a picture 0.5 wide gives 4. The lower bound
  // prevents division by zero.
  float scale = width / std::max(mark_->sprite->size().x, 0.01f);
  mark_->scale = {scale, scale};
  mark_->offset = {0, -0.3f};
  mark_->moveTo(place_);
}

void ThingExtras::showMark(bool shown) {
  if (mark_) mark_->visible = shown;
}

void ThingExtras::showRay(Color color) {
  // Before the setting is tested, so a call with rays switched off still removes an earlier one.
  hideRay();
  if (GEnv::NoItemLightRay) return;
  ray_ = Painted::by(nullptr, [at = place_, color](DrawQueue& queue) {
    // Swings between 0.6 and 1 about every 3.5 seconds of game time. The x coordinate shifts the
    // phase, so rays side by side don't pulse together.
    const float breath = 0.8f + 0.2f * std::sin(Sight::gameTime() * 1.8f + at.x);
    queue.add({.sprite = Pictures::get("effect/beam"),
               .place = Affine::move(at + Vec2{0, 1.5f}) * Affine::scale(0.75f, 2.5f),
               .order = {SortingLayer::Marker, -4},
               .color = lerp(color, Color{1, 1, 1}, 0.25f).withAlpha(0.75f * breath),
               .extra = {0, 170, 0, 0}});
  });
}

void ThingExtras::hideRay() { end(ray_); }

void ThingExtras::lightOn(const Thing& thing) {
  // A second call keeps the present light; to take over a new colour or radius, lightOff has to
  // come first.
  if (light_ || GEnv::NoLightObj || !thing.LightSource) return;
  light_ = SceneObject::create("light");
  light_->add<Light>([&](Light& light) {
    // Sources smaller than 2 are treated as 2, so a realR of 1 gives 1.9 before the scale of the
    // thing's kind.
    light.radius = std::max(float(thing.LightSource->realR), 2.f) * 0.95f * lightScale(thing);
    light.strength = 0.9f;
    if (!thing.LightColor.empty()) light.color = GameUlt::HtmlString2Color(thing.LightColor);
    // Judged by colour alone: a red of 1 with a blue of 0.5 flickers, as 1 is above 0.6.
    if (light.color.r > light.color.b * 1.2f) light.flicker = 0.22f;  // a flame; spirit stones shine steadily
  });
  // Needs the Light component added above.
  shelter(thing);
  put(light_, place_);
}

void ThingExtras::shelter(const Thing& thing) {
  // ThingView::Render calls this too, so the light follows when the thing comes into a room or
  // leaves it.
  if (light_) light_->get<Light>()->indoors = thing.AtRoom;
}
void ThingExtras::lightOff() { end(light_); }

}  // namespace Tolvaran
