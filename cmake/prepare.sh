# What ./play and ./check do first. Says nothing unless something is to be done or wrong.

Fail() {
    echo "$*" >&2
    exit 1
}

# Runs a command quietly; when it fails, shows the end of what it said. The compiler's own command lines
# are cut: the message stands below them.
Quietly() {
    local log=$1
    shift
    "$@" >"$log" 2>&1 </dev/null || {
        cut -c 1-300 "$log" | tail -n 60 >&2
        return 1
    }
}

InstallPackages() {
    command -v dpkg-query >/dev/null || return 0 # not Debian: CMake will name what it misses
    local wanted missing
    mapfile -t wanted <packages.txt
    mapfile -t missing < <(comm -23 <(printf '%s\n' "${wanted[@]}" | sort -u) \
        <(dpkg-query -W -f '${db:Status-Status} ${Package}\n' "${wanted[@]}" 2>/dev/null |
            sed -n 's/^installed //p' | sort -u))
    ((${#missing[@]})) || return 0

    local root=()
    if ((EUID)); then
        command -v sudo >/dev/null || Fail "Packages are missing; as root: apt-get install ${missing[*]}"
        root=(sudo)
        sudo -v || Fail "Packages are missing; as root: apt-get install ${missing[*]}"
    fi
    echo "Installing ${missing[*]}"
    Quietly build/packages.log "${root[@]}" apt-get update &&
        Quietly build/packages.log "${root[@]}" env DEBIAN_FRONTEND=noninteractive \
            apt-get install -y --no-install-recommends "${missing[@]}" ||
        Fail "The packages above could not be installed."
}

# Brings one preset of CMakePresets.json up to date: Build PRESET [TARGET...]
Build() {
    local preset=$1
    shift
    mkdir -p build
    InstallPackages
    Quietly "build/$preset.log" cmake --preset "$preset" || Fail "CMake could not prepare the build."
    local mark=build/$preset/built-once
    [[ -e $mark ]] || echo "Building for the first time; this takes some minutes."
    Quietly "build/$preset.log" cmake --build --preset "$preset" ${*:+--target "$@"} -- --quiet ||
        Fail "The build failed."
    touch "$mark"
}
