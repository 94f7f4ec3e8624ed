#include "serializer/StoredValues.h"

#include <utf8.h>

void CheckUtf8(std::string_view text) {
    if (utf8::find_invalid(text) != std::string_view::npos)
        throw std::invalid_argument("A text is not well-formed UTF-8");
}
