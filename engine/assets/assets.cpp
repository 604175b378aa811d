/*
 * Finds pictures, textures, sounds and plain files by a lower case name below the root of the
 * assets. open() lists the files of two folders, and the lookups go by that list and by Pictures.
 * What they load stays in tables shared by the whole program until close(). A name that wasn't
 * found keeps an empty entry there, so it isn't searched again.
 */
#include "engine/assets/assets.h"

#include <filesystem>
#include <fstream>
#include <sstream>

#include "core/files/listing.h"
#include "core/text/unicode.h"
#include "engine/app/folders.h"
#include "engine/app/guarded.h"
#include "engine/assets/loose_assets.h"
#include "engine/draw/pictures.h"

namespace Tolvaran::Engine {

namespace fs = std::filesystem;

static std::unordered_map<std::string, std::string> files;  // by name, with and without extension
static std::unordered_map<std::string, Ref<AudioClip>> sounds;
static std::unordered_map<std::string, Ref<Sprite>> reduced;
static std::unordered_map<std::string, Ref<Texture>> textures;

// Slashes are made alike too, because paths on Windows come with backslashes.
static std::string lower(std::string_view name) {
  std::string text = lowerCase(name);
  std::ranges::replace(text, '\\', '/');
  return text;
}

// The name under the root of all assets.
static std::string nameOf(std::string_view address) {
  // Written in lower case because it is compared after lower():
  // "Assets/Dwy/res/Sprs/ui/cursor.png" becomes "res/sprs/ui/cursor.png".
  constexpr std::string_view Root = "assets/dwy/";
  std::string name = lower(address);
  return name.starts_with(Root) ? name.substr(Root.size()) : name;
}

static std::string withoutExtension(const std::string& name) {
  auto dot = name.rfind('.');
  // A dot before the last slash belongs to a folder: "v1.2/cursor" stays whole.
  return dot == name.npos || name.find('/', dot) != name.npos ? name : name.substr(0, dot);
}

static void readFolder(const fs::path& folder) {
  for (auto& file : filesBelow(folder)) {
    std::string name = lower(fs::path(file).lexically_relative(folder).string());
    files[name] = file;
    // The first file with a short name keeps it, so of "bell.ogg" and "bell.png" only one is found
    // as "bell". Loaders that need a certain kind add its extension.
    files.try_emplace(withoutExtension(name), file);
  }
}

void Assets::open() {
  close();
  Pictures::open(Folders::art());
  readFolder(Folders::art());
  readFolder(Folders::data() + "/assets");
}

// Takes away the LooseAssets functions as well. Since open() begins with this, they have to be set
// after it.
void Assets::close() {
  LooseAssets::picture = nullptr;
  LooseAssets::sound = nullptr;
  files.clear();
  sounds.clear();
  reduced.clear();
  textures.clear();
  Pictures::close();
}

bool Assets::exists(std::string_view address) {
  std::string name = nameOf(address);
  return files.contains(name) || Pictures::exists(withoutExtension(name));
}

std::vector<std::string> Assets::pictures() { return Pictures::names(); }

// The views ask for pictures of half the size and draw them twice as large. The graphics card reduces them by itself,
// so the whole picture serves, with twice as many pixels for each unit.
static Sprite* reducedSprite(const std::string& name) {
  constexpr std::string_view Folder = "res/sprs_lod1/";
  if (!name.starts_with(Folder)) return nullptr;
  auto [place, isNew] = reduced.try_emplace(name);
  auto whole = isNew ? Pictures::find("res/sprs/" + name.substr(Folder.size())) : nullptr;
  if (whole) {
    // Twice the pixels for each unit halves the size: 200 pixels at 100 a unit are 2 units wide,
    // at 200 a unit 1.
    place->second =
        make<Sprite>(whole->texture(), whole->rect(), whole->pivot(), whole->pixelsPerUnit() * 2, whole->border());
    place->second->name = whole->name;
  }
  return place->second;
}

Sprite* Assets::sprite(std::string_view address) {
  // Pictures are asked by a name without extension, so an address may carry a different one or
  // none.
  std::string name = withoutExtension(nameOf(address));
  auto sprite = Pictures::find(name);
  return sprite ? sprite : reducedSprite(name);
}

static Ref<Texture> loadTexture(const std::string& name) {
  if (auto texture = Pictures::texture(name)) return texture;
  // Only for pictures that Pictures doesn't have as a texture.
  auto file = files.find(name + ".png");
  if (file == files.end()) return nullptr;
  auto image = loadPng(file->second);
  if (!image) KLog::Err("Damaged picture: {0}", file->second);
  return image ? make<Texture>(std::move(*image)) : nullptr;
}

Texture* Assets::texture(std::string_view address) {
  std::string name = withoutExtension(nameOf(address));
  auto [place, isNew] = textures.try_emplace(name);
  if (isNew) place->second = loadTexture(name);
  return place->second;
}

AudioClip* Assets::sound(std::string_view address) {
  std::string name = withoutExtension(nameOf(address));
  auto [place, isNew] = sounds.try_emplace(name);
  // The file is loaded only at the first request, even if that failed, so a damaged sound is
  // logged once.
  if (auto file = files.find(name + ".ogg"); isNew && file != files.end()) {
    place->second = AudioClip::load(file->second);
    if (!place->second) KLog::Err("Damaged sound: {0}", file->second);
  }
  // The function gets the address as it was given, not the lower case name, and is asked again at
  // each call that finds no sound here.
  return place->second || !LooseAssets::sound ? place->second.get() : LooseAssets::sound(address);
}

std::optional<std::string> Assets::bytes(std::string_view address) {
  // The extension stays on here: the list has both forms, and the full one tells files of the same
  // name apart.
  auto file = files.find(nameOf(address));
  std::ifstream in(file == files.end() ? std::string() : file->second, std::ios::binary);
  if (!in) return {};
  return (std::ostringstream() << in.rdbuf()).str();
}

}  // namespace Tolvaran::Engine
