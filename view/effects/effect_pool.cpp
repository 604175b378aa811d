#include "view/effects/effect_pool.h"

#include "core/log/log.h"
#include "defs/skill_effect.h"
#include "engine/app/time.h"
#include "engine/tween/tween.h"
#include "engine/visual/figure_renderer.h"
#include "game/define/game_define.h"
#include "view/effects/god_city_build_mini_helper.h"
#include "view/map/places.h"
#include "view/map/sight.h"

namespace Tolvaran {

using namespace Engine;

namespace {

constexpr int Fallback = 1;

struct Wish {
  Str path;
  Color tint{1, 1, 1, 1};
};

Wish wishOf(int id) {
  const SkillEffect* def = SkillEffect::find(id);
  if (!def) KLog::Err("GetEffect {0}", id);
  if (!def && !(def = SkillEffect::find(Fallback))) return {};
  if (!def->Color) return {def->Path};
  return {def->Path, lerp(GameDefine::GetElementColor(def->Element), Color{1, 1, 1, 1}, 0.3f).withAlpha(1)};
}

Vec3 placeOf(Vec3 pos) {
  Vec2 at = toPicture(pos);
  return {at.x, at.y, depthAt(at.y)};
}

Ref<EffectHelper> show(const Wish& wish, SceneObject* holder, Drawable* bearer, float seconds) {
  auto effect = make<EffectHelper>();
  effect->player = holder->add<EffectPlayer>();
  effect->player->tint = wish.tint;
  effect->player->bearer = bearer;
  effect->player->begin(EffectLooks::of(wish.path), seconds);
  return effect;
}

bool lasts(const EffectLooks& looks) {
  return std::ranges::any_of(looks.layers, [](auto& layer) { return layer.life <= 0 || layer.perSecond > 0; });
}

Ref<EffectHelper> showAt(const Wish& wish, Vec3 pos, float seconds) {
  if (seconds > 0 && !Sight::sees(toPicture(pos)) && !lasts(EffectLooks::of(wish.path)))
    return new EffectHelper;  // over before anybody looks
  auto holder = SceneObject::create("effect");
  holder->setPosition(placeOf(pos));
  return show(wish, holder, nullptr, seconds);
}

Ref<EffectHelper> showOn(const Wish& wish, SceneObject* bone, float seconds) {
  if (!bone) return new EffectHelper;
  return show(wish, SceneObject::create("effect", bone), bone->getAbove<FigureRenderer>(), seconds);
}

}  // namespace

// --- Running ones ---

void EffectHelper::SendEffectMessage(const Str& name, const Value& value) {
  if (!player || name != "SetCellCount") return;
  auto city = player->object()->get<GodCityBuildMiniHelper>();
  (city ? city : player->object()->add<GodCityBuildMiniHelper>())->SetCellCount(value.to<int>());
}

void EffectHelper::Move2Pos(Vec3 pos) {
  if (!player) return;
  Tween::killAll(player->object());
  Tween::move(player->object(), placeOf(pos), Time::fixedStep())->ease(Ease::Linear);
}

void EffectHelper::Face(Vec3 pos) {
  if (!player) return;
  Vec2 way = placeOf(pos).xy() - player->object()->position().xy();
  if (way.length() > 0.01f) player->heading = std::atan2(way.y, way.x);
}

void EffectHelper::SetScale(float scale) {
  if (player) player->scale = scale;
}

void EffectHelper::SetColor(Color color) {
  if (player) player->tint = color;
}

void EffectHelper::Kill() {
  if (player) player->stop();
  player = nullptr;
}

// --- Asking for them ---

Ref<EffectHelper> EffectPool::GetEffect(int id, Vec3 pos, float autodestory) {
  return showAt(wishOf(id), pos, autodestory);
}
Ref<EffectHelper> EffectPool::GetEffect(const Str& path, Vec3 pos, float autodestory) {
  return showAt({path}, pos, autodestory);
}
Ref<EffectHelper> EffectPool::BindEffect(int id, SceneObject* bone, float autodestory) {
  return showOn(wishOf(id), bone, autodestory);
}
Ref<EffectHelper> EffectPool::BindEffect(const Str& path, SceneObject* bone, float autodestory) {
  return showOn({path}, bone, autodestory);
}

}  // namespace Tolvaran

#include "view/effects/effect_pool.inc"
