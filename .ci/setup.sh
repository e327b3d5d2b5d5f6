# Sourced by "run" and "test": what a fresh machine lacks is installed when we may, otherwise all of it is named at once.
export DOTNET_SYSTEM_GLOBALIZATION_INVARIANT=1 DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1

needs=
missing=
if [ "$(uname)" = Linux ]; then
    ldconfig=$(command -v ldconfig || echo /sbin/ldconfig)
    libraries=$("$ldconfig" -p 2>/dev/null || true)
    for pair in libGL.so.1:libgl1 libEGL.so.1:libegl1 libfontconfig.so.1:libfontconfig1; do
        case $libraries in *"${pair%%:*}"*) ;; *) missing="$missing ${pair##*:}" ;; esac
    done
fi
if [ -n "$missing" ]; then
    missing="$missing libgl1-mesa-dri"
    export DEBIAN_FRONTEND=noninteractive
    if [ "$(id -u)" != 0 ] || ! { apt-get update -qq && apt-get install -y -qq $missing; } >/dev/null 2>&1; then
        needs="
  system libraries, on Debian and Ubuntu with: sudo apt install$missing"
    fi
fi
if ! dotnet --list-sdks 2>/dev/null | grep -qE "^[1-9][0-9]\."; then
    needs="$needs
  the .NET 10 SDK: https://dotnet.microsoft.com/download/dotnet/10.0"
fi
if [ -n "$needs" ]; then
    echo "Please install first:$needs" >&2
    exit 1
fi
