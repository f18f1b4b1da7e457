#!/bin/bash
# Prints one line "name: value unit" a figure: the median of REPEATS passes (5 unless told).
set -euo pipefail
cd "$(dirname "$(readlink -f "$0")")/.."
cmake -S . -B build/play -G Ninja > /dev/null
ninja -C build/play bench game > build/play/bench.log || { cat build/play/bench.log >&2; exit 1; }
for _ in $(seq "${REPEATS:-5}"); do
    for workload in $(build/play/bench); do
        build/play/bench "$workload"
    done
done | sort -k1,1 -k2,2g | awk '
    $1 != name { if (n) print name, value[int((n + 1) / 2)], unit; name = $1; unit = $3; n = 0 }
    { value[++n] = $2 }
    END { print name, value[int((n + 1) / 2)], unit }'
