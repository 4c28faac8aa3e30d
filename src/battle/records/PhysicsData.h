// How a fighter moves, falls and is pushed.
#pragma once

// Holds plain tuning values with defaults and checks none of them, so whoever fills it in must
// keep pairs such as minSlopeAngle and maxSlopeAngle in order.
struct PhysicsData {
  // By default dashForwardSpeed equals runForwardSpeed, so the two differ only for a fighter that
  // sets one of them.
  float runForwardSpeed = 4, runToDashTime = 3, dashForwardSpeed = 4;
  bool autoRotateToMoveDirection = false, stopRotate = false;
  float rotateSpeed = 180;
  bool useHorizontalAxisFB = true, useHorizontalAxisLR = true;
  bool canCrouch = true, canJump = true;
  int crouchDelay = 2, standingDelay = 2, jumpDelay = 2, multiJumps = 1;
  float jumpForce = 20, jumpDistance = 8, landingDelay = 0.5f;
  bool ignoreForce = false, ignoreGravity = false, cumulativeForce = true, fixJuggleWeight = true;
  float friction_C = 0.5f, weight = 70, simulatedMass = 0.3f, airResistance_S = 1, airResistance_C = 0.8f;
  float groundingStartOffset = 2, groundingDistance = 3, minSlopeAngle = 20, maxSlopeAngle = 45;
  float stepUpSpeed = 20, stepDownSpeed = 20, maxStepHeight = 0.3f;
  bool allowPushBack = true, allowOtherPushBack = true;
  int pushBackWeights = 0;
};
