#pragma once
#include "engine/visual/camera.h"
#include "engine/visual/sprite_renderer.h"
#include "ui/framework/window.h"
#include "ui/windows/tools/log_view.h"

namespace Tolvaran {

// Shows one of the small scenes in which developers try a facility by itself. It has a camera, the messages that come
// meanwhile, and controls for what is done by hand.
class Wnd_TestScene : public Window {
  GAME_CLASS(Wnd_TestScene)
 public:
  // For scripts: CS.Tolvaran.Wnd_TestScene.Open("TestLine"). Only with the test switch; throws if there is none.
  static void Open(const Str& name);
  HIDDEN static void opensWith(Str name);

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;
  void OnUpdate() override;

  // For the scenes
  Engine::SceneObject& root() { return *root_; }  // has a parent of its own, to put others beside it
  Engine::Camera& camera() { return *camera_; }
  HIDDEN Engine::SpriteRenderer* addPicture(const char* picture, Vec3 place);
  HIDDEN void addButton(const char* caption, std::function<void()> act);
  HIDDEN void addSwitch(const char* caption, bool& value);
  HIDDEN void addSlider(int least, int most, int& value);
  HIDDEN void addLabel(std::function<std::string()> text);

 private:
  void begin(const Str& name);
  void end();

  Engine::Handle<Engine::SceneObject> scene_, root_;
  Engine::Handle<Engine::Camera> camera_;
  HIDDEN LogView logs_;
  HIDDEN std::vector<std::function<void()>> updates_;
  HIDDEN std::vector<Ref<Engine::Component>> kept_;  // the controls refer to them
};

}  // namespace Tolvaran
