/*
 * Joins stars into a picture, by taps or by a line that follows a finger, and tells when all
 * neighbours are joined. Both ways end in Join, which sets hasBeenConnected on both stars.
 * CheckIfConstIsDone reads only those flags, while heldTempLines keeps the lines on the screen and
 * the stars they belong to. The last flag fires finished at once; seenEnough follows after a
 * delay, by a touch or a timed call. The demonstration draws lines of its own that touch neither
 * flags nor list. Before a picture is drawn afresh, ResetConstelation must run, as ClearAllLines
 * alone leaves the flags set.
 */
#include "content/second-world/VelmoraSecondStarDrawerv2.h"

#include <algorithm>
#include <numbers>

#include "engine/Log.h"
#include "engine/assets/WrittenValue.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/Copy.h"
#include "engine/physics/BoxCollider2D.h"
#include "engine/time/Blend.h"
#include "engine/time/Calls.h"
#include "framework/core/InputManager.h"
#include "framework/core/ManagerRunner.h"
#include "serializer/WithoutSavedForm.h"

constexpr float Reach = 0.25f;   // around a star, for the end of a line
constexpr float Passing = 0.5f;  // around a star, for a finger on its way through the picture
constexpr float LineWidth = 0.05f, ShortestLine = 0.01f;
constexpr Color Golden{1, 235 / 255.f, 4 / 255.f, 1};
constexpr float PulseScale = 1.3f, PulseSeconds = 1 / 1.6f;
constexpr float Applause = 3, LongestLook = 12;               // from the last line on
constexpr float SecondsPerLine = 1 / 1.4f, PauseSeconds = 1;  // of the demonstration

// hasBeenConnected is not listed, because it is progress made while playing and not part of the
// setup.
void VelmoraSecondStarDrawerv2::NeighbourStars::Describe(Description<NeighbourStars>& type) {
    type.SceneOnly("neighbourStar", &NeighbourStars::neighbourStar);
}

void VelmoraSecondStarDrawerv2::NeighbourStars::FromShort(WrittenValue& written) {
    // A bare text, say "StarB", becomes a record whose neighbourStar is "StarB". A value that is a
    // record already stays as it is.
    if (written.Is(WrittenValue::Kind::Text)) written = WrittenValue::Record({{"neighbourStar", written}});
}

void VelmoraSecondStarDrawerv2::Nodes::Describe(Description<Nodes>& type) {
    type.SceneOnly("selfClickable", &Nodes::selfClickable)
        .SceneOnly("neighbourStars", &Nodes::neighbourStars);
}

void VelmoraSecondStarDrawerv2::AnimationNodes::Describe(Description<AnimationNodes>& type) {
    type.SceneOnly("selfClickable", &AnimationNodes::selfClickable)
        .SceneOnly("otherClickables", &AnimationNodes::otherClickables);
}

void VelmoraSecondStarDrawerv2::Describe(Description<VelmoraSecondStarDrawerv2>& type) {
    using Self = VelmoraSecondStarDrawerv2;
    type.Extends<Component, WithoutSavedForm>()
        .SceneOnly("linesNeeded", &Self::linesNeeded)
        .SceneOnly("line", &Self::line)
        .SceneOnly("nodes", &Self::nodes)
        .SceneOnly("animations", &Self::animations)
        .SceneOnly("finished", &Self::finished)
        .Designers("DrawConstelation", &Self::DrawConstelation)
        .Designers("ResetConstelation", &Self::ResetConstelation)
        .Designers("ClearAllLines", &Self::ClearAllLines);
}

void VelmoraSecondStarDrawerv2::OnFirstFrame() {
    if (auto* input = ManagerRunner::Find<InputManager>())
        input->pointerBackground += {this, &VelmoraSecondStarDrawerv2::InputManager_pointerBackground};
    // The same four handlers serve all stars, so each handler first looks up its star by the
    // target of the input.
    for (const Nodes& star : nodes) {
        if (!star.selfClickable) continue;
        star.selfClickable->onPointerDown += {this, &VelmoraSecondStarDrawerv2::SelfClickable_onPointerDown};
        star.selfClickable->onPointerHold += {this, &VelmoraSecondStarDrawerv2::SelfClickable_onPointerHold};
        star.selfClickable->onPointerUp += {this, &VelmoraSecondStarDrawerv2::SelfClickable_onPointerUp};
        star.selfClickable->onPointerTap += {this, &VelmoraSecondStarDrawerv2::SelfClickable_onPointerTap};
    }
}

// The stars

VelmoraSecondStarDrawerv2::Nodes* VelmoraSecondStarDrawerv2::GetNodeByClickable(const Ref<IInput>& star) {
    // Inputs name their target as an IInput, so the star's own reference is converted before the
    // two are compared. A target that is no star of this picture gives null.
    const auto found = std::ranges::find_if(
        nodes, [&](const Nodes& node) { return star == Ref<IInput>(node.selfClickable); });
    return found == nodes.end() ? nullptr : &*found;
}

static Vector2 PlaceOf(const Clickable& star) { return star.GetTransform().GetPosition(); }

// The first in reach, not the nearest.
VelmoraSecondStarDrawerv2::Nodes* VelmoraSecondStarDrawerv2::ClosestStar(const Nodes& held, Vector2 to) {
    const auto found = std::ranges::find_if(nodes, [&](const Nodes& node) {
        // The held star is left out, or a line let go near its own start would be joined to
        // itself.
        return &node != &held && node.selfClickable && (PlaceOf(*node.selfClickable) - to).Length() < Reach;
    });
    return found == nodes.end() ? nullptr : &*found;
}

static void LetBeTouched(const Clickable& star, bool can) {
    if (auto* collider = star.GetComponent<BoxCollider2D>()) collider->SetEnabled(can);
}

// Each star lists the other, so both entries are changed together. AreConnected looks at one side
// only and relies on this.
void VelmoraSecondStarDrawerv2::SetPointsConnected(Nodes& one, Nodes& other, bool areConnected) {
    for (const auto& [from, to] : {std::pair{&one, &other}, std::pair{&other, &one}})
        for (NeighbourStars& neighbour : from->neighbourStars)
            if (neighbour.neighbourStar == to->selfClickable) neighbour.hasBeenConnected = areConnected;
}

static bool AreConnected(const VelmoraSecondStarDrawerv2::Nodes& one,
                         const VelmoraSecondStarDrawerv2::Nodes& other) {
    return std::ranges::any_of(one.neighbourStars, [&](const auto& neighbour) {
        return neighbour.hasBeenConnected && neighbour.neighbourStar == other.selfClickable;
    });
}

// A star without neighbours counts as joined, and so does a picture without stars.
bool VelmoraSecondStarDrawerv2::CheckIfConstIsDone() const {
    return std::ranges::all_of(nodes, [](const Nodes& star) {
        return std::ranges::all_of(star.neighbourStars, &NeighbourStars::hasBeenConnected);
    });
}

// The wait keeps the touch that drew the last line, or one right after it, from ending the picture
// at once.
bool VelmoraSecondStarDrawerv2::IsAdmired() const { return CheckIfConstIsDone() && Time::HasCome(admired); }

void VelmoraSecondStarDrawerv2::MakeWay() {
    // This runs long after it was scheduled, and the child may have taken a line away since, so
    // the state is checked again.
    if (IsAdmired()) seenEnough();
}

void VelmoraSecondStarDrawerv2::TellIfDone(const char* message) const {
    // This only writes to the log. What the game reacts to is finished, which Join fires from the
    // flags and without regard to linesNeeded.
    if (CheckIfConstIsDone() && std::ranges::count_if(heldTempLines, &LinePoints::counts) == linesNeeded)
        Log::Info(message, this);
}

// Lines

static void Stretch(Transform& line, Vector2 to) {
    // The line must stand at its start already, as MakeLine leaves it. From (0, 0) to (3, 4) it is
    // turned by about 53 degrees and gets an x scale of 5, which is its length because the
    // template is one unit long. The distance is between world positions but is set as a local
    // scale, so the two agree only under a parent with a scale of 1.
    const Vector2 way = to - Vector2(line.GetPosition());
    line.SetAngle(std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>);
    line.SetLocalScale({way.Length(), LineWidth, 1});
}

// Needs the template, so callers check line before they begin to draw.
Transform& VelmoraSecondStarDrawerv2::MakeLine(const Clickable& from) const {
    Transform& made = Copy(*line, from.GetTransform().GetParent()).GetTransform();
    made.SetPosition(from.GetTransform().GetPosition());
    return made;
}

// The result points into heldTempLines and holds only until a line is added or removed. Whoever
// needs the line for longer keeps its lineClickable, as the stars do.
VelmoraSecondStarDrawerv2::LinePoints& VelmoraSecondStarDrawerv2::AddLine(Nodes& from) {
    auto& made = MakeLine(*from.selfClickable).Need<Clickable>();
    made.onPointerTap += {this, &VelmoraSecondStarDrawerv2::LineInst_onPointerTap};
    return heldTempLines.emplace_back(&made, &from);
}

// Tells whether the two are neighbours.
bool VelmoraSecondStarDrawerv2::Join(LinePoints& drawn, Nodes& end) {
    Stretch(drawn.lineClickable->GetTransform(), PlaceOf(*end.selfClickable));
    Nodes& start = *drawn.leftNode;
    // A line ends any waiting for a second tap, so no star goes on pulsing, whichever way the line
    // was drawn.
    for (Nodes& star : nodes) Deselect(star);
    const bool areNeighbours =
        std::ranges::count(start.neighbourStars, end.selfClickable, &NeighbourStars::neighbourStar) > 0;
    if (auto* look = drawn.lineClickable->GetGameObject().GetComponentInChildren<SpriteRenderer>())
        look->color = areNeighbours ? Golden : Color::White();
    // A line between strangers stays on the screen in white, but without a right end, so
    // RemoveLine has no flags to clear for it.
    if (!areNeighbours) return false;
    drawn.rightNode = &end;
    SetPointsConnected(start, end, true);
    if (CheckIfConstIsDone()) {
        // Three seconds from now a touch may end the picture, and after twelve MakeWay does it
        // unasked. Both are set before finished tells the listeners, so a ResetConstelation called
        // from there can still cancel the call.
        admired = Time::In(Applause);
        CallLater(this, &VelmoraSecondStarDrawerv2::MakeWay, LongestLook);
        finished();
    }
    return true;
}

VelmoraSecondStarDrawerv2::LinePoints* VelmoraSecondStarDrawerv2::GetLinePointsByClickable(
    const Ref<IInput>& drawn) {
    const auto found = std::ranges::find_if(
        heldTempLines, [&](const LinePoints& each) { return drawn == Ref<IInput>(each.lineClickable); });
    return found == heldTempLines.end() ? nullptr : &*found;
}

void VelmoraSecondStarDrawerv2::RemoveLine(LinePoints& drawn) {
    // The flags go first, because the stars are read from the entry that is erased below.
    if (drawn.rightNode) SetPointsConnected(*drawn.leftNode, *drawn.rightNode, false);
    Destroy(&drawn.lineClickable->GetGameObject());
    // The entry's address gives its index, so drawn must be an element of the list and not a copy.
    // Later entries move up, and pointers to them no longer fit.
    heldTempLines.erase(heldTempLines.begin() + (&drawn - heldTempLines.data()));
}

void VelmoraSecondStarDrawerv2::LineInst_onPointerTap(const UpInputData& tap) {
    if (IsAdmired()) return seenEnough();
    if (LinePoints* drawn = GetLinePointsByClickable(tap.target)) RemoveLine(*drawn);
    // Taking a stray white line away may leave just the number of lines needed.
    TellIfDone("#################### Line Tap it's done");
}

// A finger draws them, from star to star

// It may have come down beside the first one. Once a picture is finished, it may be anywhere.
void VelmoraSecondStarDrawerv2::InputManager_pointerBackground(Vector2 finger, int pointerID,
                                                               int pointerIndex) {
    auto& input = *ManagerRunner::Find<InputManager>();
    // The event belongs to the manager and not to this component, so it is checked here whether
    // this one is active.
    if (!IsActiveAndEnabled() || !input.IsOnBackground(pointerID)) return;
    if (IsAdmired()) return seenEnough();
    const auto reached = std::ranges::find_if(nodes, [&](const Nodes& star) {
        // A star with a line in hand already follows another finger. The others catch this one
        // from a wider distance than the end of a line needs.
        return star.selfClickable && !star.line && (PlaceOf(*star.selfClickable) - finger).Length() < Passing;
    });
    // From here on the star gets this finger's input as if it had been pressed itself.
    if (reached != nodes.end())
        input.AddExplicitInput(reached->selfClickable, finger, pointerID, pointerIndex);
}

void VelmoraSecondStarDrawerv2::SelfClickable_onPointerDown(const DownInputData& press) {
    Nodes* star = GetNodeByClickable(press.target);
    if (!star || !line) return;
    demonstration.Stop();  // the child knows already
    // The star that was pressed keeps the line for as long as the finger is down, even when later
    // lines start elsewhere.
    star->line = AddLine(*star).lineClickable;
    LetBeTouched(*star->selfClickable, false);  // by another finger
}

void VelmoraSecondStarDrawerv2::SelfClickable_onPointerHold(const HoldInputData& hold) {
    Nodes* star = GetNodeByClickable(hold.target);
    LinePoints* drawn = star ? GetLinePointsByClickable(star->line) : nullptr;
    if (!drawn) return;
    Stretch(drawn->lineClickable->GetTransform(), hold.worldPosition);
    // Only neighbours of the star where the current line starts are caught in passing. Other stars
    // can be reached only by letting go on them.
    const auto& neighbours = drawn->leftNode->neighbourStars;
    const auto passed = std::ranges::find_if(neighbours, [&](const NeighbourStars& next) {
        return (PlaceOf(*next.neighbourStar) - hold.worldPosition).Length() < Passing;
    });
    if (passed == neighbours.end()) return;
    Nodes& next = *GetNodeByClickable(passed->neighbourStar);
    // These two are joined already, so a second line would only lie on the first. The finger still
    // goes on from the star it reached.
    if (passed->hasBeenConnected)
        RemoveLine(*drawn);
    else if (Join(*drawn, next))
        TellIfDone("#################### Hold it's done");
    // The finger's input still names the star it pressed first, so the new line is stored there
    // though it starts at the next. Pressed at A and drawn through B, the finger leaves a line
    // from A to B, and A then holds one that starts at B.
    star->line = AddLine(next).lineClickable;
}

void VelmoraSecondStarDrawerv2::SelfClickable_onPointerUp(const UpInputData& release) {
    Nodes* star = GetNodeByClickable(release.target);
    if (!star) return;
    // This comes before all the early returns below, or the star could stay untouchable.
    LetBeTouched(*star->selfClickable, true);
    // A tap is left to the tap handler, which makes the same check, so that seenEnough is not
    // fired twice.
    if (!release.isTap && !release.discarded && IsAdmired()) return seenEnough();
    LinePoints* drawn = GetLinePointsByClickable(std::exchange(star->line, nullptr));
    if (!drawn) return;  // another finger took it away
    Nodes* end = ClosestStar(*drawn->leftNode, release.worldPosition);
    // The loose piece behind the last star ends here too, as its own start does not count as an
    // end.
    if (!end) return RemoveLine(*drawn);
    if (Join(*drawn, *end)) TellIfDone("#################### Hold it's done");
}

// A tap draws one from the star that was tapped before

void VelmoraSecondStarDrawerv2::SelfClickable_onPointerTap(const UpInputData& tap) {
    Nodes* star = GetNodeByClickable(tap.target);
    if (!star || !line || !IsActiveAndEnabled()) return;  // another finger brought the next picture
    if (IsAdmired()) return seenEnough();
    // Whoever taps the end of a line once more goes on from there.
    if (star->wasTapped && std::exchange(star->wasReached, false)) return;
    if (star->wasTapped) return Deselect(*star);
    // At most one star waits at a time, because Join or Deselect releases the last one before
    // another is selected.
    const auto last = std::ranges::find_if(nodes, &Nodes::wasTapped);
    const bool hasLast = last != nodes.end();
    if (hasLast && AreConnected(*last, *star)) {
        Deselect(*last);
    } else if (hasLast) {
        // The line starts at the star just tapped and ends at the earlier one. For the flags the
        // direction makes no difference.
        LinePoints& drawn = AddLine(*star);
        drawn.counts = Join(drawn, *last);
        if (drawn.counts) TellIfDone("###################### Tap and it's ready");
        // In a finished picture no star is left pulsing.
        if (CheckIfConstIsDone()) return;
    }
    Select(*star);
    // Tap A, then B, and B is both joined and selected. One more tap on B only clears this mark,
    // and the next one deselects it.
    star->wasReached = hasLast;
}

void VelmoraSecondStarDrawerv2::Select(Nodes& star) {
    Transform& shape = star.selfClickable->GetTransform();
    const Vector3 scale = shape.GetLocalScale();
    Log::Info("###################################(" + std::to_string(scale.x) + ", " +
                  std::to_string(scale.y) + ", " + std::to_string(scale.z) + ")",
              this);
    star.wasTapped = true;
    // The scale was read before the pulse began. A star that pulses already must not be selected
    // again, or a swollen size would be kept as its normal one.
    star.defaultScale = scale;
    star.pulse = StartRoutine(*this, ShakeEffect(&shape, scale));
}

Routine VelmoraSecondStarDrawerv2::ShakeEffect(Ref<Transform> star, Vector3 beginScale) {
    // It swells to 1.3 times its size in 0.625 seconds and shrinks in as many, without end, until
    // Deselect stops it.
    for (Vector3 from = beginScale, to = beginScale * PulseScale;; std::swap(from, to))
        for (Blend way(PulseSeconds); way.Step(); co_await NextFrame())
            if (star) star->SetLocalScale(Lerp(from, to, way));
}

void VelmoraSecondStarDrawerv2::Deselect(Nodes& star) {
    if (!std::exchange(star.wasTapped, false)) return;
    // The pulse stops before the size is restored, or it could overwrite it.
    star.pulse.Stop();
    star.selfClickable->GetTransform().SetLocalScale(star.defaultScale);
}

// The demonstration

void VelmoraSecondStarDrawerv2::DrawConstelation() {
    // Stopping an unfinished run also takes its lines away, so two runs never overlap.
    demonstration.Stop();
    demonstration = StartRoutine(*this, DrawingConstelation());
}

namespace {

// Gone with the routine whose variable they are.
struct DrawnLines {
    DrawnLines() = default;
    ~DrawnLines() {
        for (const Ref<GameObject>& line : all) Destroy(line);
    }
    // A copy would destroy the same lines a second time.
    DrawnLines(const DrawnLines&) = delete;

    std::vector<Ref<GameObject>> all;
};

}  // namespace

Routine VelmoraSecondStarDrawerv2::DrawingConstelation() {
    DrawnLines lines;
    co_await Seconds(PauseSeconds);
    for (const AnimationNodes& start : animations)
        for (const Ref<Clickable>& end : start.otherClickables) {
            if (!line || !start.selfClickable || !end) continue;
            Transform& drawn = MakeLine(*start.selfClickable);
            lines.all.emplace_back(&drawn.GetGameObject());
            // Stretched to its full length first, to get the angle and the final x scale. Then it
            // grows from nearly nothing to that. With seven lines the whole takes 1 + 5 + 1
            // seconds.
            Stretch(drawn, PlaceOf(*end));
            const Vector3 full = drawn.GetLocalScale();
            for (Blend way(SecondsPerLine); way.Step(); co_await NextFrame())
                drawn.SetLocalScale({Lerp(ShortestLine, full.x, way), full.y, full.z});
        }
    co_await Seconds(PauseSeconds);
}

// Undrawn again

void VelmoraSecondStarDrawerv2::ResetConstelation() {
    // Otherwise a call left from the finished picture could end the next one too early.
    CancelCalls(this, &VelmoraSecondStarDrawerv2::MakeWay);
    ClearAllLines();
    for (Nodes& star : nodes) {
        Deselect(star);
        star.line = nullptr;
        for (NeighbourStars& neighbour : star.neighbourStars) neighbour.hasBeenConnected = false;
    }
}

void VelmoraSecondStarDrawerv2::ClearAllLines() {
    demonstration.Stop();
    // The objects are destroyed here and the list is emptied afterwards, since RemoveLine would
    // erase entries while the loop walks over them.
    for (const LinePoints& drawn : heldTempLines)
        if (drawn.lineClickable) Destroy(&drawn.lineClickable->GetGameObject());
    heldTempLines.clear();
}
