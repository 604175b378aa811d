#include "view/effects/effect_looks.h"

#include "core/log/log.h"
#include "defs/defs_loader.h"
#include "engine/draw/pictures.h"
#include "game/game_ult.h"

namespace Tolvaran {

namespace {

using Table = std::unordered_map<std::string, EffectLooks>;

EffectLayer layerOf(DefsLoader::TabRow row) {
  auto number = [&](const char* column) { return row.Get<float>(column); };
  auto unless0 = [&](const char* column) { return number(column) == 0 ? 1 : number(column); };
  Str manner = row["Manner"], color = row["Color"];
  auto is = [&](const char* word) { return manner.sv().find(word) != std::string_view::npos; };
  return {.sprite = Engine::Pictures::get(Str(row["Picture"])),
          .burst = row.Get<int>("Burst"),
          .perSecond = number("PerSecond"),
          .life = number("Life"),
          .from = number("From"),
          .to = number("To"),
          .stretch = {1, unless0("Stretch")},
          .height = number("Height"),
          .spread = number("Spread"),
          .rise = number("Rise"),
          .scatter = number("Scatter"),
          .gravity = number("Gravity"),
          .spin = number("Spin"),
          .color = GameUlt::HtmlString2Color(color),
          .glowing = is("glow"),
          .onGround = is("ground"),
          .inward = is("inward"),
          .circling = is("circle"),
          .headed = is("headed"),
          .wanders = is("wanders")};
}

Table load() {
  Table all;
  for (auto row : DefsLoader::LoadTab("Settings/Display/Effects.txt", DefsLoader::FirstRow)) {
    Str path = row["Path"], sound = row["Sound"];
    EffectLooks& looks = all[path.str()];
    looks.layers.push_back(layerOf(row));
    looks.light = std::max(looks.light, row.Get<float>("Light"));
    looks.always |= Str(row["Manner"]).sv().find("always") != std::string_view::npos;
    if (!sound.empty()) looks.sound = sound;
  }
  return all;
}

Table& known() {
  static auto& all = *new Table;
  return all;
}

}  // namespace

const EffectLooks& EffectLooks::of(const Str& path) {
  Table& all = known();
  if (all.empty()) all = load();
  auto [found, isNew] = all.try_emplace(path.str());
  if (!isNew) return found->second;
  if (Engine::Sprite* own = Engine::Pictures::find(path)) {  // that of a mod
    found->second.layers = {{.sprite = own, .burst = 1, .height = own->size().y / 2}};
    return found->second;
  }
  KLog::Warn("Missing effect: {0}", path);
  if (auto plain = all.find("Effect/System/glow"); plain != all.end()) found->second = plain->second;
  return found->second;
}

void EffectLooks::forgetAll() { known().clear(); }

}  // namespace Tolvaran
