/*
 * Shows figures made of whole pictures, one for each frame, in place of jointed parts. find()
 * loads a model once and shares it. figure() makes a body with a single part, and animate() swaps
 * that part's picture as the figure's motion goes on.
 */
#include "view/mods/flat_model.h"

#include <filesystem>

#include "core/text/string_util.h"
#include "core/text/unicode.h"
#include "engine/assets/loose_assets.h"
#include "engine/draw/pictures.h"
#include "mods/mod_files.h"

namespace Tolvaran {

using namespace Engine;
namespace fs = std::filesystem;

namespace {

constexpr const char* Slot = "body";

auto& models() {
  static auto& all = *new std::unordered_map<std::string, std::shared_ptr<const FlatModel>>;
  return all;
}

void show(Figure& figure, const std::string& picture) {
  Sprite* sprite = Pictures::find(picture);
  if (!sprite) return;
  // Raised by half its height, a picture with its origin in the middle stands on its lower edge.
  FigurePart::View standing{0, false, {0, sprite->size().y / 2}};
  figure.set({Slot, picture, -1, {standing, standing, standing}});
}

}  // namespace

std::shared_ptr<const FlatModel> FlatModel::find(const Str& path) {
  if (!LooseAssets::namesAFile(path.sv())) return nullptr;
  auto [place, isNew] = models().try_emplace(path.str());
  // A path without a picture stays in the map as null, so it isn't looked up again until
  // forgetAll().
  if (isNew && Pictures::exists(path)) place->second.reset(new FlatModel(path.str()));
  return place->second;
}

void FlatModel::forgetAll() { models().clear(); }

FlatModel::FlatModel(const std::string& path) : still_(path) {
  fs::path folder = fs::path(path).replace_extension();
  auto addFrame = [&](const std::string& file, const Str&) {
    std::string name = lowerCase(fs::path(file).stem().string());
    auto pieces = splitText(name, "_");
    // "walk_loop_2" splits into the clip "walk", which loops, and a number that isn't read. A clip
    // comes into being together with its first frame, so none is empty.
    Clip& clip = clips_[std::string(pieces[0])];
    clip.loops = pieces.size() > 1 && pieces[1] == "loop";
    clip.frames.push_back(folder / fs::path(file).filename());
  };
  ModFiles::GetFiles("Resources/" + folder.string(), addFrame, ".png");
  // The tenth frame comes after the ninth.
  for (auto& [name, clip] : clips_) std::ranges::stable_sort(clip.frames, {}, &std::string::size);
}

Figure FlatModel::figure() const {
  Figure figure = Figure::animal({});  // for its motions, which tell the time, and its named points
  while (!figure.parts().empty()) figure.remove(std::string(figure.parts().back().slot));
  show(figure, still_);
  return figure;
}

const std::string& FlatModel::frame(std::string motion, float time) const {
  // In this order: a gallop is a run, and a run a walk.
  constexpr std::pair<std::string_view, std::string_view> Others[] = {
      {"gallop", "run"}, {"run", "walk"}, {"fight", "attack"}};
  motion = lowerCase(motion);
  for (auto& [name, other] : Others)
    if (motion == name && !clips_.contains(motion)) motion = other;
  auto found = clips_.find(motion);
  // Dying never falls back to idling: without a clip of its own it shows the still picture.
  if (found == clips_.end() && motion != "die") found = clips_.find("idle");
  if (found == clips_.end()) return still_;
  const Clip& clip = found->second;
  // Time counts passes through the clip. With 4 frames, 1.25 gives 5: a loop shows frame 1, others
  // stay on the last, 3.
  auto number = size_t(time * float(clip.frames.size()));
  return clip.frames[clip.loops ? number % clip.frames.size() : std::min(number, clip.frames.size() - 1)];
}

void FlatModel::animate(Figure& figure) const {
  const std::string& picture = frame(std::string(figure.motion.current().name()), figure.motion.time());
  if (figure.parts().empty() || figure.parts()[0].picture != picture) show(figure, picture);
}

}  // namespace Tolvaran
