-- Fills a table to the last place with keys that lie well apart there, and all in one place of the next larger one. So
-- one further key takes minutes, as each has to pass all others, without an instruction in between.
function fill(t)
  local count, step, part = 1 << 17, (1 << 18) - 1, 0
  for _ in next, t do count = count - 1 end
  while count > 0 do
    for m = (1 << 30) // step + 1, (1 << 31) // step - 1 do
      t[m * step / 2.0^31 + part / 2.0^53] = true
      count = count - 1
      if count == 0 then break end
    end
    part = part + 1
  end
  return t
end
