// For what would take the user's keys, and has time: a new version, or a change of an order that they have yet to
// confirm.
#pragma once

// True while the user is filling in any field or form, and their hand does not rest. After Hand::left, ask again.
bool isUserTyping();
