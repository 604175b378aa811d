-- Makes the saves and pictures of lessons and challenges: make.lua FOLDER. The build calls it once for each language.
package.path = "tools/lessons/?.lua;" .. package.path
local folder = arg[0]
os.execute(("mkdir -p '%s'"):format(folder))

local function copy(from, to)
  local bytes = assert(io.open(from, "rb")):read("a")
  assert(io.open(to, "wb")):write(bytes):close()
end

-- Pictures of the map have no texts, so one language takes them for all.
local function photograph(views, snow)
  CS.Tolvaran.UILogicMgr.Instance:HideOrShowUI(false)
  if snow then CS.Tolvaran.World.Instance.map.Snow:AllSnow(snow) end
  for name, view in pairs(views) do
    local camera = CS.Tolvaran.MapCamera.Instance
    local x, y, size = table.unpack(view)
    local born = CS.Tolvaran.World.Instance.map.BornCenter
    local width = CS.Tolvaran.GridMgr.Inst.Size
    camera:LookPos(CS.Tolvaran.Vector3(x or born % width, y or born // width, 0))
    camera:ForceSetOSize(size)
    game.frames(20)
    for _, npc in pairs(CS.Tolvaran.World.Instance.map.Things:GetPlayerActiveNpcs()) do  -- they look out of the picture
      npc.view:Face2Pos(npc.Pos - CS.Tolvaran.Vector3(0, 1, 0), true)
    end
    game.frames(2)
    game.shot(("%s/%s.png"):format(folder, name))
  end
  CS.Tolvaran.UILogicMgr.Instance:HideOrShowUI(true)
end

-- The view comes near and goes away again, as the player will do it.
local function film(name, view)
  CS.Tolvaran.UILogicMgr.Instance:HideOrShowUI(false)
  local camera, frames = CS.Tolvaran.MapCamera.Instance, 40
  local x, y, size = table.unpack(view)
  for i = 0, frames - 1 do
    local turn = 2 * math.pi * i / frames
    camera:LookPos(CS.Tolvaran.Vector3(x + 3 * math.sin(turn), y + math.sin(2 * turn), 0))
    camera:ForceSetOSize(size * (1.3 - 0.5 * math.cos(turn)))
    game.frames(4)
    game.frame()
  end
  game.film(("%s/%s.film.png"):format(folder, name))
  CS.Tolvaran.UILogicMgr.Instance:HideOrShowUI(true)
end

local wanted = {}
for i = 1, arg.Count - 1 do wanted[arg[i]] = true end
for _, scene in ipairs(require "scenes") do
  if not next(wanted) or wanted[scene.name] then
    scene.make()
    CS.Tolvaran.MessageMgr.Instance:ClearMessage()  -- a lesson begins without news
    copy(game.file(game.save(scene.name)), ("%s/%s.save"):format(folder, scene.name))
    if not folder:find("/En$") then
      photograph(scene.views, scene.snow)
      for name, view in pairs(scene.films or {}) do film(name, view) end
    end
    if scene.windows then
      scene.windows(function(name)
        game.frames(20)
        game.shot(("%s/%s.png"):format(folder, name))
      end)
    end
    print(scene.name)
  end
end
