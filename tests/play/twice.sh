#!/usr/bin/env bash
# twice.sh GAME DATA [TRIES]: a game started twice at once on a new folder makes one hero. The second
# says why it ends, and so does one that a server stands in the way of.
set -euo pipefail
game=$1 data=$2 tries=${3:-3}
printf '%s\n' 'until data.isDataLoaded within 600' 'grant sweep_key 5' 'until saved within 600' \
  'wait 100' >"$data/first"
printf '%s\n' 'until data.isDataLoaded within 600' 'expect user.sweep >= 5' >"$data/later"

for ((try = 1; try <= tries; ++try)); do
  folder=$data/$try
  pids=()
  for i in 1 2; do
    "$game" --headless --data "$folder" --script "$data/first" >/dev/null 2>"$data/err$i" &
    pids+=($!)
  done
  played=0
  for pid in "${pids[@]}"; do wait "$pid" && played=$((played + 1)) || true; done
  [ "$played" = 1 ] || { echo "try $try: $played played" && cat "$data"/err? && exit 1; }
  grep -q "already running" "$data"/err? || { echo "the second doesn't say why" && exit 1; }
  "$game" --headless --data "$folder" --script "$data/later" >/dev/null
done

exec {words}< <(exec "$game" --data "$data/1" --serve 0 2>&1)
server=$!
trap 'kill "$server"' EXIT
read -r -t 60 line <&"$words"
for what in "--serve 0" "--headless --script $data/later"; do
  # shellcheck disable=SC2086
  if timeout 60 "$game" --data "$data/1" $what >/dev/null 2>"$data/err"; then exit 1; fi
  grep -q "already running" "$data/err" || { echo "$what beside a server:" && cat "$data/err" && exit 1; }
done
"$game" --headless --data "$data/1" --server "${line##*serving at }" --script "$data/later" >/dev/null
