/*
 * Builds a person from separate sprites, and can merge the sprites below a body into one mesh with
 * one texture. stand makes a child object for each usable part; combine packs their pictures,
 * copies their corners into the body's space and switches the parts off. Pictures, masks and
 * places share the index of the part they belong to.
 */
#include "debug/test_scenes/body_parts.h"

#include <chrono>

#include "debug/test_scenes/atlas.h"
#include "debug/test_scenes/mesh_renderer.h"
#include "engine/draw/pictures.h"

namespace Tolvaran {

using namespace Engine;

std::vector<SpriteRenderer*> BodyParts::stand(SceneObject& body, const PersonLook& look, const Str& prefix) {
  Figure figure = Figure::person(look);
  auto parts = figure.parts();
  // Stable, so parts of equal order keep the figure's sequence.
  std::ranges::stable_sort(parts, {}, [](const FigurePart& part) { return part.views[0].order; });
  std::vector<SpriteRenderer*> made;
  for (const FigurePart& part : parts) {
    // The picture with "_f" is preferred, the plain name is the fallback.
    Sprite* picture = Pictures::find(part.picture + "_f");
    if (!picture) picture = Pictures::find(part.picture);
    if (!picture || part.views[0].order < 0 || part.when == FigurePart::When::Sitting) continue;
    auto renderer = SceneObject::create(prefix + part.slot, &body)->add<SpriteRenderer>();
    renderer->object()->setLocalPosition(Vec3(part.views[0].offset));
    renderer->sprite = picture;
    renderer->color = part.color;
    renderer->flipX = part.views[0].mirrored;
    renderer->order = part.views[0].order;
    made.push_back(renderer);
  }
  return made;
}

std::string BodyParts::nameOf(const SceneObject& part) {
  std::string_view name = part.name;
  // "test_head" gives "head". Without an underscore, npos + 1 wraps to 0 and the whole name
  // remains.
  return std::string(name.substr(name.rfind('_') + 1));
}

void BodyParts::combine(SceneObject& body, const MaskOf& maskOf) {
  auto began = std::chrono::steady_clock::now();
  auto parts = body.getAllBelow<SpriteRenderer>();
  std::vector<Image> pictures, masks;
  int width = 0, height = 0;
  for (SpriteRenderer* part : parts) {
    pictures.push_back(Pictures::texture(part->sprite->name)->image());
    if (maskOf) masks.push_back(maskOf(*part, pictures.back()));
    width += pictures.back().width;
    height += pictures.back().height;
  }
  int spare = maskOf ? 1 : 0;  // masks leave an edge free
  // The sums are a generous start, and pack adds rows or height if the cap of 1024 is too little.
  // With masks, a sum of 512 becomes 513 and so asks for 1024.
  Atlas atlas = Atlas::pack(pictures, Atlas::get2Pow(width + spare), Atlas::get2Pow(height + spare));

  auto mesh = make<Mesh>();
  // Corners go from the part to the world and then into the body, so the mesh follows the body
  // when it moves.
  Placement toBody = body.place().inverse();
  for (size_t i = 0; i < parts.size(); ++i) {
    // Triangles count from the part's own first corner: after four corners, 0, 1, 2 become 4, 5,
    // 6.
    auto first = uint32_t(mesh->vertices.size());
    Ref<Mesh> own = MeshRenderer::meshOf(*parts[i]->sprite);
    for (Vec3 corner : own->vertices) {
      // Mirrored in the part's own space, before its placement is applied.
      if (parts[i]->flipX) corner.x = -corner.x;
      mesh->vertices.push_back(toBody.point(parts[i]->object()->place().point(corner)));
      mesh->colors.push_back(parts[i]->color);
    }
    const Rect& place = atlas.places[i];
    // Adds four uv per part, so meshOf must give four corners in the order of Mesh::rectangle. A
    // place at 0.5 with width 0.25 maps u = 1 to 0.75.
    for (Vec2 uv : Mesh::rectangle(1, 1)->uv)
      mesh->uv.push_back({place.x + uv.x * place.width, place.y + uv.y * place.height});
    for (uint32_t corner : own->triangles) mesh->triangles.push_back(first + corner);
    parts[i]->object()->setActive(false);
  }
  auto renderer = body.get<MeshRenderer>();
  if (!renderer) renderer = body.add<MeshRenderer>();
  renderer->mesh = mesh;
  renderer->setMaterial(make<Material>(maskOf ? "Dyed" : "Sprite"));
  renderer->maskColor = {1, 1, 1};
  renderer->sharedMaterial()->setTexture(propertyId("_MainTex"), make<Texture>(atlas.image));
  if (maskOf) {
    // The masks use the mesh's uv as well. Starting from the atlas's final size, they get the same
    // places if each mask is as large as its picture.
    Image mask = Atlas::pack(masks, atlas.image.width, atlas.image.height).image;
    renderer->sharedMaterial()->setTexture(propertyId("_Mask"), make<Texture>(mask, true));  // alpha is a channel too
    for (Color32& p : mask.pixels) {  // to be looked at: the fourth channel as white
      auto with = [&](uint8_t part) { return std::max(part, p.a); };
      // A pixel of (0, 0, 0, 255) turns white, and (200, 0, 0, 0) gets alpha 200 so that it can be
      // seen.
      p = {with(p.r), with(p.g), with(p.b), std::max({p.r, p.g, p.b, p.a})};
    }
    auto shown = SceneObject::create("masks", body.parent())->add<SpriteRenderer>();
    shown->sprite = make<Sprite>(make<Texture>(std::move(mask)));
    shown->object()->setPosition(body.position() + Vec3(1.6f, 0.6f));
    shown->object()->setLocalScale(0.3f);
  }
  std::chrono::duration<float, std::milli> time = std::chrono::steady_clock::now() - began;
  KLog::Info("合并耗时 : {0} ms", time.count());
}

}  // namespace Tolvaran
