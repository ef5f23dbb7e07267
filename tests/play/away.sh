#!/usr/bin/env bash
# away.sh GAME DATA: killed in the middle of a fight and started again nine hours later, the road goes
# on where it was, and what the hero earned meanwhile waits.
set -euo pipefail
game=$1 data=$2
play() { "$game" --headless --seed 1 --data "$data" --script <(cat); }

mkfifo "$data/out"
"$game" --headless --seed 1 --data "$data" --script <(
  cat <<'END'
until scene == Main within 120
until nameTxet within 20
type nameTxet "Ann"
tap freeBtnObj
until user.currentStage >= 2 within 400
dismiss
tap buttons[0]
hold items[0]/coinUpBtnObj 3
tap buttons[0]
wait 3
until fighters > 3 within 60
print hero.atk
wait 1000000
END
) >"$data/out" &
killed=$!
read -r line <"$data/out"
kill -9 "$killed"
wait "$killed" 2>/dev/null || true
atk=${line##* }

play <<END
time +9h
until RestRewardPop within 120
expect user.currentStage >= 2
expect user.coinN < 50000
wait 1
tap takeBtn
until dialogs == RewardsPop within 10
tap closeBtnObj
until dialogs == "" within 10
wait 2
expect user.coinN > 50000
until fighters > 1 within 60
expect hero.atk >= $atk
END

# Paid once.
play <<'END'
time +9h
until scene == Main within 120
wait 20
expect dialogs == ""
until fighters > 1 within 60
END
