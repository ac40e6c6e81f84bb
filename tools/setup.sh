# Sourced by ./play and ./test: makes sure that the machine has what Thicket needs, or names it.

export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1

if ! command -v dotnet >/dev/null; then
    echo "Thicket needs the .NET SDK 10: https://dotnet.microsoft.com/download" >&2
    exit 1
fi

missing_packages() {
    local library
    for library in libGL.so.1:libgl1 libEGL.so.1:libegl1 libGLX_mesa.so.0:libglx-mesa0 libEGL_mesa.so.0:libegl-mesa0 libfontconfig.so.1:libfontconfig1; do
        ldconfig -p | grep -qF "${library%%:*}" || echo "${library##*:}"
    done
    compgen -G '/usr/lib/*/dri/swrast_dri.so' >/dev/null || echo libgl1-mesa-dri
    compgen -G '/usr/share/fonts/*/*/*CJK*' >/dev/null || compgen -G '/usr/share/fonts/truetype/wqy/*' >/dev/null || echo fonts-wqy-microhei
}

if [[ $(uname -s) = Linux ]]; then
    missing=$(missing_packages | sort -u | tr '\n' ' ')
    if [[ -n ${missing// /} ]]; then
        if command -v apt-get >/dev/null; then
            sudo=$([[ $(id -u) = 0 ]] || echo sudo)
            echo "Installing $missing"
            $sudo apt-get update -qq
            $sudo env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends $missing >/dev/null
        else
            echo "Thicket needs OpenGL 3.3, EGL, fontconfig and a Chinese font. On Debian or Ubuntu these are: $missing" >&2
            exit 1
        fi
    fi
fi
