#include "game/app/boot.h"

#include "engine/assets/assets.h"
#include "engine/scene/scenes.h"
#include "engine/visual/camera.h"
#include "engine/visual/sprite_renderer.h"

namespace Tolvaran {

using namespace Engine;

static void show(const char* picture, Vec3 at, float scale) {
  auto object = SceneObject::create(picture);
  object->setPosition(at);
  object->setLocalScale(scale);
  object->add<SpriteRenderer>()->sprite = Assets::sprite(picture);
}

void defineBootScene() {
  Scenes::define("Boot", [] {
    auto camera = SceneObject::create("camera")->add<Camera>();
    camera->object()->setPosition({0, 0, -300});
    camera->size = 405;
    show("icon/menu/2", {0, 0, 1}, 1);
    show("icon/logo", {0, 150, 0}, 1);
  });
}

}  // namespace Tolvaran
