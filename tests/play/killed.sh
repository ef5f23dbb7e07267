#!/usr/bin/env bash
# killed.sh GAME DATA [ROUNDS]: a game that plays and saves is killed at any moment, with the server
# in it or beside it. Whatever was answered is there afterwards, and every save game can be read.
set -euo pipefail
game=$1 data=$2 rounds=${3:-200}
lanes=8

# One key more, on only once the server has it (unpaced, an hour passes in a second), and a moment
# of fighting.
{
  echo "until data.isDataLoaded within 600"
  echo "print user.sweep"
  for _ in {1..3000}; do
    echo "grant sweep_key 1"
    echo "until saved within 1000000"
    echo "print user.sweep"
    echo "wait 0.5"
  done
} >"$data/script"

fail() {
  echo "lane $lane, round $round: $1"
  tail -5 "$folder/err"
  exit 1
}
nap() { sleep "0.$(printf %03d $((RANDOM % $1)))"; }
end() {
  kill -9 "$1"
  wait "$1" 2>/dev/null || true
}
serve() {
  exec {words}< <(exec "$game" --data "$folder" --serve "$1" 2>&1)
  server=$!
  local line
  read -r -t 60 line <&"$words" || fail "the server doesn't start"
  url=${line##*serving at }
}
# The number that the game tells next.
hear() { read -r -t "$1" line <&"$told" && had=${line##* }; }

play_lane() {
  lane=$1 folder=$data/$1 RANDOM=$1
  mkdir -p "$folder"
  local had=0 before round player= server= url line told words
  trap 'kill -9 $player $server 2>/dev/null || true' EXIT  # a failure leaves nothing running
  for ((round = 1; round <= (rounds + lanes - 1) / lanes; ++round)); do
    local where=() beside=$((round % 3 == 0))
    if ((beside)); then
      serve 0
      where=(--server "$url")
    fi
    exec {told}< <(exec "$game" --headless --seed "$round" --data "$folder" "${where[@]}" \
      --script "$data/script" 2>"$folder/err")
    player=$!
    before=$had
    hear 60 || fail "the save game doesn't load"
    # The save that was under way when the kill came may have arrived.
    ((had >= before && had <= before + 1)) || fail "had $before, found $had"
    nap 150
    if ((beside)); then
      end "$server"
      while hear 0.01; do :; done
      serve "$(grep -o '[0-9]*/$' <<<"$url" | tr -d /)"
      hear 60 && hear 60 || fail "the game doesn't go on with the server"
      nap 50
    fi
    end "$player"
    if ((beside)); then end "$server"; fi
    while hear 1; do :; done
  done
  ((had > round)) || fail "only $had saves"
  echo "$had" >"$folder/saves"
}

pids=()
for ((i = 1; i <= lanes; ++i)); do
  play_lane "$i" &
  pids+=($!)
done
failed=0
for pid in "${pids[@]}"; do wait "$pid" || failed=1; done
[ "$failed" = 0 ] || exit 1
echo "$rounds kills, $(awk '{ all += $1 } END { print all }' "$data"/*/saves) saves"
