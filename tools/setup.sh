# Sourced by ./play and ./test: installs missing packages that Thicket needs, or names them if it cannot.

# With invariant globalization, the SDK starts without the library ICU, like Thicket itself. Profile-guided optimisation (PGO) does not pay off in the short time that the compiler runs.
export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1 DOTNET_SYSTEM_GLOBALIZATION_INVARIANT=1 DOTNET_TieredPGO=0

if ! command -v dotnet >/dev/null; then
    echo "Thicket needs the .NET SDK 10: https://dotnet.microsoft.com/download" >&2
    exit 1
fi

missing_packages() {
    local libraries fonts
    libraries=$(PATH=$PATH:/usr/sbin:/sbin ldconfig -p)
    [[ $libraries == *libGL.so.1* ]] || echo libgl1
    [[ $libraries == *libEGL.so.1* ]] || echo libegl1
    fonts=$(find -L /usr/share/fonts /usr/local/share/fonts ~/.local/share/fonts -type f 2>/dev/null || true)
    grep -qiE 'CJK|NotoSansSC|SourceHanSans|wqy-|DroidSansFallback' <<<"$fonts" || echo fonts-wqy-microhei
}

install_packages() {
    local sudo
    sudo=$([[ $(id -u) = 0 ]] || echo sudo)
    if ! command -v apt-get >/dev/null || ! command -v "${sudo:-env}" >/dev/null; then
        echo "Thicket needs OpenGL 3.3, EGL and a Chinese font. On Debian or Ubuntu, root installs what is missing with: apt-get install $*" >&2
        exit 1
    fi

    echo "Installing $*"
    $sudo apt-get update -qq || true # one unreachable package source does not matter if the others have the packages
    $sudo env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "$@" >/dev/null
}

if [[ $(uname -s) = Linux ]]; then
    missing=$(missing_packages)
    [[ -z $missing ]] || install_packages $missing
fi
