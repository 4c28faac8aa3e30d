#!/usr/bin/env bash
# Plays the game on the server of docs/realm.mjs, to check that docs/wire.md is right.
set -euo pipefail
cd "$(dirname "$0")/.."
. tools/setup.sh
web=$((20000 + RANDOM % 10000))
node docs/realm.mjs $web $((web + 1)) $((web + 2)) &
trap 'kill $!' EXIT
until (exec 3<>/dev/tcp/127.0.0.1/$web) 2>/dev/null; do sleep .1; kill -0 $!; done
"$played/wallmarch" --headless --fast --fresh --language en --server http://127.0.0.1:$web --drive /dev/stdin <<'DRIVE'
stories off
wait Account.Select 60
click Account.Select/Guest
wait Account.Servers 20
click Account.Servers/tbView/0
wait Account.Start 20
click Account.Start/toggle_confirm
click Account.Start/Enter
wait Main/Main 120
walk 3 -1
click Main/toMail
wait Mail/tbView/0 20
collect Mail/m_MailDetail/Btn_GetMail
soon 5100 = held gold
wait Mail/tbView/1 20
DRIVE
