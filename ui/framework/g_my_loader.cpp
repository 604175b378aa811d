/*
 * Turns the address of a loader into a picture. loadExternal chooses by the prefix, and an address
 * without a known one is taken as the path of a sprite. Things, files and sprites are settled at
 * once, while pictures of the web arrive later through fetch, which joins equal requests. Most
 * ways end in show, where null means that the load has failed.
 */
#include "ui/framework/g_my_loader.h"

#include <charconv>

#include "assets/tf_mgr.h"
#include "core/text/string_util.h"
#include "core/text/unicode.h"
#include "defs/enums/thing_type.h"
#include "engine/draw/pictures.h"
#include "engine/web/web.h"
#include "npc/npc.h"
#include "things/item_defs.h"
#include "things/thing.h"
#include "things/thing_mgr.h"
#include "ui/framework/html_npc_info.h"
#include "ui/framework/thing_icon.h"
#include "uikit/skin.h"
#include "view/strangers_texture.h"
#include "view/texture_files.h"

namespace Tolvaran {

// Reads the digits at the start and gives 0 where there are none: "12,x" is 12, "x" is 0.
static int numberIn(std::string_view text) {
  int number = 0;
  std::from_chars(text.data(), text.data() + text.size(), number);
  return number;
}

static Thing* thingWithId(std::string_view id) {
  return ThingMgr::Instance ? ThingMgr::Instance->FindThingByID(numberIn(id)) : nullptr;
}

constexpr int64_t MostPixelsRead = 1 << 24;

static Ref<UI::Picture> pictureOf(const std::string& bytes) {
  constexpr int64_t WholeScreen = 1 << 23;
  Ref texture = TextureFiles::decode(bytes, MostPixelsRead, StrangersTexture::allowed(WholeScreen));
  if (!texture) return nullptr;
  return make<UI::Picture>(make<Engine::Sprite>(make<StrangersTexture>(std::move(texture->image()))));
}

void GMyLoader::install() {
  setFactory([]() -> UI::Loader* { return new GMyLoader; });
}

void GMyLoader::loadExternal() {
  // Raised for each kind of address, so a late answer of the web can't replace a thing or a file
  // asked for since.
  ++flag_;
  auto url = get_url().str();
  auto behind = [&](std::string_view prefix) { return std::string_view(url).substr(prefix.size()); };
  if (url.starts_with("thing://")) return loadThing(behind("thing://"));
  if (url.starts_with("thinglod://")) return loadThing(behind("thinglod://"));  // one picture serves all sizes
  if (url.starts_with("thingid://")) return loadThingOfWorld(behind("thingid://"));
  if (url.starts_with(HtmlNpcInfo::Address)) {
    auto npc = as<Npc>(thingWithId(behind(HtmlNpcInfo::Address)));
    return npc ? HtmlNpcInfo::show(*this, npc) : loadFailed();
  }
  if (url.starts_with("tex://")) return loadSprite(behind("tex://"), true);
  if (url.starts_with("file://")) {
    std::optional<std::string> bytes;
    try {
      // After an error of reading, `bytes` stays empty and the load fails below, with only the
      // first error logged.
      bytes = TextureFiles::read(std::string(behind("file://")), MostPixelsRead);
    } catch (const std::system_error& e) { KLog::Err("{0}", e.what()); }
    auto picture = pictureOf(bytes.value_or(""));
    if (bytes && !picture) KLog::Err("{0}{1}", TFMgr::Get("无法将数据解码为纹理: "), behind("file://"));
    return show(picture);
  }
  for (auto web : {"https://", "http://"})
    if (url.starts_with(web)) return loadWeb();
  loadSprite(url, false);
}

void GMyLoader::show(UI::Picture* picture) {
  if (picture)
    set_texture(picture);
  else
    loadFailed();
}

// "4,Wall,Item_Wood": type, name and, if it has one, material.
void GMyLoader::loadThing(std::string_view address) {
  auto fields = splitText(address, ",");
  auto things = ThingMgr::Instance;
  if (!things || fields.size() < 2) return loadFailed();
  // The type is a number, the name is looked up within it: "4,Wall" asks for Wall among type 4,
  // without a material.
  ThingDef* def = things->GetDef(g_emThingType(numberIn(fields[0])), fields[1], false);
  bool hasStuff = fields.size() > 2 && !fields[2].empty();
  ThingDef* stuff = hasStuff ? itemDefOrNull(fields[2]) : nullptr;
  show(def ? thingIcon(*def, stuff) : nullptr);
}

void GMyLoader::loadThingOfWorld(std::string_view id) {
  Thing* thing = thingWithId(id);
  show(thing ? thingIcon(*thing) : nullptr);
}

void GMyLoader::loadSprite(std::string_view path, bool autoRelease) {
  // "a;b" gives "a"; without a semicolon `find` gives npos and the whole path stays.
  path = trimmed(path.substr(0, path.find(';')));  // the first of several looks
  // The icons of the UI come first, so one of them hides a picture with the same path.
  auto sprite = UI::findIcon(path);
  if (!sprite) sprite = Engine::Pictures::find(path);
  if (!sprite) return loadFailed();
  auto picture = make<UI::Picture>(sprite);
  picture->autoRelease = autoRelease;
  set_texture(picture);
}

// Null when nothing came that is a picture.
static Ref<UI::Picture> pictureOf(Engine::WebRequest& request) {
  return request.failed() ? nullptr : pictureOf(request.answer);
}

// All who want the same picture at the same time wait for one answer.
static void fetch(const std::string& url, std::function<void(UI::Picture*)> take) {
  static std::unordered_map<std::string, std::vector<std::function<void(UI::Picture*)>>> waiting;
  waiting[url].push_back(std::move(take));
  // The first to ask sends the request, the others only join its list.
  if (waiting[url].size() > 1) return;
  Engine::Web::get(url, [url](Engine::WebRequest& request) {
    // The entry is taken out before anybody is told, so a callback that asks for the same address
    // again starts a new request.
    auto answered = std::move(waiting.extract(url).mapped());
    auto picture = pictureOf(request);
    for (auto& tell : answered) tell(picture);
  });
}

void GMyLoader::loadWeb() {
  auto url = get_url().str();
  // Only LoadWebCache fills the cache; a picture fetched below isn't kept there.
  if (auto known = webCache.find(url); known != webCache.end()) return set_texture(known->second);
  // The Ref keeps the loader alive until the answer. The picture is shown only if no other load
  // has begun and the loader isn't disposed of.
  fetch(url, [self = Ref(this), asked = flag_](UI::Picture* picture) {
    if (asked == self->flag_ && !self->get_disposed()) self->show(picture);
  });
}

void GMyLoader::LoadWebCache(const Str& url) {
  if (webCache.contains(url.str())) return;
  fetch(url.str(), [url](UI::Picture* picture) {
    // A failure isn't remembered, so a later call tries again.
    if (picture) webCache[url.str()] = picture;
  });
}

}  // namespace Tolvaran

#include "ui/framework/g_my_loader.inc"
