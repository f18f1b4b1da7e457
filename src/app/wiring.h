// Who hears of what: lower floors tell, and only the app knows all who listen. Each is called once, before
// the first scene.
#pragma once

void listenToAll();
void addDailyResets(); // and the weekly ones
