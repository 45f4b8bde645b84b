#include "server/database/DatabaseBackend.h"

#include <soci/soci.h>

void DatabaseBackend::CreateTables(soci::session& sql, const Needs& needs) {
    for (const std::string& statement : needs.l_tables) sql << statement;
    if (needs.s_filledTable.empty()) return;
    int count = 0;
    sql << "select count(*) from (select 1 from " << needs.s_filledTable << " limit 1) found", soci::into(count);
    if (count == 0) throw TableEmpty();
}
