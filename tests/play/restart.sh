#!/usr/bin/env bash
# restart.sh GAME DATA: what the player has is there again after a stop, a kill and a week.
set -euo pipefail
game=$1 data=$2
play() { "$game" --headless --seed 1 --data "$data" --script <(cat); }

play <<'END'
until data.isDataLoaded
grant jewel 1234
grant heroes_key 7
END

# Killed without a warning, once the save is answered.
mkfifo "$data/out"
"$game" --headless --seed 1 --data "$data" --script <(
  cat <<'END'
until data.isDataLoaded
expect user.jewel == 1234
grant jewel 1000
wait 5
print user.jewel
wait 1000000
END
) >"$data/out" &
killed=$!
read -r line <"$data/out"
kill -9 "$killed"
wait "$killed" 2>/dev/null || true
[ "$line" = "user.jewel is 2234" ]

play <<'END'
until data.isDataLoaded
expect user.jewel == 2234
expect user.heroesKey == 7
time +1w
wait 5
END

play <<'END'
time +1w
until data.isDataLoaded
expect user.jewel == 2234
expect user.heroesKey == 7
expect equipments.count > 0
END
