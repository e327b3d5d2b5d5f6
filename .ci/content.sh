# Sourced by "run" and "test": begins to render songs, sounds and pictures while the game is still being compiled, and shows how far it is,
# which a quiet build doesn't. The build itself waits for it and finds everything done.

# Argument: the configuration, Debug or Release.
begin_content() {
    local made=$top/build/resources/.built
    if [ -f "$made" ] && [ -z "$(find "$top/content" "$top/src/Content" \( -name bin -o -name obj \) -prune -o -newer "$made" -print -quit)" ]; then
        return
    fi
    dotnet build "$top/src/Content" -c "$1" -v quiet --nologo >&2
    dotnet "$top/src/Content/bin/$1/net10.0/Zomvara.Content.dll" "$top/content" "$top/build/resources" >&2 &
    # Whoever breaks off the build doesn't want to wait for the songs either.
    trap "kill $! 2>/dev/null || true" EXIT
}
