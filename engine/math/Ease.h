#pragma once

// How a change is spread over its time: the well-known curves by name.
enum class Ease {
    Linear,
    // clang-format off
    InSine, OutSine, InOutSine,
    InQuad, OutQuad, InOutQuad,
    InCubic, OutCubic, InOutCubic,
    InQuart, OutQuart, InOutQuart,
    InQuint, OutQuint, InOutQuint,
    InExpo, OutExpo, InOutExpo,
    InCirc, OutCirc, InOutCirc,
    InBack, OutBack, InOutBack,
    InElastic, OutElastic, InOutElastic,
    InBounce, OutBounce, InOutBounce,
    // clang-format on
};

// Time runs from 0 to 1, and so does the result; some curves leave that range on their way.
float Evaluate(Ease ease, float time);
