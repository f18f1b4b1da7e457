#pragma once
#include "framework/core/single_mono.h"

struct DialogueData;

// The lines that are said at a point of a chapter, or of the chapter that a stage belongs to, in their order.
class DialogueDataManager final : public SingleMono<DialogueDataManager> {
public:
    using Lines = std::vector<std::shared_ptr<const DialogueData>>;

    static Lines getDialogueData(const std::string &chapter, int point);
    static Lines getDialogueData(int number, int point);
};
