# Sourced by "run" and "test": begins to build pictures, sounds and songs while the game is still being compiled, and shows how far that is.

made=$top/build/resources/.built

# What was made last comes from today's sources. Its first line is "songs follow" while only songs are missing, and empty after a fault.
content_is_current() {
    [ -f "$made" ] && [ -n "$(head -n 1 "$made")" ] &&
        [ -z "$(find "$top/content" "$top/src/Content" \( -name bin -o -name obj \) -prune -o -newer "$made" -print -quit)" ]
}

content_is_whole() { content_is_current && [ "$(head -n 1 "$made")" != "songs follow" ]; }

# Arguments: the configuration, Debug or Release, and a process: when that ends, the builder ends too.
begin_content() {
    local program=$top/src/Content/bin/$1/net10.0/Zomvara.Content.dll
    builder=
    if content_is_whole; then return; fi
    if [ ! -f "$program" ] ||
        [ -n "$(find "$top/src" "$top/Directory.Build.props" \( -name bin -o -name obj -o -path "$top/src/Game" \) -prune -o -newer "$program" -print -quit)" ]; then
        local quick=
        if [ "$1" = Release ]; then quick=-p:RunAnalyzers=false; fi
        # Nobody needs to read that this part alone has succeeded.
        dotnet build "$top/src/Content" -c "$1" -v quiet --nologo $quick | sed '/^$/d; /^Build succeeded/,$d' >&2
    fi
    # With more room for young objects, songs cost a tenth less. There is no such setting in a project.
    DOTNET_GCgen0size=0x10000000 nice dotnet "$program" "$top/content" "$top/build/resources" "$2" >&2 &
    builder=$!
}

# Waits until the game can begin. The builder goes on with the songs. Without a builder, everything was there, and what somebody has saved
# since then belongs to the next build.
await_content() {
    until [ -z "$builder" ] || content_is_current; do
        if ! kill -0 "$builder" 2>/dev/null; then
            wait "$builder"
            return
        fi
        sleep .1
    done
}
