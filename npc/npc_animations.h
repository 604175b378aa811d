#pragma once

namespace Tolvaran {

// The movements of people by their names: which clip, how long, when a blow falls, what is held.
class NpcAnimations : public Object {
  GAME_CLASS(NpcAnimations)
 public:
  class AttachmentData : public Object {
    GAME_CLASS(AttachmentData)
   public:
    Str path;
    Str bone;
  };
  class AniData : public Object {
    GAME_CLASS(AniData)
   public:
    Str ani;
    float length = 0;
    float hit = 0;
    bool loop = false;
    bool hasf = false;  // women move in their own way
    bool eye = false;   // closed
    bool san = false;
    Str sound;
    Str animalani;
    Str desc;
    List<Ref<AttachmentData>> bind;
  };

  static inline Dict<Str, Ref<AniData>> mapAnis;

  void Init();
  AniData* GetAnimationData(const Str& name) const { return name.empty() ? nullptr : mapAnis.get(name).get(); }
};

}  // namespace Tolvaran
