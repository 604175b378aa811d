-- Every way from one map to another, in sun, rain, snow and at night, with each frame drawn: what is shown must not ask
-- for a map that is going away or isn't whole yet.
--   tolvaran --pictures --headless journeys.lua [FOLDER FOR PICTURES [SKY]]
local adventures, editor, player, steps, trips =
  require "adventures", require "map_editing", require "player", require "steps", require "trips"
local T = CS.Tolvaran
local Skies = {sun = {"SunnyDay", 12}, rain = {"Rainstorm", 12}, snow = {"HeavySnow", 12}, night = {"SunnyDay", 0}}

local sky
local function underSky(place)
  local world = T.World.Instance
  world.Weather:BeginWeather(Skies[sky][1], true, 0, true)
  world.DaySecond = Skies[sky][2] / 24 * 600
  game.pace(0.25)  -- it comes slowly
  game.frames(30)
  game.pace()
  steps.look(sky .. "-" .. place)
end

local function home()
  player.press(T.Wnd_GameMain.Instance.UIInfo.m_back)
  steps.confirm()
  trips.beHome()
  underSky("home")
end

local function toMenu()
  game.key("Escape")
  player.press(player.waitUntil("the way out", function() return player.captioned("返回主菜单") end))
  steps.confirm()
  player.waitUntil("the menu", function() return not T.GameWatch.InGame end, 6000)
  steps.menu()
end

local ids = trips.sect(2)
for _, id in ipairs(ids) do trips.strengthen(trips.again(id)) end
game.save("Wayfarers")
game.attend()
game.drawAll()
for _, name in ipairs(arg.Count > 1 and {arg[1]} or {"sun", "rain", "snow", "night"}) do
  sky = name
  underSky("colony")
  for _, place in ipairs{"Place_Seat1", "Place_BigBamboo"} do
    trips.go(place, ids)
    steps.settle()
    underSky(place)
    home()
  end

  adventures.enter("BanditFort", ids)
  underSky("fort")
  adventures.switch("FortYard")
  underSky("yard")
  adventures.leave()
  underSky("home")
  adventures.enter("ArenaTerrace", ids)
  underSky("arena")
  adventures.leave()
  underSky("home")

  game.load("Wayfarers")  -- in the middle of the game
  underSky("loaded")
  toMenu()
  editor.new("valley")
  underSky("editor")
  toMenu()
  steps.goOn()
end
