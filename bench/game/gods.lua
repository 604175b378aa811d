-- A god with a full city: his step, and the opening of his windows.
local gods = require "gods"
local T = CS.Tolvaran
local npc, god = gods.begin()
gods.found(npc, 480000)
god:TestCreateCell()
gods.fill(god)
god:AddListenKeep(300)
game.run(10)

local function figure(name, act, undo)
  local best = math.huge
  for _ = 1, 5 do
    local begin = game.clock()
    local result = act()
    best = math.min(best, game.clock() - begin)
    if undo then undo(result) end
  end
  print(("figure %s %g"):format(name, best * 1000))
end
local function window(name, open)
  local function laidOut()
    local shown = open()
    game.hit{x = game.width / 2, y = game.height / 2}
    return shown
  end
  figure(name, laidOut, function(shown)
    shown:Hide()
    game.frames(20)
  end)
end

figure("second", function()
  for _ = 1, 15 do god:Step(1 / 15) end
end)
window("the_city", function() return T.Wnd_GodCity.Instance, T.Wnd_GodCity.Instance:ShowCity(npc) end)
window("a_wish", function() return T.Wnd_GodWishCheck.Instance, T.Wnd_GodWishCheck.Instance:ShowWish(npc, god.WishMID) end)
