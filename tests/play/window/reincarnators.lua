-- The player makes people with their stories and thoughts, and meets one of them in the next game.
local player, steps, mods = require "player", require "steps", require "mods"
local T = CS.Tolvaran

-- A message about saving comes before its result.
local function saved() player.waitUntil("the end of saving", function()
  local message = steps.shown("Wnd_Message")
  return message and message.UIInfo.m_n27.showing
end) steps.told("保存成功") end

local hub, editor, page, panel
local function openEditors()
  player.press(steps.menu().m_CustomEditor)
  steps.confirm()
  hub = steps.window("Wnd_CustomEditorMgr").contentPane
  editor = hub.m_ReincarnationEditor
  page, panel = editor.m_ReincarnationGenerate, editor.m_ReincarnationGenerate.m_n92
  game.frames(20)
end
local function leaveEditors()
  player.press(editor.m_back)
  if steps.shown("Wnd_Message") then steps.confirm() end
  player.press(hub.m_Quit)
  return steps.menu()
end
local function named(family, given)
  player.press(panel.m_n76)
  steps.personNamed(family, given)
end
local function rowOf(list, title)
  for i = 0, list.childCount - 1 do
    if list:getChildAt(i).m_n0.title == title then return list:getChildAt(i) end
  end
  error("no entry " .. title, 2)
end
local function made(name)
  for id, person in pairs(T.NpcMgr.Reincarnates) do
    if person.LastName .. person.FristName == name then return person end
  end
end

-- Of a list that may be long
local function choose(box, value)
  player.press(box)
  local list = box.dropdown:getChild("list")
  for i = 0, box.values.Count - 1 do
    if box.values[i] == value then
      list:scrollToView(i)
      game.frames(5)
      return player.press(list:getChildAt(i))
    end
  end
  error("no choice " .. value, 2)
end

local past = 994001
local titles = "ID\tRace\tGrades\tName\tDesc\tBeginYear\n"
mods.make("Sages", {
  ["Settings/Npc/Backstories/it.txt"] = titles .. titles .. past .. "\tHuman\tAdult\tSage\tKnows much.\t-1",
  ["Settings/Npc/Experience/it.xml"] = '<Experiences><List><Experience Name="Exp_Sage"/></List></Experiences>',
})
mods.use("Sages")
openEditors()
steps.look("somebody-new")
named("Bai", "Lu")
assert(panel.m_n32.text == "Bai Lu", panel.m_n32.text)

-- Looks
player.press(panel.m_n257)
choose(panel.m_Sex, "Male")
game.frames(20)  -- else it is a double click on that choice, which lies over the next box
player.press(panel.m_Age)
steps.look("ages")
player.press(panel.m_Age)
choose(panel.m_Age, "34")
choose(panel.m_Hair, "10")
choose(panel.m_Beard, "6")
choose(panel.m_Body, "3")
choose(panel.m_ClothsStuff, "Item_RedCloth")
local x, y = player.placeOf(panel.m_Bahen)
player.click(x, y)
steps.look("looks")
assert(panel.m_bhleveltxt.text == "2" or panel.m_bhleveltxt.text == "3", panel.m_bhleveltxt.text)
x, y = player.placeOf(panel.m_Mouth)
player.click(x, y)
local mouth = panel.m_zbleveltxt.text
choose(panel.m_Skin_color, "3")
assert(panel.m_zbleveltxt.text == mouth, "another choice takes the chosen mouth away")
player.press(panel.m_save)

-- Points: too many bring one warning, and none are left in the end.
player.press(panel.m_n342)
local sliders = {panel.m_n514, panel.m_n516, panel.m_n518, panel.m_n520, panel.m_n522}
local warned = false
for _, slider in ipairs(sliders) do
  for _ = 1, 5 do
    player.press(slider.m_addClick)
    if steps.shown("Wnd_Message") then
      assert(not warned, "a second warning")
      steps.look("warning")
      steps.told("游戏中有大量可以提高角色基础属性与技能的方法，而角色初始属性过高，可能对您的游戏体验造成较大地破坏，请谨慎考虑！")
      warned = true
    end
  end
end
assert(warned, "no warning")
assert(panel.m_n509.text == T.TFMgr.Get("可分配点数：{0}", {0}), panel.m_n509.text)
steps.look("no-points")
player.press(panel.m_savefive)
player.press(panel.m_n370)
local mining = panel.m_n560:getChildAt(0)
player.press(mining.m_sh.m_addClick)
player.press(mining.m_l1)
player.press(panel.m_saveskill)

-- Traits and an experience
player.press(panel.m_n238)
local traits = steps.window("Wnd_CustomFeatureSelect").contentPane
local free = {}
for i = 0, traits.m_list.childCount - 1 do
  local row = traits.m_list:getChildAt(i)
  if traits.m_num.text:sub(1, 1) ~= "3" and not row.greyed and not row.m_n180.selected then player.press(row.m_n180) end
end
steps.look("traits")
assert(traits.m_num.text == "3/3", traits.m_num.text)
game.key("Escape")  -- keeps them as its button does
game.frames(20)
player.press(panel.m_n143.m_n149:getChildAt(0))
assert(panel.m_SelectEx.selectedIndex == 1, "the experience isn't taken")

-- A story of his own, which a failed write leaves unsaved
player.press(panel.m_n18)
local picker = steps.window("Wnd_CustomBackStorySelect").contentPane
picker.m_storylist:scrollToView(picker.m_storylist.childCount - 1)
game.frames(10)
player.press(picker.m_storylist:getChildAt(picker.m_storylist.childCount - 1))
local stories = editor.m_BackStoriesGenerate
local form = stories.m_storiesPanel
player.write(form.m_n117, "Two\tlives")
player.write(form.m_n121, "Once ")
player.press(form.m_n140:getChildAt(0))
assert(form.m_n121.title == "Once [NAME]", form.m_n121.title)
player.press(form.m_skillList:getChildAt(4).m_levelb)
steps.answer("99")
assert(form.m_skillList:getChildAt(4).m_levelb.text == "+20")
steps.look("story")
local folder = T.ReincarnationMgr.modpath
assert(os.execute("mkdir -p '" .. folder .. "/Settings/Npc' && touch '" .. folder .. "/Settings/Npc/Backstories'"))
player.press(editor.m_save)
player.waitUntil("the failure", function()
  local message = steps.shown("Wnd_Message")
  return message and message.UIInfo.m_n27.showing
end)
steps.told("Save Fail:")
assert(stories.m_n159.m_list:getChildAt(0).m_n0.title:sub(-1) == "*", "a failed write counts as saved")
assert(os.remove(folder .. "/Settings/Npc/Backstories"))
player.press(editor.m_save)
saved()
local tick = stories.m_n159.m_list:getChildAt(0).m_n1
player.press(tick)
assert(tick.selected)
player.press(form.m_skillList:getChildAt(5).m_love)
assert(not stories.m_n159.m_list:getChildAt(0).m_n1.selected, "a story that was changed stays ticked")
player.press(editor.m_back)
player.press(panel.m_n18)
picker = steps.window("Wnd_CustomBackStorySelect").contentPane
for i = 0, picker.m_storylist.childCount - 1 do
  local row = picker.m_storylist:getChildAt(i)
  if row.title:find("lives") then
    picker.m_storylist:scrollToView(i)
    game.frames(10)
    player.press(row)
    break
  end
end
assert(picker.m_n112.title:find("Once Bai Lu", 1, true), picker.m_n112.title)
steps.look("his-story")
player.press(picker.m_Ok)
player.press(editor.m_save)
saved()
steps.look("saved")
assert(T.BackStoriesMgr.anythingUnsaved(), "saving him dropped what is being changed in his story")
local record = made("BaiLu")
assert(record.IsCreat == 1 and record.Hair == 10 and record.ClothesStuff == "Item_RedCloth")
assert(record.Features.Count == 3, "the chosen traits are lost")
local perception = panel.m_n514.m_n14.value

local function add(family, given)
  player.press(editor.m_list)
  player.press(rowOf(page.m_n93.m_list, "+").m_n0)
  player.press(editor.m_list)
  named(family, given)
end

-- A half-demon needs three thoughts.
add("Lang", "Er")
player.press(panel.m_n257)
choose(panel.m_Race, "YGWolf")
player.press(panel.m_n612)
steps.look("half-demon")
player.press(panel.m_save)
player.press(editor.m_save)
steps.told("轮回者：{0} \n灵智不够，无法保存")
player.press(panel.m_n572)
local thinks = editor.m_n152
player.press(rowOf(thinks.m_n159.m_list, "+").m_n0)
player.press(editor.m_save)
steps.told("请选择理智")
for i, slot in ipairs{thinks.m_n219, thinks.m_n220, thinks.m_n221} do
  player.press(slot)
  local fragments = steps.window("Wnd_LZCombinationSelect").contentPane
  player.press(fragments.m_list:getChildAt(i))
  steps.look("fragment")
  player.press(fragments.m_n230)
end
player.press(editor.m_save)
saved()
player.press(editor.m_back)
player.press(panel.m_n578)
local choice = steps.window("Wnd_SelectSP").contentPane
for i = 0, 2 do player.press(choice.m_list:getChildAt(i).m_n180) end
player.press(choice.m_n110)
assert(panel.m_n316.showing and #panel.m_n316.text > 0, "no tribulation is told")
steps.look("thoughts")
player.press(editor.m_save)
saved()

-- Two more, ticked and deleted again
for _, given in ipairs{"One", "Two"} do add("Wu", given) end
player.press(editor.m_back)
player.press(steps.window("Wnd_Message").UIInfo.m_n31)
player.press(editor.m_list)
for _, given in ipairs{"One", "Two"} do player.press(rowOf(page.m_n93.m_list, "Wu " .. given .. "*").m_n1) end
steps.look("ticked")
player.press(page.m_n93.m_save)
saved()
assert(made("WuOne") and made("WuTwo"))
for _, given in ipairs{"One", "Two"} do player.press(rowOf(page.m_n93.m_list, "Wu " .. given).m_n1) end
player.press(rowOf(page.m_n93.m_list, "Wu One").m_n0)
player.press(editor.m_list)
named("Wu", "First")
player.press(editor.m_list)
local first = rowOf(page.m_n93.m_list, "Wu First*").m_n1
assert(not first.selected, "who was opened stays ticked")
player.press(first)
player.press(page.m_n93.m_dele)
steps.confirm()
steps.told("删除成功")
assert(not made("WuOne") and not made("WuTwo"))

-- Somebody can have been through much, also what a mod brings that is off now.
local wolf = made("LangEr")
wolf.Experiences = {"Exp_Beggar", "Exp_Deserter", "Exp_OldWound", "Exp_OfAMod", "Exp_Scholar"}
assert(T.ReincarnationMgr.Instance:DoCreat(wolf, "", true) == "")
player.press(rowOf(page.m_n93.m_list, "Lang Er").m_n0)
player.press(rowOf(page.m_n93.m_list, "Lang Er*").m_n1)
player.press(page.m_n93.m_save)
saved()

-- One is shared, who has lived through what a mod has.
local grown = record.BackStory2
record.BackStory2 = past
record.Experiences:Add("Exp_Sage")
player.press(rowOf(page.m_n93.m_list, "Bai Lu").m_n1)
player.press(page.m_n93.m_upload)
local upload = steps.window("Wnd_CreatUpdate").contentPane
local home = folder:match("(.*)/saves/")
local example = T.ModsMgr.Instance:FindMod("Example", nil, false).Path
assert(os.execute(("mkdir '%s/Pictures' && cp '%s/Preview.png' '%s/Pictures/'"):format(home, example, home)))
player.press(upload.m_changePreview)
local pictures = steps.window("Wnd_SetPreviewWindow").contentPane
player.press(pictures.m_ModPreviewList:getChildAt(0).m_n175)
for _, name in ipairs{"Pictures/", "Preview.png"} do steps.pick("Wnd_SelectCommon", name) end
player.waitUntil("the picture", function() return pictures.m_ModPreviewList.childCount == 2 end)
player.press(pictures.m_n11)
player.write(upload.m_name, "Friends")
player.press(upload.m_up)
local shared = steps.window("Wnd_Message").UIInfo.m_text.text:match("[^\n]*$")
steps.confirm()
local file = ("%s/Settings/Npc/Reincarnate/%d.txt"):format(shared, record.ID)
assert(io.open(file):read("a"):sub(-2) == "\t2", "the shared copy counts as the player's own")
assert(io.open(("%s/Settings/Npc/Backstories/%d.txt"):format(shared, record.BackStory1)), "his story is missing")
local info = io.open(shared .. "/Info.json"):read("a")
assert(info:find('"Sages,0,,Sages,0"', 1, true), "his friends don't hear of the mod that he needs: " .. info)
for _, place in ipairs{folder, shared} do
  assert(not io.open(("%s/Settings/Npc/Backstories/%d.txt"):format(place, past)), "what a mod has counts as made by him")
end
record.BackStory2 = grown  -- without the mod any past would be drawn, and some change his perception
assert(T.ReincarnationMgr.Instance:DoCreat(record, "", true) == "")
mods.use()

-- In the next game everything is read from the files. Thousands of thoughts would keep everybody waiting.
local thoughtful = ("%s/saves/CreateReincarnation/Settings/Npc/Reincarnate/%d.txt"):format(home, made("LangEr").ID)
local text, thinks = io.open(thoughtful):read("a"), made("LangEr").Thinks
local at = text:find(thinks, 1, true)
io.open(thoughtful, "w"):write(text:sub(1, at - 1), (thinks .. "|"):rep(5000), text:sub(at)):close()
local menu = leaveEditors()
player.press(menu.m_n6)
local first = steps.begin(steps.classic())
player.press(first.contentPane.m_n67:getChildAt(1))
player.press(first.contentPane.m_PropertyPanel.m_n78)
steps.personNamed("Bai", "Lu")
local npc = first.Mechine.npcs[1]
steps.look("met-again")
assert(npc.Reaincarnate == record.ID and npc.HairID == 10 and npc.BahenID > 0, "somebody else")
assert(npc.PropertyMgr.BackStory[0].Name == "Two lives", npc.PropertyMgr.BackStory[0].Name)
assert(npc.PropertyMgr.Perception == perception, npc.PropertyMgr.Perception .. " instead of " .. perception)
assert(not made("WuOne") and made("LangEr").Thinks:find("|"), "what was deleted is back")
assert(#made("LangEr").Thinks < 100 * #thinks, "he thinks as much as thousands")
assert(made("LangEr").Experiences.Count == 5 and made("LangEr").IsCreat == 1, "he has forgotten what he went through")
steps.enter(first, "Return")
game.load(game.save("returned"))
npc = nil
for _, person in pairs(T.World.Instance.map.Things:GetPlayerActiveNpcs()) do
  if person.Reaincarnate == record.ID then npc = person end
end
assert(npc.Name == "Bai Lu" and npc.HairID == 10 and npc.PropertyMgr.BackStory[0].Name == "Two lives")
steps.look("loaded")
