#pragma once
// Short pictures of what happens: hits, glows, rings, bursts. They are known by a number of the effect table, or by a
// path; its last word tells what they look like.
#include "engine/scene/scene_object.h"
#include "game/stage/effect_picture.h"

namespace Tolvaran {

class EffectHelper : public EffectPicture {
  GAME_CLASS(EffectHelper)
 public:
  HIDDEN Engine::Handle<Engine::SceneObject> holder;

  void Move2Pos(Vec3 pos) override;
  void SetScale(float scale) override;
  void Kill() override;
  void Rev() override { Kill(); }
};

class EffectPool : public Object {
  GAME_CLASS(EffectPool)
 public:
  // An effect that suits a spell; draw, from 0 to 1, chooses among several. 0: there is none.
  static int RandomEffect(g_emSkillShape shape, g_emFightSkillTargetTeam feel, g_emElementKind element, float draw);

  // Seconds of 0 or less: until it is ended.
  static Ref<EffectHelper> GetEffect(int id, Vec3 pos, float autodestory = 0);
  static Ref<EffectHelper> GetEffect(const Str& path, Vec3 pos, float autodestory = 0);
  HIDDEN static Ref<EffectHelper> BindEffect(const Str& path, Engine::SceneObject* bone, float autodestory = 0);
  static Str PathOf(int id);
};

}  // namespace Tolvaran
