#pragma once
// Effects that stay on the map and are saved, such as the dome of a formation. Each has an owner: a kind and a key.
#include "game/i_manager_module.h"
#include "game/stage/effect_picture.h"

namespace Tolvaran {

class VFXInfo : public Object {
  GAME_CLASS(VFXInfo)
 public:
  SAVED Str path;
  SAVED float r = 0;
  SAVED Str fromType;  // "Zhen", "Area"
  SAVED Str fromKey;
  float waitshow = 0;  // seconds until it is shown
  Ref<EffectPicture> vfxCtrl;
};

class SineVFXMgr : public IManagerModule {
  GAME_CLASS(SineVFXMgr)
 public:
  static inline Ref<SineVFXMgr> Instance;
  List<Ref<VFXInfo>> infos = List<Ref<VFXInfo>>::make();

  bool get_PauseUpdate() const override { return true; }
  void InitConfig() override {}
  void Init() override { Instance = this; }
  void Destroy() override { Instance = nullptr; }
  void Step(float dt) override;
  void Render(float dt) override;
  void Save(SL_GAME* data) override;
  void Load(SL_GAME* data) override;
  void AfterLoad2(SL_GAME* data) override;

  void AddSineVFX(const Str& path, float r, const Str& fromType, const Str& fromKey, float waitshow = 0);
  void RemoveSineVFX(const Str& fromType, const Str& fromKey);
  void RemoveSineVFX(VFXInfo* info);
  void ModifyVFXR(const Str& fromType, const Str& fromKey, float r);
  void HitVFX(const Str& fromType, const Str& fromKey, Vec3 pos, bool random = false);  // a ripple
  List<Ref<VFXInfo>> GetVfxInfo(const Str& fromType, const Str& fromKey) const;
  static Vec3 GetPos(const Str& fromType, const Str& fromKey);
};

}  // namespace Tolvaran
