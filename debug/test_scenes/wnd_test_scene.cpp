/*
 * Runs one named test scene inside a tool window: the scene is built afresh at each showing,
 * filmed by a camera of its own into a texture, and that texture is painted into the window's
 * graph. OnShowUpdate ends the scene that ran before and begins the one named by its first
 * argument; hiding ends it too. The scene's function adds controls through the add methods, which
 * bind them to variables by reference and leave functions in updates_ for OnUpdate to call. Those
 * variables must therefore live until end() has dropped the controls and updates_.
 */
#include "debug/test_scenes/wnd_test_scene.h"

#include "debug/console/tools_package.h"
#include "debug/test_scenes/test_scene.h"
#include "engine/draw/device.h"
#include "engine/draw/pictures.h"
#include "game/g_env.h"
#include "ui/framework/show_window.h"
#include "uikit/graph.h"
#include "uikit/slider.h"
#include "view/map/camera_look.h"
#include "view/texture_files.h"

namespace Tolvaran {

using namespace Engine;

void Wnd_TestScene::Open(const Str& name) {
  if (!GEnv::get_EnableTest()) throw std::runtime_error("test scenes need the test switch, --test");
  // Checked before the window shows, because begin() calls what find returns without looking at
  // it.
  if (!TestScene::find(name))
    throw std::runtime_error("there is no test scene " + name.str() + "; there are " + TestScene::names());
  showWindow<Wnd_TestScene>(name);
}

void Wnd_TestScene::OnInit() {
  Component* pane = fillToolWindow(*this, "TestScene");
  CenterOn(Root::instance());
  logs_.showIn(static_cast<UI::ListView*>(pane->getChild("logs")));
  // Asks for camera_ at each painting, since begin() puts a new camera there for each scene.
  // Without a target nothing is painted.
  pane->getChild<UI::Graph>()->painter = [this](Canvas& canvas, Vec2 size) {
    if (camera_ && camera_->target) canvas.picture(Sprite(camera_->target), {0, 0, size.x, size.y});
  };
}

void Wnd_TestScene::OnShowUpdate(const Objects& objs) {
  end();
  begin(objs[0]);
}

void Wnd_TestScene::begin(const Str& name) {
  get_frame()->set_text(name);
  logs_.clear();
  logs_.start();
  scene_ = SceneObject::create(name);
  // root_ lies below scene_ and goes when that is destroyed. The camera has no parent, so end()
  // destroys it by itself.
  root_ = SceneObject::create("test", scene_);
  camera_ = SceneObject::create("test camera")->add<Camera>();
  // The mask has one bit for each layer: layer 5 would give 32. OnUpdate puts the scene's objects
  // into this layer, or the camera would not see them.
  camera_->layerMask = 1 << CameraLook::WindowLayer;
  camera_->background = {0.16f, 0.19f, 0.2f};
  get_contentPane()->getController("Mode")->set_selectedIndex(0);
  auto picture = get_contentPane()->getChild("picture");
  float unit = Root::instance()->get_unit();
  // From units of the interface to pixels: 300.5 wide at a unit of 1.5 gives 450. At least 1, as a
  // texture can't be without size.
  int width = std::max(int(picture->get_width() * unit), 1), height = std::max(int(picture->get_height() * unit), 1);
  if (Device::drawing()) camera_->target = Texture::target(width, height);
  // Comes after the root, the camera and its target are there, since the scene's function may use
  // them.
  TestScene::find(name)(*this);
  // Taken after the scene's function has made them; components that come later are not held.
  for (auto component : scene_->getAllBelow<Engine::Component>(true)) kept_.emplace_back(component);
}

void Wnd_TestScene::end() {
  // At the first showing both are null, as end() runs before any begin().
  for (SceneObject* object : {scene_.get(), camera_ ? camera_->object() : nullptr})
    if (object) object->destroyNow();
  updates_.clear();
  kept_.clear();
  static_cast<UI::ListView*>(get_contentPane()->getChild("controls"))->removeChildren(0, -1, true);
  logs_.stop();
}

void Wnd_TestScene::OnHide() { end(); }

void Wnd_TestScene::OnUpdate() {
  if (scene_) TextureFiles::SetLayer(scene_, CameraLook::WindowLayer, true);  // also what has come since
  // Asked again at each update, as a scene may get its first Drawable later. Until then the window
  // stays on page 1.
  bool shows = scene_ && scene_->getBelow<Drawable>(true);
  get_contentPane()->getController("Mode")->set_selectedIndex(shows ? 0 : 1);
  for (auto& update : updates_) update();
  logs_.update();
}

SpriteRenderer* Wnd_TestScene::addPicture(const char* picture, Vec3 place) {
  SceneObject* object = SceneObject::create(picture, root_);
  object->setPosition(place);
  auto renderer = object->add<SpriteRenderer>();
  renderer->sprite = Pictures::get(picture);
  return renderer;
}

// --- Controls ---

static UI::Component* add(UI::Component& pane, const char* type) {
  return static_cast<UI::ListView*>(pane.getChild("controls"))->addItemFromPool(type);
}

void Wnd_TestScene::addButton(const char* caption, std::function<void()> act) {
  auto button = add(*get_contentPane(), "WndBnt3");
  button->set_text(caption);
  button->onClick().add([act = std::move(act)] { act(); });
}

// The variable is read once, here. Afterwards only the box changes the variable; a change made
// elsewhere doesn't show in the box.
void Wnd_TestScene::addSwitch(const char* caption, bool& value) {
  auto box = static_cast<UI::Button*>(add(*get_contentPane(), "Checkbox"));
  box->set_text(caption);
  box->set_selected(value);
  box->on(UI::EventType::Changed).add([box, &value] { value = box->get_selected(); });
}

// Works both ways: moving the slider writes the variable, and each update moves the slider to the
// variable unless it is being dragged. The fraction is cut off, so a handle let go at 3.7 gives 3
// and goes back to 3.
void Wnd_TestScene::addSlider(int least, int most, int& value) {
  auto slider = static_cast<UI::Slider*>(add(*get_contentPane(), "SliderH"));
  slider->set_min(float(least));
  slider->set_max(float(most));
  slider->on(UI::EventType::Changed).add([slider, &value] { value = int(slider->get_value()); });
  updates_.push_back([slider, &value] {
    if (!slider->get_dragging()) slider->set_value(float(value));
  });
}

// Asks for the text at each update, so what it refers to must last as long as the scene.
void Wnd_TestScene::addLabel(std::function<std::string()> text) {
  auto label = add(*get_contentPane(), "NameLable2");
  updates_.push_back([label, text = std::move(text)] { label->set_text(text()); });
}

}  // namespace Tolvaran

#include "debug/test_scenes/wnd_test_scene.inc"
