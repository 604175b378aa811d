-- A hound is adopted: its page, its food, its question and the answer, its record.
local colony, player, steps = require "colony", require "player", require "steps"
local T = CS.Tolvaran
colony.start{seed = "river", size = 96, quiet = true}
local beasts = T.LingShouMgr.Instance
T.World.Instance.DayCount = 20
game.run(80)
colony.map().Things:GetNpcsLua(function(npc) return npc.RaceDefName == "LsDog" end)[0]:AddCommand("MoveToTakeLc")
colony.await(300, function() return not beasts:GetRaceLs("LsDog") and "nobody adopts the hound" end, 2)
colony.give("Item_Meat", 20)
game.load(game.save("hound"))
local hound = T.LingShouMgr.Instance:GetRaceLs("LsDog")
beasts = T.LingShouMgr.Instance

-- The hound asks before whatever it does for the first time. When it asks whether it may bite, it gets an answer.
beasts:AddActionWeight(hound, "Nip", 55)
local asked = {}
colony.await(2400, function()
  local deeds = beasts:GetLsData(hound).happens
  if colony.job(hound) == "JobLsDecide" then asked[#asked + 1] = deeds[deeds.Count - 1].action end
  return asked[#asked] ~= "Nip" and "the hound never asks"
end, 2)
game.load(game.save("question"))  -- the answer counts as if nothing had happened
beasts = T.LingShouMgr.Instance
hound = beasts:GetRaceLs("LsDog")
T.MapCamera.Instance:LookKey(hound.Key)
game.watch()
game.frames(30)
steps.look("question")
-- Where the buttons at the top would cover its words they make room.
local eye = T.Engine.Camera.main()
local function onScreen(x, y) return eye:worldToScreen(T.Vector3(x, y, 0)) end
local from, to = onScreen(0, 0), onScreen(1, 1)
T.MapCamera.Instance:LookPos(T.Vector3(hound.Pos.x - 0.32 * game.width / (to.x - from.x),
                                       hound.Pos.y - 0.37 * game.height / (to.y - from.y), 0))
game.frames(40)
steps.look("question above")
player.hover(T.Wnd_DialogboxWindow.Find(hound).DialogboxWindow.m_face)
player.press(T.Wnd_DialogboxWindow.Find(hound).DialogboxWindow)  -- its words are as good as the face beside them
local train = steps.window("Wnd_LsTrain")
steps.look("training")
local fondness = beasts:GetActionExp(hound, "Nip")
player.press(train.contentPane.m_award)
assert(beasts:GetActionExp(hound, "Nip") > fondness, "a reward teaches nothing")
fondness = beasts:GetActionExp(hound, "Nip")
player.press(train.contentPane.m_punish)
assert(beasts:GetActionExp(hound, "Nip") < fondness, "punishment teaches nothing")
fondness = beasts:GetActionExp(hound, "Nip")
player.press(train.closeButton)
game.run(1)
assert(colony.job(hound) ~= "JobLsDecide", "it goes on asking")
assert(beasts:GetActionExp(hound, "Nip") <= fondness - 20, "it doesn't take the scolding to heart")
assert(not hound:HasSpecialFlag(T.g_emNpcSpecailFlag.LingShouDecide), "the answer counts for the next question, too")

-- It is longer than its cell is wide: a click on its head or its tail means it, too.
local function meets(x) return T.NpcView.At(T.Vector3(hound.Pos.x + x, hound.Pos.y + 0.5, 0)):Contains(hound) end
player.waitUntil("its head can be clicked", function()
  T.MapCamera.Instance:LookKey(hound.Key)
  game.frames(10)
  game.watch()  -- it is met where it was drawn
  game.frames(1)
  return meets(-0.1) or meets(1.1)
end, 200)

colony.await(1200, function() return beasts:GetKnowFood().Count == 0 and "the hound eats nothing" end)
T.UILogicMgr.Instance.BasicMode:SelectThing(hound)
local tabs = T.Wnd_GameMain.Instance.UIInfo.m_thinginfo.m_NpcInfoBnts
steps.look("panel")
player.press(tabs:getChild("LCInfo"))
local page = steps.window("Wnd_NpcInfo").contentPane.m_Practice
assert(page.m_n350.showing and page.m_n350.childCount == 5, "the page lacks the five gifts")
steps.look("page")
player.press(page.m_LC_FoodList)
local food = steps.window("Wnd_LsFoodInfo")
assert(food.contentPane.m_n34.numItems > 0, "no food is listed")
steps.look("food")
player.press(food.closeButton)

player.press(page.m_LC_Action)
local record = steps.window("Wnd_LsActionRecord").contentPane
for _, action in ipairs(asked) do
  assert(player.captioned(beasts:GetActionDef(action).Desc, record), action .. " isn't on record")
end
steps.look("record")
game.noErrors()
