-- Timing for the scripts of bench/game: each figure is a line that bench/run reads, in milliseconds.
local figures = {}

-- The processor time of a first use, which also builds what later ones find ready.
function figures.first(name, open)
  local start = os.clock()
  open()
  print(("figure %s %f"):format(name, (os.clock() - start) * 1000))
  game.frames(2)
end

-- The best of five runs. `undo` gets what `act` returned; neither it nor `prepare` is timed.
function figures.best(name, act, undo, prepare)
  local best = math.huge
  for _ = 1, 5 do
    if prepare then prepare() end
    local begin = game.clock()
    local result = act()
    best = math.min(best, game.clock() - begin)
    if undo then undo(result) end
  end
  print(("figure %s %g"):format(name, best * 1000))
end

-- Until the window that `open` returns is laid out.
function figures.window(name, open, prepare)
  local function laidOut()
    local shown = open()
    game.hit{x = game.width / 2, y = game.height / 2}
    return shown
  end
  local function close(shown)
    shown:Hide()
    game.frames(20)
  end
  figures.best(name, laidOut, close, prepare)
end

return figures
