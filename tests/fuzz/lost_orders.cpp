#include "economy/purchases/lost_orders.h"

// Whatever the store reports: what is kept of it between two grants reads back as the same orders.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t *data, size_t size)
{
    const OrderStore store = OrderStore::parse({reinterpret_cast<const char *>(data), size});
    const OrderStore again = OrderStore::parse(store.format());
    if (again.products != store.products || (!store.products.empty() && !again.isSound))
        __builtin_trap();
    return 0;
}
