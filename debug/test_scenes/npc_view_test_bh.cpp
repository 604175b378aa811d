/*
 * A plain body is stood up, and its parts are then exchanged for those of dressed models, group by
 * group. BuildBody runs as a task: it lists the body's parts in renders_, wear stands up a model
 * for one set and passes the wanted parts to ChangePart, and at the end the parts can be combined
 * with masks from maskOf. The list is the state they share, and ChangePart keeps it pointing at
 * the parts now on the body. The buttons start a new build or recolour the combined body.
 */
#include "debug/test_scenes/npc_view_test_bh.h"

#include "debug/test_scenes/mesh_renderer.h"
#include "debug/test_scenes/test_scene.h"
#include "engine/app/random.h"

namespace Tolvaran {

using namespace Engine;

namespace {

constexpr Color32 Cloths[] = {{143, 180, 216}, {201, 138, 138}, {154, 196, 154}, {216, 197, 138}, {168, 149, 200}};
constexpr const char* Trim = " trim";  // of the same piece of clothing

const TestScene npcViewTestBHScene("NpcViewTestBH", [](Wnd_TestScene& window) {
  Ref test = window.root().add<NpcViewTestBH>();
  window.addButton("BuildBody", [test] {
    // Sets count from 1 and go round: with five cloths 1 becomes 2, and 5 becomes 5 % 5 + 1 = 1.
    test->Yifu = test->Yifu % int(std::size(Cloths)) + 1;
    test->Kuzi = test->Kuzi % int(std::size(Cloths)) + 1;
    test->Hair = test->Hair % 8 + 1;
    // BuildBody puts a new object into root, so the old body has to go first or it would stay in
    // the scene.
    if (test->root) test->root->destroyNow();
    test->object()->start(test->BuildBody());
  });
  window.addButton("MaskColor", [test] {  // of what is worn above
    auto joined = test->root ? test->root->get<MeshRenderer>() : nullptr;
    // Without a MeshRenderer on the root there is nothing to colour, and the button does nothing.
    if (joined) joined->maskColor = {Random::value(), Random::value(), Random::value()};
  });
  window.addSwitch("combine", test->combine);
  window.camera().size = 1;
  window.camera().object()->setPosition({0.8f, 0.6f});
});

}  // namespace

void NpcViewTestBH::onFirstFrame() { object()->start(BuildBody()); }

// The part takes the place of the one of its name.
void NpcViewTestBH::ChangePart(Renderer& part) {
  std::string name = BodyParts::nameOf(*part.object());
  KLog::Info("{0}", name);
  auto found = renders_.find(name);
  if (found == renders_.end()) throw std::runtime_error("the body has no part " + name);
  SceneObject& old = *found->second->object();
  part.object()->setParent(old.parent(), false);
  part.object()->setLocalPosition(old.localPosition());
  // Place and sibling index are read from the old part, so it may be destroyed only after this.
  part.object()->setSiblingIndex(old.siblingIndex());
  old.destroyNow();
  // A later exchange of the same part must find the new one, as the old one is gone.
  found->second = &part;
}

void NpcViewTestBH::wear(int set, const std::vector<std::string>& names) {
  // Set 1 takes the first colour. Zero and negative sets take it too, and 6 wraps round to it, so
  // the index stays within the table.
  Color32 cloth = Cloths[size_t(std::max(set - 1, 0)) % std::size(Cloths)];
  PersonLook look{
      .clothes = cloth, .trousers = cloth, .head = Sex == g_emNpcSex::Female ? "head_lady" : "head", .hairStyle = Hair};
  SceneObject* model = SceneObject::create("model", root->parent());
  // A man of body type 1 in set 2 gets "man001_2_".
  Str prefix = formatText("{0}{1:000}_{2}_", Sex == g_emNpcSex::Female ? "lady" : "man", BodyType, set);
  for (Renderer* part : BodyParts::stand(*model, look, prefix)) {
    std::string name = BodyParts::nameOf(*part->object());
    for (auto& wanted : names)
      if (name == wanted || name == wanted + Trim) {
        KLog::Info("{0}-{1}", name, set);
        ChangePart(*part);
      }
  }
  // The chosen parts hang on the body by now, so only the unused ones go with the model.
  model->destroyNow();
}

Task<> NpcViewTestBH::BuildBody() {
  auto textsOf = [](const List<Str>& list) { return std::vector<std::string>(list.begin(), list.end()); };
  root = SceneObject::create("Base", object()->parent());
  // The entries belong to the body before this one and must not be found again.
  renders_.clear();
  for (Renderer* part : BodyParts::stand(*root, {.hairStyle = Hair}, "base_"))
    renders_[BodyParts::nameOf(*part->object())] = part;
  wear(Yifu, textsOf(UpPart));
  wear(Kuzi, textsOf(DownPart));
  co_await NextFrame();
  // Hands, head and hair come from set 1, whatever is worn above and below.
  wear(1, {"Lhands", "Rhands", "head", "hair behind", "hair"});
  // This comes last, so that it works on the parts that all the exchanges have left.
  if (combine) BodyParts::combine(*root, [this](auto& part, auto& picture) { return maskOf(part, picture); });
}

Image NpcViewTestBH::maskOf(const Renderer& part, const Image& picture) const {
  std::string name = BodyParts::nameOf(*part.object());
  // Without its ending "clothes trim" is found in UpPart as "clothes" and shares its channel.
  if (name.ends_with(Trim)) name.resize(name.size() - std::string_view(Trim).size());
  uint8_t Color32::*channel = UpPart.Contains(name)      ? &Color32::r
                              : DownPart.Contains(name)  ? &Color32::g
                              : name.starts_with("hair") ? &Color32::a
                                                         : &Color32::b;
  Image mask(picture.width, picture.height);
  // The picture's alpha becomes the strength of the mask in the one chosen channel.
  for (size_t i = 0; i < picture.pixels.size(); ++i) mask.pixels[i].*channel = picture.pixels[i].a;
  return mask;
}

}  // namespace Tolvaran

#include "debug/test_scenes/npc_view_test_bh.inc"
