#include "ui/framework/g_my_loader.h"

#include "engine/draw/image.h"
#include "engine/draw/pictures.h"
#include "engine/web/web.h"
#include "uikit/skin.h"

namespace Tolvaran {

void GMyLoader::install() {
  setFactory([]() -> UI::Loader* { return new GMyLoader; });
}

void GMyLoader::loadExternal() {
  auto url = get_url().str();
  auto behind = [&](std::string_view prefix) { return std::string_view(url).substr(prefix.size()); };
  if (url.starts_with("thing://")) return loadThing(behind("thing://"), false);
  if (url.starts_with("thinglod://")) return loadThing(behind("thinglod://"), true);
  if (url.starts_with("thingid://")) return loadThingOfWorld(behind("thingid://"));
  if (url.starts_with("tex://")) return loadSprite(behind("tex://"), true);
  for (auto web : {"https://", "http://", "file://"})
    if (url.starts_with(web)) return loadWeb();
  loadSprite(url, false);
}

void GMyLoader::loadThing(std::string_view, bool) {
  loadFailed();
  return LATER("showing the icon of a thing's definition");
}

void GMyLoader::loadThingOfWorld(std::string_view) {
  loadFailed();
  return LATER("showing the icon of a thing on the map");
}

void GMyLoader::loadSprite(std::string_view path, bool autoRelease) {
  auto sprite = UI::findIcon(path);
  if (!sprite) sprite = Engine::Pictures::find(path);
  if (!sprite) return loadFailed();
  auto picture = make<UI::Picture>(sprite);
  picture->autoRelease = autoRelease;
  set_texture(picture);
}

void GMyLoader::loadWeb() {
  auto url = get_url().str();
  if (auto known = webCache.find(url); known != webCache.end()) return set_texture(known->second);
  Engine::Web::get(url, [self = Ref(this), asked = ++flag_](Engine::WebRequest& request) {
    if (asked != self->flag_ || self->get_disposed()) return;
    if (request.failed()) return self->loadFailed();
    auto image = Engine::decodePng(request.answer.data(), request.answer.size());
    if (!image) return self->loadFailed();
    self->set_texture(make<UI::Picture>(make<Engine::Sprite>(make<Engine::Texture>(std::move(*image)))));
  });
}

}  // namespace Tolvaran

#include "ui/framework/g_my_loader.inc"
