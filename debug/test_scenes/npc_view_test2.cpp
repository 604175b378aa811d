/*
 * Both scenes show one whole figure, which Figure::person makes on the first frame from a set of
 * colours and a hair style. NpcViewTest2 has its colours in the code, while NpcViewTest3 reads
 * them from text fields that the scene fills while it adds the component, so they are there before
 * the first frame. The camera is set the same way for both.
 */
#include "debug/test_scenes/npc_view_test2.h"

#include "debug/test_scenes/test_scene.h"
#include "game/game_ult.h"

namespace Tolvaran {

using namespace Engine;

static void lookAtPerson(Wnd_TestScene& window) {
  window.camera().size = 1;
  window.camera().object()->setPosition({0, 0.6f});
}

static const TestScene npcViewTest2Scene("NpcViewTest2", [](Wnd_TestScene& window) {
  window.root().add<NpcViewTest2>();
  lookAtPerson(window);
});

static const TestScene npcViewTest3Scene("NpcViewTest3", [](Wnd_TestScene& window) {
  window.root().add<NpcViewTest3>([](NpcViewTest3& test) {
    test.up1 = "#A83A2BFF";
    test.up2 = "F3DCA4FF";
    test.down1 = "24493FFF";
    test.down2 = "F3DCA4FF";
  });
  lookAtPerson(window);
});

void NpcViewTest2::onFirstFrame() {
  // The last two digits are the alpha, so the trim has none at all.
  Color cloth = GameUlt::HtmlString2Color("#52B0ACFF"), trim = GameUlt::HtmlString2Color("#00000000");
  object()->add<FigureRenderer>()->figure = Figure::person({.skin = Color(1, 1, 1),
                                                            .clothes = cloth,
                                                            .clothesTrim = trim,
                                                            .trousers = cloth,
                                                            .trousersTrim = trim,
                                                            .hairStyle = Hair});
}

// A null text ends in an exception here and never gets as far as the conversion.
Color NpcViewTest3::GetColor(const Str& txt) {
  if (txt.isNull()) throw std::invalid_argument("a colour is missing");
  return GameUlt::HtmlString2Color(txt);
}

void NpcViewTest3::onFirstFrame() {
  // The right side of an assignment is worked out first, so if GetColor throws, no FigureRenderer
  // has been added yet.
  object()->add<FigureRenderer>()->figure = Figure::person({.skin = GetColor(skin),
                                                            .clothes = GetColor(up1),
                                                            .clothesTrim = GetColor(up2),
                                                            .trousers = GetColor(down1),
                                                            .trousersTrim = GetColor(down2),
                                                            .hairStyle = Hair,
                                                            .beard = 1});
}

}  // namespace Tolvaran

#include "debug/test_scenes/npc_view_test2.inc"
