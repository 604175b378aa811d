-- The services that a game can be joined to, on a free port for as long as the script runs.
--   local services = require "services"
--   services.start()      before the first frame, so that the menu signs in
--   services.stop()       they are away; start() brings them back with what they know
local services = {}
local process

services.tests = package.path:match("(.*)/lib/")
function services.program(name)  -- of the same build
  return (io.popen("readlink /proc/$PPID/exe"):read("l"):gsub("[^/]*$", name))
end

-- The game takes their settings from the player's folder. `folder` keeps what they know; two games may share it.
function services.start(folder)
  folder = folder or game.folder .. "/services"
  os.remove(folder .. "/genv.txt")
  process = assert(io.popen(("exec '%s' '%s' 0 --guarded >/dev/null"):format(services.program("services"), folder), "w"))
  local settings
  for _ = 1, 200 do
    local file = io.open(folder .. "/genv.txt")
    if file then settings = file:read("a") break end
    os.execute("sleep 0.05")
  end
  services.folder = folder
  services.settings = assert(settings, "the services don't start")
  services.address = settings:match("AccountAddress=(%S+)")
  services.use(settings)
end

function services.use(settings)
  os.execute(("mkdir -p '%s/Settings'"):format(game.folder))
  io.open(game.folder .. "/Settings/genv.txt", "w"):write(settings):close()
  CS.Tolvaran.GEnv.ReadEnv()
end

function services.stop()
  process:close()
  process = nil
end

return services
