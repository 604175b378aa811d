-- A new game begins with a bell, a paper crane and a greeting; every ten days the crane wants to hear the bell.
local T = CS.Tolvaran
local Example = GameMain:NewMod("Example")
local function tr(text) return T.TFMgr.Get(text) end

-- A window with a text. Further hooks are OnShown, OnShowUpdate, OnUpdate and OnHide.
local Greeting = GameMain:GetMod("SimpleWindow"):Class("ExampleGreeting")
function Greeting:Init()
  self.window:SetTitle(tr("示例模组"))
  self.window:SetHtml(tr("一只纸鹤衔着铜铃落在了山门前。<a href='bell'>看看铜铃</a>") .. "<input type='button' name='close'/>")
  self.window.contentPane:getChild("close").title = tr("收下")  -- here any sign may stand in it, in every language
end
function Greeting:OnEventListener(event)
  if event.data == "bell" then Example:ShowBell() end
  self.window:Hide()
end

-- A window made of the mod's own component. Its buttons answer once the window listens to them.
local Bell = GameMain:GetMod("Windows"):Class("ExampleBell")
function Bell:Init()
  local page = T.UI.Components.create("ui://Example/BellWindow")
  local frame, button = page:getChild("frame"), page:getChild("ring")
  self.window.contentPane = page
  self.window.closeButton = frame:getChild("n5")
  frame.title, button.title = tr("铜铃"), tr("摇一摇")
  self.window:AddEventListener(button)
  self.window:CenterOn(T.UI.Root.instance())
end
function Bell:OnEventListener(event)
  if event.keyCode > 0 then return end  -- it hears of keys, too, once its button was clicked
  Example:Ring()
  local page = self.window.contentPane
  page:getChild("count").text = tr("铃声响了%d次"):gsub("%%d", Example.rung)  -- format would stop at "100 %"
  page:getController("Rung").selectedIndex = 1
end

-- The foundry's definition names this class: each foundry has a button on its panel. `bind` would be the foundry.
local Foundry = GameMain:GetMod("ThingHelper"):Class("ExampleFoundry")
function Foundry:Init()
  self.it:AddBtnData(tr("看看铜铃"), "Example/bell.png", "GameMain:GetMod('Example'):ShowBell()", tr("挂在炉边的那一只。"), "")
end

function Example:Ring()
  self.rung = self.rung + 1
  world:PlayAudio("Example/bell.ogg")
end

function Example:ShowBell()
  self.bell = self.bell or T.Wnd_LuaWindowBase.CreateWindow("ExampleBell")
  self.bell.window:Show()
end

-- A story with a choice, at ten in the morning: at midnight everybody sleeps, and the game tells its own at eight.
local Hour = 25  -- seconds of the game; a day has 600
function Example:OnInit()
  GameMain:GetMod("_Event"):RegisterEvent(T.g_emEvent.DayChange, function()
    if T.World.Instance.DayCount % 10 ~= 0 then return end
    GameMain:GetMod("_TimeScript"):AddWaitScript(10 * Hour, "GameMain:GetMod('Home'):Tell('Story_ExampleBell')")
  end)
end

function Example:OnStep()
  if T.GameWatch.Instance.Mode == T.g_emGameMode.RPG then return end  -- an adventure's map that is tried out
  local map = T.World.Instance.map
  local first = not self.rung and map.Things:GetPlayerActiveNpcs()
  if not first or first.Count == 0 then return end
  self.rung = 0
  map:DropItems("Item_ExampleBell", nil, 1, first[0].Key)
  T.ThingMgr.Instance:AddNpc("ExampleCrane", first[0].Key, map, T.g_emFightCamp.None)
  T.Wnd_Simple.CreateWindow("ExampleGreeting").window:Show()
end

-- What a module returns here stands in the save. On other maps all scripts begin anew, and get it back in the same way.
function Example:OnSave() return self.rung and tostring(self.rung) end
function Example:OnLoad(text) self.rung = tonumber(text) end
Example.OnSyncSave, Example.OnSyncLoad = Example.OnSave, Example.OnLoad
