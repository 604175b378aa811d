#include "view/mods/mod_resources.h"

#include "core/log/log.h"
#include "engine/assets/loose_assets.h"
#include "engine/sound/audio_clip.h"
#include "mods/mods_mgr.h"
#include "view/mods/flat_model.h"
#include "view/texture_files.h"

namespace Tolvaran {

using namespace Engine;

namespace {

// What is missing is remembered too: views ask again and again.
template <class T>
std::function<T*(std::string_view)> remembering(Ref<T> (*load)(const std::string& localpath)) {
  return [load, known = std::unordered_map<std::string, Ref<T>>()](std::string_view name) mutable -> T* {
    auto [place, isNew] = known.try_emplace(std::string(name));
    if (isNew) place->second = load("Resources/" + place->first);
    return place->second;
  };
}

Ref<Sprite> loadPicture(const std::string& localpath) {
  Ref<Texture> texture = TextureFiles::LoadTexture2D(localpath);
  return texture ? make<Sprite>(texture) : nullptr;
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
}

}  // namespace Tolvaran
