-- Signs that a great beast is near. It comes a day later, as its event says.
GameUlt = GameUlt or {}
local T = CS.Tolvaran
local Day = 600

local function herald(event, weather)
  world:CameraShake(2, 0.2)
  T.World.Instance.Weather:BeginWeather(weather, true, 0, true)
  T.GameEventMgr.Instance:AddEvent(event, T.World.Instance.TolSecond + Day)
end

function GameUlt.CreateDragonHole() herald(29030, "LightningStorm") end
function GameUlt.CreatePhoenixPrelude() herald(29031, "Fohn") end
function GameUlt.CreateZhulongPrelude() herald(29032, "Overcast") end
