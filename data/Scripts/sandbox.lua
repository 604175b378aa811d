-- What the player may do with the sky over the sandbox.
local Sandbox = GameMain:NewMod("Sandbox")

local function world() return CS.Tolvaran.World.Instance end

function Sandbox.SetHour(hour) world():SetDay(world().YearDayCount, hour, -1) end

-- To its middle, where it looks most like itself.
function Sandbox.SetSeason(name)
  local weather = world().Weather
  local length = weather:GetSeasonDatas(CS.Tolvaran.g_emSeason[name]).Length
  world():SetDay(weather[name .. "Start"] + length // 2, world().DayHour, -1)
end

function Sandbox.SetWeather(name)
  world().Weather:ClearAllWeather(false)
  world().Weather:BeginWeather(name, true, 0, true)
end
