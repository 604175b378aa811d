#include "uikit/interface.h"

#include "engine/app/desktop.h"
#include "engine/app/frame.h"
#include "engine/assets/assets.h"
#include "engine/draw/canvas.h"
#include "engine/draw/device.h"
#include "engine/input/input.h"
#include "engine/input/pointer.h"
#include "engine/sound/audio_source.h"
#include "uikit/pointer.h"
#include "uikit/root.h"
#include "uikit/settings.h"
#include "uikit/text_input.h"

namespace Tolvaran::UI {
namespace {

// Where the interface handled input in this frame. The element there may be gone by the time the map asks.
std::vector<Vec2> taken;

bool hasTyped = false;  // in this frame

// Shift, Control and Alt as they were at the event that is being read: who presses a shortcut quickly has let go of
// them before a slow frame looks.
class Modifiers {
 public:
  void read(const Engine::InputEvent& event) {
    using Kind = Engine::InputEvent::Kind;
    for (auto& one : keys_)
      if (one.key == event.key && event.kind != Kind::KeyRepeat) one.held = event.kind == Kind::KeyDown;
    tell();
  }
  void settle() {  // letting go can also happen in another window
    for (auto& one : keys_) one.held = Engine::Input::held(one.key);
    tell();
  }
  bool shift() const { return keys_[0].held || keys_[1].held; }
  bool control() const { return keys_[2].held || keys_[3].held; }

 private:
  void tell() { Pointer::instance().setModifiers(shift(), control(), keys_[4].held || keys_[5].held); }

  struct {
    Engine::KeyCode key;
    bool held = false;
  } keys_[6] = {{Engine::KeyCode::LeftShift},    {Engine::KeyCode::RightShift}, {Engine::KeyCode::LeftControl},
                {Engine::KeyCode::RightControl}, {Engine::KeyCode::LeftAlt},    {Engine::KeyCode::RightAlt}};
} modifiers;

}  // namespace

Vec2 Interface::fromTop(Vec2 engine) { return {engine.x, float(Engine::Device::height()) - engine.y}; }

bool Interface::isTyping() { return hasTyped || Root::instance()->get_focus(); }

void Interface::start() {
  using Engine::Frame, Engine::Stage;
  Frame::at(Stage::Pointer, readInput);
  Frame::at(Stage::Update, [] { Root::instance()->update(); });
  Frame::at(Stage::Interface, draw);
  if (!Settings::playSound)
    Settings::playSound = [source = make<Engine::AudioSource>()](Str name) {
      source->playOnce(Engine::Assets::sound("sound/ui/" + name.str()), Settings::soundVolume);
    };
  Engine::Pointer::overInterface = [](Vec2 at) {
    return std::find(taken.begin(), taken.end(), at) != taken.end() || Pointer::instance().overInterface(fromTop(at));
  };
}

void Interface::readInput() {
  using Kind = Engine::InputEvent::Kind;
  using Engine::Input, Engine::KeyCode;
  auto& pointer = Pointer::instance();
  auto root = Root::instance();
  int width = Engine::Device::width(), height = Engine::Device::height();
  if (width > 0 && height > 0) root->resize(width, height);

  // In a slow frame the key goes down and up. Whoever asks in this frame still has to hear that it has closed a list.
  static bool escapeWentUp = false;
  if (std::exchange(escapeWentUp, false)) root->escapeReleased();

  taken.clear();
  hasTyped = false;
  static Vec2 at;  // of the mouse, from the lowest left corner
  for (auto& event : Input::events()) {
    int button = int(event.key) - int(KeyCode::Mouse0);
    bool isButton = button >= 0 && button < 3;
    if (event.key != KeyCode::None) modifiers.read(event);
    switch (event.kind) {
      case Kind::Move:
        at = event.position;
        pointer.move(fromTop(at));
        break;
      case Kind::KeyDown:
        if (!isButton)
          readKey(int(event.key));
        else if (pointer.press(fromTop(at), button))
          taken.push_back(at);
        break;
      case Kind::KeyRepeat: readKey(int(event.key)); break;
      case Kind::KeyUp:
        if (isButton && pointer.release(fromTop(at), button)) taken.push_back(at);
        if (event.key == KeyCode::Escape) escapeWentUp = true;
        break;
      case Kind::Wheel:
        if (pointer.wheel(fromTop(at), event.position.y)) taken.push_back(at);
        break;
      case Kind::Text:
        if (auto input = root->get_focus()) input->insert(event.text);
        break;
      case Kind::Composition:
        if (auto input = root->get_focus()) input->compose(event.text);
        break;
      case Kind::TouchDown:
        if (pointer.press(fromTop(event.position), 0, event.touch)) taken.push_back(event.position);
        break;
      case Kind::TouchMove: pointer.move(fromTop(event.position), event.touch); break;
      case Kind::TouchUp:
        if (pointer.release(fromTop(event.position), 0, event.touch)) taken.push_back(event.position);
        break;
    }
  }

  modifiers.settle();

  if (auto input = root->get_focus()) {
    Vec2 corner = input->toGlobal({0, input->get_height()});
    Engine::Desktop::typeBeside({corner.x, corner.y, 1, 1});
  }
}

void Interface::readKey(int key) {
  auto& pointer = Pointer::instance();
  auto root = Root::instance();
  if (key == int(Engine::KeyCode::Escape) && root->escape()) return;
  auto event = make<Event>();
  event->type = EventType::KeyDown;
  event->keyCode = key;
  event->position = pointer.position();
  Ref<TextInput> input = root->get_focus();
  // Where nobody types, keys are for what was clicked last.
  Ref<Element> hears = input ? static_cast<Element*>(input) : pointer.lastClicked();
  if (!hears || !hears->get_showing()) hears = root;
  hasTyped |= input && key != int(Engine::KeyCode::Escape);
  Pointer::dispatch(hears, *event);
  if (input && !event->get_prevented()) input->key(key, modifiers.shift(), modifiers.control());
}

void Interface::draw() {
  if (!Engine::Device::drawing()) return;
  static Engine::Canvas canvas;
  canvas.begin(Engine::Device::width(), Engine::Device::height());
  Root::instance()->drawAll(canvas);
  canvas.finish();
}

}  // namespace Tolvaran::UI
