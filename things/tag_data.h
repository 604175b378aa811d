#pragma once
// Names with levels on a thing or a terrain. A tag that is not there has level 0.

namespace Tolvaran {

class Thing;

class TagData : public Object {
  GAME_CLASS(TagData)
 public:
  Dict<Str, int> m_mapTags;
  Ref<Tolvaran::Thing> Thing;  // null for terrains

  TagData() = default;
  explicit TagData(Tolvaran::Thing* t) : Thing(t) {}
  void SetTag(const Str& tag, int level) { m_mapTags[tag] = level; }
  void RemoveTag(const Str& tag) { m_mapTags.Remove(tag); }
  int GetTagLevel(const Str& tag) const { return m_mapTags.get(tag); }
  // The level if it lies within the bounds, else 0.
  int CheckTag(const Str& tag, int min, int max) const;
  int CheckTag(const Str& tag) const { return CheckTag(tag, 1, INT32_MAX); }
  // "name;name,min;name,min,max": all of them.
  bool CheckTagString(const Str& tagstring) const;
  List<Str> GetTagNames() const;  // null without any
};

}  // namespace Tolvaran
