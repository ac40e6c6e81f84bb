# Sourced by ./play: builds the game. Whoever wants to play waits until it is compiled.
# What lets it start sooner, and servers share their memory, is made while he plays: machine code, models, sounds.

project=$here/src/Thicket
output=$project/bin/Release/net10.0

# In doubt it has, for instance after a build that was broken off. What was moved or deleted has changed its folder.
has_changed() {
    local changes
    [[ -e $output/compiled && -x $output/Thicket ]] || return 0
    changes=$(find_sources -cnewer "$output/compiled" -print -quit) || return 0
    [[ -n $changes ]] || return 1

    # All files of a copy are new, and yet the same.
    touch "$output/begun" 2>/dev/null || true
    [[ $(sum_sources) = "$(<"$output/compiled")" ]] || return 0
    touch -r "$output/begun" "$output/compiled" 2>/dev/null || true
    return 1
}

find_sources() {
    (cd "$here" && find -L src Directory.* global.json content/players/names "$(command -v dotnet)" \( -name bin -o -name obj \) -prune -o "$@")
}

sum_sources() {
    find_sources -type f -exec cksum {} + | sed "s|$(command -v dotnet)$||" | sort | cksum
}

build() {
    ! has_changed || compile -p:PublishReadyToRun=false
}

build_all() {
    if has_changed || [[ ! -e $output/finished ]]; then
        compile
        touch "$output/finished"
    fi
}

compile() {
    local folder
    stop_finishing
    # Folders that the build would make are no changes.
    for folder in "$here"/src/*/; do mkdir -p "$folder"/{bin,obj}; done
    mkdir -p "$output"
    rm -f "$output"/{compiled,finished}
    touch "$output/begun"
    sum_sources >"$output/sum"
    dotnet build "$project" -c Release -v quiet --nologo "$@" 9<&-
    touch -r "$output/begun" "$output/sum"
    mv "$output/sum" "$output/compiled"
}

# One at a time, which holds this file until its last process has ended.
finish_later() {
    [[ -w $output ]] || return 0
    exec 8<"$here/tools/build.sh"
    if flock -n 8 && [[ ! -e $output/finished ]]; then
        # As a group of its own it can be stopped as a whole, and outlives the game.
        (set -m; finish </dev/null &>"$output/finishing.log" 9<&- & echo $! >"$output/finishing")
    fi
    exec 8<&-
}

finish() {
    renice -n 19 $BASHPID
    chrt --idle --pid 0 $BASHPID || true
    dotnet msbuild "$project" -restore -t:CompileAhead -p:Configuration=Release -p:BuildProjectReferences=false -p:AheadFolder="$output/ahead/" -m:2 -nodeReuse:false -v:quiet -nologo
    ! has_changed || return 0
    mv -f "$output"/ahead/* "$output"
    "$output/Thicket" rehearse
    touch "$output/finished"
}

stop_finishing() {
    command -v flock >/dev/null || return 0
    exec 8<"$here/tools/build.sh"
    until flock -n 8; do
        kill -KILL -- "-$(<"$output/finishing")" || sleep 1
    done 2>/dev/null
    exec 8<&-
}
