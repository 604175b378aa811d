/*
 * Keeps one layer of painted ground as a mask of weights and, shared by all layers, a mask of
 * colours. Init() sets up the material and loads saved masks or blank ones. DrawBrush() stamps
 * into their images, UpdateMask() applies the result to the textures, and draw() queues one large
 * square with the material. The layer that draws colours has to load before the others, because
 * each puts the colour mask that exists at that moment into its material.
 */
#include "view/map/terrain_bursh_helper.h"

#include "core/files/file_io.h"
#include "core/files/write_fence.h"
#include "engine/draw/pictures.h"
#include "engine/light/light_map.h"
#include "engine/tiles/ground.h"
#include "view/texture_files.h"

namespace Tolvaran {

using namespace Engine;

namespace {

constexpr float GroundWidth = 8;  // cells that a picture of the ground covers
constexpr Color32 NoTint{0, 0, 0, 255};

void writePicture(const std::string& file, const Image& image) {
  auto bytes = encodePng(image);
  writeFile(file, {reinterpret_cast<const char*>(bytes.data()), bytes.size()});
}

// The list is never destroyed, so no texture is released while the program ends. Numbers without a
// picture are skipped, and an empty list is tried again at the next call.
const std::vector<Ref<Texture>>& brushes() {
  static auto& all = *new std::vector<Ref<Texture>>;
  if (all.empty())
    for (int i = 1; i <= 8; ++i)
      if (auto brush = Pictures::texture("res/brush/" + std::to_string(i))) all.push_back(brush);
  return all;
}

// A cell always gets the same brush.
const Image& brushFor(int x, int y, int wanted) {
  static const Image none;
  auto& all = brushes();
  if (all.empty()) return none;
  uint32_t mixed = uint32_t(y * 4 + x * 4000) * 2654435761u;
  // A wanted number beyond the list wraps around: with 8 brushes, 9 takes the second. A negative
  // one leaves the choice to the cell.
  size_t index = wanted >= 0 ? size_t(wanted) : mixed >> 16;
  return all[index % all.size()]->image();
}

// Meadows are not of one green: from -1 to 1, changing slowly over the map.
float tone(int x, int y) {
  auto u = float(x), v = float(y);
  // The three waves reach at most 1, 1 and 0.5, hence the division by 2.5.
  return (std::sin(u * 0.13f + 1.7f * std::sin(v * 0.071f)) + std::sin(v * 0.17f + 1.3f * std::sin(u * 0.059f)) +
          std::sin((u + v) * 0.31f) * 0.5f) /
         2.5f;
}

// Null if there is none that can be used: then the ground is painted again.
Ref<Texture> readMask(const Str& file, int side) {
  try {
    Ref<Texture> picture = file.empty() ? nullptr : TextureFiles::LoadTexture2DByIO(file.str());
    return picture && picture->width() == side && picture->height() == side ? picture : nullptr;
  } catch (const std::exception& e) {
    KLog::Warn("{0}", e.what());
    return nullptr;
  }
}

}  // namespace

void TerrainBurshHelper::Init(int size, const Str& id, const Str& savedIn) {
  MapSize = size;
  m_id = id;
  if (!sharedMaterial()) setMaterial(make<Material>("Ground"));
  sharedMaterial()->setNumber(propertyId("_Repeat"), GroundWidth);
  Str folder = masksIn(savedIn);
  // Without a save the first name is empty, so no mask is read, and loadMasks() then doesn't ask
  // for the colours either.
  loadMasks(savedIn.empty() ? Str() : folder + id + "_mask.png", folder + "colormask.png");
}

std::function<void()> TerrainBurshHelper::SaveMap(const Str& dir) const {
  if (m_id.empty() || !mask) return [] {};
  std::string folder = masksIn(dir);
  // The function holds copies and not the layer itself, so later strokes don't reach it. A layer
  // without colours passes an empty image, which isn't written.
  return [folder, name = m_id.str(), ground = mask->image(), colors = DrawColorMask ? colormask->image() : Image()] {
    makeFolders(folder);
    if (!colors.pixels.empty()) writePicture(folder + "colormask.png", colors);
    writePicture(folder + name + "_mask.png", ground);
  };
}

void TerrainBurshHelper::saveMasks(const Str& maskFile, const Str& colorFile) {
  TextureFiles::SaveTextureToPngFile(mask, maskFile.str());
  if (DrawColorMask) TextureFiles::SaveTextureToPngFile(colormask, colorFile.str());
}

void TerrainBurshHelper::loadMasks(const Str& maskFile, const Str& colorFile) {
  int side = MapSize * maskPixelsPerCell;
  mask = readMask(maskFile, side);
  if (DrawColorMask) colormask = mask ? readMask(colorFile, side) : nullptr;
  // The layer with the colours takes both masks or neither. If just the colours are missing, its
  // ground is dropped too, and fromLoad stays false, so that both are painted again together.
  if (DrawColorMask && !colormask) mask = nullptr;
  fromLoad = mask;
  if (!mask) mask = make<Texture>(side, side, groundWeights(0));
  // A layer that doesn't draw colours keeps the shared mask if there is one, and makes a blank one
  // otherwise.
  if (!colormask) colormask = make<Texture>(side, side, NoTint);
  sharedMaterial()->setTexture(propertyId("_ControlMask"), mask);
  sharedMaterial()->setTexture(propertyId("_ColorMask"), colormask);
}

void TerrainBurshHelper::DrawBrush(int PuX, int PuY, int index, Color vcolor, int brushindex, bool justcolor) {
  if (!mask) return;
  const Image& brush = brushFor(PuX, PuY, brushindex);
  if (!justcolor) stampGround(mask->image(), brush, PuX, PuY, groundWeights(index));
  bool white = vcolor == Color(1, 1, 1, 1);
  if (!DrawColorMask) return;
  float t = 0.09f * tone(PuX, PuY);
  // The tone varies red most and blue least: at its peak t is 0.09, which multiplies them by
  // 1.135, 1.09 and 1.045. White stands for no tint and isn't varied.
  Color32 color = vcolor * Color{1 + t * 1.5f, 1 + t, 1 + t * 0.5f};
  stampGround(colormask->image(), brush, PuX, PuY, white ? NoTint : color);
}

void TerrainBurshHelper::UpdateMask() {
  if (!mask) return;
  mask->apply();
  if (DrawColorMask) colormask->apply();
}

void TerrainBurshHelper::SetTexture(int index, Texture* texture) {
  sharedMaterial()->setTexture(propertyId("_Splat" + std::to_string(index)), texture);
}

void TerrainBurshHelper::SetColor(const Str& name, Color c) { sharedMaterial()->setColor(propertyId(name.sv()), c); }

void TerrainBurshHelper::SetSnowTex(Texture* texture) { sharedMaterial()->setTexture(propertyId("_Snow"), texture); }

void TerrainBurshHelper::draw(DrawQueue& queue) {
  if (!mask) return;
  constexpr auto beyond = float(LightMap::apron);
  // The square reaches past the map on all four sides: with an apron of 10, a map of 256 cells
  // gets one of 276 that starts at -10.
  float side = float(MapSize) + 2 * beyond;
  queue.add({sharedMaterial()->shader(), Texture::white(), sharedMaterial()}, Rect{-beyond, -beyond, side, side},
            {SortingLayer::Ground, order}, tint);
}

}  // namespace Tolvaran

#include "view/map/terrain_bursh_helper.inc"
