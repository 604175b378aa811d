-- What the script of a building leaves for later, in whatever way, counts for that building, also in a save.
local mods, trips, colony, player, steps = require "mods", require "trips", require "colony", require "player", require "steps"
local T = CS.Tolvaran

-- Its button doubles a rule for each way, by which that is taken back later.
local Ways = {
  window = "BuildSpeedScale", callback = "RotSpeedScale", event = "PriceGlobalScale", pointing = "PolicyCostScale",
  talk = "BuildHpScale", text = "WalkerIntervalScale", order = "SchoolPowerScale", story = "BestNpcScale",
  button = "ThunderStrikeScale", job = "FriendPointGlobalScale", step = "SchoolNpcScale",
}
local rules = {}
for way, rule in pairs(Ways) do rules[#rules + 1] = ('%s = "%s"'):format(way, rule) end
local Info = '{"Name": "Halls", "Version": %s, "GameVersion": 1}'
mods.make("Halls", {["Info.json"] = Info:format "1", ["Scripts/it.lua"] = [==[
  local T, Halls = CS.Tolvaran, GameMain:NewMod("Halls")
  local rules = {]==] .. table.concat(rules, ", ") .. [==[}
  function Halls:Back(way) T.RuntimeVar.Var[rules[way]] = T.RuntimeVar.Var[rules[way]] / 2 end
  local function backBy(way) return ("GameMain:GetMod('Halls'):Back('%s')"):format(way) end
  local Hall = GameMain:GetMod("ThingHelper"):Class("Hall")
  function Hall:Init() self.it:AddBtnData("Begin", "", "GameMain:GetMod('Halls'):Begin(bind)", "", "") end

  local Book = GameMain:GetMod("SimpleWindow"):Class("HallBook")
  function Book:OnShown()
    self.window:SetHtml("<input type='button' name='back'/><input type='button' name='more'/>")
    self.window.contentPane:getChild("back").title = "Back to what it was before"
  end
  function Book:OnEventListener(event)
    if event.sender.name ~= "back" then return end
    Halls:Back "window"
    self.window:Hide()
  end
  local Watch = GameMain:GetMod("JobHelper"):Class("HallWatch")
  function Watch:FirstToil() return self.bind:Idle(20) end
  function Watch:JobLeave() Halls:Back "job" end
  GameMain:GetMod("_LogicMode").purposes.Hall = {
    enter = function(mode) mode:SetKeyCondition("InLight") end,
    fits = function() return true end,
    apply = function() Halls:Back "pointing" end,
  }

  local begin = {}
  function begin.window()
    Halls.book = Halls.book or T.Wnd_Simple.CreateWindow("HallBook")  -- one for all halls
    Halls.book.window:Show()
  end
  function begin.callback(hall) hall:AddSimpleActionCommand(1, "", "", "", 0, nil, 1).EventOnFinished = function() Halls:Back "callback" end end
  function begin.event()
    local function hear()
      GameMain:GetMod("_Event"):UnRegisterEvent(T.g_emEvent.TestEvent, hear)
      Halls:Back "event"
    end
    GameMain:GetMod("_Event"):RegisterEvent(T.g_emEvent.TestEvent, hear)
  end
  function begin.pointing(hall) world:EnterUILuaMode("Hall", hall) end
  function begin.talk(hall, people) T.Wnd_Dlg.Instance:Show(T.DlgMgr.Instance:GetDef("HallTalk", "Halls"), people[0], hall, false) end
  function begin.text() GameMain:GetMod("_TimeScript"):AddWaitScript(20, backBy "text") end
  function begin.order(hall) hall:AddSimpleActionCommand(1, "", "", "", 0, nil, 1).DidScript = backBy "order" end
  function begin.story(_, people) T.MapStoryMgr.Instance:TriggerStorySelection("Story_Hall", people[0], "_InNpcStory") end
  function begin.button(_, people) people[1]:AddSaveBtnData("Sing", "", backBy "button", "", "") end
  function begin.job(_, people)
    people[2].JobEngine:ClearJob()
    people[2].JobEngine:BeginJob(T.JobMgr.Instance:CreateJob("JobLua", nil, {"HallWatch"}))
  end
  function begin.step(_, people)
    local step = T.ThingStep.AddModifierStep()
    step.modifierName, step.afterAdd = "Lasting", backBy "step"
    people[3]:AddStep(step)
  end
  function Halls:Promise() GameMain:GetMod("_TimeScript"):AddWaitScript(5, "GMod.Home:Tell('Story_Hall')") end
  function Halls:Begin(hall)
    T.RuntimeVar.Var[rules[self.way]] = T.RuntimeVar.Var[rules[self.way]] * 2
    begin[self.way](hall, T.World.Instance.map.Things:GetPlayerActiveNpcs())
  end
]==], ["Settings/RPG/Dialogues/it.xml"] = [[<DlgDefs><List><Def Name="HallTalk"><Nodes>
  <li Name="_start_" Type="Begin"><Links><li>back</li></Links></li>
  <li Name="back" Type="Option"><Text>Back</Text><ExecuteScript>GameMain:GetMod('Halls'):Back('talk')</ExecuteScript></li>
</Nodes></Def></List></DlgDefs>]],
["Settings/MapStories/it.xml"] = [[<Stories><List><Story Name="Story_Hall"><DisplayName>Hall</DisplayName><Desc>?</Desc>
  <Selections><li><Display>Back</Display><OKResult>GameMain:GetMod('Halls'):Back('story')</OKResult></li></Selections>
</Story></List></Stories>]], ["Settings/ThingDef/it.xml"] = [[<ThingDefs><List>
  <ThingDef Name="Hall" Parent="PoleLamp" Type="Building"><ClassName>Hall</ClassName></ThingDef>
</List></ThingDefs>]]})
mods.use("Halls")
game.new{seed = "valley", size = 96, people = 6, quiet = true}
game.run(5)
colony.resume()
local hall = colony.built("Hall", "Item_Wood").ID
local singer = colony.people()[2].ID
game.run(2)

local function rule(way) return T.RuntimeVar.Var[Ways[way]] end
local function begin(way)
  game.frames(30)
  steps.settle()  -- whoever else has something to say
  game.lua(("GameMain:GetMod('Halls').way = %q"):format(way))
  trips.order(trips.again(hall), "Begin")
  assert(rule(way) == 2, way .. ": the button does nothing")
end
local function isBack(way) return rule(way) == 1 end

-- These wait for the player.
game.attend()
local Answers = {
  window = function()
    local buttons = steps.window("Wnd_Simple").contentPane
    local back, more = buttons:getChild("back"), buttons:getChild("more")
    assert(more.x > back.x + back.width or more.y > back.y, "a button covers another")
    more:setPosition(7, 30)
    game.frames(2)
    assert(more.x == 7, "a button doesn't stay where its script has put it")
    player.press(back)
  end,
  pointing = function()
    local mode = T.UILogicMgr.Instance:GetCurMode()
    mode:SetCheckKey(trips.again(hall).Key)
    mode:DoLua()
  end,
  talk = function() player.press(steps.window("Wnd_Dlg").contentPane.m_options:getChildAt(0)) end,
  event = function() T.EventMgr.Instance:EventTrigger(T.g_emEvent.TestEvent) end,
}
for way, answer in pairs(Answers) do
  begin(way)
  answer()
  player.waitUntil(way, function() return isBack(way) end)
end

-- These also wait in a save. The story comes last, as it holds the game.
local Saved = {"text", "order", "button", "job", "step", "story"}
for _, way in ipairs(Saved) do begin(way) end
game.attend(false)
game.load(game.save("begun"))
trips.order(trips.again(singer), "Sing")
for _, way in ipairs(Saved) do trips.await(way, function() return isBack(way) end, 100) end

-- The mod has a new version, and the building goes. Nothing of it is left that could end once more, also by a text that
-- still waits.
begin "text"
mods.update("Halls", {["Info.json"] = Info:format "1.1"})
T.ThingMgr.Instance:RemoveThing(trips.again(hall))
game.run(25)
for way in pairs(Ways) do assert(isBack(way), ("%s: %g without the hall"):format(way, rule(way))) end

-- What it has planned waits while it is off, also if that only calls the game.
game.lua("GameMain:GetMod('Halls'):Promise()")
local function toldWith(...)
  mods.goOnWith(...)
  game.lua("told = nil function GMod.Home:Tell(story) told = story end")
  game.run(10)
  return game.lua("return told")
end
assert(not toldWith(), "a story is told without its mod")
assert(toldWith "Halls" == "Story_Hall", "a story whose time came without its mod is lost")
