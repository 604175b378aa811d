#pragma once

namespace Tolvaran {

class Thing;

// The picture of one thing as the simulation sees it. What stands here is the silent version:
// always ready and in sight, so that no rule of the game depends on who is watching.
class ThingPicture : public Object {
  GAME_CLASS(ThingPicture)
 public:
  virtual bool get_Ready() const { return true; }
  virtual bool get_InSight() const { return true; }
  virtual Thing* get_thing() const { return nullptr; }
  virtual Object* get_hud() const { return nullptr; }  // the label beside it

  virtual void Init(Thing*) {}
  virtual void Render(float /*dt*/) {}
  virtual void PickUp() {}
  virtual void PutDown() {}
  virtual void Leave() {}
  virtual void SetLod(int /*level*/) {}
  virtual void DoLod() {}
  virtual void SetPostion(Vec3) {}
  virtual void OnSelected(bool) {}

  virtual void SetIcon(const Str& /*path*/, float /*scale*/ = 1) {}
  virtual void RemoveIcon() {}
  virtual void ShowItemRay(Color = {1, 1, 1, 1}) {}
  virtual void HideItemRay() {}
  virtual void TrunOnLight() {}
  virtual void TrunOffLight() {}
  virtual void Say(const Str& /*text*/, float /*seconds*/) {}
  virtual void FlyFrom(Vec3, float /*seconds*/) {}  // to where it stands now
  virtual void ShowChange(float /*size*/) {}        // while it turns into something else: 0 to 1
  virtual void SendViewMessage(const Str& /*name*/, const Value& /*value*/ = {}) {}
  virtual void SetAphla(float /*v*/) {}  // only buildings become transparent

  // Scripts may ask these of any picture. Ours are drawn whole and step by themselves, so there is nothing to choose.
  bool ForceUseSpr = false;
  int get_LodLevel() const { return 0; }
  virtual float get_LightScale() const { return 1; }
  void OpenScriptUpdate() {}
  void CloseScriptUpdate() {}
  static void DoScriptRender() {}
  static void DoWaitLodView() {}
  static void GameDestroy() {}
};

}  // namespace Tolvaran
