/*
 * Puts together the reason for a purchase or consumption and tells whether one is complete.
 */
#include "sdk/common/log_data.h"
#include "sdk/common/l_log.h"
#include "sdk/common/log_page.h"

LogData LogData::Get(int type, int forItemId, int count, int pageName)
{
    if (pageName < 1) {
        const LLogPageManager *pages = LLogPageManager::existing();
        // Asks only for a manager that exists, so that logging does not create one; without it the
        // page is -1.
        pageName = pages ? pages->TopPageId() : -1;
    }
    return {pageName, type, forItemId, count};
}

bool LogData::IsNullOrEmpty(const std::optional<LogData> &data)
{
    if (!data) {
        LLog::d("日志数据为空");
        return true;
    }
    if (data->type < 1)
        LLog::d("没有设置类型");
    // Each lack gets its own line, so a record with type 0 and item 0 logs two before the answer.
    if (data->forItemId <= 0)
        LLog::d("没有设置消费/计费是为了什么物品");
    return data->type < 1 || data->forItemId <= 0;
}
