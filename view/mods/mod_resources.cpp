#include "view/mods/mod_resources.h"

#include "core/log/log.h"
#include "core/script/allowance.h"
#include "engine/assets/loose_assets.h"
#include "engine/sound/audio_clip.h"
#include "mods/mods_mgr.h"
#include "view/effects/effect_looks.h"
#include "view/mods/flat_model.h"
#include "view/strangers_texture.h"
#include "view/texture_files.h"

namespace Tolvaran {

using namespace Engine;

namespace {

// Whose file it is: the folder of a mod, or the game's own
std::string ownerOf(const std::string& localpath) {
  const std::string file = ModsMgr::Instance->GetFileExist(localpath).str();
  return file.substr(0, std::min(file.size(), file.rfind("/Resources/")));
}

// What is missing is remembered too: views ask again and again. What costs too much just now may come later.
template <class T>
std::function<T*(std::string_view)> remembering(Ref<T> (*load)(const std::string& localpath)) {
  return [load, known = std::unordered_map<std::string, Ref<T>>()](std::string_view name) mutable -> T* {
    auto [place, isNew] = known.try_emplace(std::string(name));
    if (!isNew) return place->second;
    const std::string localpath = "Resources/" + place->first;
    try {
      Allowance::use(
          ownerOf(localpath), [&] { place->second = load(localpath); }, Allowance::Counts::Time);
    } catch (const Allowance::TooCostly&) {
      known.erase(place);
      return nullptr;
    }
    return place->second;
  };
}

// A coarse one is shown as large as it was.
Ref<Sprite> loadPicture(const std::string& localpath) {
  constexpr int64_t MostPixels = 1 << 24;
  Ref<Texture> texture = TextureFiles::LoadTexture2D(localpath);
  if (!texture) return nullptr;
  const float width = float(texture->width()), allowed = StrangersTexture::allowed(MostPixels);
  if (width * float(texture->height()) > allowed)
    KLog::Warn("{0} has too many pixels, and is shown with fewer", localpath);
  texture = make<StrangersTexture>(std::move(TextureFiles::shrunk(texture, allowed)->image()));
  const Ref whole = make<Sprite>(texture);
  return make<Sprite>(texture, whole->rect(), whole->pivot(), whole->pixelsPerUnit() * whole->rect().width / width);
}

Ref<AudioClip> loadSound(const std::string& localpath) {
  Str file = ModsMgr::Instance->GetFilePathExiset(localpath);
  if (file.isNull()) {
    // The game's own sounds are asked for without an extension, and some of them don't exist.
    if (localpath.ends_with(".ogg")) KLog::Err("Missing sound: {0}", localpath);
    return nullptr;
  }
  Ref<AudioClip> clip = AudioClip::load(file.str());
  if (!clip) KLog::Err("Damaged sound: {0}", file);
  return clip;
}

}  // namespace

void ModResources::open() {
  LooseAssets::picture = remembering(loadPicture);
  LooseAssets::sound = remembering(loadSound);
  FlatModel::forgetAll();
  EffectLooks::forgetAll();
}

}  // namespace Tolvaran
