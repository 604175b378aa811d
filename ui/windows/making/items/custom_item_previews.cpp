// The man and the woman who try the clothes on.
#include "npc/enums/npc_sex.h"
#include "ui/windows/making/items/custom_item_editor.h"
#include "view/npc/npc_look.h"

namespace Tolvaran {

// With no sex required both figures are drawn; otherwise only the matching one. The other is
// hidden and returns before its look is built, so no picture is drawn for it and it keeps its
// former texture.
void CustomItemEditor::UpNpcView(int model, g_emNpcSex wearer) {
  auto show = [&](UI::Loader& where, FigurePicture& picture, g_emNpcSex sex) {
    bool suits = wearer == g_emNpcSex::None || wearer == sex;
    where.set_visible(suits);
    if (!suits) return;
    Engine::PersonLook look;
    look.hairStyle = sex == g_emNpcSex::Female ? 5 : 1;
    look.beard = sex == g_emNpcSex::Male;
    if (sex == g_emNpcSex::Female) look.head = "head_lady";
    where.set_texture(new UI::Picture(picture.draw(dressedIn(model, sex, look))));
  };
  show(*_uiinfo->m_Man, man_, g_emNpcSex::Male);
  show(*_uiinfo->m_Woman, woman_, g_emNpcSex::Female);
}

}  // namespace Tolvaran
