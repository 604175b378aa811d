#include "view/effects/effect_pool.h"

#include <map>

#include "core/log/log.h"
#include "defs/defs_loader.h"
#include "engine/draw/pictures.h"
#include "engine/visual/light.h"
#include "engine/visual/particles.h"
#include "view/map/places.h"

namespace Tolvaran {

using namespace Engine;

namespace {

constexpr int Fallback = 1;

struct EffectDef {
  Str path;
  g_emSkillShape shape;
  g_emFightSkillTargetTeam feel;
  g_emElementKind element;
};

const std::map<int, EffectDef>& table() {
  static auto& all = *new std::map<int, EffectDef>;
  if (!all.empty()) return all;
  for (auto row : DefsLoader::LoadTab("Settings/Fight/SkillEffect.txt", 3))
    if (int id = row.Get<int>("ID"); id != 0)
      all[id] = {row["Path"], row.Get<g_emSkillShape>("Shape"), row.Get<g_emFightSkillTargetTeam>("Feel"),
                 row.Get<g_emElementKind>("Element")};
  return all;
}

// --- What they look like ---

struct Looks {
  const char* word;  // of the path
  const char* sprite;
  int burst;        // pieces at once
  float perSecond;  // and all the time
  float life, size, rise, scatter, gravity;
  Color color;
  bool glowing;
  float light;  // radius
};

constexpr Color White{1, 1, 1}, Gold{1, 0.85f, 0.5f}, Jade{0.55f, 0.95f, 0.8f}, Sky{0.65f, 0.85f, 1};

constexpr Looks AllLooks[] = {
    {"hit", "effect/sparks", 6, 0, 0.35f, 0.7f, 0.3f, 1.6f, 3, Gold, true, 2},
    {"lightning", "effect/sparks", 14, 0, 0.6f, 1, 0.5f, 3, 4, Sky, true, 6},
    {"pillar", "effect/pillar", 1, 0.8f, 1.6f, 1.6f, 0.3f, 0, 0, Gold, true, 5},
    {"ring", "effect/ring", 1, 0.7f, 1.4f, 1.3f, 0, 0, 0, Jade, true, 3},
    {"rune", "effect/rune", 1, 0.6f, 1.8f, 1.3f, 0, 0, 0, Sky, true, 3},
    {"finish", "effect/ring", 3, 0, 1.2f, 1.8f, 0.2f, 0.1f, 0, Gold, true, 5},
    {"appear", "effect/smoke1", 7, 0, 1, 0.9f, 0.4f, 0.8f, 0, White, false, 0},
    {"smoke", "effect/smoke2", 1, 5, 1.4f, 0.7f, 0.9f, 0.25f, 0, {0.8f, 0.8f, 0.8f, 0.8f}, false, 0},
    {"dust", "effect/dust1", 5, 0, 0.8f, 0.6f, 0.2f, 0.7f, 0, {0.9f, 0.8f, 0.65f, 0.9f}, false, 0},
    {"fire", "effect/fire", 1, 9, 0.6f, 0.8f, 1, 0.3f, 0, White, false, 4},
    {"bomb", "effect/fire", 14, 0, 0.6f, 1.1f, 0.4f, 2.4f, 1, Gold, true, 6},
    {"water", "effect/splash", 3, 0, 0.6f, 0.8f, 0.2f, 0.6f, 1, White, false, 0},
    {"splash", "effect/splash", 3, 0, 0.6f, 0.8f, 0.2f, 0.6f, 1, White, false, 0},
    {"leaves", "effect/leaves", 6, 0, 1.1f, 0.6f, 0.5f, 0.9f, 2, White, false, 0},
    {"chips", "effect/chips", 6, 0, 0.6f, 0.5f, 1, 1.1f, 5, White, false, 0},
    {"feather", "effect/feather", 6, 0, 1.4f, 0.5f, 0.6f, 0.8f, 1, White, false, 0},
    {"heart", "effect/heart", 3, 0, 1.5f, 0.5f, 0.8f, 0.3f, 0, White, false, 0},
    {"", "effect/glow", 5, 2, 1.1f, 1, 0.7f, 0.4f, 0, Jade, true, 3},
};

const Looks& looksOf(const Str& path) {
  std::string text(path.sv().substr(path.sv().rfind('/') + 1));
  for (char& c : text) c = char(std::tolower(static_cast<unsigned char>(c)));
  return *std::find_if(std::begin(AllLooks), std::end(AllLooks),
                       [&](const Looks& looks) { return text.find(looks.word) != text.npos; });
}

Ref<EffectHelper> show(const Str& path, SceneObject* holder, float seconds) {
  const Looks& looks = looksOf(path);
  auto particles = holder->add<Particles>();
  particles->sprite = Pictures::get(looks.sprite);
  particles->sortingLayer = SortingLayer::Marker;
  particles->order = -1;
  particles->life = looks.life;
  particles->perSecond = looks.perSecond;
  particles->startSize = looks.size * 0.6f;
  particles->endSize = looks.size;
  particles->speed = {0, looks.rise};
  particles->scatter = looks.scatter;
  particles->gravity = looks.gravity;
  particles->startColor = looks.color;
  particles->endColor = looks.color.withAlpha(0);
  particles->glowing = looks.glowing;
  particles->emit(looks.burst);
  if (looks.light > 0) holder->add<Light>([&](Light& light) { light.radius = looks.light, light.color = looks.color; });
  bool ends = looks.perSecond == 0;
  if (seconds > 0 || ends) holder->destroyAfter(seconds > 0 ? seconds : looks.life);
  auto effect = make<EffectHelper>();
  effect->holder = holder;
  return effect;
}

}  // namespace

// --- Running ones ---

void EffectHelper::Move2Pos(Vec3 pos) {
  Vec2 at = toPicture(pos);
  if (holder) holder->setPosition({at.x, at.y, depthAt(at.y)});
}

void EffectHelper::SetScale(float scale) {
  if (!holder) return;
  holder->setLocalScale(scale);
  if (auto particles = holder->get<Particles>()) particles->startSize *= scale, particles->endSize *= scale;
}

void EffectHelper::Kill() {
  if (holder) holder->destroy();
  holder = nullptr;
}

// --- Asking for them ---

Str EffectPool::PathOf(int id) {
  auto& all = table();
  auto found = all.find(id);
  if (found == all.end()) found = all.find(Fallback);
  return found == all.end() ? Str() : found->second.path;
}

int EffectPool::RandomEffect(g_emSkillShape shape, g_emFightSkillTargetTeam feel, g_emElementKind element, float draw) {
  std::vector<int> fitting;
  for (auto& [id, def] : table())
    if (def.shape == shape && def.feel == feel && def.element == element) fitting.push_back(id);
  if (fitting.empty()) return 0;
  return fitting[std::min(size_t(draw * float(fitting.size())), fitting.size() - 1)];
}

Ref<EffectHelper> EffectPool::GetEffect(int id, Vec3 pos, float autodestory) {
  return GetEffect(PathOf(id), pos, autodestory);
}

Ref<EffectHelper> EffectPool::GetEffect(const Str& path, Vec3 pos, float autodestory) {
  auto holder = SceneObject::create("effect");
  Vec2 at = toPicture(pos);
  holder->setPosition({at.x, at.y, depthAt(at.y)});
  return show(path, holder, autodestory);
}

Ref<EffectHelper> EffectPool::BindEffect(const Str& path, SceneObject* bone, float autodestory) {
  if (!bone) return new EffectHelper;
  return show(path, SceneObject::create("effect", bone), autodestory);
}

}  // namespace Tolvaran

#include "view/effects/effect_pool.inc"
