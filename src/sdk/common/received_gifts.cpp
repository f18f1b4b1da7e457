/*
 * Records each gift both on the device and in the save, then compares the two to find what an
 * older save lacks. The device side is an OpenRequests whose notes stay until they are taken or
 * pushed out.
 */
#include "sdk/common/received_gifts.h"
#include "engine/text/delimited.h"
#include "sdk/common/sdk_host.h"
#include <algorithm>

static std::vector<ReceivedGifts *> &every()
{
    static std::vector<ReceivedGifts *> kinds;
    return kinds;
}

// The false keeps these lasting notes out of areGoodsSettled, which would otherwise wait for them.
ReceivedGifts::ReceivedGifts(const char *kind) : onDevice(kind, false), inSave(std::string("had_") + kind)
{
    every().push_back(this);
}

std::vector<std::string> ReceivedGifts::had() const
{
    return split(readSave(inSave), " ");
}

// The save knows more of them than the device, or one that it has forgotten would come twice.
void ReceivedGifts::add(const std::string &id, const std::string &gift)
{
    constexpr size_t remembered = 50, known = 200;
    SdkHost *host = SdkHost::current();
    if (!writeSave || !host || host->UID().empty()) // without an account there is no copy
        return;
    onDevice.note(id, gift);
    if (const auto all = onDevice.all(); all.size() > remembered)
        onDevice.strikeOff(all.front().id);
    std::vector<std::string> ids = had();
    ids.push_back(id);
    // New ids go to the end, so the 201st pushes out the one added first.
    if (ids.size() > known)
        ids.erase(ids.begin());
    writeSave(inSave, join(ids, " "));
}

std::vector<OpenRequests::Note> ReceivedGifts::takeMissing()
{
    if (!readSave)
        return {};
    auto gifts = onDevice.all();
    // With a, b and c on the device and a and c in the save, only b is returned. It is struck off
    // as it is taken, and a gift that can't be struck off now is not handed out.
    std::erase_if(gifts, [this, ids = had()](const auto &gift) {
        return std::ranges::count(ids, gift.id) > 0 || !onDevice.strikeOff(gift.id);
    });
    return gifts;
}

void ReceivedGifts::leaveWithSave()
{
    for (ReceivedGifts *kind : every())
        for (const OpenRequests::Note &gift : kind->onDevice.all())
            kind->onDevice.strikeOff(gift.id);
}
