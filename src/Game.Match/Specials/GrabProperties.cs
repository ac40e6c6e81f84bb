using System.Numerics;
using Game.Match.Movement;

namespace Game.Match.Specials;

/// <summary>Where a claw is, and whom it holds, if anybody.</summary>
public readonly record struct GrabProperties(MovementController? TargetMovementController, Vector3 ClawPosition);
