#!/usr/bin/env bash
# Prepares the game's art in the folder art/, from three free packages. It does only what is missing, so it can run at every start.
set -euo pipefail
cd "$(dirname "$0")/../.."

# The packages: name, version, folder on Debian's servers, and the file's SHA-256. If you change a version here, the next start fetches it and
# makes the art again.
figures_of=(wesnoth-1.16-data 1:1.16.9-1 w/wesnoth-1.16 1012b964bd412a6770685e3324ae3b61e176caff7846192d1ee63d55cd621e26)
music_of=(lordsawar-data 0.3.2+frogknows-1 l/lordsawar 6487709d91a8f69f0b9ea05afad86b3a523564dcd277a0174752530fa3934ad8)
symbols_of=1.2.4
snapshot=20240101T000000Z  # a day on which Debian had these versions

made=$({ ls tools/art/* | grep -v 'draw-kit\|wagons\|notices\|prepare.sh' | xargs cat; echo "${figures_of[@]}" "${music_of[@]}" $symbols_of; } | sha1sum | cut -c1-12)
noted=$(sha1sum <tools/art/notices.mjs | cut -c1-12)
[ "$(cat art/made art/noted 2>/dev/null | xargs)" = "$made $noted" ] && [ -d art/music ] && exit

# All checkouts of a user share the packages and the art.
packages=${XDG_CACHE_HOME:-$HOME/.cache}/wallmarch
art=$packages/art-$made
mkdir -p "$packages"
exec 9>"$art.lock"
flock 9

fetch() {  # FOLDER PACKAGE VERSION PLACE SHA256: fetches a Debian package, unless that version is there. It needs no root
  local folder=$packages/$1 file=$2_${3#*:}_all.deb snapshots='' server
  [[ "$(zcat "$folder/usr/share/doc/$2/changelog.Debian.gz" 2>/dev/null | head -n 1)" != *"($3)"* ]] || return 0
  echo "fetching $1"
  # A newer Debian doesn't list the package, but this machine's package servers may still have the file. Debian's snapshot server keeps every
  # file; apt knows its address from Debian 13 on.
  eval "$(apt-config shell snapshots Acquire::Snapshots::URI::Origin::Debian)"
  for server in $(apt-get indextargets --no-release-info --format '$(REPO_URI)' | sort -u) ${snapshots/@SNAPSHOTID@/$snapshot}; do
    /usr/lib/apt/apt-helper -qq download-file "${server}pool/main/$4/$file" "$packages/$file" "SHA256:$5" &>/dev/null && break
    rm -f "$packages/$file"*
  done
  [ -f "$packages/$file" ] || {
    echo "The art can't be prepared: this machine's package servers can't be reached, or none of them has $file with the sum in tools/art/prepare.sh.
On a machine that is online, fetch that file from any Debian server or from snapshot.debian.org, type: dpkg -x $file $(printf %q "$folder") and start again." >&2
    exit 1
  }
  rm -rf "$folder.part"
  dpkg -x "$packages/$file" "$folder.part"
  rm -rf "$folder" "$packages/$file"
  mv "$folder.part" "$folder"
}

finish() {
  fetch music "${music_of[@]}"
  [ -d "$art/music" ] || cp -r "$packages/music/usr/share/games/lordsawar/music" "$art/music"
  if [ "$(cat "$art/noted" 2>/dev/null)" != "$noted" ]; then
    node tools/art/notices.mjs "$figures" "$packages/music" "${symbols%/*}" "$art/licences.txt"
    echo "$noted" >"$art/noted"
  fi
  rm -rf art && ln -s "$art" art
}

figures=$packages/figures
fetch figures "${figures_of[@]}"
symbols=$packages/node_modules/@iconify-json/game-icons/icons.json
grep -qs "\"version\": \"$symbols_of\"" "${symbols%/*}/package.json" || npm install --ignore-scripts --loglevel=error --no-update-notifier --no-audit --no-fund --no-package-lock --prefix "$packages" @iconify-json/game-icons@$symbols_of >/dev/null || {
  echo "The art can't be prepared: the npm package @iconify-json/game-icons can't be fetched." >&2
  exit 1
}

if [ -d "$art" ]; then
  finish
  exit
fi

echo "preparing the art"
rm -rf "$art.part"
node tools/art/art.mjs "$figures" "$symbols" "$art.part"
echo "$made" >"$art.part/made"
mv "$art.part" "$art"
finish
find "$packages" -maxdepth 1 -name 'art-*' -mtime +30 -exec rm -rf {} +
