/*
 * Draws one plant as a map sprite with an optional glow, and keeps its picture in step with
 * season, fire and growth. Init builds and places the sprite; ChangeMainSpr stores the path from
 * which chooseSprite then picks a variant, a seasonal picture or a bare trunk. ShowSeason updates
 * the season and leaf share that all views read, and calls chooseSprite again for registered views
 * that could look different. Leave drops the sprites while tweens may still run, so most methods
 * test sprite_ before using it.
 */
#include "view/things/plant_view.h"

#include "defs/enums/plant_kind.h"
#include "defs/plant_data.h"
#include "defs/thing_def.h"
#include "engine/draw/pictures.h"
#include "engine/tween/tween.h"
#include "game/define/game_define.h"
#include "game/world.h"
#include "map/enums/season.h"
#include "map/weather_map_data.h"
#include "things/enums/plant_state.h"
#include "things/plants/plant_thing.h"
#include "view/map/map_render.h"
#include "view/mods/standing_picture.h"
#include "view/sound/map_sounds.h"

namespace Tolvaran {

using namespace Engine;

namespace {

constexpr float TreeScale = 1.3f;
constexpr float Foot = -0.35f;  // where pictures touch the ground, from the middle of the cell

// Shared by all plants and written by ShowSeason. The zero value selects no seasonal suffix, so
// plants show their plain picture until the first call.
g_emSeason shownSeason = {};
float shownLeaves = 1;  // the share of trees that have theirs

// Leaves fall all autumn, and are back after the first fifth of spring.
float leavesNow(WeatherMapData& weather) {
  switch (weather.GetSeason()) {
    case g_emSeason::Spring:
      // SummerStart is in days here, as DaySeconds turns it into seconds. With a SummerStart of 10
      // the share reaches 1 after two days and is capped there.
      return std::min(World::Instance->get_YearSecond() / (weather.SummerStart * DaySeconds * 0.2f), 1.f);
    case g_emSeason::Autumn: return 1 - weather.GetAutumnWitherValue();
    case g_emSeason::Winter: return 0;
    default: return 1;
  }
}

// The views that own a trunk picture, as raw pointers that keep nothing alive. The vector is never
// destroyed, so a view that dies during program exit can still erase itself from it.
std::vector<PlantView*>& leafy() {
  static auto& all = *new std::vector<PlantView*>;
  return all;
}

}  // namespace

// Leave normally has erased the entry already; erasing again does nothing. Without this,
// ShowSeason could follow a pointer to a destroyed view.
PlantView::~PlantView() { std::erase(leafy(), this); }
void PlantView::Clear() { leafy().clear(); }

// Needs thing_ to be set and to be a plant, so callers that may run after Leave have to test
// thing_ or sprite_ first.
PlantThing& PlantView::plant() const { return *as<PlantThing>(thing_); }

void PlantView::Init(Thing* t) {
  ThingView::Init(t);
  sprite_ = make<MapSprite>();
  sprite_->outdoors = true;
  sprite_->isTree = plant().def->Plant->Kind == g_emPlantKind::HighPlant;
  PlantData& data = *plant().def->Plant;
  // A fixed shift taken from the ID, so a plant stands in the same spot whenever its view is made
  // again. Both remainders run from 0 to 20, which gives up to 1/6 sideways and 1/8 in height. ID
  // 5 gives 17 and 13, hence 7/60 and 3/80.
  Vec2 aside{float(t->ID % 21 * 37 % 21 - 10) / 60, float(t->ID % 21 * 53 % 21 - 10) / 80};
  bool wild = data.Kind == g_emPlantKind::HighPlant || data.Kind == g_emPlantKind::LowPlant;
  // Only trees and low plants are shifted; other kinds keep the exact offset of their definition.
  sprite_->offset = offsetOf(*plant().def) + (wild ? aside : Vec2{});
  sprite_->flipX = t->ID % 2;
  sprite_->color = plant().def->get_Color();
  sprite_->visible = plant().def->TileID == 0;  // rock is a part of its mountain
  // GrowProgress is a percentage: at 50 the size lies halfway between the two bounds. SetScale
  // returns early without a sprite, so this has to follow its creation.
  SetScale(lerp(std::max(data.VisualSizeMin, 0.f), std::max(data.VisualSizeMax, 0.f), plant().GrowProgress / 100));
  sprite_->sway = data.WindEffect * (data.Kind == g_emPlantKind::HighPlant ? 0.014f : 0.06f);
  // Only these can change with falling leaves, so ShowSeason needn't visit the rest.
  if (data.HasTrunk > 0) leafy().push_back(this);
  extras_.setHeadHeight(data.Kind == g_emPlantKind::HighPlant ? 1.6f : 0.7f);
  extras_.moveTo(toPicture(t->Pos));
  if (plant().get_IsAlive() && plant().get_PlantState() != g_emPlantState::Hide) TrunOnLight();
}

void PlantView::Leave() {
  // Has to come before ThingView::Leave, which clears thing_. The effect is for rock that was worn
  // down, not for rock that leaves the map with Hp to spare.
  if (thing_ && thing_->def->Plant->Kind == g_emPlantKind::Mine && thing_->Hp <= 1 && MapRender::Instance)
    EffectPool::GetEffect("Effect/Work/broken", thing_->Pos);
  std::erase(leafy(), this);
  sprite_ = glow_ = nullptr;
  ThingView::Leave();
}

void PlantView::SetPostion(Vec3 pos) {
  // The base moves only the extras, such as light and icon; the plant's own sprites are moved
  // here.
  ThingView::SetPostion(pos);
  for (auto& part : {sprite_, glow_})
    if (part) part->moveTo(toPicture(pos));
}

// --- Pictures ---

void PlantView::ChangeMainSpr(const Str& path, bool burnt) {
  // Kept because ShowSeason chooses again later without being given a path. An ordinary call
  // leaves burnt at false and so ends the burnt look.
  path_ = path;
  burnt_ = burnt;
  chooseSprite();
}

// Without leaves and fruit
void PlantView::FireRemove() {
  // Goes back to the definition's own path. If the plant has no trunk picture, isLeafless refuses
  // and the ordinary picture is shown.
  if (thing_) ChangeMainSpr(plant().def->TexPath, true);
}

// The pictures of bare trunks stand beside the others, unless the plant names another place.
Str PlantView::trunkOf(const Str& path) const {
  const Str& place = plant().def->Plant->LeafNext;
  // LeafNext replaces everything up to the last slash. With "c/d/" the path "a/b/oak" becomes
  // "c/d/oak_trunk"; with an empty LeafNext it becomes "a/b/oak_trunk". A path without a slash is
  // taken whole, since npos + 1 is 0.
  return (place.empty() ? path : place + path.sv().substr(path.sv().rfind('/') + 1)) + "_trunk";
}

bool PlantView::isLeafless(const Str& path) const {
  PlantData& data = *plant().def->Plant;
  // This comes first, so that neither winter nor fire can ask for a trunk picture that doesn't
  // exist.
  if (data.HasTrunk < 1 || !Pictures::exists(trunkOf(path))) return false;
  // Trees need only the autumn setting; other kinds must be able to wither as well.
  const bool sheds = data.DeciduousLeafInAutumn > 0 && (data.Kind == g_emPlantKind::HighPlant || data.WitherAble > 0);
  // The threshold is at least 0 and below 1, so at a share of 0 every shedding plant is bare and
  // at 1 none is. ID 1 has a threshold of about 0.618 and loses its leaves when the share falls
  // from 0.625 to 0.6.
  const bool bare = sheds && shownLeaves <= keepsLeavesTo();
  const g_emPlantState state = plant().get_PlantState();
  return bare || burnt_ || state == g_emPlantState::HarvestedDie || state == g_emPlantState::FireDie;
}

// Some trees are bare long before the others.
float PlantView::keepsLeavesTo() const { return float(uint32_t(thing_->ID) * 2654435761u >> 16) / 0x10000; }

// The same plant always shows the same of several pictures.
void PlantView::chooseSprite() {
  if (!sprite_) return;
  if (path_.empty()) {
    sprite_->sprite = nullptr;
    return;
  }
  Str path = variantOf(path_, thing_->ID);
  // Indexed by the season's number; the first and last entries add no suffix.
  constexpr const char* BySeason[] = {"", "_spring", "_summer", "_autumn", ""};
  Str special = isLeafless(path) ? trunkOf(path) : path + BySeason[int(shownSeason)];
  // Seasonal pictures are optional: where one is missing, the plain variant is shown.
  sprite_->sprite = standingPicture(Pictures::exists(special) ? special : path);
  const Vec3 snow = plant().def->Plant->SnowRenderData;  // without and with all of it
  // Snow is left off in rooms, and for plants whose second snow value isn't above the first.
  sprite_->outdoors = !thing_->AtRoom && snow.y > snow.x;
}

void PlantView::ShowSeason(WeatherMapData& weather) {
  // Rounded to steps of 1/40, so the views are gone through only when a step is crossed and not at
  // each tiny change.
  float leaves = std::round(leavesNow(weather) * 40) / 40;
  // Both shared values have to be stored before the loop, because chooseSprite reads them from
  // there.
  bool turned = std::exchange(shownSeason, weather.GetSeason()) != weather.GetSeason();
  float before = std::exchange(shownLeaves, leaves);
  if (!turned && before == leaves) return;
  auto [low, high] = std::minmax(before, leaves);
  // A new season concerns all of these views. Otherwise only those whose threshold lies between
  // the old and new share can change: from 0.625 to 0.6, a plant at 0.618 is chosen again and one
  // at 0.236 is left alone.
  for (PlantView* view : leafy())
    if (turned || (view->keepsLeavesTo() >= low && view->keepsLeavesTo() <= high)) view->chooseSprite();
}

void PlantView::ChangeMainSprHpRate(float rate) {
  // A rate of 1 gives the plant's own colour, 0 the full fire colour.
  if (sprite_) sprite_->color = lerp(GameDefine::FireColor, plant().def->get_Color(), std::clamp(rate, 0.f, 1.f));
}

Vec2 PlantView::offsetOf(const ThingDef& def) { return {def.Plant->OffsetPos.x, def.Plant->OffsetPos.y + Foot}; }
float PlantView::scaleOf(const ThingDef& def, float size) {
  return size * def.TexScale * (def.Plant->Kind == g_emPlantKind::HighPlant ? TreeScale : 1);
}

void PlantView::SetScale(float v, bool) {
  if (!sprite_) return;
  // Callers pass the bare growth size; the factors of the definition and of trees are applied
  // here, so they mustn't be included already.
  v = scaleOf(*plant().def, v);
  sprite_->scale = {v, v};
  if (glow_) glow_->scale = {v, v};
}

void PlantView::SetSprSortingLayer(const Str& name) {
  if (sprite_) sprite_->layer = sortingLayer(name);
}

void PlantView::ShowGlow(bool hide) {
  // The old glow goes first, so each early return below also means that no glow is shown.
  glow_ = nullptr;
  if (!thing_) return;
  const Str& paths = plant().def->Plant->GlowTexPath;
  if (hide || !plant().GlowPlant || paths.empty()) return;
  glow_ = make<MapSprite>();
  glow_->sprite = standingPicture(variantOf(paths, thing_->ID));
  glow_->layer = SortingLayer::Standing;
  glow_->back = 0.01f;
  glow_->flipX = sprite_ && sprite_->flipX;
  if (sprite_) glow_->scale = sprite_->scale;
  glow_->extra.g = 255;  // only adds light
  // This general picture gets a colour and stays centred on the cell. Others share the plant's
  // offset, so that they cover it exactly.
  if (paths == "effect/glow")
    glow_->color = {120, 220, 190, 160};
  else if (sprite_)  // drawn to fit the plant's own picture
    glow_->offset = sprite_->offset;
  glow_->moveTo(toPicture(thing_->Pos));
}

// --- Cutting ---

void PlantView::BeginCut() {
  // Calls during a running shake are ignored; shaking_ is released only when the tween ends.
  if (!sprite_ || std::exchange(shaking_, true)) return;
  // Keeps the view alive until the tween is over. Its sprite may still vanish through Leave, hence
  // the test at each step.
  Ref<PlantView> keep = this;
  Tween::value<float>(0, 1, 0.5f, [keep](float t) {
    // About three swings of at most 0.03 radians that fade out; at t = 1 the angle is exactly 0,
    // so the plant ends upright.
    if (keep->sprite_) keep->sprite_->angle = std::sin(t * 19) * 0.03f * (1 - t);
  })->onEnd([keep] { keep->shaking_ = false; });
}

// The tree stays as a stump; what falls is a copy of it.
void PlantView::CutEnd() {
  if (!sprite_ || !sprite_->sprite) return;
  // Held by the tween's function and not by the view, so the fall goes on if the plant leaves the
  // map meanwhile.
  auto falling = make<MapSprite>();
  falling->sprite = sprite_->sprite;
  falling->scale = sprite_->scale;
  falling->offset = sprite_->offset;
  falling->flipX = sprite_->flipX;
  falling->moveTo(sprite_->place());
  // The sign decides both the turn and the landing place: an unflipped tree turns by a negative
  // angle, and its effect appears 1.8 to the right.
  float side = sprite_->flipX ? 1.f : -1.f;
  MapSounds::play("sound/work/tree", sprite_->place());
  Tween::value<float>(0, 1, 1.3f,
                      [falling, side, own = Color(sprite_->color)](float t) {
                        // The trunk lies flat, at 1.5 radians, from t = 0.71 on. Fading starts at
                        // 0.75, so it is seen lying before it disappears.
                        falling->angle = side * 1.5f * std::min(t * 1.4f, 1.f);
                        falling->color = own.withAlpha(std::clamp((1 - t) * 4, 0.f, 1.f));
                      })
      ->ease(Ease::InQuad)
      ->onEnd([at = toWorld(falling->place()) + Vec3(-side * 1.8f, 0)] {
        // The map may have been closed during the fall, so it is checked when the tween ends.
        if (MapRender::Instance) EffectPool::GetEffect("Effect/Work/felled", at);
      });
}

}  // namespace Tolvaran

#include "view/things/plant_view.inc"
