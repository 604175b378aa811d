#pragma once
#include "engine/query/hit_box.h"
#include "engine/visual/figure_renderer.h"
#include "game/stage/npc_picture.h"
#include "view/things/thing_view.h"

namespace Tolvaran {

// Where somebody can be hit by a click or a selection.
class NpcHitBox : public Engine::HitBox {
  GAME_CLASS(NpcHitBox)
 public:
  Ref<Npc> npc;
};

// Somebody who lives: a figure that turns, walks and works.
class NpcView : public ThingView<NpcPicture> {
  GAME_CLASS(NpcView)
 public:
  static void UpdateAllNpcView(float dt);
  static void PauseAll(bool paused);
  static void Clear() { allnpcviews.clear(); }  // the map ends
  // Whoever is seen at a place of the picture, or between two: the front ones first.
  static List<Ref<Npc>> At(Vec3 picture);
  static List<Ref<Npc>> Between(Vec3 from, Vec3 to);

  void Init(Thing* t) override;
  void Leave() override;

  // Looks
  void UpdateData() override { needUpdateMod = true; }
  bool UpdateModel() override;
  void SetVisable(bool b) override;
  void BindMod(const Str& path, const Str& bone) override;
  void RemoveBindObj(const Str& path) override;
  Vec3 BonePos(const Str& bone) const override;
  HIDDEN Engine::SceneObject* GetBip(const Str& bone) const;

  // Place and facing
  Vec3 get_Pos() const;  // where it is seen
  void SetPostion(Vec3 pos) override;
  void SetFakeViewPosition(Vec3 pos) override;
  void Face2Pos(Vec3 pos, bool im = false, bool mustnpc = false) override;
  void Face2Pos(float ang, bool im = false) override;
  Vec3 GetModelOffset() const override { return modelOffset_; }
  void SetModelOffset(Vec3 offset) override;
  void RotHandleScale(float v, float d) override;

  // Movements
  void PlayAnimation(const Str& name, float nt = 0) override;
  void SetSpeed(float v) override;
  void SetMoveSpeed(float v) override;
  void PauseAni() override;
  void ContinueAni() override;
  void PlayAudio(const Str& path, bool loop = false) override;
  void EnterFly(bool force = false) override;
  void LeaveFly(bool force = false) override;
  void EnterJump(bool force = false, float dis = 0) override;
  void LeaveJump(bool fix = false) override;

  // In its hands and over its head
  void HandWeapon(bool show, g_emEquipType type = g_emEquipType::Weapon, const Str& tool = {}) override;
  void ChangeItemInHand(ThingDef* item) override;
  void OnPickUpNpc(Npc* him, bool putdown) override;
  void AddTalk(bool think = false) override;
  void SetCMDIcon(const Str& name) override { SetIcon(name); }
  void RemoveCMDIcon() override { RemoveIcon(); }

 private:
  Npc& npc() const;
  void _Update(float dt);
  void UpdateLateMove(float dt);
  void turn();
  void showWay();
  void place(Vec2 at);
  bool isHidden() const;

  static inline std::vector<NpcView*> allnpcviews;

  Engine::Handle<Engine::SceneObject> object_;
  Engine::Handle<Engine::FigureRenderer> figure_;
  Engine::Handle<LineView> lines_;  // while it is selected
  bool needUpdateMod = true;
  bool visable = true;
  bool _needCatchPos = false;
  bool fristface = true;
  float targetdir = 180;
  float size_ = 1;
  float height_ = 0, targetHeight_ = 0;  // over the ground
  Vec2 at_;                              // where it is seen
  Vec3 modelOffset_;
  Str animation_;
  float icontime = -3;
  Engine::Handle<Engine::SceneObject> carriedBy_;  // a hand
};

}  // namespace Tolvaran
