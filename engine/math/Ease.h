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

// Time runs from 0 to 1, and so does the result; some curves leave that range on their way. The amplitude is
// how far an elastic one swings; below 1 it counts as 1.
float Evaluate(Ease ease, float time, float amplitude = 1);
