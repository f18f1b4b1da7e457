#!/bin/bash
# Prints one line "name: value unit" a figure: the median of REPEATS passes (5 unless told).
set -euo pipefail
cd "$(dirname "$(readlink -f "$0")")/.."
cmake -S . -B build/game -G Ninja > /dev/null
ninja -C build/game bench game > build/game/bench.log || { cat build/game/bench.log >&2; exit 1; }
for _ in $(seq "${REPEATS:-5}"); do
    for workload in $(build/game/bench); do
        build/game/bench "$workload"
    done
done | sort -k1,1 -k2,2g | awk '
    $1 != name { if (n) print name, value[int((n + 1) / 2)], unit; name = $1; unit = $3; n = 0 }
    { value[++n] = $2 }
    END { print name, value[int((n + 1) / 2)], unit }'
