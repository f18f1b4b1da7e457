#pragma once

class Object;

// A receiver whose answer never comes would stay for good. Of those that are told here, only the latest wait
// on.
void keepWaiting(Object &receiver);
