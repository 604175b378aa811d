-- The pickers answer once, with what was chosen, and only within the allowed count.
local colony, cultivators, player = require "colony", require "cultivators", require "player"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96}
local people = colony.people()
local answers = {}
local function hear(chosen)
  local numbers = {}
  for number in colony.each(chosen) do numbers[#numbers + 1] = number end
  answers[#answers + 1] = chosen and table.concat(numbers, ",") or "none"
end
local function expect(wanted, what)
  assert(table.concat(answers, " ") == wanted, what .. ": " .. table.concat(answers, " "))
  answers = {}
end
local function click(window, ...)
  for _, place in ipairs{...} do player.press(window.contentPane.m_n25:getChildAt(place)) end
  player.press(window.contentPane.m_n27)
end

local npcs = T.Wnd_SelectNpc.Instance
people[3].Practice:Up2Disciple("Gong_1_Shui", 0)
npcs:Select(hear, T.g_emNpcRank.Normal, 1, 2)
click(npcs, 0, 1, 2)
expect("", "three of at most two")
click(npcs, 2)
expect(people[3].ID .. "," .. people[1].ID, "the disciple comes first")
npcs:Select(hear, T.g_emNpcRank.Worker, 1, 1, nil, nil, nil, nil, function(npc) return npc ~= people[1] end)
click(npcs, 0)
expect("", "somebody who is greyed")
player.press(npcs.closeButton)
expect("", "closing")

local entries, names = T.Wnd_SelectCommon.Instance, {"a", "b", "c", "d"}
entries:Select(names, hear, 1, 1, nil, function(index) return index ~= 1 end)
click(entries, 0, 2)
expect("3", "an index counts what is left out")
entries:Select(names, hear)
player.press(entries.closeButton)
expect("none", "closing")
entries:Select(names, function() entries:Select(names, hear) end)
click(entries, 0)
click(entries, 1)
expect("1", "a choice that asks for the next")
game.run(1)  -- no pause is left behind

-- A double click chooses and confirms, and so does Enter after a click.
local function entry(window, place) return window.contentPane.m_n25:getChildAt(place) end
npcs:Select(hear, T.g_emNpcRank.Worker)
local second = entry(npcs, 1).data
player.press(entry(npcs, 1))
player.press(entry(npcs, 1))
expect(tostring(second), "a double click on somebody")
entries:Select(names, hear)
game.frames(30)
player.press(entry(entries, 2))
game.frames(2)
game.key("Return")
game.frames(2)
expect("2", "Enter")
entries:Select(names, hear)
player.press(entry(entries, 3))
player.press(entry(entries, 3))
expect("3", "a double click on an entry")

-- Where nobody is needed, too, a second click drops the person again. The window tells it, and so does an empty answer.
npcs:Select(hear, T.g_emNpcRank.Worker, 0, 1)
local function hint() return npcs.contentPane.m_missing.text end
local nobody = hint()
player.press(entry(npcs, 1))
assert((hint() or "") == "", "somebody is chosen, and the window says nobody")
game.frames(60)
player.press(entry(npcs, 1))
assert(nobody and hint() == nobody, "nobody says that the second click has dropped him")
player.press(npcs.contentPane.m_n27)
assert(#answers == 1, "an answer without anybody is none")

-- Who can't go anywhere at present is told from the others.
local Coma = T.g_emNpcHealthState.Coma
people[1]:AddHealthState(Coma)
npcs:Select(hear, T.g_emNpcRank.Worker)
for _, shown in ipairs{entry(npcs, 0), entry(npcs, 1)} do
  assert((shown.m_stage.text == T.TFMgr.Get("昏迷")) == (shown.data == people[1].ID), "the list hides who is unconscious")
end
npcs:Hide()
people[1]:RemoveHealthState(Coma)

-- A treasure isn't bound to somebody whom another sect only lends, nor to him who dies while the list stands open.
local treasure = T.ItemRandomMachine.RandomFabao(T.g_emItemLable.FightFabao)
treasure:AddFabaoAbilityData(T.FabaoSpecialAbility())
T.World.Instance.map:DropItem(treasure, people[1].Key + 2)
people[2].RentFrom = 1
T.UILogicMgr.Instance.BasicMode:SelectThing(treasure)
game.frames(5)
player.press(player.captioned("认主", T.Wnd_GameMain.Instance.UIInfo.m_thinginfo.m_cmdbnts))
game.frames(10)
local function offered(npc) return player.find(function(one) return one.data == npc.ID end, npcs.contentPane.m_n25) end
assert(offered(people[1]) and not offered(people[2]), "who is lent is offered what lasts")
player.press(offered(people[1]))
people[1].PropertyMgr.BodyData:Kill("")
game.frames(10)
player.press(npcs.contentPane.m_n27)
game.frames(10)
assert(treasure.Bind2Npc == 0 and not treasure:CheckCommandSingle("MibaoChoosesAction"), "the dead man's treasure")

-- Whose master has ascended can have another.
local master, pupil = cultivators.newcomer(people[2].Key), cultivators.newcomer(people[2].Key)
cultivators.teach(master, pupil)
local function canChooseMaster()
  T.UILogicMgr.Instance.BasicMode:SelectThing(pupil)
  game.frames(5)
  return player.captioned("拜师", T.Wnd_GameMain.Instance.UIInfo.m_thinginfo.m_cmdbnts)
end
assert(not canChooseMaster(), "a second master is offered")
master:ChangeToCorpse(true)
master:PickUp()
game.frames(5)
assert(canChooseMaster(), "he waits for a master in heaven")
