#include "app/workshop/monkey/footprint.h"

#include <fmt/format.h>
#include <fstream>
#include <malloc.h>
#include <unistd.h>

namespace workshop::monkey {

void Footprint::measure(size_t tenth)
{
    const auto heap = mallinfo2();
    long pages = 0, residentPages = 0;
    std::ifstream("/proc/self/statm") >> pages >> residentPages;
    tenths[tenth].heap += double(heap.uordblks + heap.hblkhd);
    tenths[tenth].resident += double(residentPages * sysconf(_SC_PAGESIZE));
    ++tenths[tenth].count;
}

bool Footprint::hasGrown() const
{
    const Sums &second = tenths[1], &last = tenths.back();
    return last.heap / last.count > second.heap / second.count * 1.05;
}

void Footprint::print() const
{
    for (int number = 0; const Sums &tenth : tenths)
        if (++number; tenth.count > 0) // a short run may not come to rest in each
            fmt::print("tenth {}: {:.1f} MB of heap in use, {:.1f} MB resident\n", number,
                       tenth.heap / tenth.count / 1e6, tenth.resident / tenth.count / 1e6);
}

}
