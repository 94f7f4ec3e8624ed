/*
 * Builds an enumeration and a table of names from one list, so that the two can't get out of step.
 * A permission is added in the list and nowhere else.
 */
#pragma once
#include "engine/types/Type.h"

// What the app can ask the system for, by the system's own names.
#define FOR_EACH_PERMISSION(PERMISSION) \
    PERMISSION(ACCESS_COARSE_LOCATION)  \
    PERMISSION(ACCESS_FINE_LOCATION)    \
    PERMISSION(ADD_VOICEMAIL)           \
    PERMISSION(BODY_SENSORS)            \
    PERMISSION(CALL_PHONE)              \
    PERMISSION(CAMERA)                  \
    PERMISSION(GET_ACCOUNTS)            \
    PERMISSION(PROCESS_OUTGOING_CALLS)  \
    PERMISSION(READ_CALENDAR)           \
    PERMISSION(READ_CALL_LOG)           \
    PERMISSION(READ_CONTACTS)           \
    PERMISSION(READ_EXTERNAL_STORAGE)   \
    PERMISSION(READ_PHONE_STATE)        \
    PERMISSION(READ_SMS)                \
    PERMISSION(RECEIVE_MMS)             \
    PERMISSION(RECEIVE_SMS)             \
    PERMISSION(RECEIVE_WAP_PUSH)        \
    PERMISSION(RECORD_AUDIO)            \
    PERMISSION(SEND_SMS)                \
    PERMISSION(USE_SIP)                 \
    PERMISSION(WRITE_CALENDAR)          \
    PERMISSION(WRITE_CALL_LOG)          \
    PERMISSION(WRITE_CONTACTS)          \
    PERMISSION(WRITE_EXTERNAL_STORAGE)

// The values are the places in the list, from 0 for ACCESS_COARSE_LOCATION to 23 for
// WRITE_EXTERNAL_STORAGE. A new entry in the middle moves those after it.
enum class AndroidPermission : std::int32_t {
#define PERMISSION(name) name,
    FOR_EACH_PERMISSION(PERMISSION)
#undef PERMISSION
};

// The value serves as the index, so it must be one of the listed ones: CAMERA is 5, and names[5]
// is "CAMERA".
inline std::string GetPermissionName(AndroidPermission permission) {
    constexpr std::string_view names[] = {
#define PERMISSION(name) #name,
        FOR_EACH_PERMISSION(PERMISSION)
#undef PERMISSION
    };
    return std::string(names[static_cast<int>(permission)]);
}
