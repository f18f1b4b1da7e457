// What older versions have left among the entries of MPlayerPrefs, and nothing reads any more.
#pragma once

// Hands out what waits in them, and drops them. The managers have read the save by then.
void dropRetiredEntries();
