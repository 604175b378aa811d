/*
 * A sprite becomes a rectangle mesh of its own size, moved so that the sprite's pivot lies at the
 * origin, with uv that address the sprite's part of its texture. GenerateFormSprite hangs such a
 * mesh on a new sibling object and hands the sprite's texture to the renderer's own material,
 * where draw finds what fills the triangles.
 */
#include "debug/test_scenes/mesh_renderer.h"

namespace Tolvaran {

using namespace Engine;

Ref<Mesh> MeshRenderer::meshOf(const Sprite& sprite) {
  Ref<Mesh> mesh = Mesh::rectangle(sprite.size().x, sprite.size().y);
  Vec2 pivot = sprite.pivot() / sprite.pixelsPerUnit();
  const Rect& part = sprite.rect();
  auto width = float(sprite.texture()->width()), height = float(sprite.texture()->height());
  for (Vec3& corner : mesh->vertices) corner = corner - Vec3(pivot);
  // The uv must count in parts of the whole texture. With a part at x 64 that is 32 wide, in a
  // texture 128 wide, 0.5 becomes (64 + 16) / 128 = 0.625.
  for (Vec2& uv : mesh->uv) uv = {(part.x + uv.x * part.width) / width, (part.y + uv.y * part.height) / height};
  return mesh;
}

MeshRenderer* MeshRenderer::GenerateFormSprite(SceneObject& beside, Sprite& sprite, Material& mat) {
  SceneObject* made = SceneObject::create("MeshSprite", beside.parent());
  made->setLocalPosition(beside.localPosition());
  made->setLocalRotation(beside.localRotation());
  made->setLocalScale(beside.localScale());
  auto renderer = made->add<MeshRenderer>();
  renderer->mesh = meshOf(sprite);
  renderer->setMaterial(&mat);
  renderer->ownMaterial()->setTexture(propertyId("_MainTex"), sprite.texture());
  return renderer;
}

void MeshRenderer::draw(DrawQueue& queue) {
  Material* material = sharedMaterial();
  if (!mesh || !material) return;
  Affine at = place();
  // This mirrors about the object's origin, which is the pivot for a mesh from meshOf.
  if (flipX) at.x = -at.x;
  std::vector<Vertex> vertices;
  for (size_t i = 0; i < mesh->vertices.size(); ++i) {
    Color32 own = i < mesh->colors.size() ? mesh->colors[i] : Color32(255, 255, 255);
    vertices.push_back(
        {at * mesh->vertices[i].xy(), i < mesh->uv.size() ? mesh->uv[i] : Vec2(), times(own, color), maskColor});
  }
  Texture* texture = material->mainTexture() ? material->mainTexture() : Texture::white();
  queue.add({material->shader(), texture, material}, vertices, mesh->triangles, drawOrder());
}

}  // namespace Tolvaran

#include "debug/test_scenes/mesh_renderer.inc"
