// What the tool changes of the looks of things.
#include <filesystem>

#include "debug/inspector/c2s_handlers.h"
#include "debug/inspector/game_run_time_data_set.h"
#include "engine/visual/sprite_renderer.h"
#include "view/texture_files.h"

namespace Tolvaran::RemoteDebugger {

using namespace Engine;

namespace {

// Two texts with a bar between them; what follows a second bar doesn't count.
std::pair<std::string, std::string> readPair(Cmd& c) {
  std::string text = c.ReadString().str();
  size_t bar = text.find('|');
  if (bar == text.npos) throw std::invalid_argument("two texts with | between them are expected");
  // Without a second bar, find gives npos and the count becomes huge, which substr cuts to the end
  // of the text. For "a|b|c" the first bar is at 1 and the second at 3, so the count is 3 - 1 - 1
  // = 1 and the second text is "b".
  return {text.substr(0, bar), text.substr(bar + 1, text.find('|', bar + 1) - bar - 1)};
}

Shader* shaderNamed(const std::string& name) { return Shader::exists(name) ? Shader::find(name) : nullptr; }

template <class F>
void eachDrawable(const F& act) {
  // Walks the objects that C2S_QueryAllObjs has recorded, not the scene itself, so an object that
  // was never listed is passed over.
  for (auto& entry : GameRunTimeDataSet::ms_gameObjectDict) {
    SceneObject* object = entry.second;
    if (Drawable* drawable = object ? object->get<Drawable>() : nullptr) act(*drawable);
  }
}

// The same size on the map, whatever the texture's own is.
Ref<Sprite> inPlaceOf(const Sprite& old, Texture* texture, const std::string& name) {
  float width = float(texture->width()), height = float(texture->height());
  // The pivot keeps its relative place, and the last argument is pixels per unit of the old width.
  // An old rect of 100 by 50 with its pivot at 50, 25 and a width of 2 units, replaced by a
  // texture of 200 by 100, gives the pivot 100, 50 and 200 / 2 = 100 pixels per unit.
  Vec2 pivot{old.pivot().x * width / old.rect().width, old.pivot().y * height / old.rect().height};
  auto sprite = make<Sprite>(texture, Rect{0, 0, width, height}, pivot, width / old.size().x);
  sprite->name = name;
  return sprite;
}

// The count goes over the parts of the path, so "a/../b" is refused while "a..b" is a plain name
// and passes.
bool leadsOut(const std::filesystem::path& path) {
  return path.empty() || path.is_absolute() || std::ranges::count(path, "..") > 0;
}

}  // namespace

bool C2SHandlers::C2S_ChangeShader(Cmd& c) {
  auto [name, json] = readPair(c);
  Ref wanted = IObject::DeSerialize<GameObj>(json);
  if (!wanted) throw std::invalid_argument("the message names no object");
  SceneObject* object = GameRunTimeDataSet::gameObject(wanted->m_nInstanceID);
  Drawable* drawable = object ? object->get<Drawable>() : nullptr;
  // An unknown shader, or an object without a drawable, changes nothing and still counts as done.
  if (Shader* shader = shaderNamed(name); shader && drawable) drawable->ownMaterial()->setShader(shader);
  return true;
}

bool C2SHandlers::C2S_ChangeAllShader(Cmd& c) {
  auto [before, after] = readPair(c);
  Shader* shader = shaderNamed(after);
  if (!shader) return true;
  eachDrawable([&](Drawable& drawable) {
    // Pictures without a material are drawn by the shader "Sprite".
    if (!drawable.sharedMaterial() && dynamic_cast<SpriteRenderer*>(&drawable))
      drawable.setMaterial(make<Material>("Sprite"));
    // Fetched again, since the lines above may just have given the picture its material.
    Material* material = drawable.sharedMaterial();
    // Drawables can share a material. The first one switches it, and for the others its shader
    // then no longer has the old name.
    if (material && material->shader()->name() == before) material->setShader(shader);
  });
  return true;
}

bool C2SHandlers::C2S_ChangeTextrue(Cmd& c) {
  auto [before, path] = readPair(c);
  if (leadsOut(path)) throw std::invalid_argument(path + " is outside the game's folders");
  Ref<Texture> texture = TextureFiles::LoadTexture2D(path);
  if (!texture) return true;
  eachDrawable([&](Drawable& drawable) {
    auto renderer = dynamic_cast<SpriteRenderer*>(&drawable);
    // Sprites are matched by name, and inPlaceOf names the new one after its path, so a later
    // request can replace it by that path.
    if (renderer && renderer->sprite && renderer->sprite->name == before)
      renderer->sprite = inPlaceOf(*renderer->sprite, texture, path);
  });
  return true;
}

bool C2SHandlers::C2S_ChangeMaterial(Cmd& c) {  // materials have no names here
  c.ReadString();
  return true;
}

}  // namespace Tolvaran::RemoteDebugger
