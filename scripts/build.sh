# Shared by ./run and ./test, which stand in the repository's folder when they read this.

# Installs what is missing. With "tests", also what only the tests need.
install_missing()
{
    local package proof use missing=() failed
    while read -r package proof use; do
        [[ -z $package || $package == \#* || ( $use == tests && ${1-} != tests ) ]] && continue
        case $proof in
            /*) [[ -e $proof ]] ;;
            *.pc) pkg-config --exists "${proof%.pc}" 2>/dev/null ;;
            *) command -v "$proof" >/dev/null ;;
        esac || missing+=("$package")
    done < scripts/packages
    [[ ${#missing[@]} -eq 0 ]] && return

    if ! command -v apt-get >/dev/null; then
        echo "Missing here (these are Debian's names; please install them): ${missing[*]}" >&2
        exit 1
    fi
    echo "Installing ${missing[*]}"
    local install="apt-get update && DEBIAN_FRONTEND=noninteractive apt-get install -y --no-install-recommends ${missing[*]}"
    if [[ $EUID -eq 0 ]]; then
        bash -c "$install"
    else
        sudo bash -c "$install"
    fi || { echo "Could not install them." >&2; exit 1; }
}

# build FOLDER "TARGETS" [CMAKE OPTIONS]
build()
{
    local folder=$1 targets=$2
    shift 2
    # After the repository was moved, the cache still names the old place.
    grep -qsxF "CMAKE_HOME_DIRECTORY:INTERNAL=$PWD" "$folder/CMakeCache.txt" ||
        rm -rf "$folder/CMakeCache.txt" "$folder/CMakeFiles"
    # Configuring says nothing of interest unless it fails.
    local said
    said=$(cmake -S . -B "$folder" -G Ninja "$@" 2>&1) || { echo "$said" >&2; exit 1; }
    # shellcheck disable=SC2086
    ninja -C "$folder" $targets || exit 1
}
