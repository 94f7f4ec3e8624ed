/*
 * Aims and fires a sling as the designers' events call it: loading lays the thing in the cradle,
 * each move of the handle turns the cradle and measures the pull, and letting go shoots and puts
 * the parts back to rest. The pull is kept in curentDistance between the last move and the shot,
 * which takes its force from it. projectile is the present load, and is forgotten after a release
 * or when the socket gives something up.
 */
#include "content/second-world/VelmoraSecondProjectile.h"

#include <algorithm>
#include <cmath>

#include "engine/physics/BoxCollider2D.h"
#include "engine/physics/Rigidbody2D.h"
#include "framework/core/Socket.h"
#include "serializer/WithoutSavedForm.h"

void VelmoraSecondProjectile::Describe(Description<VelmoraSecondProjectile>& type) {
    using Self = VelmoraSecondProjectile;
    type.Extends<Component, WithoutSavedForm>()
        .SceneOnly("dragPoint", &Self::dragPoint)
        .SceneOnly("SocketTransform", &Self::SocketTransform)
        .SceneOnly("UIDirectionHolder", &Self::UIDirectionHolder)
        .SceneOnly("shootDir", &Self::shootDir)
        .SceneOnly("rotationMin", &Self::rotationMin)
        .SceneOnly("rotationMax", &Self::rotationMax)
        .SceneOnly("MinBowDragDistance", &Self::MinBowDragDistance)
        .SceneOnly("MaxBowDragDistance", &Self::MaxBowDragDistance)
        .SceneOnly("ProjectileForce", &Self::ProjectileForce)
        .SceneOnly("horizontalOrientation", &Self::horizontalOrientation)
        .SceneOnly("projectileRotationAngle", &Self::projectileRotationAngle)
        .SceneOnly("projectileOffsetPosition", &Self::projectileOffsetPosition)
        .SceneOnly("shootDirectionIcons", &Self::shootDirectionIcons)
        .SceneOnly("shootDirectionIconsDistance", &Self::shootDirectionIconsDistance)
        .SceneOnly("isDraggable", &Self::isDraggable)
        .SceneOnly("showAimDirection", &Self::showAimDirection)
        .Designers("SocketReciveProjectile", &Self::SocketReciveProjectile)
        .Designers("LookRotation", &Self::LookRotation)
        .Designers("ReleaseDrag", &Self::ReleaseDrag);
}

// Among the cradle's own pictures.
static Transform* ContentOf(const Transform* cradle) {
    // The first child that has a socket handler or a body counts as the load. Without a cradle or
    // such a child the answer is null.
    if (cradle)
        for (Transform* child : cradle->GetChildren())
            if (child->GetComponent<SocketHandlerBase>() || child->GetComponent<Rigidbody2D>()) return child;
    return nullptr;
}

void VelmoraSecondProjectile::OnEnabled() {
    if (!ContentOf(SocketTransform)) return;
    SocketTransform->SetLocalAngle(projectileRotationAngle);
    if (dragPoint) dragPoint->GetGameObject().SetActive(true);
}

void VelmoraSecondProjectile::OnFirstFrame() {
    if (auto* cradle = SocketTransform ? SocketTransform->GetComponent<Socket>() : nullptr)
        cradle->onRemovedHandlerBase += {this, &VelmoraSecondProjectile::Cradle_onRemovedHandlerBase};
}

// Loading

void VelmoraSecondProjectile::SocketReciveProjectile() {
    if (!projectile) projectile = ContentOf(SocketTransform);
    if (!projectile) return;
    LayInCradle();
    // The outline stays off while the thing lies in the cradle. Shoot and the socket's removal
    // event each switch it on again.
    if (auto* outline = projectile->GetComponent<BoxCollider2D>()) outline->SetEnabled(false);
}

void VelmoraSecondProjectile::LayInCradle() {
    projectile->SetLocalRotation({});
    projectile->SetLocalPosition(projectileOffsetPosition);
}

// Also when something flew against it.
void VelmoraSecondProjectile::Cradle_onRemovedHandlerBase(Socket*, SocketHandlerBase* thing) {
    if (auto* outline = thing ? thing->GetComponent<BoxCollider2D>() : nullptr) outline->SetEnabled(true);
    projectile = nullptr;
}

// Aiming

void VelmoraSecondProjectile::LookRotation() {
    if (!SocketTransform || !dragPoint || !shootDir) return;
    Transform* content = ContentOf(SocketTransform);
    // The first move after a shot that finds a load only takes it over and lays it down; aiming
    // starts with the next move. With an empty cradle the flag isn't touched.
    if (content && std::exchange(isSocketEmpty, false)) {
        projectile = content;
        return LayInCradle();
    }
    const Vector2 way = shootDir->GetPosition() - dragPoint->GetPosition();
    // A handle right on shootDir gives no direction, so the last angle stays.
    if (way == Vector2{}) return;
    // Degrees from straight up, growing to the left, from 0 to below 360: a way of (-1, 0) gives
    // 90, and (1, 0) gives -90, which becomes 270.
    const float angle = std::fmod(std::atan2(-way.x, way.y) * Degrees + 360, 360.f);
    SocketTransform->SetLocalAngle(ClampAngle(angle, rotationMin, rotationMax));
    shootDir->SetRotation(SocketTransform->GetRotation());
    PullDistanceCheck();
}

float VelmoraSecondProjectile::ClampAngle(float angle, float from, float to) const {
    // Here from must be less than to. Between 60 and 120, an angle of 90 stays, while 130 is 10
    // away from one end and 70 from the other, and becomes 120.
    if (horizontalOrientation && from < angle && angle < to) return angle;
    if (horizontalOrientation)  // it stops at the nearer end
        return std::abs(DeltaAngle(angle, from)) < std::abs(DeltaAngle(angle, to)) ? from : to;
    if (angle < 0) angle += 360;
    // Here from is meant to be negative. With -40 and 40, an angle of 300 becomes 320, 350 stays,
    // and 70 becomes 40.
    return angle > 180 ? std::max(angle, from + 360) : std::min(angle, to);
}

void VelmoraSecondProjectile::PullDistanceCheck() {
    const float pull = Vector2(dragPoint->GetPosition() - shootDir->GetPosition()).Length();
    // A pull outside the two limits leaves the last share as it was.
    if (pull > MinBowDragDistance && pull < MaxBowDragDistance) {
        // With limits of 0.5 and 1.5, a pull of 0.6 gives 0.4 and puts the load at a height of
        // 1.1; a pull of 1.2 gives 0.8 and a height of 0.7.
        curentDistance = pull / MaxBowDragDistance;
        if (isDraggable && projectile)
            projectile->SetLocalPosition({0, 1 - curentDistance + MinBowDragDistance, 0});
    }
    if (showAimDirection) ShowDirection(curentDistance);
}

void VelmoraSecondProjectile::ShowDirection(float dist) {
    if (UIDirectionHolder) UIDirectionHolder->SetLocalRotation(SocketTransform->GetLocalRotation());
    // Five icons, a distance of 10 and a share of 0.8 make steps of 1.6, so the dots stand at 1.6,
    // 3.2, 4.8 and 6.4. A share of 0 draws them together, and with no icons the loop doesn't run.
    const float step =
        std::abs(dist) * shootDirectionIconsDistance / static_cast<float>(shootDirectionIcons.size());
    for (std::size_t i = 1; i < shootDirectionIcons.size(); ++i)
        if (GameObject* icon = shootDirectionIcons[i])
            icon->GetTransform().SetLocalPosition({0, static_cast<float>(i) * step, 0});
}

// The shot

void VelmoraSecondProjectile::ReleaseDrag() {
    if (projectile) Shoot();
    projectile = nullptr;
    isSocketEmpty = true;
    if (dragPoint) {
        dragPoint->SetParent(&GetTransform());
        dragPoint->SetLocalPosition({});
    }
    if (showAimDirection) ShowDirection(0);
    if (SocketTransform) SocketTransform->SetLocalAngle(projectileRotationAngle);
}

// It leaves the cradle as a thing that falls, and so lands like all others. What is heavy flies as far.
void VelmoraSecondProjectile::Shoot() {
    if (auto* outline = projectile->GetComponent<BoxCollider2D>()) outline->SetEnabled(true);
    // The body is fetched before the thing leaves its socket, because the removal event may clear
    // projectile in the middle of this method.
    auto* body = projectile->GetComponent<Rigidbody2D>();
    if (!body) return;
    auto* handler = projectile->GetComponent<SocketHandlerBase>();
    // A thing in no socket is just taken from its parent. One in a socket must be let go by it
    // first, and if that fails it gets no push.
    if (!handler || !handler->GetCurrentSocket()) {
        projectile->SetParent(nullptr);
    } else if (!handler->DiscardFromCurrentSocket()) {
        return;
    }
    body->SetBodyType(BodyType::Dynamic);
    body->SetGravityScale(1);
    // The mass cancels out in an impulse: a force of 10 and a share of 0.8 give a speed of 8 to a
    // thing of any weight.
    body->AddForce(DirTest() * ProjectileForce * curentDistance * body->GetMass(), ForceMode::Impulse);
}

Vector2 VelmoraSecondProjectile::DirTest() const {
    // With no direction the thing gets no push and simply falls.
    if (!shootDir || shootDir->GetChildren().empty()) return {};
    return Vector2(shootDir->GetPosition() - shootDir->GetChildren().front()->GetPosition()).Normalized();
}
