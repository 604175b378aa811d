#pragma once
// What the views ask of the interface that lies over them. This one is empty; ui/stage/ has the real one.

namespace Tolvaran {

class Thing;
namespace Engine {
class SceneObject;
}

class Overlay {
 public:
  virtual ~Overlay() = default;
  static Overlay& get() {
    static Overlay empty;
    return current_ ? *current_ : empty;
  }
  static void set(Overlay* overlay) { current_ = overlay; }

  virtual Ref<Object> makeLabel(Thing*) { return nullptr; }  // it stands by the thing as long as it is kept
  virtual void updateLabels(float /*dt*/) {}
  virtual void clearLabels() {}
  virtual void showSpeech(Thing*, const Str& /*text*/, float /*seconds*/) {}
  virtual void showQuestion(Thing* /*beast*/, const Str& /*text*/, int /*level*/, float /*timeLeft*/) {}
  virtual void hideQuestion(Thing* /*beast*/) {}

  virtual void steer(Engine::SceneObject& /*camera*/) {}  // from now on keys and wheel move it
  virtual void lockKeys(bool /*locked*/) {}
  virtual bool hidesTheMap() const { return false; }
  virtual bool isHidden() const { return false; }  // for a picture of the map alone

 private:
  static inline Overlay* current_ = nullptr;
};

}  // namespace Tolvaran
