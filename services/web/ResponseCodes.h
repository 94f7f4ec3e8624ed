#pragma once

// What services tell each other of their talks with the world outside.
enum class ResponseCodes {
    AuthenticationSucceeded,
    AuthenticationFailed,
    Ok,
    ServerError,
    NoInternetConnection,
    Pending,
    NoGameFound,
};
