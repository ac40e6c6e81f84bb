# Sourced by ./play: builds the game. The player only waits for the compiler.
# Precompiled machine code, models and sounds are created in the background during the game. They make later starts faster, and servers share the machine code in memory.

project=$here/src/Thicket
output=$project/bin/Release/net10.0

# Succeeds if the sources have changed since the last build, and also in doubt, for example after an aborted build.
# Moved and deleted files are noticed because their folder has a new time.
has_changed() {
    local changes
    [[ -e $output/compiled && -x $output/Thicket ]] || return 0
    changes=$(find_sources -cnewer "$output/compiled" -print -quit) || return 0
    [[ -n $changes ]] || return 1

    # In a fresh copy of the repository, all files have new times but the same content, so compare the checksums.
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
    [[ -x $output/Thicket ]] || echo "Building the game, which takes a minute or two the first time." >&2
    # Create the build's folders now. Otherwise the new folders would count as a change of the sources.
    for folder in "$here"/src/*/; do mkdir -p "$folder"/{bin,obj}; done
    mkdir -p "$output"
    rm -f "$output"/{compiled,finished}
    touch "$output/begun"
    sum_sources >"$output/sum"
    # dotnet reads in global.json which SDK the game needs, but only in the current folder and above.
    (cd "$here"; dotnet build "$project" -c Release -v quiet --nologo "$@" 9<&-)
    touch -r "$output/begun" "$output/sum"
    mv "$output/sum" "$output/compiled"
}

# Finishes the build in the background, unless another process already does. Until its last process has ended, it holds a lock on this file.
finish_later() {
    [[ -w $output ]] || return 0
    exec 8<"$here/tools/build.sh"
    if flock -n 8 && [[ ! -e $output/finished ]]; then
        # Runs in a process group of its own, which can be stopped as a whole and continues after the game has ended.
        (set -m; finish </dev/null &>"$output/finishing.log" 9<&- & echo $! >"$output/finishing")
    fi
    exec 8<&-
}

finish() {
    renice -n 19 $BASHPID
    chrt --idle --pid 0 $BASHPID || true
    cd "$here"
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
