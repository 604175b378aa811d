#pragma once
#include "core/tasks/task.h"
#include "debug/test_scenes/body_parts.h"
#include "npc/enums/npc_sex.h"

namespace Tolvaran {

// Puts a body together from sets of clothes, a head, hands and hair. Each group has a channel of the mask to itself:
// red what is worn above, green what is worn below, blue the skin, alpha the hair.
class NpcViewTestBH : public Engine::Component {
  GAME_CLASS(NpcViewTestBH)
 public:
  int BodyType = 1;
  g_emNpcSex Sex = g_emNpcSex::Male;
  int Yifu = 1, Kuzi = 1, Hair = 1;  // sets of clothes, and a style
  bool combine = true;
  List<Str> UpPart{"clothes", "Larms", "Rarms"};
  List<Str> DownPart{"Llegs", "Rlegs", "trousers"};
  Engine::Handle<Engine::SceneObject> root;

  HIDDEN Task<> BuildBody();

 protected:
  void onFirstFrame() override;

 private:
  using Renderer = Engine::SpriteRenderer;
  void ChangePart(Renderer& part);
  void wear(int set, const std::vector<std::string>& names);
  Engine::Image maskOf(const Renderer& part, const Engine::Image& picture) const;

  std::map<std::string, Ref<Renderer>> renders_;  // of the body, by part
};

}  // namespace Tolvaran
