#pragma once
#include <map>
#include <random>

namespace Tolvaran {

class Map;
class Npc;
class Thing;
class WeatherDef;

// One telling of a story with tags. Its choice of words comes from the text, the subject, the moment and what was told
// before in it, so that it draws from no stream of the game and a replay tells the same.
class StoryTeller {
 public:
  StoryTeller(Thing* me, Thing* other, Str obj, bool ofNpc)
      : me_(me), other_(other), obj_(std::move(obj)), ofNpc_(ofNpc) {}
  // Null: it can't be told. What the interface shows at any time doesn't count: what follows is told in the same words.
  Str tell(const Str& story, bool counts = true);
  static std::vector<Str> tagNames();
  static bool knowsTag(std::string_view inBrackets) { return tags().contains(TagText(inBrackets).name); }

 private:
  struct Untellable {};
  using Tag = Str (*)(StoryTeller&, const Str& attribute);
  struct TagText {
    explicit TagText(std::string_view inBrackets);
    bool closing;
    std::string name;
    Str attribute;
  };
  static const std::map<std::string, Tag>& tags();  // story_tags.cpp

  std::string expand(std::string text);
  int draw(int count) { return int(chance_() % unsigned(count)); }
  template <class Items>
  auto anyOf(const Items& items) {
    if (items.empty()) throw Untellable();
    return *std::next(items.begin(), draw(int(std::distance(items.begin(), items.end()))));
  }
  template <class T>
  static T& needed(T* found) {
    if (!found) throw Untellable();
    return *found;
  }
  Str RandomDesc(const Str& txt, const Str& defult);  // one of several between commas

  Npc& npc() const;
  Map& map() const;
  Npc* otherNpc() const;
  Str remember(const Str& attribute);
  Str pickNpc(const Str& sexFilter, bool ofPlayer);
  Str nearThing();
  Str itemWith(const char* tag) const;
  Str otherSpirit();
  WeatherDef* weather();
  Str toilKey() const;

  Thing *me_, *other_;
  Str obj_;
  bool ofNpc_;             // else the other party is a mere thing
  Npc* picked_ = nullptr;  // by the last obj_npc or obj_friend
  std::map<int, Str> cache_;
  std::minstd_rand chance_;
};

}  // namespace Tolvaran
