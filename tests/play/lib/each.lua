-- Goes over a list of the game, which counts from 0 and may be nil: for x in each(list) do
return function(list)
  local i = -1
  return function()
    i = i + 1
    if list and i < list.Count then return list[i] end
  end
end
