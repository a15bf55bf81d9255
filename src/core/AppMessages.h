// The numbers of the program's own messages. Windows, threads and the application share them.
#pragma once

// Connection and session: to the main frame, the application or an open dialog
inline constexpr int WM_APP_API_DISCONNECTED = 0x8066;  // wParam 1: lost, 0: could not connect
inline constexpr int WM_APP_START_API = 0x8068;
inline constexpr int WM_APP_OPEN_LAYOUT = 0x806B;       // lParam 1: open again what was closed
inline constexpr int WM_APP_AUTO_UPDATE = 0x806C;
inline constexpr int WM_APP_SSO_REGISTER = 0x806F;

// To every view
inline constexpr int WM_APP_REFRESH = 0x80C8;           // wParam 1: rebuild; others by view
inline constexpr int WM_APP_LANGUAGE_CHANGED = 0x80C9;
inline constexpr int WM_APP_LAYOUT_LOCK = 0x80CA;       // wParam 1: movable
inline constexpr int WM_APP_ZONE_SWITCH = 0x80CB;

// To single views
inline constexpr int WM_APP_PAD_FULL = 0x8135;          // an order pad's own, to itself
inline constexpr int WM_APP_SHOW_NOTICES = 0x8137;
inline constexpr int WM_APP_MINIQUOTE_SHOW_CODE = 0x8143;
inline constexpr int WM_APP_SHOW_ADS = 0x8144;
inline constexpr int WM_APP_QUOTE_ADD_CODE = 0x8146;
inline constexpr int WM_APP_SERVICE_REQUIRED = 0x8149;  // wParam: what is said above the question, as a text; or 0
inline constexpr int WM_APP_REMIND_CHANGE_PIN = 0x814A;
inline constexpr int WM_APP_CHECK_DORMANT_SERVICE = 0x814B;
inline constexpr int WM_APP_CHECK_BCAN_SERVICE = 0x814C;
inline constexpr int WM_APP_CHECK_SETTINGS_FILE = 0x814D;
inline constexpr int WM_APP_US_QUOTE_RENEWAL = 0x8156;

// Market data
inline constexpr int WM_APP_FEED_DATA = 0x81B9;         // wParam 1 connected, 3 lost, 8 records in the payload
inline constexpr int WM_APP_DISTRIBUTOR_DATA = 0x81BB;
inline constexpr int WM_APP_API_COMMAND = 0x81F4;
inline constexpr int WM_APP_DISTRIBUTOR_STATE = 0x81F5;

// To the pages of a tab window
inline constexpr int WM_USER_TAB_PAGE_ACTIVE = 0x1048;  // wParam 1: shown, or to be loaded again; 0: hidden
