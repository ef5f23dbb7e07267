#!/usr/bin/env bash
# restart.sh GAME DATA: what the player has is there again after a stop, a kill, a week and a season.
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

# What was bought of a season's pass can still be taken in the next season; a week's pass pays what
# it had reached when its week is over. A pack that is sold once stays sold, also after a kill.
data=$data/season
mkdir -p "$data"
mkfifo "$data/out"
"$game" --headless --seed 1 --data "$data" --script <(
  cat <<'PLAY'
time 12:00
until scene == Main within 120
until nameTxet within 20
type nameTxet "Ann"
tap freeBtnObj
wait 5
dismiss
progress 230
wait 4
dismiss
wait 1
tap modesBtnObj
tap forestBtnObj
until user.forestWeekIndex > 0 within 20
wait 2
grant spirit 3000
tap passBtn
wait 2
tap trackUIs[0]/buyBtnObj
until trackUIs[0]/doneObj == true within 10
dismiss
dismiss
open EventSevenDaysPassPop
until trackUIs[1]/buyBtnObj within 5
tap trackUIs[1]/buyBtnObj
until trackUIs[1]/doneObj == true within 10
dismiss
expect user.heroesKey == 0
tap buttons[3]
until contents[3]/listContainer/Image[0]/buyButtonObj within 5
tap contents[3]/listContainer/Image[0]/buyButtonObj
until dialogs != "" within 10
wait 5
print purchases
wait 1000000
PLAY
) >"$data/out" &
killed=$!
grep -qm1 gm_package_starter "$data/out"
kill -9 "$killed"
wait "$killed" 2>/dev/null || true

play <<'PLAY'
until scene == Main within 120
expect purchases[2].id == gm_package_starter
PLAY

play <<'PLAY'
time +28d
time 12:00
until scene == Main within 120
expect user.heroesKey == 40
until fighters > 1 within 60
wait 5
dismiss
wait 3
dismiss
wait 1
tap modesBtnObj
tap forestBtnObj
until rewardEventBtnObj/Button within 20
tap rewardEventBtnObj/Button
until receiveAllBtn/Button within 5
expect trackUIs[0]/doneObj == true
tap receiveAllBtn/Button
until dialogs contains RewardsPop within 5
PLAY

# Who ends the program in the middle of a duel has the road's presets again.
data=$data/duel
play <<'PLAY'
until scene == Main within 120
until nameTxet within 20
type nameTxet "Ann"
tap freeBtnObj
wait 5
dismiss
progress 310
wait 4
dismiss
wait 1
tap modesBtnObj
tap arenaBtnObj
until PvpRankingPop/searchBtn within 10
tap PvpRankingPop/searchBtn
until PvpPop/battleBtn within 20
tap pvpUserItems[0]/battleBtn
until joinBtn within 5
tap SkillRuneSelectPop/skillSlotBtns[2]
tap joinBtn
until PvpProgressObj within 20
wait 5
expect heroInfo.sSlot == 3
PLAY

play <<'PLAY'
until fighters > 1 within 120
expect heroInfo.sSlot == 1
PLAY
