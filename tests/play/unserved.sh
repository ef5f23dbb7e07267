#!/usr/bin/env bash
# unserved.sh GAME DATA: the server goes away for a while under a running game. What needs it closes
# again or keeps what was typed, another language has to wait, and what the hero gains meanwhile is
# saved once it is back.
set -euo pipefail
game=$1 data=$2
server='' player=''
trap 'kill -9 $player $server 2>/dev/null || true' EXIT
serve() {
  exec {words}< <(exec "$game" --data "$data/server" --serve "$1" 2>&1)
  server=$!
  read -r -t 60 line <&"$words"
  url=${line##*serving at }
}
hear() {
  while read -r -t 120 line <&"$told"; do
    if [ "$line" = "$1" ]; then return; fi
  done
  tail -5 "$data/err"
  exit 1
}

serve 0
exec {told}< <(exec "$game" --headless --seed 1 --data "$data" --server "$url" --script <(
  cat <<'PLAY'
until scene == Main within 600
until nameTxet within 20
type nameTxet "Ann"
tap freeBtnObj
wait 5
dismiss
until saved within 1000000
print user.heroesKey
wait 600
grant heroes_key 7
wait 30
open FriendsPop
until dialogs == "" within 60
open ChatPop
wait 2
type inputField "anybody?"
tap sendBtn
expect inputField.text == "anybody?"
dismiss
wait 1
open LanguageSelectPop
tap nameTexts[1]
wait 8
expect scene == Main
dismiss
print user.heroesKey
until saved within 1000000
print user.nickName
PLAY
) 2>"$data/err")
player=$!
hear "user.heroesKey is 0"
kill -STOP "$player"
kill "$server"
wait "$server" || true
kill -CONT "$player"
hear "user.heroesKey is 7"
serve "$(grep -o '[0-9]*/$' <<<"$url" | tr -d /)"
hear "user.nickName is Ann"
wait "$player"
player=''
"$game" --headless --data "$data" --server "$url" --script <(
  printf '%s\n' 'until data.isDataLoaded within 600' 'expect user.heroesKey == 7'
) >/dev/null
