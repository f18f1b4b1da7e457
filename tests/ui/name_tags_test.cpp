/*
 * Puts names one after another into one NameTags, so that each expected height depends on the
 * names placed before it.
 */
#include "ui/union/name_tags.h"
#include <gtest/gtest.h>

TEST(NameTags, aNameRisesOnlyAboveThoseInItsWay)
{
    NameTags tags;
    EXPECT_EQ(tags.place({0, 0}, 100).y, 0);
    EXPECT_EQ(tags.place({200, 0}, 100).y, 0);
    EXPECT_EQ(tags.place({90, -5}, 100).y, NameTags::height);
    EXPECT_EQ(tags.place({40, 0}, 100).y, 2 * NameTags::height);
    EXPECT_EQ(tags.place({0, -40}, 100).y, -40);
}
