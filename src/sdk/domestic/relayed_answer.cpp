/*
 * Gives each request to the facade's object a receiver with its own name, which runs the action
 * once the answer comes and then is gone.
 */
#include "sdk/domestic/relayed_answer.h"
#include "engine/core/object.h"
#include "engine/text/numbers.h"
#include <map>

std::string RelayedAnswer::await(Object &facade, const std::string &relay, Action action)
{
    static std::map<std::string, int> requests;
    // The count never goes down, so a name is not used twice in a run: three requests for "relay"
    // listen at "relay", "relay_2" and "relay_3".
    const int nth = ++requests[relay];

    auto &receiver = facade.add<RelayedAnswer>();
    receiver.name = nth == 1 ? relay : relay + '_' + toText(nth);
    receiver.heard = {receiver.name, std::string(), [](Component &on, const Argument &answer) {
                          auto &self = static_cast<RelayedAnswer &>(on);
                          self.destroyNow(); // before the action, which may fail
                          self.action(std::get<std::string>(answer));
                      }};
    receiver.action = std::move(action);
    return receiver.name;
}
